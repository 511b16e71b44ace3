#include "game/conversation/ConversationIndicator.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutGroups.h"
#include "game/conversation/ConversationChoiceScroller.h"

using namespace Engine;

void ConversationIndicator::SetIndcatorDisplay(int currentPage, int totalPage,
                                               const std::vector<ConversationChoiceModel>& models,
                                               bool isConversation) {
    Indicator::SetIndcatorDisplay(currentPage, totalPage);
    for (size_t i = 0; i < std::min(models.size(), dotInstances.size()); ++i) {
        auto* dot = dynamic_cast<ConversationIndicatorDot*>(dotInstances[i].get());
        if (!dot) continue;
        dot->ChangeDotRead(models[i].News);
        dot->ChangeDotState(int(i) + 1 == currentPage);
    }
    auto* column = isConversation && dotParent ? dotParent->get<VerticalLayout>() : nullptr;
    if (!column) return;
    // From the ninth dot on, they move closer together to fit on the screen.
    constexpr int widest = 50, narrowest = 5, dotsAtWidest = 8, closerByDot = 8;
    const int further = std::max(int(dotInstances.size()) - dotsAtWidest, 0);
    column->spacing = float(std::max(widest - closerByDot * further, narrowest));
}

void ConversationIndicator::Follow(const std::vector<Ref<ListCell>>& cells) const {
    if (!isBesideOptions) return;
    const auto groupOf = [](const Component* one) { return one ? one->get<CanvasGroup>() : nullptr; };
    for (const auto& dot : dotInstances)
        if (CanvasGroup* group = groupOf(dot)) group->alpha = 0;
    for (const auto& cell : cells) {
        const auto row = cell ? size_t(cell->row()) : dotInstances.size();
        CanvasGroup* group = row < dotInstances.size() ? groupOf(dotInstances[row]) : nullptr;
        const CanvasGroup* option = groupOf(cell);
        if (!group || !option || option->alpha <= group->alpha) continue;  // a list that loops can have it twice
        group->alpha = option->alpha;
        Vector3 place = group->transform().position();
        place.y = cell->transform().position().y;
        group->transform().setPosition(place);
    }
}
