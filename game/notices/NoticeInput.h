#pragma once
#include "engine/core/Curve.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "game/input/BaseInput.h"
#include "game/ui/SelectCursor.h"

namespace Vek {
class ActionListAsset;
class Menu;
}

namespace Qarn {

/// Keys and pads for a screen with a scrolling text and a close button. Submitting the text lets the navigation
/// keys scroll it, until it is submitted again. If nothing lies above or below the text, they always do.
class NoticeInput : public BaseInput {
public:
    COMPONENT(NoticeInput)
    FIELD(std::string, menuTitle);  // of its menu
    FIELD(Engine::Ref<Engine::Button>, closeButton);
    FIELD(Engine::Ref<Engine::Button>, scrollRectBtn);  // represents the text
    FIELD(Engine::Ref<Vek::ActionListAsset>, closeButtonOnClickAction);
    FIELD(Engine::Ref<Engine::ScrollBar>, scrollbar);
    FIELD(Engine::Ref<SelectCursor>, selectCursor);
    /// The scroll speed, in lengths of the text per second, over the seconds that the key has been held.
    FIELD(Engine::Curve, scrollSpeedCurve, {0, 0.025f}, {10, 1});

    virtual void SelectDefault();
    void SetSubmit(Engine::Selectable* submitted);  // submitting the same one again, or null, leaves the text
    virtual void OnCloseButtonClick() {}

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;

protected:
    virtual void OnOpen() {}
    virtual void OnClose() {}

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    Engine::Routine BeginOnceVisible(Engine::Ref<Vek::Menu> menu);
    void Begin();
    void End();
    bool IsReady() const;  // seen as a whole, and in front
    bool ScrollsAtOnce() const;
    void Cancel();
    void Scroll();

    bool isOpen = false;
    Engine::RoutineHandle beginning;
    Engine::Ref<Engine::Selectable> lastSubmitted;
    std::vector<Engine::Ref<Engine::Selectable>> selectableList;
    float scrollElapsedTime = 0;
};

}
