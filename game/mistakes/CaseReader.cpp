/*
 * Reads a case scene by scene and reports its mistakes. ReadScene() first reads the components,
 * then the lists through ReadLists(), and last tells which names nothing refers to. What concerns
 * more than one scene gathers in members such as texts, menus and story, and TellOfCase() reports
 * on it, so it has to come after the ReadScene() calls. With isWholeCase false, less is gathered.
 */
#include "game/mistakes/CaseReader.h"

#include "engine/scene/Place.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/MistakesInSettings.h"
#include "game/mistakes/items/MistakesInHints.h"
#include "game/mistakes/items/MistakesInItems.h"
#include "game/mistakes/items/MistakesInPosts.h"
#include "game/mistakes/lists/Circles.h"
#include "game/mistakes/lists/Leftovers.h"
#include "game/mistakes/lists/MistakesInActions.h"
#include "game/mistakes/lists/MistakesInLists.h"
#include "game/mistakes/lists/MistakesInVariables.h"
#include "game/mistakes/reading/AddedObjects.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/rooms/MistakesInMemory.h"
#include "game/mistakes/rooms/MistakesInPictures.h"
#include "game/mistakes/rooms/MistakesInPlaces.h"
#include "game/mistakes/rooms/MistakesInRooms.h"
#include "game/mistakes/rooms/MistakesInSaving.h"
#include "game/mistakes/rooms/MistakesInTaps.h"
#include "game/mistakes/rooms/UnplacedThings.h"
#include "game/mistakes/talks/MistakesInConversations.h"
#include "game/mistakes/talks/MistakesInForms.h"
#include "game/mistakes/talks/MistakesInSpeech.h"
#include "game/mistakes/texts/MistakesInTranslations.h"
#include "game/mistakes/texts/TextBoxes.h"
#include "game/mistakes/texts/TextsOfScene.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/SceneActions.h"

namespace {

// An ActionSceneCheck is read with just the fields registered for Vek::Action itself, so its own,
// such as the scene it asks for, are left out.
void readNames(const Vek::Action& action, const std::string& place, MistakesInNames& names) {
    // Lists of the screens may ask for a scene that only another case has.
    if (dynamic_cast<const Vek::ActionSceneCheck*>(&action))
        names.Read(&action, Engine::classOf<Vek::Action>().fields(), place);
    else
        names.Read(action, place);
}

}

void CaseReader::ReadScene() {
    const OpenScene scene(isWholeCase);
    const TextBoxes boxes(isWholeCase);
    // Belongs to this scene alone. It has to take in the components and the lists before the last
    // two reports, or names that are used would pass as unused.
    MistakesInNames names;

    // What is there
    for (const Engine::Component* component : scene.components)
        names.Read(*component, placeOf(component->object()));
    MistakesInNames::TellOfSharedNumbers(scene);
    texts.Open(scene.name);
    ReadTexts(scene, boxes, texts);
    TellMistakesOfRoom(scene);
    TellMistakesOfPlaces(scene);
    TellMistakesOfTaps(scene);
    if (scene.isRoom) TellOfUnplacedThings(scene);
    if (isWholeCase) TellOfHiddenThings(scene);  // reading the pictures takes time
    TellOfNeedlessUses(scene);
    TellMistakesOfConversations(scene);
    TellMistakesOfPosts(scene);
    TellMistakesOfConclusions(scene);

    // What its lists do
    ReadLists(scene, boxes, names);
    TellOfMissingValues(scene);
    TellOfNeedlessChecks(scene);
    TellMistakesOfForms(scene, boxes, texts);
    TellOfCircles(scene);
    TellOfLeftovers(scene);
    TellOfForgotten(scene);
    TellMistakesOfSaving(scene);
    TellOfCopiedSpeakers(scene);

    // What nothing refers to
    names.TellOfUnstartedLists(scene);
    names.TellOfUnopenedTalks(scene);

    if (!isWholeCase) return;
    waysBack.Read(scene.components);
    people.Read(scene);
    const Components all = WithAdded(scene.components);
    story.Read(all);
    speakers.Read(all, scene.files);
}

/// Those of the scene, and those in files that are new. They are read as they are written.
void CaseReader::ReadLists(const OpenScene& scene, const TextBoxes& boxes, MistakesInNames& names) {
    // Gathered from all lists before the first one is judged, so that one is already judged with
    // the jumps of the last.
    std::set<const Vek::Action*> jumpedTo;
    std::vector<List> lists;
    for (const Vek::ActionList* list : scene.lists) {
        jumpedTo.merge(JumpedTo(list->GetActions()));
        lists.push_back(List(*list).AsWritten());
    }
    for (const Vek::ActionListAsset* file : scene.files) {
        jumpedTo.merge(JumpedTo(file->actions));
        // True only at the first insertion, so a file that scenes share is judged once, with the
        // first of them. Its jumps are merged each time all the same.
        if (readFiles.insert(file->address()).second) lists.push_back(List(*file).AsWritten());
    }
    for (const List& list : lists) {
        menus.Read(list.All());
        TellMistakesOfList(list, jumpedTo);
        for (int i = 0; i < int(list.All().size()); ++i) {
            // An empty entry is skipped but still counted, so that PlaceOf() gets the real index:
            // in a list of action, gap, action the last is 2.
            if (!list.At(i)) continue;
            const Vek::Action& action = *list.At(i);
            const std::string place = list.PlaceOf(i);
            readNames(action, place, names);
            TellMistakesOfAction(action, place);
            TellMistakesOfVariables(action, place);
            TellMistakesOfSpeech(action, place);
            ReadTexts(action, place, boxes, texts);
        }
    }
}

void CaseReader::TellOfCase(bool areAllRead) {
    const TextBoxes boxes(true);
    MistakesInNames names;
    TellMistakesOfSettings(names, boxes);
    TellMistakesOfItems(names, boxes, texts);
    TellMistakesOfTranslations();
    menus.Tell(texts);
    waysBack.Tell();
    people.Tell();
    // Unless all scenes were read it ends here; the three reports below draw on what the
    // ReadScene() calls gathered across the case.
    if (!areAllRead) return;
    speakers.Tell();
    texts.TellOfMissing();
    story.Tell();
}
