#pragma once
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/picture/Material.h"
#include "engine/ui/RectTransform.h"
#include "game/effects/MireloreEffect.h"
#include "game/effects/TextBarabara.h"

namespace Vek {
class Cutscene;
}

// The two stage sequences that close a case, played by lists and timelines.

/// Identifies who or what it was, in three steps. Each raises a piece of a monument, and finally its name is
/// revealed.
class SpecificManager : public MireloreEffect {
public:
    COMPONENT(SpecificManager)
    FIELD(Engine::Ref<Engine::Animator>, _animator);  // its parameter "action" is true during an effect
    FIELD(Engine::Ref<Engine::SceneObject>, _triangle1);
    FIELD(Engine::Ref<Engine::SceneObject>, _triangle2);
    FIELD(Engine::Ref<Engine::SceneObject>, _triangle3);
    FIELD(Engine::Ref<TextBarabara>, barabara);
    FIELD(Engine::Ref<Engine::RectTransform>, pira_parent);  // contains the next three
    FIELD(Engine::Ref<Engine::RectTransform>, pillar_left);
    FIELD(Engine::Ref<Engine::RectTransform>, pillar_right);
    FIELD(Engine::Ref<Engine::RectTransform>, piramid);
    FIELD(Engine::Ref<Engine::CanvasGroup>, cg_darsk);  // a portrait that is hidden during the effect
    FIELD(int, cutNum, 1);                              // the current step
    FIELD(Engine::Ref<Vek::Cutscene>, tokute_cut);      // run after the third step

    /// A step was solved: its piece rises. Steps count from 1.
    void TokuteiEffect(int idx) { Engine::Tasks::start(Raise(idx), this); }
    /// Goes on to the next step.
    void QuestClear();
    void Restart();
    void TokuteiEnsyutu();  // reveals it: runs tokute_cut

    void onStart() override;

private:
    Engine::Routine Raise(int idx);
    Engine::Routine ScatterText();
    void ShowEffect(bool isShown);
};

/// Shows what becomes of it: a panel with a candle slides in, and the picture flashes as a distorted negative.
class DisassemblyManager : public Engine::Component {
public:
    COMPONENT(DisassemblyManager)
    FIELD(Engine::Ref<Engine::RectTransform>, panelCandle);
    FIELD(Engine::Ref<Engine::Material>, negativeMat);

    void StartCandle();
    void CloseCandle();
    void StartNegative();
    void EndNegative();

    void onStart() override;
    void onDestroyed() override;

private:
    void Slide(float y, Engine::Ease ease);

    float panelCandle_oldPosY = 0;
    Engine::Tween sliding;
};
