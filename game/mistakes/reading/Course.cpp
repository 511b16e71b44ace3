/*
 * Gathers what can happen once a list, a conversation or a set of runs begins, then answers
 * questions about it. The three Follow methods call each other until nothing new turns up, and put
 * the actions they meet into one flat collection. The questions search that collection without
 * regard to order or conditions, so a yes means that something may happen, not that it will.
 * Several courses can be joined by calling Follow repeatedly on the same object.
 */
#include "game/mistakes/reading/Course.h"

#include "engine/scene/SceneObject.h"
#include "game/finds/FindActions.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/speech/Conversation.h"

void Course::Follow(const List& list) {
    // Inserting before going deeper ends the recursion when lists run each other in a circle. The
    // set also keeps a copy of the list, which shares ownership of its filled actions; without it,
    // the raw pointers in actions could outlive them.
    if (!lists.insert(list).second) return;
    for (const auto& action : list.All()) {
        if (!action) continue;
        actions.push_back(action.get());
        // What an action runs is followed at once, so its actions stand before the next one of
        // this list.
        Follow(RunBy(*action));
    }
    if (list.TalkAfter()) Follow(*list.TalkAfter());
}

void Course::Follow(const Vek::Conversation& talk) {
    // Answers often lead back to an earlier conversation; each is followed once.
    if (!talks.insert(&talk).second) return;
    for (const Vek::ButtonDialog& answer : talk.options) {
        Follow(ListOf(answer, talk));
        if (answer.newConversation) Follow(*answer.newConversation);
    }
}

void Course::Follow(const Runs& runs) {
    // One unknown run settles this for the whole course, and later ones can't undo it. Only
    // IsSaved asks for it, and takes unknown for saved.
    isKnown &= runs.isKnown;
    for (const Runs::Run& run : runs.lists) Follow(run.list);
    if (runs.talk) Follow(*runs.talk);
}

bool Course::IsSaved() const {
    return !isKnown || Leaves() || Has<Vek::ActionSaveHandle>() ||
           std::ranges::any_of(lists, [](const List& list) { return list.IsSavedAfter(); });
}

bool Course::Leaves() const {
    return std::ranges::any_of(actions, [](const Vek::Action* action) { return LeavesScene(*action); });
}

bool Course::EndsConversation() const {
    return Has<Vek::ActionDialogueEndConversation>() || Leaves();
}

bool Course::Resets(int variableID) const {
    return std::ranges::any_of(actions, [variableID](const Vek::Action* action) {
        // The kind of the variable isn't looked up, so both values have to be empty: 0 together
        // with True is no reset.
        const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action);
        return set && set->variableID == variableID && set->boolValue == Vek::BoolValue::False &&
               set->intValue == 0;
    });
}

namespace {

/// An action that names no object gets it from a parameter, or by its number, and so may mean any.
bool isIn(const Engine::SceneObject* whole, const Engine::SceneObject& part) {
    // Parts go with their whole: what is done to a table counts for the cup below it, but not the
    // other way round.
    return !whole || part.isPartOf(*whole);
}

}

bool Course::Moves(const Engine::SceneObject& object) const {
    return std::ranges::any_of(actions, [&](const Vek::Action* action) { return Moves(*action, object); });
}

bool Course::Moves(const Vek::Action& action, const Engine::SceneObject& object) {
    // Speech is ruled out first, for the search through the fields below would count any object
    // that such an action refers to.
    if (dynamic_cast<const Vek::SpeakingAction*>(&action) || dynamic_cast<const Vek::ActionSpeechStart*>(&action))
        return false;
    if (const auto* event = dynamic_cast<const Vek::ActionEvent*>(&action))
        return std::ranges::any_of(event->engineEvent,
                                   [&](const Engine::Call& call) { return isIn(call.object, object); });
    // Reads the fields by their types, so a new class of action needs no line here. Only direct
    // references count, not those within lists or records.
    return std::ranges::any_of(action.type().fields(), [&](const Engine::Field& field) {
        if (field.type()->kind != Engine::FieldType::Kind::Reference) return false;
        const Engine::Object* named =
            field.type()->get(field.in(action.type().cast(const_cast<Vek::Action*>(&action))));
        const auto* component = dynamic_cast<const Engine::Component*>(named);
        const auto* whole = component ? &component->object() : dynamic_cast<const Engine::SceneObject*>(named);
        // An empty reference has to be ruled out before isIn, which takes null for any object. A
        // reference to an action list says what is run, not what is moved.
        return whole && !dynamic_cast<const Vek::ActionList*>(component) && isIn(whole, object);
    });
}

bool Course::Shows(const Engine::SceneObject& object) const {
    return std::ranges::any_of(actions, [&](const Vek::Action* action) {
        // Here the state decides alone: an action that hides the picture must not reach Moves,
        // which would count it.
        if (const auto* visible = dynamic_cast<const Vek::ActionVisible*>(action))
            return visible->visState == Vek::VisState::Visible && isIn(visible->obToAffect, object);
        // These are kept from Moves as well, for which a mere reference to the object is enough.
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
    // Any message to the object counts, whatever it says; of an event, only calls of TurnOn do.
    if (const auto* message = dynamic_cast<const Vek::ActionSendMessage*>(&action))
        return isIn(message->linkedObject, object);
    const auto* event = dynamic_cast<const Vek::ActionEvent*>(&action);
    return event && std::ranges::any_of(event->engineEvent, [&](const Engine::Call& call) {
               return call.operation == "TurnOn" && isIn(call.object, object);
           });
}

bool Course::Gives(int itemID) const {
    return std::ranges::any_of(actions, [itemID](const Vek::Action* action) {
        const auto* add = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(action);
        const auto* set = dynamic_cast<const Vek::ActionInventorySet*>(action);
        return (add && add->invID == itemID) || (set && set->invID == itemID);
    });
}
