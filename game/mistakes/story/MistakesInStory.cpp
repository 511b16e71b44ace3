/*
 * Gathers one story from the scenes as they are opened, then completes it and runs the checks on
 * it. The order in Tell matters: the case's files, the locks and the beginnings have to be in the
 * story before anything is followed from its start. The checks then pass on what they have told as
 * changes, which later ones take as given.
 */
#include "game/mistakes/story/MistakesInStory.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/items/MistakesInHints.h"
#include "game/mistakes/story/ClosedWays.h"
#include "game/mistakes/story/HowOften.h"
#include "game/mistakes/story/LostPlayers.h"
#include "game/mistakes/story/MissingThings.h"
#include "game/mistakes/story/SettledChecks.h"
#include "game/mistakes/story/StoryOfCase.h"
#include "game/mistakes/story/StoryOfScene.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"

namespace Scenes = Engine::Scenes;

void MistakesInStory::Read(const Components& components) {
    // A scene that is opened again is skipped, so that its ways and effects don't enter the story
    // twice.
    if (!scenes.insert(Scenes::active().name()).second) return;
    ReadScene(story, files, components);
    locks.Read(components);
    quests.Read(components);
    hints.merge(HintsSolvedIn(components));
}

/// A new game begins in the first scene, or with a chapter.
void MistakesInStory::ReadBegin() {
    const bool canBegin = scenes.contains(Scenes::nameOf(0));  // if not, that is told already
    // Without the first scene the start leads anywhere, so that the checks can still follow the
    // story.
    story.Lead(Story::start, canBegin ? story.Scene(Scenes::nameOf(0)) : Story::anywhere);
    for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
        if (const std::string scene = ItemValues::Stored(item, ItemProperty::Scene); !scene.empty())
            story.Lead(Story::start, story.Scene(scene));
}

bool MistakesInStory::CanBeFinished() const {
    // Follows the story as it is, without mended changes. A story that has no end counts as
    // finishable, which is why Tell may take the first of its ends when this is false.
    const Story::Reached reached = story.Follow(Story::start);
    return story.Ends().empty() ||
           std::ranges::any_of(story.Ends(), [&](Story::Moment end) { return reached.moments[size_t(end)]; });
}

void MistakesInStory::Tell() {
    // The story isn't whole before.
    ReadCase(story, files);
    LimitCounts(story);
    locks.Tell(story);
    ReadBegin();

    // What is told counts as mended from then on, so that nothing is told that only follows from it.
    Story::Changes mended;
    TellOfMissingThings(story, mended);
    const Doors doors = TellOfMissingDoors(story, scenes);
    quests.Tell(story);
    const bool canBeFinished = CanBeFinished();
    TellOfClosedWays(story, doors, mended);
    if (!canBeFinished && !Engine::Log::hasWarned())  // else that is why
        Mistake::Tell(story[*story.Ends().begin()].name, "nobody can finish the game, for no way leads here");
    // Followed once more, now with all that was mended. A hint's item has to be obtainable in a
    // moment reached this way; a value it gets elsewhere doesn't help.
    const Story::Reached reached = story.Follow(Story::start, mended);
    TellOfUnsolvedHints(hints, [&](int item) {
        return story.ValuesOf({Thing::Item, item}, &reached.moments).Meet(Need::Held(item));
    });
    TellOfSettledChecks(story);
    TellOfLostPlayers(story, mended);
}
