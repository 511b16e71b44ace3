/*
 * Provides a test bench that writes a small game as JSON text, runs it and moves a simulated
 * finger over it. Tests join the pieces from aTrack and aThing, hand them to play, and then drag
 * with press, slide and lift, which let frames pass. Each play replaces the whole game, so
 * references taken from thing or track before it are invalid afterwards.
 */
#pragma once
#include "SoundFiles.h"
#include "engine/picture/Camera.h"
#include "vekworks/Finger.h"
#include "vekworks/Near.h"
#include "vekworks/VekGame.h"
#include "vekworks/moveable/DragTracks.h"
#include "vekworks/moveable/Moveable_Drag.h"
#include "vekworks/moveable/Moveable_PickUp.h"

namespace Vek {

/// A workbench in front of the camera, with a visible height of ten units, used by touch.
struct Dragging : testing::Test {
    static inline const std::string body = R"({"class": "RigidBody", "drag": 4})";
    // Without this setting the drag acts as a force, and the object falls behind the finger.
    static inline const std::string byPointer = R"("dragMovementCalculation": "CursorPosition")";
    // Tracks run along their own up axis, which this rotation turns to the right. A track of
    // length 4 then goes from -2 to 2, and a value of 0.75 lies at x = 1.
    static inline const std::string toTheRight = R"("position": [-2, 0, 0], "rotation": [0, 0, -90])";

    static std::string aTrack(const std::string& kind, const std::string& more, const std::string& place = "") {
        return filled(
            R"({"name": "Track", $1, "components": [{"class": "DragTrack_$2", $3},
                {"class": "RememberTrack", "constantID": 1}]})",
            place, kind, more);
    }
    /// An object of one unit on the track "Track".
    static std::string aThing(const std::string& more = "", const std::string& beside = "",
                              const std::string& place = "") {
        // The text in more sets up the dragging component, while beside adds whole components to
        // the same object.
        return filled(
            R"({"name": "Thing", $1, "components": [{"class": "BoxCollider"}, $2,
                {"class": "Moveable_Drag", "track": "Track", $3}, {"class": "RememberMoveable", "constantID": 2}]})",
            place, beside, more);
    }
    void play(const std::string& objects, const std::string& inputMethod = "TouchScreen") {
        // Ends the old game first; otherwise make_unique would build the new one while the old one
        // still exists.
        game.reset();
        game = std::make_unique<VekGame>(
            TestGame::Content{
                {"game.json", R"({"layers": ["Default", "Untouchable", "Hotspot"]})"},
                {"DragCollider.json",
                 R"({"class": "Template", "object": {"name": "End", "components": [{"class": "BoxCollider", "size": [1, 1, 0.1]}]}})"},
                {"click.wav", silence(60)},
                {"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
                    {"action": "InteractionA", "input": "e"}, {"action": "CursorHorizontal", "input": "right"}]}]})"},
                {"scenes/Room.json", filled(
                                         R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"},
                    {"class": "MultiSceneChecker"},
                    {"class": "SceneSettings"}, {"class": "EventManager"}, {"class": "PlayerInput"}, {"class": "PlayerInteraction"},
                    {"class": "ActionListManager"}, {"class": "LocalVariables"}]},
                    {"name": "Camera", "tag": "MainCamera", "position": [0, 0, -10], "components": [
                        {"class": "Camera", "orthographic": true, "orthographicSize": 5}, {"class": "MainCamera", "fadeTexture": "curtain"}]},
                    {"name": "Snapped", "components": [{"class": "Cutscene", "actionListType": "RunInBackground",
                        "actions": [{"class": "ActionComment", "commentText": "it snaps"}]}]},
                    {"name": "Moved", "components": [{"class": "Cutscene", "actionListType": "RunInBackground",
                        "actions": [{"class": "ActionComment", "commentText": "it moves"}]}]}, $1]})",
                                         objects)}},
            filled(R"("inputMethod": "$1", "movementMethod": "PointAndClick", "actionCommentLogging": "Always")",
                   inputMethod));
        // A finger is built from one game, so each new game needs a new one.
        finger.emplace(*game);
        game->open("Room");
        game->frames(10);
    }

    static Moveable_Drag& thing() { return *Engine::Scenes::findObject("Thing")->get<Moveable_Drag>(); }
    static DragTrack& track() { return *Engine::Scenes::findObject("Track")->get<DragTrack>(); }
    // Keeps the place as the start of the next slide. play doesn't reset it, so press before
    // sliding in a new game.
    void press(Engine::Vector3 place, int count = 5) {
        finger->touch(Finger::onScreen(place), count);
        pressed = place;
    }
    void slide(Engine::Vector3 to, int frames = 30) {
        // Covers a growing share of the remaining way, which gives equal steps and ends exactly at
        // the goal: from 0 to 3 in three frames the shares are 1/3, 1/2 and 1, passing 1, 2 and 3.
        for (int i = 1; i <= frames; ++i) press(Engine::lerp(pressed, to, 1.0f / float(frames - i + 1)), 1);
        game->frames(20);
    }
    void lift() { finger->letGo(3); }
    // Counts messages equal to the words, not those that merely contain them.
    int times(const std::string& words) const { return int(std::ranges::count(game->messages, words)); }
    static void expectNear(Engine::Vector3 seen, Engine::Vector3 expected, float by = 0.05f) {
        ::expectNear(seen, expected, by);
    }

    std::unique_ptr<VekGame> game;
    // Declared after game, so it is destroyed before the game it was built from.
    std::optional<Finger> finger;
    Engine::Vector3 pressed{0};
};

}
