#pragma once
#include "engine/core/Field.h"
#include "engine/frame/Routine.h"

class SNSUIController;
namespace Engine {
class SceneObject;
class Template;
}
namespace Vek {
class InvItem;
}

/// The glasses, as the phone has them. A look at the selected post takes a moment and turns its hidden words gold; then the
/// list runs with what was found there. The fields are authored as those of the screen.
class SNSGlasses {
public:
    explicit SNSGlasses(SNSUIController& screen) : screen(screen) {}
    FIELD(Engine::Ref<Engine::SceneObject>, glassArrow);
    FIELD(Engine::Ref<Engine::Template>, template_glass_on_sns);  // has a CutinManagerSNS
    FIELD(Engine::Ref<Engine::SceneObject>, glassButtonParent);   // they can be used while this is active
    FIELD(Engine::Ref<Engine::SceneObject>, glassKey);  // the sign of their key, among those of the footer

    bool hasLookedInVain = false;  // at a post that hides nothing

    void Begin();        // out of sight
    void Offer() const;  // to who has them, once the first tutorial is over
    void ShowInTutorial() const;
    void Look();                                             // at the selected post
    bool InUse() const { return inGlassUsing.isRunning(); }  // until the list with what was found is over

    /// A moment after the look at this post, runs the list with what it has found.
    void Answer(Vek::InvItem& post, bool canHurry);
    /// The post whose list is still to run, or null. A loaded game goes on with it.
    const Vek::InvItem* Unanswered() const { return unanswered; }
    Engine::Routine AnswerOnceQuiet(Vek::InvItem& post);

private:
    void ShowGlasses(bool isShown) const;
    bool CanLook() const;
    void EndTutorial() const;
    Engine::Routine LookAtPost();
    Engine::Routine RunList(Vek::InvItem& post, bool canHurry);
    Engine::Routine Wait(float seconds, double (*clock)(), bool canHurry) const;

    SNSUIController& screen;
    Engine::RoutineHandle inGlassUsing;
    Vek::InvItem* unanswered = nullptr;
};
