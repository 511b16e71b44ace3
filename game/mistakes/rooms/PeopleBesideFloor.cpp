#include "game/mistakes/rooms/CopiedPeople.h"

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
    const auto* hotspot = person.get<Vek::Hotspot>();
    return !hotspot || !hotspot->walkToMarker || hotspot->walkToMarker->transform().localPosition().y != 0;
}

}

void CopiedPeople::Read(const OpenScene& scene) {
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

void CopiedPeople::Tell() const {
    for (const Person& person : besideFloor) {
        const auto other = std::ranges::find_if(
            floors, [&](const auto& floor) { return std::abs(floor.second - person.height) < 0.01f; });
        if (other != floors.end())
            Mistake::Tell(person.place, "it stands at the height " + TextOfUnits(person.height) +
                                            " of the floor in " + other->first + ", but here that is at " +
                                            TextOfUnits(person.floor) +
                                            "; somebody further back needs a \"Spot\" on the floor");
    }
}
