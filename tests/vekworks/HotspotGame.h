/*
 * Builds a room from JSON in which a player character is sent to hotspots by touch. A test passes
 * objects made by `thing`, the constructor opens the room, and `tap` turns a place in the room
 * into a screen point for a Finger to press and release. A hotspot's interaction logs that it is
 * used, which lets a test see whether a tap had its effect.
 */
#pragma once
#include "VekGame.h"
#include "engine/input/Input.h"
#include "engine/picture/Camera.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/Finger.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/character/Player.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"

namespace Vek {

/// A room seen from the side, ten units high, with Mara at its left end.
class HotspotGame : public VekGame {
public:
    /// A box of two units with a hotspot whose first button runs its list. `more` has further fields of the
    /// hotspot, and `buttons` further buttons.
    static std::string thing(const std::string& name, float x, const std::string& more = "",
                             const std::string& button = R"("playerAction": "WalkToMarker")",
                             const std::string& buttons = "") {
        // The order of the arguments isn't that of the parameters: $3 is `button`, $4 is `buttons`
        // and $5 is `more`. The parts refer to each other by the name, so it has to be unique in
        // the room. For thing("Lamp", 3) the box spans 2 to 4 in x and 1 to 3 in y, and the marker
        // is two units below its middle, at Mara's height.
        return filled(R"({"name": "$1", "position": [$2, 2, 0], "components": [
            {"class": "BoxShape", "size": [2, 2]}, {"class": "Highlight", "fadeTime": 0.1},
            {"class": "Interaction", "actions": [{"class": "ActionComment", "commentText": "$1 is used"}]},
            {"class": "Hotspot", "highlight": "$1", "walkToMarker": "$1/Spot", "provideUseInteraction": true,
             "useButtons": [{"interaction": "$1", $3}, $4], $5}],
            "children": [{"name": "Spot", "position": [0, -2, 0], "components": [{"class": "Marker"}]}]})",
                      name, x, button, buttons, more);
    }

    explicit HotspotGame(const std::string& objects, const std::string& settings = "", const Content& more = {})
        : VekGame(with(objects, more), listed({R"("hotspotLayer": "Hotspot", "actionCommentLogging": "Always",
            "inputMethod": "TouchScreen", "doubleTapHotspots": false)",
                                               settings})) {
        open("Room");
        frames(10);  // clicks are ignored in the first moments
    }

    Hotspot& hotspot(const std::string& name) const { return *Engine::Scenes::findObject(name)->get<Hotspot>(); }
    PlayerInteraction& interaction() const { return *KickStarter::playerInteraction(); }
    Player& mara() const { return *KickStarter::player(); }

    /// A quick tap at a place in the room.
    void tap(Engine::Vector2 place) { Finger(*this).tap(Finger::onScreen({place, 0})); }
    // Aims at the object's position, the middle of its box. The tap takes five frames, three with
    // the finger down and two after it.
    void tap(const std::string& name) { tap(Engine::Vector2(hotspot(name).transform().position())); }

private:
    static Content with(const std::string& objects, Content more) {
        // The constructor names "Hotspot" as the hotspotLayer, so that name has to stay among
        // these layers.
        more.emplace_back("game.json",
                          R"({"layers": ["Default", "Untouchable", "Hotspot", "DistantHotspot", "NavMesh"]})");
        more.emplace_back("scenes/Room.json", filled(R"({"objects": [{"name": "Engine", "components": [
            {"class": "KickStarter"}, {"class": "MultiSceneChecker"}, {"class": "SceneSettings"}, {"class": "EventManager"},
            {"class": "PlayerInput"}, {"class": "PlayerInteraction"}, {"class": "PlayerMovement"}, {"class": "PlayerCursor"},
            {"class": "ActionListManager"}, {"class": "LocalVariables"}, {"class": "NavigationManager"}]},
            {"name": "Camera", "tag": "MainCamera", "position": [0, 0, -10], "components": [{"class": "Camera"},
                {"class": "MainCamera", "fadeTexture": "curtain"}]},
            {"name": "Mara", "position": [-6, 0, 0], "components": [{"class": "Player",
            "turn2DCharactersIn3DSpace": false}]}, $1]})",
                                                     objects));
        return more;
    }
};

}
