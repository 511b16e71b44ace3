#pragma once
#include "engine/frame/Routine.h"
#include "engine/motion/Tween.h"
#include "game/hud/InGameInfoGuide.h"

class InfoInput;
class InGameManage;

/// Leads the player to hints that can be solved. In the tutorial, an arrow points at the first one.
class HintTutorial {
public:
    explicit HintTutorial(InGameManage& hud) : hud(hud) {}
    FIELD(Engine::Ref<InGameInfoGuide>, infoGuide);  // shown while one of them can be solved
    FIELD(Engine::Ref<Engine::SceneObject>, todoControlArrow);

    void Begin();
    void CloseTodoArrow() const;  // the player has learnt it

private:
    void PointAt(int solvable);
    void HideArrows() const;
    Engine::Routine WaveArrow();
    InfoInput* input() const;

    InGameManage& hud;
    Engine::Tween waving;
};
