#include "game/conversation/ConversationIndicator.h"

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
    const int count = int(dotInstances.size());
    auto* column = isConversation && dotParent ? dotParent->get<VerticalLayout>() : nullptr;
    if (column) column->spacing = count <= 8 ? 50 : float(std::max(5, 114 - 8 * count));
}
