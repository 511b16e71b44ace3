#include "game/mistakes/CaseReader.h"

#include "engine/scene/Place.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/mistakes/AddedObjects.h"
#include "game/mistakes/Circles.h"
#include "game/mistakes/MistakesInActions.h"
#include "game/mistakes/MistakesInConversations.h"
#include "game/mistakes/MistakesInForms.h"
#include "game/mistakes/MistakesInHints.h"
#include "game/mistakes/MistakesInItems.h"
#include "game/mistakes/MistakesInLists.h"
#include "game/mistakes/MistakesInMemory.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/MistakesInOrder.h"
#include "game/mistakes/MistakesInPictures.h"
#include "game/mistakes/MistakesInPlaces.h"
#include "game/mistakes/MistakesInPosts.h"
#include "game/mistakes/MistakesInRooms.h"
#include "game/mistakes/MistakesInSaving.h"
#include "game/mistakes/MistakesInSettings.h"
#include "game/mistakes/MistakesInSpeech.h"
#include "game/mistakes/MistakesInTaps.h"
#include "game/mistakes/MistakesInTranslations.h"
#include "game/mistakes/MistakesInVariables.h"
#include "game/mistakes/OpenScene.h"
#include "game/mistakes/TextBoxes.h"
#include "game/mistakes/TextsOfScene.h"
#include "game/mistakes/UnplacedThings.h"
#include "game/sns/SNSSceneManager.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/SceneActions.h"

namespace {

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
    MistakesInNames names;

    // What is there
    MistakesInNames::TellOfSharedNumbers(scene.components);
    for (const Engine::Component* component : scene.components)
        names.Read(*component, placeOf(component->object()));
    texts.Open(scene.name);
    ReadTexts(scene, boxes, texts);
    TellMistakesOfRoom(scene);
    TellMistakesOfPlaces(scene);
    TellMistakesOfTaps(scene);
    if (scene.isRoom) TellOfUnplacedThings(scene);
    if (isWholeCase) TellOfHiddenThings(scene);  // reading the pictures takes time
    TellOfNeedlessUses(scene);
    TellMistakesOfConversations(scene);
    for (const auto* page : scene.All<SNSSceneManager>()) TellMistakesOfPosts(*page, placeOf(page->object()));
    for (const auto* rules : scene.All<DocResearchItems>())
        TellMistakesOfConclusions(*rules, placeOf(rules->object()));

    // What its lists do
    ReadLists(scene, boxes, names);
    TellOfMissingValues(scene);
    TellOfNeedlessChecks(scene);
    MistakesInForms forms(boxes, texts);
    for (const List& list : BegunAlone(scene.lists)) forms.Read(list);
    TellOfCircles(scene.lists);
    TellOfLeftovers(scene);
    TellOfForgotten(scene);
    TellMistakesOfSaving(scene);
    TellOfCopiedSpeakers(scene);
    names.TellOfUnstartedLists(scene.components);
    names.TellOfUnopenedTalks(scene.components, scene.files);

    if (!isWholeCase) return;
    waysBack.Read(scene.components);
    const Components all = WithAdded(scene.components);
    story.Read(all);
    speakers.Read(all, scene.files);
}

/// Those of the scene, and those in files that are new. They are read as they are written.
void CaseReader::ReadLists(const OpenScene& scene, const TextBoxes& boxes, MistakesInNames& names) {
    std::set<const Vek::Action*> jumpedTo;
    std::vector<List> lists;
    for (const Vek::ActionList* list : scene.lists) {
        jumpedTo.merge(JumpedTo(list->GetActions()));
        lists.push_back(List(*list).AsWritten());
    }
    for (const Vek::ActionListAsset* file : scene.files) {
        jumpedTo.merge(JumpedTo(file->actions));
        if (readFiles.insert(file->address()).second) lists.push_back(List(*file).AsWritten());
    }
    for (const List& list : lists) {
        menus.Read(list.All());
        TellMistakesOfList(list, jumpedTo);
        for (int i = 0; i < int(list.All().size()); ++i) {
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
    TellMistakesOfSettings(names);
    TellMistakesOfItems(names, boxes, texts);
    TellMistakesOfTranslations();
    menus.Tell(texts);
    waysBack.Tell();
    if (!areAllRead) return;
    speakers.Tell();
    texts.TellOfMissing();
    story.Tell();
}
