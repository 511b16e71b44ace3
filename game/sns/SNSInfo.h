#pragma once
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/UiEvents.h"
#include "game/documents/research/DocResearchItems.h"

class SNSUIController;
namespace Engine {
class Template;
}
namespace Vek {
class ActionListAsset;
class InvItem;
}

/// A card with something that can still be found. It appears once the first of its pages is available, and disappears
/// when the item is found.
class SNSInfoCell : public Engine::Component, public Engine::ClickTarget {
public:
    COMPONENT(SNSInfoCell)
    FIELD(Engine::Ref<Engine::Label>, text);
    FIELD(Engine::Ref<Engine::Label>, textAR);
    // Run after a tap: notYet on the page with the answer, else notHere; neither where the hint has its own line
    FIELD(Engine::Ref<Vek::ActionListAsset>, notYet);
    FIELD(Engine::Ref<Vek::ActionListAsset>, notHere);
    FIELD(Engine::Ref<Engine::SceneObject>, key);  // shown on the one that SNSInfo::TouchNext touches

    Vek::InvItem* item = nullptr;
    bool isViewd = false;
    void ShowText();
    void Touch();  // lets Mara answer
    void onCreated() override;
    void onPointerClick(Engine::PointerEvent& /*event*/) override { Touch(); }

private:
    void FitText();
    float longest = 0;  // its width with the longest text
    size_t said = 0;    // of its own lines
};

/// The cards of a social network scene.
class SNSInfo : public Engine::Component {
public:
    COMPONENT(SNSInfo)
    FIELD(Engine::Ref<Engine::Template>, cell);
    FIELD(Engine::Ref<SNSUIController>, snsUIController);

    void ShowInfo(int snsID);  // creates the cards, out of view; takes a quest's id, despite the name
    void TimelineShow();       // slides in those whose page is available by now
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    /// The timelines that the scene names for a clue, from that where the question comes up to that with the answer.
    std::vector<int> PagesOf(const Vek::InvItem& clue) const;
    bool IsOpen(int page) const;
    void TouchNext();  // for keys and pads: one card after the other
    void onStart() override;
    void onFrame() override;

private:
    static void SortVisibleCells(std::vector<SNSInfoCell*>& visibleCells);
    void OnChangeLanguage(int language);
    std::vector<SNSInfoCell*> cells() const;
    SNSInfoCell* Next() const;

    size_t touched = 0;  // by keys

    Engine::Ref<DocResearchItems> docResearchItems;
};
