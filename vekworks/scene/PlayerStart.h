#pragma once
#include <string>
#include <vector>

#include "vekworks/core/Enumerations.h"
#include "vekworks/scenery/Marker.h"

namespace Vek {

class _Camera;

ENUMERATION(PlayerStartActiveOption, NoLimit, ActivePlayerOnly, InactivePlayersOnly)

/// Where the player enters a scene: the start that names the scene the player comes from, else the scene's default.
class PlayerStart : public Marker {
public:
    COMPONENT(PlayerStart)

    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    FIELD(int, previousScene, -1);
    FIELD(std::string, previousSceneName);
    FIELD(bool, fadeInOnStart);
    FIELD(float, fadeSpeed, 0.5f);  // seconds
    FIELD(Engine::Ref<_Camera>, cameraOnStart);
    FIELD(std::vector<int>, playerIDs);
    FIELD(bool, limitByPlayer);
    FIELD(PlayerStartActiveOption, limitByActive, PlayerStartActiveOption::NoLimit);

    void PlacePlayerAt();
    void SetCameraOnStart();

    bool MatchesPreviousScene(int playerID) const;
    std::string GetPlayerPreviousSceneName(int playerID) const;  // "" for none
    int GetPlayerPreviousSceneIndex(int playerID) const;         // -1 for none

private:
    bool IsFor(int playerID) const;
};

}
