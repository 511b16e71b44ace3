// How a scene gets its player.
#include "engine/core/Hash.h"
#include "engine/scene/Scenes.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

namespace Scenes = Engine::Scenes;

namespace {

// The ID of a player that belongs to a scene, as authors leave it. In the game it gets one of its own, below that.
constexpr int unnumberedLocal = -1;

/// An ID for the scene's own player, from the scene's index in the build table, otherwise from a hash of its name. It
/// is used in saves, so it must never change.
int localPlayerID(ChooseSceneBy referredToBy) {
    const int index = SceneChanger::CurrentSceneIndex();
    const bool isNumbered = referredToBy == ChooseSceneBy::Number && index >= 0;
    const int scene = isNumbered ? index : int(Engine::hash32(SceneChanger::CurrentSceneName()) & 0x3fffffff);
    return unnumberedLocal - 1 - scene;
}

void warnOfLocalPlayers(const std::vector<Player*>& present) {
    for (Player* one : present) {
        if (one->ID >= 0) continue;
        VekDebug::LogWarning("Local Player " + one->GetName(0) + " found in scene " + one->object().scene().name() +
                                 ". This is not allowed when Player Switching is enabled - in this mode, Players "
                                 "can only be spawned in.",
                             one);
    }
}

/// Its destination was in the previous scene.
void halt(Player& player) {
    player.EndPath();
    player.Halt(false);
}

}

void KickStarter::PreparePlayer() {
    SettingsManager& settings = settingsManager();
    SaveSystem& saves = saveSystem();

    saves.SpawnAllPlayers();
    const std::vector<Player*> present = Scenes::findAll<Player>();
    if (settings.playerSwitching == PlayerSwitching::DoNotAllow) {
        const auto withID = [&](int id) -> Player* {
            for (Player* one : present)
                if (one->ID == id) return one;
            return nullptr;
        };
        if (Player* local = withID(unnumberedLocal)) {
            local->ID = localPlayerID(settings.referenceScenesInSave);
            setPlayer(local);
            return;
        }
        if (Player* kept = withID(0)) {
            setPlayer(kept);
            halt(*kept);
            return;
        }
        if (Player* original = settings.GetDefaultPlayer()) setPlayer(original->SpawnFromPrefab(0));
    } else {
        warnOfLocalPlayers(present);
        if (PlayerPrefab* entry = settings.GetPlayerPrefab(saves.CurrentPlayerID())) entry->SpawnInScene(true);
    }

    if (player()) {
        halt(*player());
    } else if (settings.movementMethod != MovementMethod::None) {
        const bool areIgnored =
            settings.playerSwitching == PlayerSwitching::DoNotAllow && !settings.players.empty();
        VekDebug::LogWarning(
            areIgnored ? "No Player found - the \"players\" count only with \"playerSwitching\": \"Allow\"."
                       : "No Player found - this can be assigned in the Settings Manager.",
            &settings);
    }
    saves.SpawnFollowingPlayers();
}

namespace {

void loadBelongings(const PlayerData& record) {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    inventory.SetNull();
    inventory.RemoveRecipes();
    KickStarter::runtimeObjectives().ClearUniqueToPlayer();
    KickStarter::runtimeDocuments().ClearCollection();
    inventory.AssignPlayerInventory(InvCollection::LoadData(record.inventoryData));
    KickStarter::runtimeDocuments().AssignPlayerDocuments(record);
    KickStarter::runtimeObjectives().AssignPlayerObjectives(record);
    for (const Menu* menu : PlayerMenus::GetMenus())
        for (const auto& element : menu->elements)
            if (auto* box = dynamic_cast<MenuInventoryBox*>(element.get())) box->ResetOffset();
}

}

void KickStarter::setPlayer(Player* value) {
    if (value == player()) return;
    if (player()) Scenes::move(player()->object(), SceneChanger::CurrentScene());  // the scene owns it now
    cached.player = value;
    if (!value) return;

    SettingsManager& settings = settingsManager();
    if (value->IsLocalPlayer()) {
        for (Player* other : Scenes::findAll<Player>())
            if (other != value) other->RemoveFromScene();
        if (Player* original = settings.GetDefaultPlayer(false))
            VekDebug::Log("Local player " + value->GetName(0) + " found - this will override the default, " +
                              original->GetName(0) + ", for the duration of scene " +
                              value->object().scene().name(),
                          value);
    } else {
        if (SettingsManager::CanSwitchPlayers()) {
            if (const PlayerData* found = saveSystem().GetPlayerData(value->ID)) {
                const PlayerData record = *found;  // a copy, because event listeners may add records
                if (!settings.shareInventory) loadBelongings(record);
                if (mainCamera()) mainCamera()->LoadData(record, false);
            }
        }
        Scenes::keep(value->object());
    }

    StateHandler& states = stateHandler();
    states.IgnoreNavMeshCollisions();
    states.UpdateAllMaxVolumes();
    for (_Camera* camera : states.cameras) camera->ResetTarget();
    saveSystem().setCurrentPlayerID(value->ID);
    EventManager::Call_OnSetPlayer(value);
}

}
