/*
 * Takes the bounds of each walkable ground in a scene and tells whether a height belongs to one of
 * them.
 */
#include "game/mistakes/reading/Floors.h"

#include <algorithm>

#include "engine/shapes/TouchShape.h"
#include "game/mistakes/reading/OpenScene.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/scene/SceneSettings.h"

Floors::Floors(const OpenScene& scene) {
    for (const auto* ground : scene.All<Vek::NavMeshBase>()) {
        const Engine::TouchShape* shape = ground->Collider();
        if (!shape) continue;
        all.push_back(shape->bounds());
        const bool isFirst = scene.settings && scene.settings->navMesh.get() == ground;
        // A floor from 0 to 0.1 is flat enough and gives 0.05; one that rises by 1 leaves usual
        // empty.
        if (isFirst && all.back().size().y <= step) usual = all.back().centre().y;
    }
}

bool Floors::Has(float height) const {
    return std::ranges::any_of(all, [&](const Engine::Area& floor) {
        // The same floor takes heights from about -0.2 to 0.3.
        return height >= floor.min.y - step && height <= floor.max.y + step;
    });
}
