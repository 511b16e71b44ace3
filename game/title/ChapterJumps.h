#pragma once
#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/ScrollView.h"

class TitleManager;
namespace Engine {
class Template;
}

/// The title's panel for developers, which jumps to any chapter. Other builds hide its button. The fields are authored as
/// those of the title.
class ChapterJumps {
public:
    explicit ChapterJumps(TitleManager& title) : title(title) {}
    FIELD(Engine::Ref<Engine::Button>, btnDebug);
    FIELD(Engine::Ref<Engine::Button>, btnDebugClose);
    FIELD(Engine::Ref<Engine::Button>, btnDebugOpen);  // goes to the chapter chosen in the dropdowns
    FIELD(Engine::Ref<Engine::Button>, btnDebugOP);    // begins the game
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasDebug);
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownScene);
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownWa);                // episodes
    FIELD(Engine::Ref<Engine::Dropdown>, dropdownSyo);               // chapters
    FIELD(Engine::Ref<Engine::RectTransform>, transformTitleDebug);  // contains a button for each chapter
    FIELD(Engine::Ref<Engine::Template>, debugButtonTemplate);
    FIELD(Engine::Ref<Engine::ScrollView>, debugScrollRect);

    Engine::Ref<Engine::SceneObject> debugFirstButton;

    void Begin();
    bool IsOpen() const { return canvasDebug && canvasDebug->interactable; }
    void DebugClickProc();  // as btnDebugOpen
    /// Selects the chapter that a scene belongs to, by the scene's file name.
    bool SetWaSyo(const std::string& path);
    std::pair<int, int> GetDropdownValuesForSceneId(int sceneId) const;  // episode and chapter; -1 for none
    void CenterOnItem(Engine::SceneObject* obj);

private:
    void ConnectPanel();
    void ShowPanel(bool isOpen);
    void FillDropdowns();
    void BuildJumps();
    Engine::Button* AddJump(const std::string& label, std::function<void()> jump);
    void JumpTo(int episode, int chapter, int bound);
    void JumpToDebugRoom();

    TitleManager& title;
};
