#pragma once
#include <string>
#include <vector>

#include "vekworks/core/Enumerations.h"
#include "vekworks/scenery/Marker.h"

namespace Vek {

class _Camera;

ENUMERATION(PlayerStartActiveOption, NoLimit, ActivePlayerOnly, InactivePlayersOnly)

/// Where the player appears in a scene: at the start that names the previous scene, otherwise at the default one.
class PlayerStart : public Marker {
public:
    COMPONENT(PlayerStart)

    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    FIELD(int, previousScene, -1);  // -1 or "" for a start that is only used as the default one
    FIELD(std::string, previousSceneName);
    FIELD(bool, fadeInOnStart);
    FIELD(float, fadeSpeed, 0.5f);  // seconds
    FIELD(Engine::Ref<_Camera>, cameraOnStart);
    // ---- If players can be switched
    FIELD(std::vector<int>, playerIDs);
    FIELD(bool, limitByPlayer);  // only for playerIDs
    FIELD(PlayerStartActiveOption, limitByActive, PlayerStartActiveOption::NoLimit);

    void PlacePlayerAt();  // the active player, and the camera
    void SetCameraOnStart();

    bool MatchesPreviousScene(int playerID) const;
    std::string GetPlayerPreviousSceneName(int playerID) const;  // "" if there is none
    int GetPlayerPreviousSceneIndex(int playerID) const;         // -1 if there is none

private:
    bool IsFor(int playerID) const;
};

}
