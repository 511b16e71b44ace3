/*
 * Looks for what a scene lacks, misnames or never shows. TellMistakesOfRoom runs the checks one
 * after another; none depends on the result of another, and each tells its own mistakes. Most go
 * through the components of the OpenScene, but those for names and glasses go through the roots of
 * the active scene, so both must be the same scene. The places of players come from the settings
 * of the game and are compared with the starts found here.
 */
#include "game/mistakes/rooms/MistakesInRooms.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Similar.h"
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/TouchShape.h"
#include "game/common/SceneObjectUtil.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/Hotspots.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/SceneNames.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Vek_Trigger.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/remember/RememberScenery.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Engine;

namespace {

// ---- Its objects

/// Its own picture, or also those below it.
void readSight(const Vek::RememberVisibility& sight, const Course& course) {
    // An Animator above may switch the picture on during play, so such objects aren't judged.
    if (sight.startState != Vek::Vek_OnOff::Off || sight.object().getAbove<Animator>()) return;
    std::vector<Renderer*> hidden;
    if (sight.affectChildren)
        hidden = sight.object().getAllBelow<Renderer>(true);
    else if (auto* own = sight.get<Renderer>())
        hidden.push_back(own);
    // One picture that some list shows is enough for silence, even if others below the same object
    // stay hidden. Without any picture there is nothing to tell.
    if (!hidden.empty() &&
        std::ranges::none_of(hidden, [&](const Renderer* one) { return course.Shows(one->object()); }))
        Mistake::Tell(sight, "nobody ever sees it, for it begins \"Off\" and no ActionVisible changes that");
}

void readTrigger(const Vek::Vek_Trigger& trigger) {
    // Collisions need a Body, while comparing positions doesn't. A trigger without a shape is
    // passed over.
    if (trigger.get<TouchShape>() && !trigger.get<Body>() &&
        trigger.detectionMethod == Vek::TriggerDetectionMethod::RigidbodyCollision)
        Mistake::Tell(trigger, "it never runs without \"detectionMethod\": \"TransformPosition\"");
}

void readFigure(const Vek::Char& figure) {
    const auto* picture = figure.spriteChild ? figure.spriteChild->get<SpriteRenderer>() : nullptr;
    const auto* animator = figure.spriteChild ? figure.spriteChild->get<Animator>() : nullptr;
    // An Animator with a controller can set the sprite later, so a missing one counts only without
    // that.
    if (picture && !picture->sprite && !(animator && animator->controller()))
        Mistake::Tell(*picture, "nobody can see it, for its SpriteRenderer lacks a \"sprite\"");
}

/// Some objects only work by their names.
void readNames() {
    const auto& roots = Scenes::active().roots();
    for (const std::string_view known : {otherSide, std::string_view("NormalVolume")}) {
        // An object with the exact name ends the search, so others with similar names are left
        // alone.
        if (std::ranges::count(roots, known, &SceneObject::name)) continue;
        for (const SceneObject* root : roots) {
            // Compares one root with one known name. The result is empty if they aren't alike, so
            // a room that simply has no such object gets no message.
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
        // Keeps the newest and returns the one before it. That is null for the first, so with
        // three of them the second and the third are told.
        if (std::exchange(behind, root))
            Mistake::Tell(placeOf(*root),
                          "what is in it is there without the glasses, too, for there is another one before it");
    }
    // NormalVolume is needed only where something is there to be seen through the glasses.
    if (!behind) return;
    if (!SceneObjectUtil::FindIfThere<SceneObject>("NormalVolume"))
        Mistake::Tell(placeOf(*behind),
                      "the room keeps its colours through the glasses, for it has no object \"NormalVolume\" with "
                      "\"template\": "
                      "\"templates/NormalVolume\"");
}

// ---- Its settings

/// Only those beside the room's KickStarter count.
void readOtherSettings(const Vek::SceneSettings& settings, const OpenScene& scene) {
    const SceneObject& room = settings.object().root();
    for (const auto* other : scene.All<Vek::SceneSettings>())
        if (other != &settings)
            Mistake::Tell(*other, "its SceneSettings do nothing, for those of " + settings.object().path() +
                                      " count" +
                                      (&room == &settings.object()
                                           ? ""
                                           : "; this belongs among the \"children\" of \"" + room.name() + "\""));
}

/// Those who begin here may have a place of their own.
void readPlacesOfPlayers(const OpenScene& scene) {
    const Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    for (const Vek::PlayerPrefab& player : settings.players) {
        const auto isPlace = [&](const Vek::PlayerStart* start) {
            // A start without a ConstantID can't be meant by any player, so it never matches.
            const auto* number = start->get<Vek::ConstantID>();
            return number && number->constantID == player.startingPlayerStartID;
        };
        // Players who use the default start or begin in another scene don't concern this one. If
        // player 1 begins here at 7 and the starts have 3 and 5, that is told.
        if (!player.useSceneDefaultPlayerStart && player.StartingSceneName() == scene.name &&
            std::ranges::none_of(scene.All<Vek::PlayerStart>(), isPlace))
            Mistake::Tell(Vek::VekDebug::PlaceOf(&settings),
                          "player " + textOfNumber(player.ID) + " begins elsewhere in " + scene.name +
                              ", for that has no PlayerStart with the \"constantID\" " +
                              textOfNumber(player.startingPlayerStartID));
    }
}

}

void TellMistakesOfRoom(const OpenScene& scene) {
    // The checks go on after this, since none of them needs the camera.
    if (scene.All<Vek::MainCamera>().empty())
        Mistake::Tell(
            FileOf(scene.name),
            "nobody sees anything here, for it has no object with \"template\": \"templates/MainCamera\"");
    readNames();
    readGlasses();
    for (const auto* sight : scene.All<Vek::RememberVisibility>()) readSight(*sight, scene.course);
    for (const auto* trigger : scene.All<Vek::Vek_Trigger>()) readTrigger(*trigger);
    for (const auto* figure : scene.All<Vek::Char>()) readFigure(*figure);
    // Without settings that count, there is nothing to compare the others with.
    if (scene.settings) readOtherSettings(*scene.settings, scene);
    readPlacesOfPlayers(scene);
}
