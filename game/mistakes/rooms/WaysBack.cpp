/*
 * Gathers, room by room, the doors that change the scene and the scenes whose arrivals have a
 * PlayerStart of their own, then compares the rooms with each other. Read takes the room's name
 * and settings from the active scene, so the components passed to it must belong to that one. Tell
 * needs all rooms, as it looks up the far side of a door.
 */
#include "game/mistakes/rooms/WaysBack.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Place.h"
#include "engine/scene/Scenes.h"
#include "game/mistakes/Mistakes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneSettings.h"

void WaysBack::Read(const Components& components) {
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    // A room without a default start isn't noted at all, so doors that lead to it don't count as
    // leading back either.
    if (!settings || !settings->defaultPlayerStart) return;
    Room& room = rooms[Engine::Scenes::active().name()];
    for (const auto* start : AllOf<Vek::PlayerStart>(components))
        room.expected.insert(start->chooseSceneBy == Vek::ChooseSceneBy::Name
                                 ? start->previousSceneName
                                 : Engine::Scenes::nameOf(start->previousScene));
    const float start = settings->defaultPlayerStart->Position().x;
    for (const auto* hotspot : AllOf<Vek::Hotspot>(components)) {
        // Only the first use button is looked at, but its list may hold several ActionScenes, and
        // each becomes a door.
        const Vek::Button* use = hotspot->GetFirstUseButton();
        if (!use || !use->interaction) continue;
        for (const auto& action : use->interaction->GetActions())
            if (const auto* door = dynamic_cast<const Vek::ActionScene*>(action.get()))
                room.doors.push_back({door->sceneName, placeOf(hotspot->object()),
                                      std::abs(hotspot->transform().position().x - start)});
    }
}

void WaysBack::Tell() const {
    constexpr float far = 9;  // about half of what is seen of a room
    for (const auto& [scene, room] : rooms)
        for (const Door& door : room.doors) {
            const auto other = rooms.find(door.to);
            const bool leadsBack =
                other != rooms.end() && std::ranges::count(other->second.doors, scene, &Door::to) > 0;
            // With the default start at x = -5, a door at x = 7 is 12 away, which is more than 9,
            // so it is told of unless a PlayerStart expects players from there.
            if (leadsBack && door.distance > far && !room.expected.contains(door.to))
                Mistake::Tell(door.place,
                              "players who come back through it appear far away, for no PlayerStart has "
                              "the \"previousSceneName\" \"" +
                                  door.to + "\"");
        }
}
