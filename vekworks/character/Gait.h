#pragma once
#include <vector>

#include "engine/picture/Sprite.h"
#include "engine/scene/Component.h"

namespace Engine {
class SpriteRenderer;
}

namespace Vek {

class Char;

/// Beside the Animator of a figure that walks, by itself or led by a timeline: its feet hold the ground. The clips of
/// walking and running go on with the way instead of the time, and both begin as one foot passes the other. So it sets
/// off, and so it arrives.
class Gait : public Engine::Component {
public:
    COMPONENT(Gait)
    static constexpr int order = 2;  // once the figure has its place

    FIELD(float, walkStride, 2);  // the way of a run of the clip, two steps, in the figure's own units
    FIELD(float, runStride, 4);
    FIELD(int, pictures, 16);  // of either clip
    FIELD(float, soles, 2);    // so far below the pivot

    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, starts);     // in place of the first ones of walking
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, runStarts);  // and of running
    /// From a wide step to standing, for the near foot in front; then as many for the far one.
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, stops);
    FIELD(Engine::Ref<Engine::Sprite>, turn);  // on the way from one side to the other

    void onEnabled() override;
    void onAfterFrame() override;

private:
    static constexpr float pictureTime = 0.07f;

    void Step(Engine::SpriteRenderer& picture, const Char* figure, bool runs, float way);
    void Stand(Engine::SpriteRenderer& picture);
    void SetFeet(Engine::SpriteRenderer& picture, float ahead) const;
    float Pace(const Char* figure, float way, float stride) const;

    bool isNew = true;
    Engine::Vector3 place{0}, footing{0};  // where it stands at last
    bool isMirrored = false;
    int doing = 0;                       // the hash of the state of walking or running; 0 for neither
    float phase = 0, begun = 0;          // in runs of its clip
    size_t lastStep = 0;                 // the picture it stops with
    float sinceTurn = 1, sinceStop = 1;  // seconds
};

}
