#pragma once
#include "engine/text/Label.h"
#include "game/documents/research/DocResearchItems.h"

class SNSUIController;
namespace Engine {
class Template;
}
namespace Vek {
class InvItem;
}

/// What is still to be found, on a card. It comes once the page that knows more is there, and goes with its find.
class SNSInfoCell : public Engine::Component {
public:
    COMPONENT(SNSInfoCell)
    FIELD(Engine::Ref<Engine::Label>, text);
    FIELD(Engine::Ref<Engine::Label>, textAR);

    Vek::InvItem* item = nullptr;
    bool isViewd = false;
    void ShowText();
};

/// The cards of a scene on the network.
class SNSInfo : public Engine::Component {
public:
    COMPONENT(SNSInfo)
    FIELD(Engine::Ref<Engine::Template>, cell);
    FIELD(Engine::Ref<SNSUIController>, snsUIController);

    void ShowInfo(int snsID);  // of a quest, in spite of its name
    void TimelineShow();
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    void onStart() override;

private:
    static void SortVisibleCells(std::vector<SNSInfoCell*>& visibleCells);
    void OnChangeLanguage(int language);
    std::vector<SNSInfoCell*> cells() const;

    Engine::Ref<DocResearchItems> docResearchItems;
};
