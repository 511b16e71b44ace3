#include "game/mistakes/rooms/MistakesInTaps.h"

#include <algorithm>

#include "engine/bodies/Collider3D.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/shapes/Shapes.h"
#include "engine/shapes/TouchShape.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/Hotspots.h"
#include "game/mistakes/reading/OpenScene.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/save/remember/RememberScenery.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Engine;

namespace {

// ---- Whether a tap does anything

/// Somebody who is only seen at the end, for example, needn't be touched.
bool doesAnything(const Vek::Hotspot& hotspot) {
    const auto runs = [](const Vek::Button& button) {
        return button.interaction &&
               (!button.interaction->GetActions().empty() || button.interaction->conversation);
    };
    return runs(hotspot.unhandledInvButton) || std::ranges::any_of(hotspot.useButtons, runs) ||
           std::ranges::any_of(hotspot.invButtons, runs);
}

/// Whether players can use it, and nothing comes of that.
bool isIdle(const Vek::Hotspot& hotspot) {
    const bool isOffered = hotspot.isActive() && !BeginsOff(hotspot) && hotspot.provideUseInteraction &&
                           !hotspot.provideLookInteraction &&
                           hotspot.interactionSource == Vek::InteractionSource::InScene;
    return isOffered && !hotspot.useButtons.empty() && !doesAnything(hotspot) &&
           std::ranges::all_of(hotspot.useButtons, [](const auto& use) { return bool(use.interaction); });
}

void readHotspot(const Vek::Hotspot& hotspot, const Course& course) {
    const auto* sight = hotspot.get<Vek::RememberVisibility>();
    if (sight && sight->startState == Vek::Vek_OnOff::Off && !BeginsOff(hotspot))
        Mistake::Tell(
            hotspot,
            "it begins hidden and can be touched all the same; a RememberHotspot that begins \"Off\" waits "
            "for ActionHotspotEnable");
    if (BeginsOff(hotspot) && !course.Enables(hotspot) && !MayBeCalled(hotspot, "TurnOn") && doesAnything(hotspot))
        Mistake::Tell(hotspot,
                      "nobody can ever touch it, for it begins \"Off\" and no ActionHotspotEnable changes that");
    if (const auto* picture = hotspot.get<SpriteRenderer>();
        picture && picture->sprite && IsBeyond(hotspot.object()))
        Mistake::Tell(
            hotspot,
            "its picture is there without the glasses, too, for it needs an object of its own below this one");
    if (isIdle(hotspot)) Mistake::Tell(hotspot, "a tap on it does nothing, for its Interaction has no \"actions\"");
    if (!hotspot.get<TouchShape>() && !hotspot.get<Collider3D>())
        Mistake::Tell(hotspot, "nobody can touch it, for it lacks a BoxShape");
}

// ---- What a tap means

/// Whether both can be touched at once. The glasses hide only what is in "_SetGeometry".
bool isThereWith(const Vek::Hotspot& found, const Vek::Hotspot& tapped) {
    return IsBeyond(found.object()) == IsBeyond(tapped.object()) ||
           (IsBeyond(tapped.object()) && found.object().root().name() != "_SetGeometry");
}

/// What a tap on this place of the hotspot means, once that is switched on. Others that begin switched off may never be
/// there together with it.
const Vek::Hotspot* findAt(Vector2 place, const Vek::Hotspot& tapped) {
    for (const Shapes::Hit& hit : Shapes::allAt(place, ~0u)) {
        const auto* found = hit.shape->get<Vek::Hotspot>();
        if (found == &tapped) return found;
        if (found && found->IsOn() && !BeginsOff(*found) && isThereWith(*found, tapped)) return found;
    }
    return nullptr;
}

/// What a tap there means instead, if a finger finds no room on the hotspot; null if it does. One that is covered can still be
/// tapped if what covers it can go away.
const Vek::Hotspot* coverAt(Vector2 place, const Vek::Hotspot& hotspot, const TouchShape& shape,
                            const Course& course) {
    constexpr float finger = 0.2f;  // from its middle
    for (const Vector2 side : {Vector2(0, 0), {finger, 0}, {-finger, 0}, {0, finger}, {0, -finger}}) {
        const Vek::Hotspot* found = shape.contains(place + side) ? findAt(place + side, hotspot) : nullptr;
        if (found && found != &hotspot && !course.Moves(found->object())) return found;
    }
    return nullptr;
}

/// Tries taps all over its shape if its middle is covered. Much of a large thing may lie behind smaller ones.
void readReach(const Vek::Hotspot& hotspot, const Course& course) {
    constexpr int tries = 12;  // in each direction
    const TouchShape* shape = ShapeOf(hotspot);
    if (!shape || !hotspot.isActive()) return;
    const Area bounds = shape->bounds();
    const auto areaOf = [](const Area& area) { return area.size().x * area.size().y; };
    if (bounds.size().x <= 0 || bounds.size().y <= 0)
        return Mistake::Tell(hotspot, "nobody can tap it, for it has no picture, and no BoxShape with a size");
    const Vek::Hotspot* before = coverAt((bounds.min + bounds.max) / 2.0f, hotspot, *shape, course);
    if (!before) return;
    int covered = 0, all = 0;
    for (int i = 0; i < tries * tries; ++i) {
        const Vector2 part(float(i % tries) + 0.5f, float(i / tries) + 0.5f);
        const Vector2 place = bounds.min + bounds.size() * part / float(tries);
        if (!shape->contains(place)) continue;
        ++all;
        covered += coverAt(place, hotspot, *shape, course) != nullptr;
    }
    const TouchShape* cover = ShapeOf(*before);
    const bool isBehindLarger = cover && areaOf(cover->bounds()) > areaOf(bounds);
    if (covered == all || (isBehindLarger && covered * 2 > all))
        Mistake::Tell(hotspot, "a tap on it mostly means " + before->object().path() +
                                   ", which lies in front of it; where two overlap, the later one counts");
}

}

void TellMistakesOfTaps(const OpenScene& scene) {
    for (const auto* hotspot : scene.All<Vek::Hotspot>()) {
        readHotspot(*hotspot, scene.course);
        if (Vek::SceneSettings::CameraPerspective() == Vek::CameraPerspective::TwoD)
            readReach(*hotspot, scene.course);
    }
}
