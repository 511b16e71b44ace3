#pragma once
#include "engine/frame/Routine.h"
#include "engine/frame/Stream.h"

class InGameInfoCell;
namespace Engine {
class Template;
}
namespace Vek {
class ActionListAsset;
}

/// What a tap on a hint does: one that can be solved runs its list, and any other opens, or lets Mara say why not yet. The
/// fields are authored as those of the hint.
class HintTap {
public:
    explicit HintTap(InGameInfoCell& hint) : hint(hint) {}
    FIELD(Engine::Ref<Engine::Template>, infoSuiri);  // shown as a hypothesis is solved
    /// One of these runs after a tap that only nudges, unless somebody speaks or the hint has a line of its own for that.
    FIELD(Engine::Ref<Vek::ActionListAsset>, notYet);
    FIELD(Engine::Ref<Vek::ActionListAsset>, notHere);  // if the answer is in another room

    void ListenToButton();  // which covers a hint that can be solved
    void Point();           // a mouse that is moved there needn't click to read it
    void Touch();
    /// Does what a tap on the button does, as soon as the player could tap it.
    void Solve();
    Engine::Stream<unsigned> ClickSublect() { return _clickSubject; }

private:
    bool CanBeSolved() const;
    bool CanBeOpened() const;
    Engine::Routine OnClick(Engine::RoutineHandle before);
    Engine::Routine Think() const;

    InGameInfoCell& hint;
    size_t said = 0;  // of the hint's own lines
    Engine::Event<unsigned> _clickSubject;
};
