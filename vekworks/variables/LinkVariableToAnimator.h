#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Vek {

class GVar;
class Variables;

/// Synchronises a variable with an animator parameter of the same name. The variable must be linked with
/// `CustomScript`.
class LinkVariableToAnimator : public Engine::Component {
public:
    COMPONENT(LinkVariableToAnimator)

    FIELD(std::string, sharedVariableName);
    FIELD(Engine::Ref<Variables>, variables);  // null uses the one on the same object, like the next one
    FIELD(Engine::Ref<Engine::Animator>, animator);

    void onEnabled() override;

private:
    void OnDownload(GVar* variable, Variables* variables);
    void OnUpload(GVar* variable, Variables* variables);
    bool IsLinked(const GVar* variable, const Variables* owner) const;
};

}
