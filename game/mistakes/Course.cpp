/*
 * Collects into one flat vector the actions that lists lead to, through the lists they run and the
 * cutscenes their endings start, and answers questions by scanning that vector. Follow has to come
 * first; calling it for several lists adds to the same result. The answers take no account of
 * order or conditions, and mostly lean towards yes where an action leaves its object open. The
 * actions belong to the lists, which must outlive the Course.
 */
#include "game/mistakes/Course.h"

#include "engine/scene/SceneObject.h"
#include "game/finds/FindActions.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/interaction/Hotspot.h"

using Vek::ActionList;
using Vek::ActionListAsset;

// A list that takes its actions from an asset is entered under the asset's address, so two lists
// sharing one asset are collected once.
void Course::Follow(const ActionList& list) {
    if (list.source == Vek::ActionListSource::InScene)
        Follow(&list, list.GetActions(), list.autosaveAfter);
    else if (list.assetFile)
        Follow(*list.assetFile);
}

void Course::Follow(const ActionListAsset& list) {
    Follow(&list, list.actions, list.autosaveAfter);
}

void Course::Follow(const void* list, const std::vector<std::shared_ptr<Vek::Action>>& own, bool isSavedAfter) {
    // Entering the address before going deeper ends the recursion for lists that run each other:
    // with A running B and B running A, the second call for A returns here.
    if (!followed.insert(list).second) return;
    isSaving |= isSavedAfter;
    const auto follow = [this](const auto& next) {
        if (next) Follow(*next);
    };
    for (const auto& action : own) {
        if (!action) continue;
        actions.push_back(action.get());
        if (const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(action.get())) {
            if (run->listSource == Vek::ListSource::AssetFile) {
                follow(run->invActionList);
                isSaving |= !run->invActionList;  // a list that can't be read may save
            } else {
                follow(run->actionList);
            }
        }
        for (const Vek::ActionEnd& ending : action->endings) {
            if (ending.resultAction != Vek::ResultAction::RunCutscene) continue;
            follow(ending.linkedCutscene);
            follow(ending.linkedAsset);
        }
    }
}

bool Course::IsSaved() const {
    return isSaving || Has<Vek::ActionScene, Vek::ActionSaveHandle, Vek::ActionEndGame>();
}

bool Course::EndsConversation() const {
    return Has<Vek::ActionDialogueEndConversation, Vek::ActionScene, Vek::ActionEndGame>();
}

bool Course::Resets(int variableID) const {
    return std::ranges::any_of(actions, [variableID](const Vek::Action* action) {
        const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action);
        // The kind of the variable isn't looked at, so both fields have to be neutral: False with
        // an intValue of 3 doesn't count as a reset.
        return set && set->variableID == variableID && set->boolValue == Vek::BoolValue::False &&
               set->intValue == 0;
    });
}

namespace {

/// An action that names no object gets it from a parameter, or by its number, and so may mean any.
bool isIn(const Engine::SceneObject* whole, const Engine::SceneObject& part) {
    // Climbs from the part towards the root. With a whole, one ends at it or as null; without one,
    // the loop stops at once and the part itself makes the answer yes.
    const Engine::SceneObject* one = &part;
    while (whole && one && one != whole) one = one->parent();
    return one != nullptr;
}

}

bool Course::Moves(const Engine::SceneObject& object) const {
    return std::ranges::any_of(actions, [&](const Vek::Action* action) { return Moves(*action, object); });
}

bool Course::Moves(const Vek::Action& action, const Engine::SceneObject& object) {
    // Has to come before the look at the fields, which would count an object that speech refers to
    // as moved.
    if (dynamic_cast<const Vek::SpeakingAction*>(&action) || dynamic_cast<const Vek::ActionSpeechStart*>(&action))
        return false;
    if (const auto* event = dynamic_cast<const Vek::ActionEvent*>(&action))
        return std::ranges::any_of(event->engineEvent,
                                   [&](const Engine::Call& call) { return isIn(call.object, object); });
    // For other actions the reflected fields decide: a reference to the object or a parent of it,
    // directly or through a component other than a list, counts as a move. An empty reference
    // doesn't, unlike the empty target of a call above.
    return std::ranges::any_of(action.type().fields(), [&](const Engine::Field& field) {
        if (field.type()->kind != Engine::FieldType::Kind::Reference) return false;
        const Engine::Object* named =
            field.type()->get(field.in(action.type().cast(const_cast<Vek::Action*>(&action))));
        const auto* component = dynamic_cast<const Engine::Component*>(named);
        const auto* whole = component ? &component->object() : dynamic_cast<const Engine::SceneObject*>(named);
        return whole && !dynamic_cast<const ActionList*>(component) && isIn(whole, object);
    });
}

bool Course::Shows(const Engine::SceneObject& object) const {
    return std::ranges::any_of(actions, [&](const Vek::Action* action) {
        // ActionVisible is settled here for both outcomes; if it fell through to Moves, hiding the
        // object would count as showing it.
        if (const auto* visible = dynamic_cast<const Vek::ActionVisible*>(action))
            return visible->visState == Vek::VisState::Visible && isIn(visible->obToAffect, object);
        const bool leavesHidden = dynamic_cast<const Vek::ActionHotspotEnable*>(action) ||
                                  dynamic_cast<const Vek::ActionVisibleCheck*>(action) ||
                                  dynamic_cast<const Vek::ActionConversation*>(action);
        return !leavesHidden && Moves(*action, object);
    });
}

bool Course::Enables(const Vek::Hotspot& hotspot) const {
    return std::ranges::any_of(actions, [&](const Vek::Action* action) { return Enables(*action, hotspot); });
}

bool Course::Enables(const Vek::Action& action, const Vek::Hotspot& hotspot) {
    const Engine::SceneObject& object = hotspot.object();
    if (const auto* enable = dynamic_cast<const Vek::ActionHotspotEnable*>(&action))
        return isIn(enable->hotspot ? &enable->hotspot->object() : nullptr, object);
    if (const auto* message = dynamic_cast<const Vek::ActionSendMessage*>(&action))
        return isIn(message->linkedObject, object);
    // Of an event's calls only TurnOn counts, whereas any message to the object or a parent of it
    // is enough.
    const auto* event = dynamic_cast<const Vek::ActionEvent*>(&action);
    return event && std::ranges::any_of(event->engineEvent, [&](const Engine::Call& call) {
               return call.operation == "TurnOn" && isIn(call.object, object);
           });
}

bool Course::Gives(int itemID) const {
    return std::ranges::any_of(actions, [itemID](const Vek::Action* action) {
        const auto* add = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(action);
        const auto* set = dynamic_cast<const Vek::ActionInventorySet*>(action);
        const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(action);
        // A list that is run can get the item as a parameter. Any parameter with that number
        // counts, so for item 5 a parameter of 5 says yes whatever it is for.
        return (add && add->invID == itemID) || (set && set->invID == itemID) ||
               (run && std::ranges::count(run->localParameters, itemID, &Vek::ActionParameter::intValue));
    });
}
