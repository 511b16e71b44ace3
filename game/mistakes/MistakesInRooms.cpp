/*
 * Checks the active scene for what players can't see, reach or use, and reports each find with its
 * place through Mistake::Tell. TellMistakesOfRoom is the way in: it joins the lists of the scene
 * and those from files into one Course, and the checks ask that whether something hidden, switched
 * off or covered can still change during play. The checks of positions first gather in Views what
 * the cameras show, then measure hotspots, starts and the floor against it. Much is read from the
 * active scene and the KickStarter, so the components passed in have to belong to the scene that
 * is active now.
 */
#include "game/mistakes/MistakesInRooms.h"

#include <algorithm>
#include <cmath>

#include "engine/bodies/Collider3D.h"
#include "engine/core/Numbers.h"
#include "engine/core/Similar.h"
#include "engine/files/Assets.h"
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/Shapes.h"
#include "engine/shapes/TouchShape.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "game/common/SceneObjectUtil.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInConversations.h"
#include "game/mistakes/MistakesInMemory.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/MistakesInOrder.h"
#include "game/mistakes/MistakesInPictures.h"
#include "game/mistakes/NamesInStory.h"
#include "game/mistakes/UnplacedThings.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/interaction/Vek_Trigger.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/save/remember/RememberScenery.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;

namespace {

constexpr std::string_view otherSide = "_VirtualGeometry";  // the object with what only the glasses show

void tell(const Component& component, const std::string& mistake) {
    Mistake::Tell(placeOf(component.object()), mistake);
}

/// Everything that can happen in the scene.
Course courseOfScene(const ListFiles& lists) {
    // The lists from files count whether or not something in this scene runs them. So an object
    // that is only switched on from such a file isn't reported as out of reach.
    Course course;
    for (const Vek::ActionList* list : Scenes::findAll<Vek::ActionList>(true)) course.Follow(*list);
    for (const Vek::ActionListAsset* list : lists) course.Follow(*list);
    return course;
}

/// Somebody who is only seen at the end, for example, needn't be touched.
bool doesAnything(const Vek::Hotspot& hotspot) {
    // An interaction that is there but has neither actions nor a conversation counts as nothing.
    // That is the difference between this and the plain test for an interaction in isIdle.
    const auto runs = [](const Vek::Button& button) {
        return button.interaction &&
               (!button.interaction->GetActions().empty() || button.interaction->conversation);
    };
    return runs(hotspot.unhandledInvButton) || std::ranges::any_of(hotspot.useButtons, runs) ||
           std::ranges::any_of(hotspot.invButtons, runs);
}

/// Whether players can use it, and nothing comes of that.
bool isIdle(const Vek::Hotspot& hotspot) {
    // One that begins switched off, or that also offers a look, is left out, for a tap on it isn't
    // simply a use that leads nowhere.
    const bool isOffered = hotspot.isActive() && !BeginsOff(hotspot) && hotspot.provideUseInteraction &&
                           !hotspot.provideLookInteraction &&
                           hotspot.interactionSource == Vek::InteractionSource::InScene;
    // A hotspot that only answers to an item isn't idle, since doesAnything asks the inventory
    // buttons too. If one of the use buttons lacks its interaction altogether, nothing is told
    // here.
    return isOffered && !hotspot.useButtons.empty() && !doesAnything(hotspot) &&
           std::ranges::all_of(hotspot.useButtons, [](const auto& use) { return bool(use.interaction); });
}

void readHotspot(const Vek::Hotspot& hotspot, const Course& course) {
    const auto* sight = hotspot.get<Vek::RememberVisibility>();
    // Hiding the picture doesn't switch off the hotspot, so the two starting states are compared.
    if (sight && sight->startState == Vek::Vek_OnOff::Off && !BeginsOff(hotspot))
        tell(hotspot,
             "it begins hidden and can be touched all the same; a RememberHotspot that begins \"Off\" waits "
             "for ActionHotspotEnable");
    // Being switched on can come from an action or from a call of "TurnOn" by name, so both are
    // asked. One that would do nothing anyway isn't worth a warning.
    if (BeginsOff(hotspot) && !course.Enables(hotspot) && !MayBeCalled(hotspot, "TurnOn") && doesAnything(hotspot))
        tell(hotspot, "nobody can ever touch it, for it begins \"Off\" and no ActionHotspotEnable changes that");
    if (const auto* picture = hotspot.get<SpriteRenderer>();
        picture && picture->sprite && IsBeyond(hotspot.object()))
        tell(hotspot,
             "its picture is there without the glasses, too, for it needs an object of its own below this one");
    if (isIdle(hotspot)) tell(hotspot, "a tap on it does nothing, for its Interaction has no \"actions\"");
    if (!hotspot.get<TouchShape>() && !hotspot.get<Collider3D>())
        tell(hotspot, "nobody can touch it, for it lacks a BoxShape");
}

/// Its own picture, or also those below it.
void readSight(const Vek::RememberVisibility& sight, const Course& course) {
    if (sight.startState != Vek::Vek_OnOff::Off || sight.object().getAbove<Animator>()) return;
    std::vector<Renderer*> hidden;
    // With affectChildren the pictures below count as well, and one of them that the course shows
    // is enough to keep this silent. If there is no Renderer at all, nothing is hidden and nothing
    // is told.
    if (sight.affectChildren)
        hidden = sight.object().getAllBelow<Renderer>(true);
    else if (auto* own = sight.get<Renderer>())
        hidden.push_back(own);
    if (!hidden.empty() &&
        std::ranges::none_of(hidden, [&](const Renderer* one) { return course.Shows(one->object()); }))
        tell(sight, "nobody ever sees it, for it begins \"Off\" and no ActionVisible changes that");
}

/// The one that can be touched, if there are several; null if there is none.
const TouchShape* shapeOf(const Vek::Hotspot& hotspot) {
    // The first active shape in the order of the components is taken. The cast also finds classes
    // derived from TouchShape.
    for (const auto& component : hotspot.object().components())
        if (const auto* shape = dynamic_cast<const TouchShape*>(component.get()); shape && shape->isActive())
            return shape;
    return nullptr;
}

/// Whether both can be touched at once. The glasses hide only what is in "_SetGeometry".
bool isThereWith(const Vek::Hotspot& found, const Vek::Hotspot& tapped) {
    // Two on the same side are there together. Something beyond the glasses never covers a thing
    // in the room, but a thing in the room covers one beyond unless it is in "_SetGeometry", which
    // is gone by then.
    return IsBeyond(found.object()) == IsBeyond(tapped.object()) ||
           (IsBeyond(tapped.object()) && found.object().root().name() != "_SetGeometry");
}

/// What a tap on this place of the hotspot means, once that is switched on. Others that begin switched off may never be
/// there together with it.
const Vek::Hotspot* findAt(Vector2 place, const Vek::Hotspot& tapped) {
    // All bits of the mask are set, so no layer is left out. The first hit that counts decides, so
    // the order in which the hits come matters.
    for (const Shapes::Hit& hit : Shapes::allAt(place, ~0u)) {
        const auto* found = hit.shape->get<Vek::Hotspot>();
        // This has to come before the test below: a hotspot that begins switched off would fail
        // that one, and whatever lies behind it would then pass for its cover.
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
    // The middle and four points around it are tried, and one that is covered is enough. Points
    // outside the shape are skipped: 0.1 from the right edge, the point 0.2 further right doesn't
    // count. A cover that the course moves is no obstacle, but the other points are still tried.
    for (const Vector2 side : {Vector2(0, 0), {finger, 0}, {-finger, 0}, {0, finger}, {0, -finger}}) {
        const Vek::Hotspot* found = shape.contains(place + side) ? findAt(place + side, hotspot) : nullptr;
        if (found && found != &hotspot && !course.Moves(found->object())) return found;
    }
    return nullptr;
}

/// Tries taps all over its shape if its middle is covered. Much of a large thing may lie behind smaller ones.
void readReach(const Vek::Hotspot& hotspot, const Course& course) {
    // Makes a grid of 144 points over the bounds.
    constexpr int tries = 12;  // in each direction
    const TouchShape* shape = shapeOf(hotspot);
    if (!shape || !hotspot.isActive()) return;
    const Area bounds = shape->bounds();
    const auto areaOf = [](const Area& area) { return area.size().x * area.size().y; };
    // Without a size the grid below would have no extent, so this ends the check with a message of
    // its own.
    if (bounds.size().x <= 0 || bounds.size().y <= 0)
        return tell(hotspot, "nobody can tap it, for it has no picture, and no BoxShape with a size");
    // Most hotspots are done here, as long as their middle is free; the many taps below are only
    // tried for the others. The message further down names what covers the middle, even if
    // something else covers other parts.
    const Vek::Hotspot* before = coverAt((bounds.min + bounds.max) / 2.0f, hotspot, *shape, course);
    if (!before) return;
    int covered = 0, all = 0;
    for (int i = 0; i < tries * tries; ++i) {
        // The remainder gives the column, the whole quotient the row, and the half moves the point
        // to the middle of its cell. For i = 13 both are 1, so the place lies 1.5 / 12 = 0.125 of
        // the size from the lower corner.
        const Vector2 part(float(i % tries) + 0.5f, float(i / tries) + 0.5f);
        const Vector2 place = bounds.min + bounds.size() * part / float(tries);
        if (!shape->contains(place)) continue;
        ++all;
        covered += coverAt(place, hotspot, *shape, course) != nullptr;
    }
    const TouchShape* cover = shapeOf(*before);
    // Compares the bounds, not the exact shapes. If the cover has no active shape, it doesn't
    // count as larger.
    const bool isBehindLarger = cover && areaOf(cover->bounds()) > areaOf(bounds);
    // Behind something larger, more than half is enough; behind something smaller, every point
    // tried has to be covered. With 80 of 144 points covered, 160 > 144 tells of it only if the
    // cover is the larger one.
    if (covered == all || (isBehindLarger && covered * 2 > all))
        tell(hotspot, "a tap on it mostly means " + before->object().path() +
                          ", which lies in front of it; where two overlap, the later one counts");
}

void readTrigger(const Vek::Vek_Trigger& trigger) {
    // Only the detection by collision needs a Body, so a trigger that has one, or that goes by
    // position, is left alone.
    if (trigger.get<TouchShape>() && !trigger.get<Body>() &&
        trigger.detectionMethod == Vek::TriggerDetectionMethod::RigidbodyCollision)
        tell(trigger, "it never runs without \"detectionMethod\": \"TransformPosition\"");
}

void readFigure(const Vek::Char& figure) {
    const auto* picture = figure.spriteChild ? figure.spriteChild->get<SpriteRenderer>() : nullptr;
    const auto* animator = figure.spriteChild ? figure.spriteChild->get<Animator>() : nullptr;
    // An empty SpriteRenderer is accepted if an Animator with a controller sits on the same
    // object. Figures without a spriteChild are skipped.
    if (picture && !picture->sprite && !(animator && animator->controller()))
        tell(*picture, "nobody can see it, for its SpriteRenderer lacks a \"sprite\"");
}

/// What a view of the room can show: from one of its boundaries to the other.
Area shownBy(const Vek::CameraRig& view) {
    // The boundaries are taken as the edges of the picture, not as the range of the camera's
    // middle. With a targetHeight of 10, y at 1 and boundaries at -12 and 12, the area goes from
    // (-12, -4) to (12, 6). Swapped boundaries have to be sorted out before, as readViews does.
    const Vector2 half(0, view.contentFitter.targetHeight / 2), middle(0, view.transform().position().y);
    Area shown;
    shown.add(Vector2(view.leftBoundary, 0) + middle - half);
    shown.add(Vector2(view.rightBoundary, 0) + middle + half);
    return shown;
}

/// What a closer look shows. One that moves by itself may show anything.
Area shownBy(const Camera& view) {
    constexpr float screen = 16 / 9.0f, everywhere = 1e6f;
    // The type has to be exactly _Camera, for a derived one may move. The object must have a
    // _Camera, since the pointer is used without a test; readViews makes sure of that.
    const bool isStill =
        view.orthographic && &view.object().get<Vek::_Camera>()->type() == &classOf<Vek::_Camera>();
    // An orthographicSize of 4.5 gives 4.5 * 16 / 9 = 8 to each side, so an area of 16 by 9.
    const float half = isStill ? view.orthographicSize : everywhere;
    Area shown;
    shown.add(Vector2(view.transform().position()) - Vector2(half * screen, half));
    shown.add(Vector2(view.transform().position()) + Vector2(half * screen, half));
    return shown;
}

/// What players can see of a room.
struct Views {
    // The rooms come from camera rigs with boundaries, the closer looks from other cameras. Find
    // hands out pointers into the first list, so it has to be filled before anybody keeps one;
    // readViews fills both lists before it checks any hotspot.
    std::vector<Area> rooms, closer;

    /// The first view of the room that shows some of it; null if none does.
    const Area* Find(const Area& thing) const {
        const auto view = std::ranges::find_if(rooms, [&](const Area& room) { return room.touches(thing); });
        return view == rooms.end() ? nullptr : &*view;
    }
    bool Show(const Area& thing) const {
        return Find(thing) || std::ranges::any_of(closer, [&](const Area& view) { return view.touches(thing); });
    }
    bool Show(Vector2 place) const { return Show(Area{place, place}); }
};

/// Half a screen away, or a few steps if that would be beside the thing for whoever takes its position for one in the room.
bool isFar(const Vek::Marker& spot, const Area& thing, const Area& shown) {
    constexpr float steps = 2;
    // Negative while x is within the thing, otherwise the way to its nearer edge: for a thing from
    // 3 to 5, x = 8 gives 3 and x = 4 gives -1.
    const auto distanceOf = [&](float x) { return std::max(thing.min.x - x, x - thing.max.x); };
    const float distance = distanceOf(spot.Position().x), inRoom = distanceOf(spot.transform().localPosition().x);
    // Half the width of a 16:9 screen is 8/9 of its height, so 8 for a height of 9. The second
    // part catches a position written as if it counted from the room: with the thing from 3 to 5
    // around x = 4, a local 4 ends up at 8, which is 3 away, while 4 itself would be right at the
    // thing.
    return distance > shown.size().y * 8 / 9 || (distance > steps && inRoom < steps / 2);
}

/// Where the player goes first.
void readSpot(const Vek::Marker& spot, const Vek::Hotspot& hotspot, const Area& thing, const Views& views) {
    const Area* shown = views.Find(thing);
    const std::string& name = hotspot.object().name();
    // A position of exactly zero means that the marker is where the hotspot is. Things at least 2
    // wide are left out, for the player doesn't hide them.
    if (const auto* picture = hotspot.get<SpriteRenderer>();
        picture && picture->sprite && thing.size().x < 2 && spot.transform().localPosition() == Vector3(0))
        tell(hotspot, "the player stands in front of it and hides it, for it lacks a \"Spot\" beside it");
    if (!views.Show(Vector2(spot.Position())))
        tell(spot, "it lies outside the picture; its position counts from that of " + name);
    else if (shown && isFar(spot, thing, *shown))
        tell(spot, "it lies far away from " + name + "; its position counts from there");
}

void readPlace(const Vek::Hotspot& hotspot, const Views& views) {
    constexpr float muchLarger = 1.5f;
    const TouchShape* shape = shapeOf(hotspot);
    if (!shape || !hotspot.isActive()) return;
    const Area bounds = shape->bounds();
    // Closer looks count here, so something that is only seen in one of them isn't reported. Its
    // spot isn't read if it lies outside, as that would only repeat the mistake.
    if (!views.Show(bounds)) return tell(hotspot, "it lies outside the picture");
    // Both corners of the view have to be inside for it to cover everything. Otherwise 1.5 times
    // the view in one direction is enough for the second warning: in a view of 16 by 9, a width of
    // 25 is more than 24.
    if (const Area* shown = views.Find(bounds); shown && bounds.contains(shown->min) && bounds.contains(shown->max))
        tell(hotspot, "it covers the whole picture; one unit of its size is 100 pixels");
    else if (shown &&
             (bounds.size().x > shown->size().x * muchLarger || bounds.size().y > shown->size().y * muchLarger))
        tell(hotspot,
             "it takes the taps on the floor before it, for it is larger than the picture; one unit of its "
             "size is 100 pixels");
    if (hotspot.walkToMarker) readSpot(*hotspot.walkToMarker, hotspot, bounds, views);
}

/// Checks that the background covers the whole view.
void readBackground(const Vek::CameraRig& view, const Area& shown, const Components& components) {
    Area painted;
    for (const auto* picture : AllOf<SpriteRenderer>(components)) {
        if (!picture->sprite || !picture->isActive()) continue;
        const Bounds bounds = picture->bounds();
        // Lower pictures are skipped, or a small thing at the edge would count as background
        // there. The tolerance of 0.1 is ten pixels.
        if (bounds.size().y < shown.size().y - 0.1f) continue;
        painted.add(Vector2(bounds.lowest));
        painted.add(Vector2(bounds.highest));
    }
    // Only the width is compared, since the height was asked of each picture above. Pictures side
    // by side count together: one from -12 to 0 and one from 0 to 12 fill a view from -12 to 12.
    // The message counts 100 pixels to a unit, so 24 by 10 becomes 2400 by 1000.
    if (painted.min.x > shown.min.x + 0.1f || painted.max.x < shown.max.x - 0.1f)
        tell(view, "no picture is as high and wide as what it can show, " +
                       textOfNumber(int(std::round(shown.size().x * 100))) + " by " +
                       textOfNumber(int(std::round(shown.size().y * 100))) + " pixels");
}

/// Checks that what is there can be seen in one of the views.
void readViews(const Components& components) {
    Views views;
    // A rig is left out here, for its boundaries and not its lens say what it shows; it is read in
    // the next loop.
    for (const auto* closer : AllOf<Camera>(components))
        if (closer->get<Vek::_Camera>() && !closer->get<Vek::CameraRig>()) views.closer.push_back(shownBy(*closer));
    for (const auto* view : AllOf<Vek::CameraRig>(components)) {
        if (!view->useBoundaries || view->targets.empty()) continue;  // without a target it shows a page
        // Such a view is only reported, not added, so that hotspots aren't measured against a
        // wrong area.
        if (view->leftBoundary > view->rightBoundary) {
            tell(*view, "its \"leftBoundary\" lies to the right of its \"rightBoundary\"");
            continue;
        }
        views.rooms.push_back(shownBy(*view));
        readBackground(*view, views.rooms.back(), components);
    }
    // Without a view of the room there is nothing to measure by, and each hotspot outside the
    // closer looks would be reported as outside the picture.
    if (views.rooms.empty()) return;
    for (const auto* hotspot : AllOf<Vek::Hotspot>(components)) readPlace(*hotspot, views);
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    for (const auto* start : AllOf<Vek::PlayerStart>(components)) {
        if (!views.Show(Vector2(start->Position()))) tell(*start, "it lies outside the picture");
        const bool isDefault = settings && settings->defaultPlayerStart == start;
        // Only starts that are in use need a camera: the default one, and those that name the
        // scene the player comes from.
        if (!start->cameraOnStart && (isDefault || !start->previousSceneName.empty()))
            tell(*start, "the view doesn't follow the player, for it lacks a \"cameraOnStart\"");
    }
    if (!settings) return;
    const TouchShape* floor = settings->navMesh ? settings->navMesh->Collider() : nullptr;
    if (floor && !views.Show(floor->bounds())) tell(*floor, "it lies outside the picture");
}

void readArrival(const Vek::SceneSettings& settings) {
    if (!InGameHints::AppearIn(Scenes::active().name())) return;
    // A course of its own, with only the lists that run on arrival. In that of the whole scene,
    // saving at some later point would hide that nothing is saved here.
    Course course;
    if (settings.cutsceneOnStart) course.Follow(*settings.cutsceneOnStart);
    if (settings.actionListAssetOnStart) course.Follow(*settings.actionListAssetOnStart);
    if (!course.IsSaved())
        tell(settings,
             "the game isn't saved when the player comes here, for no \"cutsceneOnStart\" runs an \"Arrive\"");
    else if (settings.cutsceneOnStart && !settings.actionListAssetOnStart &&
             CanEndUnsaved(*settings.cutsceneOnStart))
        tell(*settings.cutsceneOnStart,
             "the game isn't always saved when the player comes here, for this can end without running \"Arrive\"");
}

/// After loading a game, the list that sets a scene without anything to touch going doesn't run. Before the title, on
/// it and among the chapters nothing is saved.
void readStart(const Vek::SceneSettings& settings, const Components& components) {
    if (MistakesInNames::IsTitle(Scenes::active().name())) return;
    const auto canBeTouched = [](Component* one) {
        if (!one->isActive()) return false;
        if (dynamic_cast<const Vek::Hotspot*>(one)) return true;
        // The buttons of the player's menus don't count, for they don't belong to the scene. They
        // are told apart by the Canvas at their root.
        const auto* canvas = one->object().root().get<Canvas>();
        return dynamic_cast<const Selectable*>(one) && !Vek::KickStarter::playerMenus().GetMenuWithCanvas(canvas);
    };
    // All of this has to come together: a list at the start that leads on, none for loading, and
    // nothing active that players could touch to go on by themselves.
    if (settings.cutsceneOnStart && !settings.cutsceneOnLoad && std::ranges::none_of(components, canBeTouched) &&
        Course(*settings.cutsceneOnStart).Has<Vek::ActionScene, Vek::ActionEndGame, Vek::ActionEvent>())
        tell(settings, "after \"Continue\" nothing goes on here, for it lacks a cutsceneOnLoad");
}

/// Only those beside the room's KickStarter count.
void readOtherSettings(const Vek::SceneSettings& settings, const Components& components) {
    const SceneObject& room = settings.object().root();
    for (const auto* other : AllOf<Vek::SceneSettings>(components))
        if (other != &settings)
            tell(*other, "its SceneSettings do nothing, for those of " + settings.object().path() + " count" +
                             (&room == &settings.object()
                                  ? ""
                                  : "; this belongs among the \"children\" of \"" + room.name() + "\""));
}

/// Those who begin here may have a place of their own.
void readPlacesOfPlayers(const Components& components) {
    const Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    for (const Vek::PlayerPrefab& player : settings.players) {
        // The number has to be on the same object as the PlayerStart; a ConstantID with that
        // number on anything else doesn't count.
        const auto isPlace = [&](const Component* one) {
            const auto* number = dynamic_cast<const Vek::PlayerStart*>(one) ? one->get<Vek::ConstantID>() : nullptr;
            return number && number->constantID == player.startingPlayerStartID;
        };
        // Players who take the default start or begin in another scene need no place of their own
        // here.
        if (!player.useSceneDefaultPlayerStart && player.StartingSceneName() == Scenes::active().name() &&
            std::ranges::none_of(components, isPlace))
            Mistake::Tell(Vek::VekDebug::PlaceOf(&settings),
                          "player " + textOfNumber(player.ID) + " begins elsewhere in " + Scenes::active().name() +
                              ", for that has no PlayerStart with the \"constantID\" " +
                              textOfNumber(player.startingPlayerStartID));
    }
}

/// Some objects only work by their names.
void readNames() {
    const auto& roots = Scenes::active().roots();
    for (const std::string_view known : {otherSide, std::string_view("NormalVolume")}) {
        // If an object has the exact name, others with a similar one are left alone.
        if (std::ranges::count(roots, known, &SceneObject::name)) continue;
        for (const SceneObject* root : roots) {
            // Only the known name is offered to compare with, so the result stays empty unless the
            // root's name comes close to it.
            Similar similar(root->name());
            similar.add(known);
            if (!similar.name().empty())
                Mistake::Tell(placeOf(*root), "the game doesn't know it by this name" + similar.suggestion());
        }
    }
}

/// What is there only through the glasses needs them, and the component that puts them on.
void readGlasses() {
    const SceneObject* behind = nullptr;
    for (const SceneObject* root : Scenes::active().roots()) {
        if (root->name() != otherSide) continue;
        // The exchange keeps this root and gives back the one before. It is null for the first and
        // set for the second, so the second is the one reported.
        if (std::exchange(behind, root))
            Mistake::Tell(placeOf(*root),
                          "what is in it is there without the glasses, too, for there is another one before it");
    }
    // A room with nothing behind the glasses needs no "NormalVolume".
    if (!behind) return;
    if (!SceneObjectUtil::FindIfThere<SceneObject>("NormalVolume"))
        Mistake::Tell(placeOf(*behind),
                      "the room keeps its colours through the glasses, for it has no object \"NormalVolume\" with "
                      "\"template\": "
                      "\"templates/NormalVolume\"");
}

}

// Only the name of the topmost object counts, however deep the object lies below it, and it has to
// match exactly.
bool IsBeyond(SceneObject& object) {
    return object.root().name() == otherSide;
}

// The scene has to be active and loaded when this runs. Without settings, the checks of start,
// arrival and other settings are skipped and the rest still runs.
void TellMistakesOfRoom(const Components& components, const ListFiles& lists, bool isWholeCase) {
    readNames();
    readGlasses();
    if (AllOf<Vek::MainCamera>(components).empty())
        Mistake::Tell(
            FileOf(Scenes::active().name()),
            "nobody sees anything here, for it has no object with \"template\": \"templates/MainCamera\"");
    // Built once and handed on to the checks below, so that they agree on what can happen.
    const Course course = courseOfScene(lists);
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    if (settings) {
        readOtherSettings(*settings, components);
        readStart(*settings, components);
    }
    readPlacesOfPlayers(components);
    if (isWholeCase) {
        if (settings) readArrival(*settings);    // a new room may have no lists yet
        TellOfHiddenThings(components, course);  // reading the pictures takes time
    }
    readViews(components);
    if (InGameHints::AppearIn(Scenes::active().name())) TellOfUnplacedThings(components, course);
    for (const auto* hotspot : AllOf<Vek::Hotspot>(components)) {
        readHotspot(*hotspot, course);
        // The reach is worked out with flat shapes and places in x and y, which only fits a scene
        // seen in 2D.
        if (Vek::SceneSettings::CameraPerspective() == Vek::CameraPerspective::TwoD) readReach(*hotspot, course);
    }
    for (const auto* sight : AllOf<Vek::RememberVisibility>(components)) readSight(*sight, course);
    for (const auto* trigger : AllOf<Vek::Vek_Trigger>(components)) readTrigger(*trigger);
    for (const auto* figure : AllOf<Vek::Char>(components)) readFigure(*figure);
    for (const auto* talk : AllOf<Vek::Conversation>(components))
        MistakesInConversations::ReadHidden(*talk, course);
}
