#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "game/hud/HintSolution.h"

namespace Vek {
class InvItem;
}

/// The icon of a hint: the picture of its item or that of its kind, and a tick once it is solved.
class HintIcon {
public:
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, icons);  // for a note, a person and a hypothesis
    FIELD(Engine::Ref<Engine::Image>, picture);
    FIELD(Engine::Ref<Engine::SceneObject>, tick);

    void ShowKind(HintSolution::Kind kind, const Vek::InvItem* item);
    void ShowTick();
    void Land() const;  // on the hint

private:
    void ShowOnly(Engine::SceneObject* icon);
    Engine::Ref<Engine::SceneObject> shown;
};
