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
    /// hotspot.
    static std::string thing(const std::string& name, float x, const std::string& more = "",
                             const std::string& button = R"("playerAction": "WalkToMarker")") {
        return R"({"name": ")" + name + R"(", "position": [)" + std::to_string(x) + R"(, 2, 0], "components": [
            {"class": "BoxShape", "size": [2, 2]}, {"class": "Highlight", "fadeTime": 0.1},
            {"class": "Interaction", "actions": [{"class": "ActionComment", "commentText": ")" +
               name + R"( is used"}]},
            {"class": "Hotspot", "highlight": ")" +
               name + R"(", "walkToMarker": ")" + name + R"(/Spot", "provideUseInteraction": true,
             "useButtons": [{"interaction": ")" +
               name + R"(", )" + button + "}]" + more + R"(}],
            "children": [{"name": "Spot", "position": [0, -2, 0], "components": [{"class": "Marker"}]}]})";
    }

    explicit HotspotGame(const std::string& objects, const std::string& settings = "", const Content& more = {})
        : VekGame(with(objects, more), R"(, "hotspotLayer": "Hotspot", "actionCommentLogging": "Always",
            "inputMethod": "TouchScreen", "doubleTapHotspots": false)" +
                                           settings) {
        open("Room");
        frames(10);  // clicks are ignored in the first moments
    }

    Hotspot& hotspot(const std::string& name) const { return *Engine::Scenes::findObject(name)->get<Hotspot>(); }
    PlayerInteraction& interaction() const { return *KickStarter::playerInteraction(); }
    Player& mara() const { return *KickStarter::player(); }

    /// A quick tap at a place in the room.
    void tap(Engine::Vector2 place) { Finger(*this).tap(Finger::onScreen({place, 0})); }
    void tap(const std::string& name) { tap(Engine::Vector2(hotspot(name).transform().position())); }

private:
    static Content with(const std::string& objects, Content more) {
        more.emplace_back("game.json",
                          R"({"layers": ["Default", "Ignore Raycast", "Hotspot", "DistantHotspot", "NavMesh"]})");
        more.emplace_back("scenes/Room.json", R"({"objects": [{"name": "Engine", "components": [
            {"class": "KickStarter"}, {"class": "MultiSceneChecker"}, {"class": "SceneSettings"}, {"class": "EventManager"},
            {"class": "PlayerInput"}, {"class": "PlayerInteraction"}, {"class": "PlayerMovement"}, {"class": "PlayerCursor"},
            {"class": "ActionListManager"}, {"class": "LocalVariables"}, {"class": "NavigationManager"}]},
            {"name": "Camera", "tag": "MainCamera", "position": [0, 0, -10], "components": [{"class": "Camera"},
                {"class": "MainCamera", "fadeTexture": "curtain"}]},
            {"name": "Mara", "position": [-6, 0, 0], "components": [{"class": "Player", "turn2DCharactersIn3DSpace": false}]})" +
                                                  (objects.empty() ? "" : ", " + objects) + "]}");
        return more;
    }
};

}
