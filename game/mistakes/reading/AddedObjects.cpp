/*
 * Widens the components of a scene by those that can join it while the game runs. WithAdded takes
 * in the players who aren't there, then walks the growing collection: it follows each list as a
 * Course, AddedBy picks the template that an action copies, and the components of that template go
 * to the end, where their own lists get their turn.
 */
#include "game/mistakes/reading/AddedObjects.h"

#include <algorithm>
#include <iterator>

#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "game/mistakes/reading/Course.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

using Engine::SceneObject;

const SceneObject* AddedBy(const Vek::Action& action) {
    const auto* change = dynamic_cast<const Vek::ActionInstantiate*>(&action);
    if (!change || change->invAction == Vek::ActionInstantiate::InvAction::Remove) return nullptr;
    // An address that the assets don't contain falls back to the linked template; null is left if
    // there is none either.
    const Engine::Template* original = change->referenceByAddress && Engine::Assets::contains(change->assetAddress)
                                           ? Engine::Assets::load<Engine::Template>(change->assetAddress)
                                           : change->linkedTemplate.get();
    return original ? &original->object() : nullptr;
}

Components WithAdded(Components components) {
    const auto add = [&](const SceneObject& object) {
        std::ranges::copy(object.getAllBelow<Engine::Component>(true), std::back_inserter(components));
    };
    const std::vector<Vek::Player*> playersHere = AllOf<Vek::Player>(components);
    for (const Vek::PlayerPrefab& player : Vek::KickStarter::settingsManager().players)
        if (player.playerOb && !std::ranges::count(playersHere, player.ID, &Vek::Player::ID))
            add(player.playerOb->object());  // whoever isn't played may wait here, and can be touched then
    // Lets each template in once, or a list that adds its own template would keep the loop going
    // for ever.
    std::set<const SceneObject*> added;
    // Goes by index and asks for the size each time, since add appends to this vector and may move
    // its storage.
    for (size_t i = 0; i < components.size(); ++i) {  // what is added can add more
        const auto* list = dynamic_cast<const Vek::ActionList*>(components[i]);
        const Course course(list ? List(*list) : List());
        for (const Vek::Action* action : course.Actions())
            if (const SceneObject* one = AddedBy(*action); one && added.insert(one).second) add(*one);
    }
    return components;
}
