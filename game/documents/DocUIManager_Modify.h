#pragma once
#include "game/documents/DocDiagram.h"
#include "game/documents/DocZev.h"
#include "game/documents/research/DocResearch.h"

namespace Vek {
class ActionListAsset;
class Menu;
}

/// The menu "Doc", Mara's notebook: four tabs, of which it opens on the one that was open last. It has to be closed by
/// others. On its object it comes after the DocInput, which waits for the first page.
class DocUIManager_Modify : public Engine::Component {
public:
    COMPONENT(DocUIManager_Modify)
    FIELD(Engine::Ref<Vek::ActionListAsset>, docClose);  // run before every change of scenes
    FIELD(Engine::Ref<DocResearch>, research);
    FIELD(Engine::Ref<DocDiagram>, diagram);
    FIELD(Engine::Ref<DocZev>, zev);
    FIELD(Engine::Ref<DocDataBase>, dataBase);
    FIELD(Engine::Ref<DocTabButton>, researchTabButton);
    FIELD(Engine::Ref<DocTabButton>, diagramTabButton);
    FIELD(Engine::Ref<DocTabButton>, zevTabButton);
    FIELD(Engine::Ref<DocTabButton>, databaseTabButton);
    FIELD(Engine::Ref<Engine::Button>, closeTabButton);
    FIELD(Engine::Ref<HalvaneAnimation>, _halvane);         // reads along in the library
    FIELD(Engine::Ref<Engine::SceneObject>, noInputPanel);  // keeps touches away while the notebook is introduced

    DocTabType ShowingTab() const { return currentShowingTab; }
    void ShowTab(DocTabType type, bool instant, bool playAnim);
    void HideTab(DocTabType type, bool instant);

    void onEnabled() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnBeforeChangeScene(const std::string& nextSceneName);

    DocMenuTab* Tab(DocTabType type) const;
    DocTabButton* button(DocTabType type) const;
    void PrepareTabs();
    bool Introduce();
    void ShowAlone(DocTabType type);
    void ListenToButtons();
    void SwitchTo(DocTabType type);
    void Close();
    void TellHalvane(const char* command);

    DocTabType currentShowingTab = DocTabType::Research;
    bool isInit = false;  // it has been open before; in this episode and scene:
    int nowEpisode = 0;
    std::string nowSceneName;
};
