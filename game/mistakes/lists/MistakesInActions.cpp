/*
 * Checks a single action by its own fields and by the tables, files and objects they point to,
 * without following the list around it. TellMistakesOfAction first looks for names that lead
 * nowhere and for empty object fields, whatever the class, and then offers the action to functions
 * that are each written for one class. Many of these hold back when a parameter ID is 0 or more,
 * since the value is then filled in from outside and can't be judged here. What they find goes to
 * Mistake with the place handed in.
 */
#include "game/mistakes/lists/MistakesInActions.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Similar.h"
#include "engine/files/Assets.h"
#include "engine/files/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ActionUnlockAchievement.h"
#include "game/actions/ScreenActions.h"
#include "game/data/Entity_SceneData.h"
#include "game/hud/ActionSceneTitle.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/CheckByClass.h"
#include "game/mistakes/reading/Lists.h"
#include "game/mistakes/reading/Players.h"
#include "game/mistakes/reading/SceneNames.h"
#include "vekworks/actions/CameraActions.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/PlaybackActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SoundActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using Engine::textOfNumber;

namespace {

// ---- Objects

/// What it names by a number or an address.
void readInputs(const Vek::Action& action, const std::string& place) {
    // The cast is there because Missing takes an action that isn't const.
    for (const std::string& missing : Vek::ActionInputs::Missing(const_cast<Vek::Action&>(action)))
        Mistake::TellMissing(place, missing);
}

/// Without these objects an action does nothing.
void readObjects(const Vek::Action& action, const std::string& place) {
    // Fields whose emptiness is told whichever action has them. Those that depend on the class or
    // on other fields of the action are sorted out in isNeeded.
    constexpr std::string_view needed[] = {
        "_char",    "animChar",      "canvasGroupFader", "charToMove",  "conversation", "director",   "dragObject",
        "hotspot",  "linkedObject",  "linkedProp",       "movePath",    "npcToMove",    "obToAffect", "obToMove",
        "obToRead", "objectToCheck", "shapeObject",      "spriteFader", "teleporter"};
    const auto* move = dynamic_cast<const Vek::ActionCharMove*>(&action);
    // An ActionCharMove needs its "movePath" for MoveOnNewPath alone; with any other method an
    // empty one is no mistake.
    const bool hasPath = move && move->movePathMethod != Vek::MovePathMethod::MoveOnNewPath;
    const auto* follow = dynamic_cast<const Vek::ActionCharFollow*>(&action);
    // The special cases have to come before the look into the table. "npcToMove" stands there too,
    // yet an ActionCharFollow with movePlayer set may leave it empty.
    const auto isNeeded = [&](std::string_view field) {
        // Other actions may leave a "marker" empty, so it is asked for in an ActionCharPathFind
        // alone.
        if (field == "marker") return dynamic_cast<const Vek::ActionCharPathFind*>(&action) != nullptr;
        if (field == "npcToMove" && follow) return !follow->movePlayer;
        // To stop following nobody has to be named, and following the player needs no character
        // either.
        if (field == "charToFollow" && follow)
            return !follow->followPlayer && follow->followType == Vek::FollowType::StartFollowing;
        return std::ranges::count(needed, field) > 0 && !(hasPath && field == "movePath");
    };
    for (const std::string_view field : Vek::ActionInputs::Unset(action))
        if (isNeeded(field))
            Mistake::TellOfLack(place, "it does nothing, for it lacks its \"" + std::string(field) + "\"" +
                                           (field == "charToFollow" ? " or \"followPlayer\": true" : ""));
}

void readCamera(const Vek::ActionCamera& change, const std::string& place) {
    // Any one of the four is enough: a camera, the way back, a parameter from 0 on or a constant
    // ID other than 0.
    if (!change.linkedCamera && !change.returnToLast && change.parameterID < 0 && !change.constantID)
        Mistake::TellOfLack(place, "it does nothing, for it lacks its \"linkedCamera\"");
}

/// Whether a list switches the object itself on.
bool isSwitchedOn(const Engine::SceneObject& object) {
    // Searches the events of all lists in the scene, not just of the one at hand, since another
    // list may switch the object on before. A call counts by its object and its operation alone.
    const auto events = ActionsOf<Vek::ActionEvent>(Engine::Scenes::findAll<Vek::ActionList>(true));
    return std::ranges::any_of(events, [&](const Vek::ActionEvent* event) {
        return std::ranges::any_of(event->engineEvent, [&](const Engine::Call& call) {
            return call.object == &object && call.operation == "SetActive";
        });
    });
}

void readSight(const Vek::ActionVisible& change, const std::string& place) {
    const Engine::SceneObject* object = change.obToAffect;
    // Asks for the object's own switch, not that of its parents. The search through all lists
    // comes last, so it runs just when everything else already speaks for a mistake.
    if (object && !object->isActiveSelf() && change.visState == Vek::VisState::Visible && !isSwitchedOn(*object))
        Mistake::Tell(place, object->path() +
                                 " stays hidden, for it has \"active\": false; what begins hidden needs a "
                                 "RememberVisibility with \"startState\": \"Off\" instead");
}

void readRemoval(const Vek::ActionInstantiate& change, const std::string& place) {
    // Without an object, a parameter or a constant ID there is nothing to remove.
    if (change.invAction == Vek::ActionInstantiate::InvAction::Remove && !change.sceneObject &&
        change.parameterID < 0 && !change.constantID)
        Mistake::TellOfLack(place, "it does nothing, for it lacks its \"sceneObject\"");
    // Adding needs a template, an address or a parameter. If a scene object is named in their
    // place, the action was most likely meant to remove it, so the message says how.
    if (change.invAction == Vek::ActionInstantiate::InvAction::Add && change.sceneObject &&
        !change.linkedTemplate && !change.referenceByAddress && change.parameterID < 0)
        Mistake::Tell(place, "it does nothing, for whatever is to go needs \"invAction\": \"Remove\"");
}

// ---- Films, titles and sounds

void readFilm(const Vek::ActionMovie& action, const std::string& place) {
    // For other types of clip "filePath" isn't looked at.
    if (action.movieClipType != Vek::MovieClipType::FullScreen) return;
    // Asked first, so that an empty path is told as lacking and not as a film with an empty name.
    if (action.filePath.empty())
        Mistake::Tell(place, "it shows nothing, for it lacks its \"filePath\"");
    else if (!Engine::Assets::contains(action.filePath))
        Mistake::TellMissing(place, "There is no film \"" + action.filePath + "\"");
}

void readTitle(const Vek::ActionSceneTitle& action, const std::string& place) {
    if (action.sceneTitle.empty()) Mistake::Tell(place, "it shows nothing, for it lacks its \"sceneTitle\"");
}

/// Music is found by its place in the table, ambience by its ID.
void readTrack(const Vek::SoundtrackAction& action, const std::string& place) {
    const bool isMusic = dynamic_cast<const Vek::ActionMusic*>(&action);
    // Other actions than Play and Crossfade need no valid track, so their trackID isn't looked at.
    if (action.trackIDParameterID >= 0 ||
        (action.musicAction != Vek::MusicAction::Play && action.musicAction != Vek::MusicAction::Crossfade))
        return;
    Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    const auto& tracks = isMusic ? settings.musicStorages : settings.ambienceStorages;
    // The entry is found by ID, and for music its position must be the same number. With the IDs 5
    // and 3 in the table, track 3 is found at position 1: fine for ambience, but told for music.
    const auto track = std::ranges::find(tracks, action.trackID, &Vek::MusicStorage::ID);
    if (track == tracks.end() || (isMusic && track - tracks.begin() != action.trackID))
        Mistake::Tell(place, "nobody hears it, for " + Vek::VekDebug::PlaceOf(&settings) + " has no track " +
                                 textOfNumber(action.trackID) + " at that place of its \"" +
                                 (isMusic ? "musicStorages" : "ambienceStorages") + "\"");
}

// ---- Doors, ends and menus

void readDoor(const Vek::ActionScene& door, const std::string& place) {
    // A door that chooses its scene in another way, or gets the name from a parameter, isn't
    // judged by "sceneName".
    if (door.chooseSceneBy != Vek::ChooseSceneBy::Name || door.sceneNameParameterID >= 0) return;
    if (door.sceneName.empty())
        Mistake::Tell(place, "it leads nowhere, for it lacks its \"sceneName\"");
    else if (door.sceneName == Engine::Scenes::active().name() &&
             !door.isAssetFile)  // a file leads there from others
        Mistake::Tell(place, "it leads back to the same scene");
}

void readDoorByNumber(const Vek::ActionSceneObject& door, const std::string& place) {
    // The table is loaded just for an ID from 0 on. If it can't be loaded, the scene counts as
    // missing too.
    const Entity_SceneData* scenes = door.sceneID >= 0 ? Entity_SceneData::Load() : nullptr;
    if (door.sceneID >= 0 && !(scenes && scenes->Find(door.sceneID)))
        Mistake::TellMissing(place, "There is no scene " + textOfNumber(door.sceneID) + " in the table of scenes");
}

/// Whoever forgets to say how the game ends closes it. In a file that says so elsewhere, that may be meant.
void readEnd(const Vek::ActionEndGame& end, const std::string& place) {
    const std::string& scene = Engine::Scenes::active().name();
    // Passes over other endings, actions in files and the title scene, where closing the game is a
    // normal choice.
    if (end.endGameType != Vek::Vek_EndGameType::QuitGame || end.isAssetFile || IsTitle(scene)) return;
    // Reads the scene's file as text, because the loaded action can't tell a QuitGame that was
    // written from one that is there by default. A file that can't be read counts as empty, and
    // nothing is told.
    const std::string file = Engine::Files::readPath(FileOf(scene)).value_or("");
    // The mistake is told if the file has an ActionEndGame but no "QuitGame" at all. A single
    // "QuitGame" anywhere in it silences the check for every ending of the scene.
    if (file.find("ActionEndGame") != file.npos && file.find("QuitGame") == file.npos)
        Mistake::Tell(place,
                      "the game closes here in place of going back to the title, for it lacks "
                      "\"endGameType\": \"RestartGame\"");
}

void readMenu(const Vek::ActionMenuState& change, const std::string& place) {
    const std::string& title = change.menuToChange;
    // A title that is empty or contains "[" isn't looked up; any other must equal the title of a
    // menu exactly.
    const auto& menus = Vek::KickStarter::playerMenus().GetMenus();
    if (title.empty() || title.find('[') != title.npos || std::ranges::count(menus, title, &Vek::Menu::title))
        return;
    // Titles are gathered for the suggestion after the search has failed, so a right title costs
    // no more than the search.
    Engine::Similar similar(title);
    for (const Vek::Menu* menu : menus) similar.add(menu->title);
    Mistake::TellMissing(place, "There is no menu \"" + title + "\"" + similar.suggestion());
}

// ---- Who is played

void readPlayer(const Vek::ActionPlayerSwitch& change, const std::string& place) {
    const Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    if (change.playerIDParameterID >= 0) return;
    // If players can't be switched, no ID would help, so this is the one thing told and the rest
    // is skipped.
    if (!Vek::SettingsManager::CanSwitchPlayers())
        return Mistake::Tell(place, "it does nothing, for " + Vek::VekDebug::PlaceOf(&settings) +
                                        " lacks \"playerSwitching\": \"Allow\"");
    const Vek::PlayerPrefab* player = Vek::KickStarter::settingsManager().GetPlayerPrefab(change.playerID);
    // A player without a playerOb is passed over in silence; one is told if its object has no
    // Player component.
    if (!player)
        Mistake::Tell(place, "it does nothing, for " + LackOfPlayer(change.playerID));
    else if (player->playerOb && !player->playerOb->object().get<Vek::Player>())
        Mistake::Tell(place, "nobody can play " + player->playerOb->address() + ", for it lacks a Player");
}

void readPlayerCheck(const Vek::ActionPlayerCheck& check, const std::string& place) {
    // Asked only where players can be switched. The check by ID also covers -1, which no player
    // has, so a forgotten "playerID" is found as well.
    if (check.playerIDParameterID < 0 && Vek::SettingsManager::CanSwitchPlayers() &&
        !Vek::KickStarter::settingsManager().GetPlayerPrefab(check.playerID))  // nobody has -1 either
        Mistake::Tell(place, "this is never true, for " + LackOfPlayer(check.playerID));
}

void readFollower(const Vek::ActionCharFollow& follow, const std::string& place) {
    // Matters only if the player is the one who follows; otherwise the follower comes from
    // "npcToMove", which readObjects asks for.
    if (follow.movePlayer && IsMissingPlayer(follow.movePlayerID))
        Mistake::Tell(place, "nobody follows, for " + LackOfPlayer(follow.movePlayerID));
}

// ---- Items, objectives and achievements

void readItemCheck(const Vek::ActionInventoryCheck& check, const std::string& place) {
    // An ID of 0 may belong to a real item, so FindItem has the last word. Positive IDs aren't
    // told here, and neither are checks for anything but a specific item.
    if (check.parameterID < 0 && check.invID <= 0 &&
        check.invCheckType == Vek::ActionInventoryCheck::InvCheckType::CarryingSpecificItem &&
        !Vek::InventoryManager::FindItem(check.invID))
        Mistake::Tell(place, "it asks for nothing, for it lacks its \"invID\"");
}

void readObjective(const Vek::ActionObjectiveSet& change, const std::string& place) {
    if (!Vek::KickStarter::inventoryManager().GetObjective(change.objectiveID))
        Mistake::TellMissing(place, "There is no objective " + textOfNumber(change.objectiveID));
}

void readPrize(const ActionUnlockAchievement& prize, const std::string& place) {
    // Prize() gives null if the index leads to no achievement.
    if (!prize.Prize())
        Mistake::TellMissing(place, "There is no achievement " + textOfNumber(prize.achievementIndex));
}

}

// No check stops the later ones, so one action can be told of several times. The groups of
// CheckByClass merely follow the sections above.
void TellMistakesOfAction(const Vek::Action& action, const std::string& place) {
    readInputs(action, place);
    readObjects(action, place);
    CheckByClass(action, place, readCamera, readSight, readRemoval);
    CheckByClass(action, place, readFilm, readTitle, readTrack);
    CheckByClass(action, place, readDoor, readDoorByNumber, readEnd, readMenu);
    CheckByClass(action, place, readPlayer, readPlayerCheck, readFollower);
    CheckByClass(action, place, readItemCheck, readObjective, readPrize);
}
