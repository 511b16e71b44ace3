#pragma once
#include <map>

#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/ScrollView.h"
#include "game/title/CatchUp.h"

namespace Engine {
class Template;
}
namespace Vek {
class ActionList;
}

/// The title. What its buttons do stands in the scene's lists. Who makes the game gets a panel that leads to any
/// chapter, in development builds.
class TitleManager : public CatchUp {
public:
    COMPONENT(TitleManager)
    using List = Engine::Ref<Vek::ActionList>;

    FIELD(Engine::Ref<Engine::SceneObject>, logo);
    FIELD(Engine::Ref<Engine::SceneObject>, chara);
    FIELD(Engine::Ref<Engine::SceneObject>, btn_text);
    FIELD(Engine::Ref<Engine::Button>, btnStart);
    FIELD(Engine::Ref<Engine::Button>, btnLoad);
    FIELD(Engine::Ref<Engine::Button>, btnDebug);
    FIELD(Engine::Ref<Engine::Button>, btnOpt);
    FIELD(Engine::Ref<Engine::Button>, btnExit);
    FIELD(List, btnStartProc);
    FIELD(List, btnLoadProc);
    FIELD(List, btnDebugProc);
    FIELD(List, btnOptionProc);
    FIELD(List, btnExitProc);
    FIELD(List, otherGameProc);  // another device had a game of its own, which the variable "OtherGame" names
    FIELD(Engine::Ref<Engine::SceneObject>, panel_buttons);
    FIELD(Engine::Ref<Engine::SceneObject>, line_exit);

    // The panel
    FIELD(Engine::Ref<Engine::Button>, btnDebugClose);
    FIELD(Engine::Ref<Engine::Button>, btnDebugOpen);  // goes to the chapter of the dropdowns
    FIELD(Engine::Ref<Engine::Button>, btnDebugOP);
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasDebug);
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownScene);
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownWa);                // episodes
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownSyo);               // chapters
    FIELD(Engine::Ref<Engine::RectTransform>, transformTitleDebug);  // holds a button for each chapter
    FIELD(Engine::Ref<Engine::Template>, debugButtonTemplate);
    FIELD(Engine::Ref<Engine::ScrollView>, debugScrollRect);

    Engine::Tween tw_logo, tw_chara;
    Engine::Ref<Engine::SceneObject> debugFirstButton;

    // ---- What the player has reached, for the scene's lists. Each ends some frames later.

    void ClearProc();
    void FirstClearProc();
    void ResetProc();

    void StartTimer();  // of the time to play, where there is one

    // ---- Jumps

    void DebugClickProc();
    /// Selects the chapter that a scene belongs to, by the name of its file.
    bool SetWaSyo(const std::string& path);
    std::pair<int, int> GetDropdownValuesForSceneId(int sceneId) const;  // episode and chapter; -1 for none
    void CenterOnItem(Engine::SceneObject* obj);

    void onStart() override;
    void onFrame() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    void OnFailLoading(int saveID);
    void Connect();
    void TellOfOtherGame();
    void ConnectPanel();
    void ShowPanel(bool isOpen);
    void FillDropdowns();
    void ShowChapters(int episode);
    void BuildJumps();
    Engine::Button* AddJump(const std::string& label, std::function<void()> jump);
    void JumpTo(int episode, int chapter, int bound);
    void JumpToDebugRoom();

    using Places = std::map<int, std::pair<int, int>>;
    static Places PlacesOfScenes();
    Places SceneIdToDropdownValues = PlacesOfScenes();
    std::vector<std::vector<std::string>> chapterLists;
    int lastEpisode = 0;  // whose chapters the dropdown has
    bool isShow = false;  // nothing was chosen yet
    bool isDebug = false;
};
