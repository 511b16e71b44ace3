/*
 * Draws a debug window as lines of text, reading the game's state anew in each call and storing
 * nothing. Some lines are written here and others by the managers' own DrawStatus, so the order of
 * the calls is the order in the window. What may be absent, such as the player or the camera, is
 * checked first and just leaves out its line.
 */
#include "vekworks/play/StatusBox.h"

#include <imgui.h>

#include "engine/core/Labels.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

namespace {

// Unformatted, so a percent sign in a name is shown as it is and not read as a format.
void write(const std::string& text) {
    ImGui::TextUnformatted(text.c_str());
}

}

void StatusBox::DrawDebugWindow() {
    const StateHandler& states = KickStarter::stateHandler();
    if (KickStarter::settingsManager().showActiveActionLists != DebugWindowDisplays::EditorAndBuild) return;

    // A height of 0 lets the window grow with its lines, while the width stays at 260.
    ImGui::SetNextWindowSize({260, 0});
    if (ImGui::Begin("Vek status", nullptr, ImGuiWindowFlags_NoResize)) {
        write("Current game state: " + Engine::labelOf(states.gameState()));
        Options::DrawStatus();
        KickStarter::sceneChanger().DrawStatus();
        if (const Player* player = KickStarter::player()) write("Current player: " + player->object().name());
        if (const MainCamera* camera = KickStarter::mainCamera()) camera->DrawStatus();
        if (const PlayerInput* input = KickStarter::playerInput()) input->DrawStatus();
        if (enabledMapName) write("Keymap: " + enabledMapName());
        if (const ActionListManager* lists = KickStarter::actionListManager()) lists->DrawStatus();
        KickStarter::actionListAssetManager().DrawStatus();
        if (const ActionListManager* lists = KickStarter::actionListManager(); lists && lists->IsGameplayBlocked())
            write("Gameplay is blocked");
        if (states.MovementIsOff()) write("Movement system disabled");
        if (!states.CanInteract()) write("Interaction system disabled");
    }
    // ImGui needs this call even if Begin returned false, as for a collapsed window.
    ImGui::End();
}

}
