/*
 * Keeps a variable of a Variables component in step with the animator parameter of the same name.
 * Enabling it fills in missing references from its own object, checks the setup, and then
 * subscribes to the two events. A download copies from the animator to the variable, and an upload
 * copies the other way.
 */
#include "vekworks/variables/LinkVariableToAnimator.h"

#include "engine/motion/Animator.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

void LinkVariableToAnimator::onEnabled() {
    if (!variables) variables = get<Variables>();
    if (!animator) animator = get<Engine::Animator>();
    const auto warn = [this](const std::string& message) {
        VekDebug::LogWarning(message + object().name(), &object());
    };
    // Each of these early returns comes before the subscriptions, so with an incomplete setup the
    // component reacts to neither event.
    if (!variables) return warn("No Variables component found for Link Variable To Animator on ");
    if (!animator) return warn("No Animator component found for Link Variable To Animator on ");
    if (sharedVariableName.empty()) return warn("No shared variable name set for Link Variable To Animator on ");
    const GVar* variable = VariableIndex::Find(variables->vars, sharedVariableName);
    if (!variable)
        return warn("Variable " + sharedVariableName + " was not found for Link Variable To Animator on ");
    // This only warns and doesn't return, so the events are still subscribed to.
    if (variable->link != VarLink::CustomScript)
        VekDebug::LogWarning(
            "The component variable " + sharedVariableName +
                " must have its 'Link to' field set to 'Custom Script' in order to link it to an Animator",
            &object());
    hear(EventManager::OnDownloadVariable, &LinkVariableToAnimator::OnDownload);
    hear(EventManager::OnUploadVariable, &LinkVariableToAnimator::OnUpload);
}

// The owner is compared as well as the label, because variables of different objects can share a
// label. A null owner never matches.
bool LinkVariableToAnimator::IsLinked(const GVar* variable, const Variables* owner) const {
    return animator && owner && owner == variables && variable->label == sharedVariableName;
}

void LinkVariableToAnimator::OnDownload(GVar* variable, Variables* owner) {
    if (!IsLinked(variable, owner)) return;
    // Only these three types are copied. A variable of another type, such as String, is left as it
    // is.
    if (variable->type == VariableType::Boolean) variable->setBooleanValue(animator->boolOf(sharedVariableName));
    if (variable->type == VariableType::Integer) variable->setIntegerValue(animator->intOf(sharedVariableName));
    if (variable->type == VariableType::Float) variable->setFloatValue(animator->floatOf(sharedVariableName));
}

void LinkVariableToAnimator::OnUpload(GVar* variable, Variables* owner) {
    if (!IsLinked(variable, owner)) return;
    if (variable->type == VariableType::Boolean) animator->setBool(sharedVariableName, variable->BooleanValue());
    if (variable->type == VariableType::Integer) animator->setInt(sharedVariableName, variable->IntegerValue());
    if (variable->type == VariableType::Float) animator->setFloat(sharedVariableName, variable->FloatValue());
}

}
