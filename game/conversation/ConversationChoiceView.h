#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListView.h"

/// One option on the wheel.
class ConversationChoiceView : public Engine::ListCell {
public:
    COMPONENT(ConversationChoiceView)
    FIELD(Engine::Ref<Engine::Button>, choiceButton);
    FIELD(Engine::Ref<Engine::CanvasGroup>, selectedCursor);  // a frame that expands
    FIELD(Engine::Ref<Engine::RectTransform>, buttonImagesParent);
    FIELD(Engine::Ref<Engine::Image>, buttonImage);
    FIELD(Engine::Ref<Engine::Label>, labelText);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, labelTextAR);
    FIELD(Engine::Ref<Engine::CanvasGroup>, newCanvas);
    FIELD(Engine::Vector2, cursorDefaultSize, 792, 162);
    FIELD(bool, lightsUp, false);  // near the middle, only its text is grey

    void SetLabel(const std::string& label);
    /// Options that were chosen before are grey. With newOff, all look alike and none is marked as new.
    void SetNews(bool news, bool newOff);
    void SetSelected(bool selected);
    /// As near as it is to the middle of the wheel, from 0 to 1, it is as large as when it is selected.
    void Grow(float nearness);
    void ShowSelectedCursor(bool instant);
    void HideSelectedCursor(bool instant);
    void SetInitialDisplay();
    /// Lasts 0.55 seconds. The question itself is the last to go.
    Engine::Sequence OnInteractEffectTween();

    void onCreated() override;
    void onEnabled() override { SetInitialDisplay(); }
    void onDisabled() override;

private:
    static constexpr float smallSize = 0.75f;  // while it isn't selected

    Engine::RectTransform& CursorRect() const { return Engine::rectOf(*selectedCursor); }

    void Shade();

    float light = 0;  // of a grey one near the middle
    bool isGrey = false;
    Engine::Ref<Engine::Label> labelTextGroup;  // the one for the current language
    Engine::Ref<Engine::SceneObject> asked;     // what stays of it once it was picked
    Engine::Tween cursorSequence, selectedButtonImageTween;
    Engine::Colour labelTextDefaultColor, buttonImageDefaultColor;
    Engine::Vector3 buttonImageDefaultScale{1, 1, 1};
};
