#pragma once
#include "engine/ui/Label.h"

namespace Vek {
class InvItem;
}

/// The number of entries that can be written. It can be read, but isn't displayed.
class DocBadgeUI : public Engine::Component {
public:
    COMPONENT(DocBadgeUI)
    INNER_ENUMERATION(TabType, ResearchMemo, PeopleChart)
    FIELD(TabType, _tabType, TabType::ResearchMemo);
    FIELD(Engine::Ref<Engine::SceneObject>, _badgeUI);
    FIELD(Engine::Ref<Engine::Label>, _badgeText);

    void SetBadgeUI();
    int GetBadgeCount(TabType tabType) const;

    void onEnabled() override;

private:
    void OnInventoryAdd(Vek::InvItem* /*item*/, int /*amount*/) { SetBadgeUI(); }
};
