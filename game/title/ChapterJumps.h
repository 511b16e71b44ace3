#pragma once
#include <functional>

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

/// The title's panel for developers, which jumps to any chapter. Other builds hide its button.
class ChapterJumps : public CatchUp {
public:
    using List = Engine::Ref<Vek::ActionList>;

    FIELD(Engine::Ref<Engine::Button>, btnDebug);
    FIELD(List, btnStartProc);  // begins the game, for the title's own button, too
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

    Engine::Ref<Engine::SceneObject> debugFirstButton;

    void DebugClickProc();
    /// Selects the chapter that a scene belongs to, by the scene's file name.
    bool SetWaSyo(const std::string& path);
    std::pair<int, int> GetDropdownValuesForSceneId(int sceneId) const;  // episode and chapter; -1 for none
    void CenterOnItem(Engine::SceneObject* obj);

    void onStart() override;

protected:
    bool isShow = false;  // nothing has been chosen yet

private:
    void ConnectPanel();
    void ShowPanel(bool isOpen);
    void FillDropdowns();
    void BuildJumps();
    Engine::Button* AddJump(const std::string& label, std::function<void()> jump);
    void JumpTo(int episode, int chapter, int bound);
    void JumpToDebugRoom();
};
