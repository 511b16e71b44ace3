#include "vekworks/core/StatusBox.h"

#include <imgui.h>

#include "engine/core/Numbers.h"
#include "engine/core/Reader.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/SubScene.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

namespace {

void write(const std::string& text) { ImGui::TextUnformatted(text.c_str()); }

void writeScenes() {
    const SceneChanger* scenes = KickStarter::sceneChanger();
    if (!scenes || !scenes->SubScenesAreOpen()) return;
    write("Active scene: " + EngineVersionHandler::GetCurrentSceneName());
    std::string names;
    for (const auto& one : scenes->SubScenes())
        if (one) names += (names.empty() ? "" : ", ") + one->SceneName();
    write("Sub-scenes: " + names);
}

void writeLists(const char* heading, const ActiveLists& lists) {
    bool isFirst = true;
    for (const auto& record : lists) {
        if (!record->IsRunning()) continue;
        if (std::exchange(isFirst, false)) write(heading);
        ImGui::BulletText("%s", record->actionList->object().name().c_str());
    }
}

}

void StatusBox::DrawDebugWindow() {
    const SettingsManager* settings = KickStarter::settingsManager();
    const StateHandler* states = KickStarter::stateHandler();
    if (!settings || settings->showActiveActionLists != DebugWindowDisplays::EditorAndBuild || !states) return;

    ImGui::SetNextWindowSize({260, 0});
    if (ImGui::Begin("Vek status", nullptr, ImGuiWindowFlags_NoResize)) {
        write("Current game state: " + Engine::labelOf(states->gameState()));
        if (settings->useProfiles)
            write("Current profile ID: " + Engine::textOfNumber(Options::GetActiveProfileID()));
        writeScenes();
        if (const Player* player = KickStarter::player()) write("Current player: " + player->object().name());
        if (const MainCamera* camera = KickStarter::mainCamera()) {
            if (!camera->isEnabled())
                write("MainCamera: Disabled");
            else if (camera->attachedCamera)
                write("Current camera: " + camera->attachedCamera->object().name());
        }
        if (const PlayerInput* input = KickStarter::playerInput()) input->DrawStatus();
        if (enabledMapName) write("Keymap: " + enabledMapName());
        if (const ActionListManager* lists = KickStarter::actionListManager())
            writeLists("ActionLists running:", lists->ActiveLists());
        if (const ActionListAssetManager* lists = KickStarter::actionListAssetManager())
            writeLists("ActionList Assets running:", lists->ActiveLists());
        if (const ActionListManager* lists = KickStarter::actionListManager(); lists && lists->IsGameplayBlocked())
            write("Gameplay is blocked");
        if (states->MovementIsOff()) write("Movement system disabled");
        if (!states->CanInteract()) write("Interaction system disabled");
    }
    ImGui::End();
}

}
