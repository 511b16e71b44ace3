#pragma once
#include "engine/motion/Tween.h"
#include "game/title/CatchUp.h"
#include "game/title/ChapterJumps.h"

namespace Vek {
class ActionList;
}

/// The title screen. The scene's lists define what its buttons do.
class TitleManager : public CatchUp {
public:
    COMPONENT(TitleManager)
    using List = Engine::Ref<Vek::ActionList>;

    ChapterJumps jumps{*this};
    FIELD(Engine::Ref<Engine::SceneObject>, logo);
    FIELD(Engine::Ref<Engine::SceneObject>, chara);
    FIELD(Engine::Ref<Engine::SceneObject>, btn_text);
    FIELD(Engine::Ref<Engine::Button>, btnStart);
    FIELD(Engine::Ref<Engine::Button>, btnLoad);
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

    Engine::Tween tw_logo, tw_chara;
    bool isLeaving = false;  // a game is loaded or begins, so the panel for developers stays closed
    void Leave(const List& list);

    // ---- For the scene's lists: what the player has unlocked. Each ends some frames later.

    void ClearProc();       // everything; then runs the list "ClearComplete"
    void FirstClearProc();  // what finishing the game for the first time gives
    void ResetProc();       // nothing, and an empty library; then runs "ResetComplete"

    void StartTimer();  // of the playing time, if it is limited
    bool SetWaSyo(const std::string& path) { return jumps.SetWaSyo(path); }
    void DebugClickProc() { jumps.DebugClickProc(); }

    void onStart() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    void OnFailLoading(int saveID);
    void Connect();
    void TellOfGames();
};
