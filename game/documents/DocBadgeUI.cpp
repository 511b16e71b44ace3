/*
 * Makes a badge invisible as soon as it is enabled, begins to listen for additions to the
 * inventory, and looks up how many badges a tab has.
 */
#include "game/documents/DocBadgeUI.h"

#include "engine/ui/CanvasGroup.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/core/EventManager.h"

using namespace Engine;
using Vek::EventManager;

void DocBadgeUI::onEnabled() {
    hear(EventManager::OnInventoryAdd, &DocBadgeUI::OnInventoryAdd);
    SetBadgeUI();
}

void DocBadgeUI::SetBadgeUI() {
    // Only the alpha changes, so the object stays active; without a CanvasGroup nothing happens.
    if (auto* group = get<CanvasGroup>()) group->alpha = 0;
}

int DocBadgeUI::GetBadgeCount(TabType tabType) const {
    switch (tabType) {
        case TabType::ResearchMemo:
            return ZevCommonFunc::GetResearchBadgeCount();
        case TabType::PeopleChart:
            return ZevCommonFunc::GetPeopleBadgeCount();
        // Tabs without a count of their own report none.
        default:
            return 0;
    }
}
