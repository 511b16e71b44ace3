#pragma once
#include "engine/frame/Routine.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/hud/Drawer.h"

class InGameManage;
namespace Vek {
class GVar;
}

/// The HUD's buttons for Mara's phone, the glasses and her documents. Each is in a rectangle that slides in once the story
/// has unlocked it.
class HudButtons {
public:
    explicit HudButtons(InGameManage& hud) : hud(hud) {}
    FIELD(Engine::Ref<Engine::RectTransform>, smartphoneCall);
    FIELD(Engine::Ref<Engine::Button>, btnSmartphone);
    FIELD(Engine::Ref<Engine::RectTransform>, sense);
    FIELD(Engine::Ref<Engine::Button>, btnSense);
    FIELD(Engine::Ref<Engine::Animator>, animSense);  // gets the triggers "On", "Off", "InstantOn" and "InstantOff"
    FIELD(Engine::Ref<Engine::CanvasGroup>, doc);
    FIELD(Engine::Ref<Engine::Button>, btnDoc);
    FIELD(Engine::Ref<Engine::Button>, btnOption);  // is always there
    // Point at a new button until it has been used
    FIELD(Engine::Ref<Engine::SceneObject>, senseArrow);
    FIELD(Engine::Ref<Engine::SceneObject>, docArrow);

    void Begin();
    void OnStart();                                 // shows those that the story has unlocked
    void ChangeSenseIcon(bool isOn, bool instant);  // only the look of the button

private:
    void ListenToButtons();
    void OnCall();
    void OnGlasses();
    void OnVariableChange(const Vek::GVar& variable);
    void OnFinishLoading();
    void ShowDocuments(bool isUnlocked, bool isInstant);
    Engine::Routine ShowGlasses(bool isUnlocked, bool isInstant);

    InGameManage& hud;
    Drawer phone, documents, glasses;
};
