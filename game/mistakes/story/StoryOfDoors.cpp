/*
 * Notes how an action takes players to another scene, ends or reloads the game, or changes who is
 * played. ReadDoor finds the type of the action, and the sceneOf functions turn its target into a
 * moment: a scene, the spot of a variable, or `anywhere`. Some spots are filled in elsewhere:
 * those for going back by LeadBack, those of variables by ReadCase. Each player has a spot that
 * leads to the scenes where they can wait; ReadPlayers goes by these ways, so it must run after
 * all doors are read.
 */
#include "game/mistakes/story/StoryOfDoors.h"

#include "engine/core/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ScreenActions.h"
#include "game/data/Entity_SceneData.h"
#include "game/mistakes/reading/AuthoredTexts.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

using Engine::textOfNumber;
using Moment = Story::Moment;
using Then = Story::Then;

namespace {

/// Where a text leads that names a scene: there, or wherever the variable says. Nothing if it is empty.
std::optional<Moment> sceneOf(Story& story, const std::string& name) {
    if (name.empty()) return {};
    // Only a name that is a single variable and nothing else can be followed: "[var:7]" leads to
    // the spot "variable 7", but "Room[var:7]" leads anywhere.
    if (name.find('[') == name.npos) return story.Scene(name);
    const std::vector<int> variables = VariablesIn(name);
    const bool isVariable = variables.size() == 1 && name == "[var:" + textOfNumber(variables[0]) + "]";
    return isVariable ? story.Spot("variable " + textOfNumber(variables[0])) : Story::anywhere;
}

template <class Door>
std::optional<Moment> sceneOf(Story& story, const Door& door) {
    // That the name doesn't count otherwise is told already.
    const bool isNamed = door.chooseSceneBy == Vek::ChooseSceneBy::Name || !door.sceneName.empty();
    // A parameter gets its value from whoever runs the list, so the scene could be any.
    if ((isNamed ? door.sceneNameParameterID : door.sceneNumberParameterID) >= 0) return Story::anywhere;
    return sceneOf(story, isNamed ? door.sceneName : Engine::Scenes::nameOf(door.sceneNumber));
}

/// By its number in the table of scenes.
std::optional<Moment> sceneOf(Story& story, const Vek::ActionSceneObject& door) {
    // This overload isn't a template, so it is chosen over the one above for this type of action.
    // Without a table or a fitting row, the door leads nowhere.
    const Entity_SceneData* table = Entity_SceneData::Load();
    const auto* row = table ? table->Find(door.sceneID) : nullptr;
    return row ? std::optional(story.Scene(row->filename)) : std::nullopt;
}

void readEnd(Story& story, const Vek::ActionEndGame& end, Moment at, Moment here, bool canEnd) {
    // Resetting leads back into the same scene. The other ends, apart from loading, count only
    // where canEnd is set; elsewhere what follows the moment stays as it was.
    if (end.endGameType == Vek::Vek_EndGameType::ResetScene)
        story.Lead(at, here, {.kind = Story::Kind::Next});
    else if (end.endGameType == Vek::Vek_EndGameType::LoadAutosave)
        story.SetThen(at, Then::Unknown);
    else if (canEnd)
        story.SetThen(at, Then::EndOfGame);
}

/// Leads to the scenes in which this player can wait.
Moment spotOf(Story& story, int player) {
    return story.Spot("player " + textOfNumber(player));
}

/// Where somebody in this scene becomes this player.
Moment switchTo(Story& story, int player, Moment here) {
    // The number of the scene is part of the name, so that ReadPlayers can settle the switch from
    // one scene and leave those from others open.
    return story.Spot("player " + textOfNumber(player) + " from " + textOfNumber(here));
}

/// Whether players touch somebody to become them, who is in the same scene then.
bool isOnPlayer(const List& list, const Vek::PlayerPrefab& player) {
    // A list without an object of its own isn't on anybody, so the answer is no.
    const auto* touched = list.Own() ? list.Own()->object().getAbove<Vek::Player>() : nullptr;
    return touched &&
           (touched->ID == player.ID || (player.playerOb && &touched->object() == &player.playerOb->object()));
}

/// Whoever isn't played any more waits here.
void readSwitch(Story& story, const Vek::ActionPlayerSwitch& change, const List& list, Moment at, Moment here) {
    // The new player takes the place of the old one, so nobody is left waiting and the scene stays
    // the same.
    if (change.takeOldPlayerPosition) return;
    // Who is being played isn't noted, so anybody but the new player may be left here. With
    // players 1, 2 and 3 and a switch to 2, the spots of 1 and 3 lead here, and 2 gets a spot for
    // the switch. If a parameter names the player, each one is treated as the new one.
    for (const Vek::PlayerPrefab& player : Vek::KickStarter::settingsManager().players) {
        if (player.ID != change.playerID && change.playerIDParameterID < 0) {
            story.Lead(spotOf(story, player.ID), here);
            continue;
        }
        if (isOnPlayer(list, player)) continue;
        const Moment next = switchTo(story, player.ID, here);
        // What follows stays Unknown until ReadPlayers finds that this player can wait in no other
        // scene.
        story.SetThen(next, Then::Unknown);
        story.Lead(next, spotOf(story, player.ID));
        story.Lead(at, next, {.kind = Story::Kind::Called});
    }
}

void readMove(Story& story, const Vek::ActionPlayerTeleportInactive& move, Moment here) {
    const bool isNamed = move.chooseSceneBy == Vek::ChooseSceneBy::Name;
    const auto there = sceneOf(story, isNamed ? move.newSceneName : Engine::Scenes::nameOf(move.newSceneIndex));
    // If the target names no scene, the player is taken to wait here.
    story.Lead(spotOf(story, move.playerID), move.moveToCurrentScene ? here : there.value_or(here));
}

}

void ReadDoor(StoryOfLists& lists, const List& list, int i, Moment at) {
    Story& story = lists.story;
    const Moment here = lists.here;
    const Vek::Action& action = *list.At(i);
    const auto goTo = [&](std::optional<Moment> scene) {
        if (!scene) return;
        // The name of a scene has no folder, so "Town/0_Title" fits as well. Spots and `anywhere`
        // have an empty name and can't be taken for the title. The way is added in either case.
        if (lists.canEnd && story[*scene].name.starts_with("0_"))
            story.SetThen(at, Then::EndOfGame);  // that is the title
        story.Lead(at, *scene, {.kind = Story::Kind::Next});
    };
    if (const auto* door = dynamic_cast<const Vek::ActionScene*>(&action)) {
        if (!door->onlyPreload) goTo(sceneOf(story, *door));
    } else if (const auto* other = dynamic_cast<const Vek::ActionSceneObject*>(&action)) {
        if (!other->onlyPreload) goTo(sceneOf(story, *other));
    } else if (const auto* back = dynamic_cast<const Vek::ActionSceneSwitchPrevious*>(&action)) {
        if (back->onlyPreload) return;
        // Where players came from isn't known yet, so the door leads to a spot that LeadBack
        // connects later. A list whose here is `anywhere` has no scene to come back from and leads
        // there directly.
        goTo(here == Story::anywhere ? here : story.Before(here));
        story.SetThen(at, Then::Unknown);
    } else if (const auto* added = dynamic_cast<const Vek::ActionSceneAdd*>(&action)) {
        // This doesn't use goTo: the way is merely Possible, and adding a scene doesn't count as
        // the end of the game.
        if (const auto scene = sceneOf(story, *added)) story.Lead(at, *scene);
    } else if (const auto* end = dynamic_cast<const Vek::ActionEndGame*>(&action)) {
        readEnd(story, *end, at, here, lists.canEnd);
    } else if (const auto* saves = dynamic_cast<const Vek::ActionSaveHandle*>(&action)) {
        if (saves->saveHandling == Vek::SaveHandling::LoadGame ||
            saves->saveHandling == Vek::SaveHandling::ContinueFromLastSave)
            story.SetThen(at, Then::Unknown);
    } else if (const auto* change = dynamic_cast<const Vek::ActionPlayerSwitch*>(&action)) {
        readSwitch(story, *change, list, at, here);
    } else if (const auto* move = dynamic_cast<const Vek::ActionPlayerTeleportInactive*>(&action)) {
        readMove(story, *move, here);
    }
}

void ReadPlayers(Story& story) {
    for (const Vek::PlayerPrefab& player : Vek::KickStarter::settingsManager().players) {
        const Moment waiting = spotOf(story, player.ID);
        const std::string begin = player.StartingSceneName();
        const bool isFirst = player.ID == Vek::KickStarter::settingsManager().GetDefaultPlayerID();
        story.SetFirst({Thing::Player, player.ID}, isFirst);
        // The first player is played from the beginning and so waits nowhere yet; switches and
        // moves add such scenes. The others wait where they start, which is scene number 0 if no
        // name is given.
        if (!isFirst) story.Lead(waiting, story.Scene(begin.empty() ? Engine::Scenes::nameOf(0) : begin));
        // Whoever can wait only in the same scene surely does, and the list goes on there.
        if (const std::set<Moment> scenes = story.ScenesAfter(waiting); scenes.size() == 1)
            story.SetThen(switchTo(story, player.ID, *scenes.begin()), Then::Ways);
    }
}
