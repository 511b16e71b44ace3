/*
 * Notes the usual floor of one scene after another, with the people who stand off it, then looks
 * for telling matches between those heights. Read must have run for all scenes before Tell, since
 * somebody's height may be that of a floor read later. A height that matches neither its own floor
 * with the sign turned nor the floor of another scene is passed over.
 */
#include "game/mistakes/rooms/PeopleBesideFloor.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/AuthoredTexts.h"
#include "game/mistakes/reading/Floors.h"
#include "game/mistakes/reading/OpenScene.h"
#include "vekworks/character/NPC.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/scenery/Marker.h"

namespace {

/// For whoever stands further back on purpose, players need a place on the floor.
bool hasOwnSpot(const Vek::NPC& person) {
    // People without a hotspot or a walkToMarker count as having a spot, too, so Read leaves them
    // out. A marker counts once its local height differs from 0.
    const auto* hotspot = person.get<Vek::Hotspot>();
    return !hotspot || !hotspot->walkToMarker || hotspot->walkToMarker->transform().localPosition().y != 0;
}

}

void PeopleBesideFloor::Read(const OpenScene& scene) {
    const Floors here(scene);
    if (!here.usual) return;
    floors[scene.name] = *here.usual;
    for (const auto* person : scene.All<Vek::NPC>()) {
        const float height = person->transform().position().y;
        if (!person->IsPlayer() && !here.Has(height) && !hasOwnSpot(*person) &&
            !scene.course.Moves(person->object()))
            besideFloor.push_back({placeOf(person->object()), height, *here.usual});
    }
}

void PeopleBesideFloor::Tell() const {
    const auto areEqual = [](float one, float other) { return std::abs(one - other) < 0.01f; };
    for (const Person& person : besideFloor) {
        const auto other =
            std::ranges::find_if(floors, [&](const auto& floor) { return areEqual(floor.second, person.height); });
        const std::string height = "it stands at the height " + TextOfUnits(person.height),
                          floor =
                              TextOfUnits(person.floor) + "; somebody further back needs a \"Spot\" on the floor";
        // The sign is tried first: with the floor at -2, somebody at 2 is told of the height here,
        // even if another scene has its floor at 2.
        if (areEqual(person.height, -person.floor))
            Mistake::Tell(person.place, height + ", but the floor is at " + floor);
        else if (other != floors.end())
            Mistake::Tell(person.place,
                          height + " of the floor in " + other->first + ", but here that is at " + floor);
    }
}
