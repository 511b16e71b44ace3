#pragma once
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

/// The title screen. The scene's lists define what its buttons do. Development builds also have a panel that jumps
/// to any chapter.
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
    FIELD(List, otherGameProc);  // run if another device has a different game, named by the variable "OtherGame"
    FIELD(List, lostGameProc);   // run if the last game could no longer be loaded
    FIELD(Engine::Ref<Engine::SceneObject>, panel_buttons);
    FIELD(Engine::Ref<Engine::SceneObject>, line_exit);

    // The developers' panel
    FIELD(Engine::Ref<Engine::Button>, btnDebugClose);
    FIELD(Engine::Ref<Engine::Button>, btnDebugOpen);  // goes to the chapter chosen in the dropdowns
    FIELD(Engine::Ref<Engine::Button>, btnDebugOP);
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasDebug);
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownScene);
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownWa);                // episodes
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownSyo);               // chapters
    FIELD(Engine::Ref<Engine::RectTransform>, transformTitleDebug);  // contains a button for each chapter
    FIELD(Engine::Ref<Engine::Template>, debugButtonTemplate);
    FIELD(Engine::Ref<Engine::ScrollView>, debugScrollRect);

    Engine::Tween tw_logo, tw_chara;
    Engine::Ref<Engine::SceneObject> debugFirstButton;

    // ---- For the scene's lists: what the player has unlocked. Each ends some frames later.

    void ClearProc();       // everything; then runs the list "ClearComplete"
    void FirstClearProc();  // what finishing the game for the first time gives
    void ResetProc();       // nothing, and an empty library; then runs "ResetComplete"

    void StartTimer();  // of the playing time, if it is limited

    // ---- Jumps

    void DebugClickProc();
    /// Selects the chapter that a scene belongs to, by the scene's file name.
    bool SetWaSyo(const std::string& path);
    std::pair<int, int> GetDropdownValuesForSceneId(int sceneId) const;  // episode and chapter; -1 for none
    void CenterOnItem(Engine::SceneObject* obj);

    void onStart() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    void OnFailLoading(int saveID);
    void Connect();
    void TellOfGames();
    void ConnectPanel();
    void ShowPanel(bool isOpen);
    void FillDropdowns();
    void BuildJumps();
    Engine::Button* AddJump(const std::string& label, std::function<void()> jump);
    void JumpTo(int episode, int chapter, int bound);
    void JumpToDebugRoom();

    bool isShow = false;  // nothing has been chosen yet
};
