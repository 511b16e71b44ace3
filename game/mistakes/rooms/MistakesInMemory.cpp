/*
 * Looks for changes in a room that would be undone when the player comes back, and tells of each
 * one. TellOfForgotten first builds two courses: one of what the opening cutscene does, one of
 * what all lists of the scene do. Then it puts each action to several readers. These look for the
 * component that would remember the change and, for some kinds of change, ask the courses whether
 * another action makes up for the lack.
 */
#include "game/mistakes/rooms/MistakesInMemory.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/picture/Renderer.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/Hotspots.h"
#include "game/mistakes/reading/OpenScene.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/save/remember/RememberScenery.h"
#include "vekworks/save/remember/RememberTransform.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using Engine::SceneObject;

namespace {

// ---- What an action changes

/// What an action changes for good, and the component that would remember it.
struct Change {
    const SceneObject* object = nullptr;  // null if it changes nothing, or if that is remembered
    // Goes into the message as the name of the missing component; it is only read if object is
    // set.
    const char* memory = "";
};

// Any one of the Memories is enough to keep the change; the name passed in is just the one that
// the message suggests.
template <class... Memories>
Change changeOf(const SceneObject& object, const char* memory) {
    return (object.get<Memories>() || ...) ? Change() : Change{&object, memory};
}

// Each branch handles one class of action. What none of them catches, such as making something
// visible or turning a hotspot on, gives an empty Change and so no message.
Change changeOf(const Vek::Action& action) {
    if (const auto* sight = dynamic_cast<const Vek::ActionVisible*>(&action);
        sight && sight->obToAffect && sight->visState == Vek::VisState::Invisible) {
        const auto* memory = sight->obToAffect->getAbove<Vek::RememberVisibility>();
        // A memory further up covers the object only if it includes its children: one on a desk
        // without affectChildren doesn't keep a lamp on that desk hidden.
        const bool isKept = memory && (memory->affectChildren || &memory->object() == sight->obToAffect);
        return isKept ? Change() : Change{sight->obToAffect, "RememberVisibility"};
    }
    if (const auto* change = dynamic_cast<const Vek::ActionHotspotEnable*>(&action);
        change && change->hotspot && change->changeType == Vek::ChangeType::Disable)
        return StaysOff(*change->hotspot) ? Change() : Change{&change->hotspot->object(), "RememberHotspot"};
    if (const auto* use = dynamic_cast<const Vek::ActionInteraction*>(&action); use && use->hotspot)
        return changeOf<Vek::RememberHotspot>(use->hotspot->object(), "RememberHotspot");
    if (const auto* name = dynamic_cast<const Vek::ActionRename*>(&action); name && name->hotspot)
        return changeOf<Vek::RememberName, Vek::RememberHotspot>(name->hotspot->object(), "RememberName");
    if (const auto* move = dynamic_cast<const Vek::ActionTransform*>(&action); move && move->linkedProp)
        return changeOf<Vek::RememberMoveable, Vek::RememberTransform>(move->linkedProp->object(),
                                                                       "RememberMoveable");
    return {};
}

/// Whether another action of this kind may bring the object back to how it was, now or later.
bool isChangedBack(const Vek::Action& change, const SceneObject& object, const Course& room) {
    // Only another action of exactly the same class counts, and the change itself is left out, or
    // it could excuse itself.
    return std::ranges::any_of(room.Actions(), [&](const Vek::Action* other) {
        return other != &change && &other->type() == &change.type() && Course::Moves(*other, object);
    });
}

void readChange(const Vek::Action& action, const Vek::ActionList& list, const Course& begin, const Course& room) {
    const Change change = changeOf(action);
    // Nothing is told if the opening cutscene sets the object anyway on each visit, if another
    // action may change it back, or if the list ends the game, after which nobody comes back to
    // see it.
    if (change.object && !begin.Moves(*change.object) && !isChangedBack(action, *change.object, room) &&
        !Course(list).Has<Vek::ActionEndGame>())
        Mistake::Tell(list, "what it changes is as before when the player comes back, for " +
                                change.object->path() + " lacks a " + change.memory);
}

// ---- Things that players take

/// The thing whose tap runs the list, if that thing can be gone for good; null if there is none.
const SceneObject* taken(const Vek::ActionList& list) {
    // Takes the first hotspot with a use button that runs this very list. One whose presence isn't
    // saved is passed over, since removing it wouldn't last either.
    for (const auto* hotspot : Engine::Scenes::findAll<Vek::Hotspot>(true)) {
        const auto* memory = hotspot->get<Vek::RememberTransform>();
        const auto runs = [&](const Vek::Button& use) { return use.interaction == &list; };
        if (memory && memory->saveScenePresence && std::ranges::any_of(hotspot->useButtons, runs))
            return &hotspot->object();
    }
    return nullptr;
}

void readRemoval(const Vek::Action& action, const Vek::ActionList& list) {
    const auto* change = dynamic_cast<const Vek::ActionInstantiate*>(&action);
    if (!change || change->invAction != Vek::ActionInstantiate::InvAction::Remove || !change->sceneObject) return;
    const SceneObject& removed = *change->sceneObject;
    const std::string place = placeOf(list.object());
    // This doesn't return, so a removal can also get one of the messages below.
    if (list.object().isPartOf(removed))
        Mistake::Tell(place, "it removes " + removed.path() + ", and with that itself before it is over");
    const auto* memory = removed.get<Vek::RememberTransform>();
    // With its presence saved, the object stays away, and there is nothing to tell.
    if (memory && memory->saveScenePresence) return;
    // If the tapped thing could be gone for good but the removed one can't, the wrong object was
    // probably linked, so the message names both.
    if (const SceneObject* meant = taken(list))
        Mistake::Tell(place, "it removes " + removed.path() + ", although a tap on " + meant->path() +
                                 " runs it; perhaps the latter is meant");
    else
        Mistake::Tell(place, "what it removes is there again when the player comes back, for " + removed.path() +
                                 " lacks a RememberTransform with \"saveScenePresence\": true");
}

/// A thing that players take has to go, if it can.
void readTaken(const Vek::Hotspot& hotspot, const Course& room) {
    // Three things must come together: the hotspot's presence is saved, one of its use buttons
    // runs a list that puts something into the inventory, and no list of the room moves the
    // object. Without a saved presence it isn't taken for a thing that should vanish.
    const auto* memory = hotspot.get<Vek::RememberTransform>();
    const auto gives = [](const Vek::Button& use) {
        return use.interaction &&
               Course(*use.interaction).Has<Vek::ActionInventoryCheckAdd, Vek::ActionInventorySet>();
    };
    if (memory && memory->saveScenePresence && std::ranges::any_of(hotspot.useButtons, gives) &&
        !room.Moves(hotspot.object()))
        Mistake::Tell(hotspot, "it stays there when it is taken, for no ActionInstantiate removes it");
}

// ---- What is shown, and answers

/// What a list shows has to be hidden before.
void readShown(const Vek::Action& action, const Vek::ActionList& list, const Course& room) {
    const auto* sight = dynamic_cast<const Vek::ActionVisible*>(&action);
    if (!sight || !sight->obToAffect || sight->visState != Vek::VisState::Visible) return;
    const SceneObject& shown = *sight->obToAffect;
    const auto* picture = shown.get<Engine::Renderer>();
    const auto* memory = shown.getAbove<Vek::RememberVisibility>();
    const auto* hotspot = shown.get<Vek::Hotspot>();  // who can touch it from the beginning should see it, too
    // Objects under an Animator are left out, as their look may depend on it. Without a memory the
    // picture counts as seen, just as with a startState of On.
    const bool isSeen = picture && picture->isActive() && !shown.getAbove<Engine::Animator>() &&
                        (!memory || memory->startState == Vek::Vek_OnOff::On) && (!hotspot || BeginsOff(*hotspot));
    // The action that shows the object doesn't count; any other in the room that affects it is
    // enough to keep quiet, since it may hide the object first.
    const auto mayHide = [&](const Vek::Action* other) { return other != sight && Course::Moves(*other, shown); };
    if (isSeen && std::ranges::none_of(room.Actions(), mayHide))
        Mistake::Tell(placeOf(shown),
                      "players see it from the beginning, before " + list.object().path() +
                          " shows it, for it lacks a RememberVisibility with \"startState\": \"Off\"");
}

void readAnswer(const Vek::Action& action, const Vek::ActionList& list) {
    const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(&action);
    const Vek::Conversation* talk = change ? change->linkedConversation.get() : nullptr;
    // Only hiding for good is checked, and only if the action names its conversation, for
    // otherwise there is no object on which to look for the memory.
    if (talk && change->switchType == Vek::SwitchType::OffForever && !talk->get<Vek::RememberConversation>())
        Mistake::Tell(list, "the answer that it hides is there again when the player comes back, for " +
                                talk->object().path() + " lacks a RememberConversation");
}

/// A component that remembers does so by its number.
void readNumber(const Vek::ConstantID& memory) {
    // A number of 0 counts as lacking. A plain ConstantID is exempt, and only the classes derived
    // from it are held to this.
    if (!memory.constantID && &memory.type() != &Engine::classOf<Vek::ConstantID>())
        Mistake::Tell(memory, "nothing of it is remembered, for its " + std::string(memory.type().name) +
                                  " lacks a \"constantID\"");
}

}

void TellOfForgotten(const OpenScene& scene) {
    // Comes before the test for a room, because numbers matter in every scene; the other checks
    // are for rooms only.
    for (const auto* memory : scene.All<Vek::ConstantID>()) readNumber(*memory);
    if (!scene.isRoom) return;
    Course begin;  // what happens whenever she comes in
    // Without an opening cutscene this course stays empty and excuses no change.
    if (scene.settings && scene.settings->cutsceneOnStart) begin.Follow(*scene.settings->cutsceneOnStart);
    Course room;
    // The course has to be complete before the readers start, for an action in the last list can
    // excuse one in the first.
    for (const Vek::ActionList* list : scene.lists) room.Follow(*list);
    for (const auto* hotspot : Engine::Scenes::findAll<Vek::Hotspot>(true)) readTaken(*hotspot, room);
    for (const Vek::ActionList* list : scene.lists)
        for (const auto& action : list->GetActions()) {
            // An entry can be null, and the readers take references.
            if (!action) continue;
            readRemoval(*action, *list);
            readAnswer(*action, *list);
            readShown(*action, *list, room);
            readChange(*action, *list, begin, room);
        }
}
