#pragma once
#include "game/documents/DocDiagram.h"
#include "game/documents/DocTabButton.h"
#include "game/documents/DocZev.h"
#include "game/documents/research/DocResearch.h"

namespace Vek {
class ActionListAsset;
class Menu;
}

/// The menu "Doc", Mara's notebook. It has four tabs and reopens on the last one used. Other code must close it.
class DocUIManager_Modify : public Engine::Component {
public:
    COMPONENT(DocUIManager_Modify)
    FIELD(Engine::Ref<Vek::ActionListAsset>, docClose);  // run before every scene change
    FIELD(Engine::Ref<DocResearch>, research);
    FIELD(Engine::Ref<DocDiagram>, diagram);
    FIELD(Engine::Ref<DocZev>, zev);
    FIELD(Engine::Ref<DocDataBase>, dataBase);
    FIELD(Engine::Ref<DocTabButton>, researchTabButton);
    FIELD(Engine::Ref<DocTabButton>, diagramTabButton);
    FIELD(Engine::Ref<DocTabButton>, zevTabButton);
    FIELD(Engine::Ref<DocTabButton>, databaseTabButton);
    FIELD(std::vector<Engine::Ref<Engine::CanvasGroup>>, turningKeys);  // seen if there is more than one tab
    FIELD(Engine::Ref<Engine::Button>, closeTabButton);
    FIELD(Engine::Ref<HalvaneAnimation>, _halvane);         // a character who reads along in the library
    FIELD(Engine::Ref<Engine::SceneObject>, noInputPanel);  // blocks touches during the notebook's tutorial

    DocTabType ShowingTab() const { return currentShowingTab; }
    /// `instant` applies to the tab's button, playAnim to its page.
    void ShowTab(DocTabType type, bool instant, bool playAnim);
    void HideTab(DocTabType type, bool instant);

    void onEnabled() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnBeforeChangeScene(const std::string& nextSceneName);

    DocMenuTab* Tab(DocTabType type) const;
    DocTabButton* button(DocTabType type) const;
    bool HasTab(DocTabType type) const;
    void HideEmptyTabs();
    void PrepareTabs();
    bool Introduce();
    void ListenToButtons();
    void SwitchTo(DocTabType type);
    void Close();
    void TellHalvane(const char* command);

    DocTabType currentShowingTab = DocTabType::Research;
    bool isInit = false;  // it has been opened before; the next two tell in which episode and scene
    int nowEpisode = 0;
    std::string nowSceneName;
};
