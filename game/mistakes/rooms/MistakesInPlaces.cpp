/*
 * Compares where things lie and players stand with the rectangles that the views of a room can
 * show. TellMistakesOfPlaces first checks each view by itself, then gathers the usable ones in a
 * Views that the later checks share. If no view of the room is usable, it stops there, as nothing
 * is left to measure against. Closer cameras count for whether something can be seen at all, but
 * sizes and distances are measured against views of the room. From each hotspot the check goes on
 * to the marker where the player walks first.
 */
#include "game/mistakes/rooms/MistakesInPlaces.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/Numbers.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/shapes/TouchShape.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/AuthoredTexts.h"
#include "game/mistakes/reading/Floors.h"
#include "game/mistakes/reading/Hotspots.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/SceneFile.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Engine;

namespace {

// ---- What players can see

/// What a view of the room can show: from one of its boundaries to the other.
Area shownBy(const Vek::CameraRig& view) {
    // The boundaries are the outer edges of what is shown, not limits for the middle of the
    // camera. With -5 and 5, a height of 10.8 and the view at y 0, the area goes from (-5, -5.4)
    // to (5, 5.4).
    const Vector2 half(0, view.contentFitter.targetHeight / 2), middle(0, view.transform().position().y);
    Area shown;
    shown.add(Vector2(view.leftBoundary, 0) + middle - half);
    shown.add(Vector2(view.rightBoundary, 0) + middle + half);
    return shown;
}

/// What a closer look shows. One that moves by itself may show anything.
Area shownBy(const Camera& view) {
    constexpr float screen = 16 / 9.0f, everywhere = 1e6f;
    // The type must be exactly this one, since a derived camera may move. The component is used
    // without asking whether it is there, so callers have to check that first, as viewsOf does.
    const bool isStill =
        view.orthographic && &view.object().get<Vek::_Camera>()->type() == &classOf<Vek::_Camera>();
    const float half = isStill ? view.orthographicSize : everywhere;
    Area shown;
    // orthographicSize is half the height: 5.4 gives an area 10.8 high and, at 16 to 9, 19.2 wide.
    shown.add(Vector2(view.transform().position()) - Vector2(half * screen, half));
    shown.add(Vector2(view.transform().position()) + Vector2(half * screen, half));
    return shown;
}

/// What pictures show that are as high as the view.
Area paintedFor(const Area& shown, const OpenScene& scene) {
    Area painted;
    for (const auto* picture : scene.All<SpriteRenderer>()) {
        if (!picture->sprite || !picture->isActive()) continue;
        const Bounds bounds = picture->bounds();
        // Leaves out things that merely stand in the room. For a view 10.8 high, pictures count
        // from about 10.7 on.
        if (bounds.size().y < shown.size().y - 0.1f) continue;
        // The pictures are joined into one area, so a background made of pieces side by side
        // counts as a whole.
        painted.add(Vector2(bounds.lowest));
        painted.add(Vector2(bounds.highest));
    }
    return painted;
}

/// What players can see of a room.
struct Views {
    // Find returns a pointer into the rooms, so they mustn't change while one is in use.
    std::vector<Area> rooms, closer;
    Area painted;

    /// The first view of the room that shows some of it; null if none does.
    const Area* Find(const Area& thing) const {
        const auto view = std::ranges::find_if(rooms, [&](const Area& room) { return room.touches(thing); });
        return view == rooms.end() ? nullptr : &*view;
    }
    bool Show(const Area& thing) const {
        return Find(thing) || std::ranges::any_of(closer, [&](const Area& view) { return view.touches(thing); });
    }
    bool Show(Vector2 place) const { return Show(Area{place, place}); }
    /// Why they don't show it.
    const char* Lack(const Area& thing) const {
        // Makes sense only after Show has said no. If there is a picture at that place, the
        // boundaries are too narrow; otherwise the thing itself is misplaced.
        return painted.touches(thing) ? "it lies outside the \"View\", which shows only a part of the picture"
                                      : "it lies outside the picture";
    }
};

/// Without a target, a view shows a page.
bool isOfRoom(const Vek::CameraRig& view) {
    return view.useBoundaries && !view.targets.empty();
}

Views viewsOf(const OpenScene& scene) {
    Views views;
    // A camera with a CameraRig is judged by its boundaries in the next loop, not as a closer
    // look.
    for (const auto* closer : scene.All<Camera>())
        if (closer->get<Vek::_Camera>() && !closer->get<Vek::CameraRig>()) views.closer.push_back(shownBy(*closer));
    // Views with swapped boundaries are left out, for readView has told of them and their area
    // would mean nothing.
    for (const auto* view : scene.All<Vek::CameraRig>())
        if (isOfRoom(*view) && view->leftBoundary <= view->rightBoundary) views.rooms.push_back(shownBy(*view));
    for (const Area& room : views.rooms) views.painted.add(paintedFor(room, scene));
    return views;
}

void readView(const Vek::CameraRig& view, const OpenScene& scene) {
    if (!isOfRoom(view)) return;
    if (view.leftBoundary > view.rightBoundary)
        return Mistake::Tell(view, "its \"leftBoundary\" lies to the right of its \"rightBoundary\"");
    const Area shown = shownBy(view);
    const Area painted = paintedFor(shown, scene);
    // The height needs no test here, for paintedFor takes only pictures that are high enough. A
    // tenth of a unit is forgiven at either side.
    if (painted.min.x > shown.min.x + 0.1f || painted.max.x < shown.max.x - 0.1f)
        Mistake::Tell(view, "no picture is as high and wide as what it can show, " +
                                textOfNumber(int(std::round(shown.size().x * 100))) + " by " +
                                textOfNumber(int(std::round(shown.size().y * 100))) + " pixels");
}

/// A scene that has its own picture may still have the view of its template.
void readWidth(const Views& views, const OpenScene& scene) {
    const auto all = scene.All<Vek::CameraRig>();
    const auto view = std::ranges::find_if(all, [](const auto* one) { return isOfRoom(*one); });
    // With several views, one may show what another leaves out, so a narrow one proves nothing.
    if (views.rooms.size() != 1 || view == all.end()) return;
    const Area &shown = views.rooms[0], &painted = views.painted;
    // Up to a unit of hidden picture is let pass, and the scene's file is read only after this.
    if (painted.size().x < shown.size().x + 1) return;
    const Json file = ReadFileOf(scene.name);
    const auto isOwn = [&](const SpriteRenderer* picture) {
        // Looks for one picture that spans the whole painted width by itself and has an entry in
        // the scene's own file. One that comes from the template along with the view doesn't
        // count.
        return picture->sprite && picture->bounds().size().x == painted.size().x &&
               EntryOf(picture->object(), file);
    };
    if (!EntryOf((*view)->object(), file) && std::ranges::any_of(scene.All<SpriteRenderer>(), isOwn))
        Mistake::Tell(**view,
                      "players never see all of the picture, for the scene lacks a \"View\" with the "
                      "\"leftBoundary\" " +
                          TextOfUnits(painted.min.x) + " and the \"rightBoundary\" " + TextOfUnits(painted.max.x));
}

// ---- Things, and where players stand

/// Half a screen away, or a few steps if that would be beside the thing for whoever takes its position for one in the room.
bool isFar(const Vek::Marker& spot, const Area& thing, const Area& shown) {
    constexpr float steps = 2;
    // Zero or less while x is within the thing, otherwise the distance to its nearer edge.
    const auto distanceOf = [&](float x) { return std::max(thing.min.x - x, x - thing.max.x); };
    const float distance = distanceOf(spot.Position().x), inRoom = distanceOf(spot.transform().localPosition().x);
    // Eight ninths of the height are half the width at 16 to 9: 9.6 for 10.8. The second part
    // catches a position meant for the room: for a thing from 4 to 6 whose middle is at 5, a local
    // x of 5 puts the spot at 10. That is 4 away, though 5 itself would be within the thing.
    return distance > shown.size().y * 8 / 9 || (distance > steps && inRoom < steps / 2);
}

/// Where the player goes first.
void readSpot(const Vek::Marker& spot, const Vek::Hotspot& hotspot, const Area& thing, const Views& views) {
    // Null if just a closer look shows the thing. Then its distance isn't judged, as there is no
    // width of a room to compare with.
    const Area* shown = views.Find(thing);
    const std::string& name = hotspot.object().name();
    if (const auto* picture = hotspot.get<SpriteRenderer>();
        picture && picture->sprite && thing.size().x < 2 && spot.transform().localPosition() == Vector3(0))
        Mistake::Tell(hotspot, "the player stands in front of it and hides it, for it lacks a \"Spot\" beside it");
    if (!views.Show(Vector2(spot.Position())))
        Mistake::Tell(spot, "it lies outside the picture; its position counts from that of " + name);
    else if (shown && isFar(spot, thing, *shown))
        Mistake::Tell(spot, "it lies far away from " + name + "; its position counts from there");
}

void readPlace(const Vek::Hotspot& hotspot, const Views& views) {
    constexpr float muchLarger = 1.5f;
    const TouchShape* shape = ShapeOf(hotspot);
    if (!shape || !hotspot.isActive()) return;
    const Area bounds = shape->bounds();
    // Stops here, for neither the size nor the marker says much about a thing that is misplaced
    // itself.
    if (!views.Show(bounds)) return Mistake::Tell(hotspot, views.Lack(bounds));
    // Holding two opposite corners means holding the whole view. This comes before the test for
    // size, so that a huge thing is told of once.
    if (const Area* shown = views.Find(bounds); shown && bounds.contains(shown->min) && bounds.contains(shown->max))
        Mistake::Tell(hotspot, "it covers the whole picture; one unit of its size is 100 pixels");
    else if (shown &&
             (bounds.size().x > shown->size().x * muchLarger || bounds.size().y > shown->size().y * muchLarger))
        Mistake::Tell(
            hotspot,
            "it takes the taps on the floor before it, for it is larger than the picture; one unit of its "
            "size is 100 pixels");
    if (hotspot.walkToMarker) readSpot(*hotspot.walkToMarker, hotspot, bounds, views);
}

/// Whether the first list moves somebody, who may come down some stairs.
bool isMovedFirst(const Vek::SceneSettings* settings) {
    return settings && settings->cutsceneOnStart &&
           Course(*settings->cutsceneOnStart)
               .Has<Vek::ActionTeleport, Vek::ActionCharPathFind, Vek::ActionCharMove>();
}

void readStart(const Vek::PlayerStart& start, const Vek::SceneSettings* settings, const Views& views,
               const Floors& floors) {
    const Vector2 place(start.Position());
    if (!views.Show(place))
        Mistake::Tell(start, views.Lack({place, place}));
    else if (floors.usual && views.Show(Vector2(place.x, *floors.usual)) && !floors.Has(place.y) &&
             !isMovedFirst(settings))
        Mistake::Tell(start,
                      "players don't stand on the floor there, whose height is " + TextOfUnits(*floors.usual));
    const bool isDefault = settings && settings->defaultPlayerStart == &start;
    // Other starts are let pass, as they are neither the default nor tied to a scene that the
    // player comes from.
    if (!start.cameraOnStart && (isDefault || !start.previousSceneName.empty()))
        Mistake::Tell(start, "the view doesn't follow the player, for it lacks a \"cameraOnStart\"");
}

}

void TellMistakesOfPlaces(const OpenScene& scene) {
    // Runs before the rooms are counted, so that a scene whose only view has swapped boundaries
    // still gets its message.
    for (const auto* view : scene.All<Vek::CameraRig>()) readView(*view, scene);
    const Views views = viewsOf(scene);
    if (views.rooms.empty()) return;
    for (const auto* hotspot : scene.All<Vek::Hotspot>()) readPlace(*hotspot, views);
    readWidth(views, scene);
    const Floors floors(scene);
    for (const auto* start : scene.All<Vek::PlayerStart>()) readStart(*start, scene.settings, views, floors);
    // The settings, the mesh and its collider may each be missing; then there is no floor to
    // check.
    const Vek::NavMeshBase* ground = scene.settings ? scene.settings->navMesh.get() : nullptr;
    const TouchShape* floor = ground ? ground->Collider() : nullptr;
    if (floor && !views.Show(floor->bounds())) Mistake::Tell(*floor, "it lies outside the picture");
}
