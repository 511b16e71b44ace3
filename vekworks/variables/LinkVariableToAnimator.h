#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Vek {

class GVar;
class Variables;

/// Keeps a variable of its object and the animator's parameter of that name the same. The variable's link has to be
/// `CustomScript`.
class LinkVariableToAnimator : public Engine::Component {
public:
    COMPONENT(LinkVariableToAnimator)

    FIELD(std::string, sharedVariableName);
    FIELD(Engine::Ref<Variables>, variables);  // its own if none, like the next
    FIELD(Engine::Ref<Engine::Animator>, animator);

    void onEnabled() override;

private:
    void OnDownload(GVar* variable, Variables* variables);
    void OnUpload(GVar* variable, Variables* variables);
    bool IsLinked(const GVar* variable, const Variables* owner) const;
};

}
