/*
 * Steps through timed mouth shapes by the game's clock and shows the present one on a face.
 */
#include "vekworks/character/Mouth.h"

#include "vekworks/scenery/Shapeable.h"

namespace Vek {

void Mouth::Start(const std::vector<LipSyncShape>& newShapes) {
    shapes = newShapes;
    present = 0;
}

bool Mouth::Update() {
    // After a long frame the loop may pass several shapes; only the last one that has begun is
    // shown.
    const size_t before = present;
    while (present + 1 < shapes.size() && shapes[present + 1].timeIndex <= Engine::Time::now()) ++present;
    return present != before;
}

float Mouth::Normalised() const {
    int last = 0;
    for (const LipSyncShape& shape : shapes) last = std::max(last, shape.frame);
    // The added 1 avoids dividing by zero without shapes. If the highest frame is 4, it gives 4 /
    // 5 = 0.8.
    return float(Frame()) / float(last + 1);
}

void Mouth::Show(Shapeable& face, int group, float speedFactor) const {
    const size_t next = present + 1;
    // With 0.2 seconds left and a factor of 0.5 it blends for 0.1; the last shape appears at once.
    const float left = next < shapes.size() ? shapes[next].timeIndex - float(Engine::Time::now()) : 0;
    face.SetActiveKey(group, Frame(), 100, std::max(left, 0.0f) * (1 - Engine::clamp01(speedFactor)),
                      MoveMethod::Linear);
}

}
