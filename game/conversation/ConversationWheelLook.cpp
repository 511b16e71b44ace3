#include "game/conversation/ConversationWheelLook.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/Tweens.h"
#include "game/conversation/ConversationArrows.h"
#include "game/conversation/ConversationChoiceScroller.h"
#include "game/conversation/ConversationChoiceView.h"
#include "game/conversation/ConversationIndicator.h"

using namespace Engine;

void ConversationWheelLook::ShowArrows(bool areShown) const {
    if (arrows) areShown ? arrows->Show() : arrows->Hide();
}

void ConversationWheelLook::ShowDots(const std::vector<ConversationChoiceModel>& options, int selected) const {
    if (!indicator) return;
    const bool areUseful = options.size() > 2;
    indicator->object().setActive(areUseful);
    if (areUseful)
        indicator->SetIndcatorDisplay(selected < 0 ? -1 : selected + 1, int(options.size()), options, true);
}

void ConversationWheelLook::FadeOthers() {
    othersFading = tween(
                       &wheel, [this] { return othersAlpha; }, [this](float next) { othersAlpha = next; }, 0, 0.1f)
                       .unscaled();
}

void ConversationWheelLook::ShowOthers() {
    othersFading.kill();
    othersAlpha = 1;
}

// ---- As the wheel turns

void ConversationWheelLook::Follow() const {
    const ListView& list = *wheel.listView;
    if (arrows) FitArrows();
    for (const auto& cell : list.cells())
        if (cell) Follow(static_cast<ConversationChoiceView&>(*cell));
    if (indicator) indicator->Follow(list.cells());
    for (const auto& group : besideOptions)
        if (group) group->alpha = othersAlpha;
}

/// Options grow as they pass the middle. Those that have a group of their own fade as they leave the list, and when
/// another one is picked.
void ConversationWheelLook::Follow(ConversationChoiceView& cell) const {
    const ListView& list = *wheel.listView;
    const float height = rectOf(list).toLocal(cell.rectTransform().position()).y, pitch = wheel.Pitch();
    cell.Grow(std::max(1 - std::abs(height) / pitch, 0.0f));
    auto* group = cell.get<CanvasGroup>();
    if (!group) return;
    const float half = ConversationChoiceScroller::cellSize / 2;
    const float gone = rectOf(list).size().y / 2 + list.lookAhead + half;
    float alpha = (gone - std::abs(height)) / half;
    if (list.loops) {  // a short list would show an option twice. Of an even number, the odd one is below.
        const float middle = wheel.DataCount() % 2 == 0 ? -pitch / 2 : 0;
        alpha = std::min(alpha, float(wheel.DataCount() + 1) / 2 - std::abs(height - middle) / pitch);
    }
    const bool isSelected = &cell == wheel.CurrentSelectedChoice();
    group->alpha = std::clamp(alpha, 0.0f, 1.0f) * (isSelected ? 1 : othersAlpha);
    group->blocksPointer = group->alpha > 0;
}

/// To what is seen of the options at rest.
void ConversationWheelLook::FitArrows() const {
    const ListView& list = *wheel.listView;
    const int most = int((rectOf(list).size().y / 2 + list.lookAhead) / wheel.Pitch());
    const int others = list.loops ? wheel.DataCount() - 1 : 0;
    const int above = std::min(others / 2, most), below = std::min((others + 1) / 2, most);
    arrows->Reach(float(above) * wheel.Pitch(), -float(below) * wheel.Pitch());
}
