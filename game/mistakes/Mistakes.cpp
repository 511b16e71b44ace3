#include "game/mistakes/Mistakes.h"

#include <algorithm>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/frame/Time.h"
#include "engine/play/Play.h"
#include "engine/scene/Place.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Circles.h"
#include "game/mistakes/MistakesInActions.h"
#include "game/mistakes/MistakesInForms.h"
#include "game/mistakes/MistakesInHints.h"
#include "game/mistakes/MistakesInItems.h"
#include "game/mistakes/MistakesInLists.h"
#include "game/mistakes/MistakesInMemory.h"
#include "game/mistakes/MistakesInMenus.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/MistakesInOrder.h"
#include "game/mistakes/MistakesInPosts.h"
#include "game/mistakes/MistakesInRooms.h"
#include "game/mistakes/MistakesInStory.h"
#include "game/mistakes/OwnTexts.h"
#include "game/mistakes/SpeakersInFiles.h"
#include "game/mistakes/StoryOfScene.h"
#include "game/mistakes/WaysBack.h"
#include "game/sns/SNSSceneManager.h"
#include "game/text/TranslatableText.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/character/Speaker.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;
using Vek::KickStarter;

void Mistake::Tell(const std::string& place, const std::string& mistake) {
    Log::warnOnce(place + ": " + mistake);
}
void Mistake::TellMissing(const std::string& place, const std::string& missing) {
    Log::warnOnce(missing + " (" + place + ")");
}
void Mistake::TellOfLack(const std::string& place, const std::string& mistake) {
    if (Scenes::active().missing().empty()) Tell(place, mistake);
}

namespace {

/// Whether the active scene's lists and hotspots do nothing.
bool isDead() {
    const auto isThere = [](const auto& found) { return found && &found->object().scene() == &Scenes::active(); };
    const bool needsEngine =
        isThere(Scenes::findFirst<Vek::Hotspot>()) || isThere(Scenes::findFirst<Vek::ActionList>());
    return needsEngine && !isThere(Scenes::findFirst<KickStarter>());
}

Routine settle() {
    constexpr double longest = 60;
    const double end = Time::unscaled() + longest;
    while (!KickStarter::hasSceneChanger() || KickStarter::sceneChanger().IsLoading()) {
        if (Time::unscaled() > end)
            throw std::runtime_error("the scene \"" + Scenes::active().name() + "\" never starts");
        co_await nextFrame();
    }
}

/// Its own lists. Those of files are read as such.
std::vector<Vek::ActionList*> listsOfScene() {
    std::vector<Vek::ActionList*> lists = Scenes::findAll<Vek::ActionList>(true);
    std::erase_if(lists, [](const Vek::ActionList* list) {
        return list->source != Vek::ActionListSource::InScene || dynamic_cast<const Vek::RuntimeActionList*>(list);
    });
    return lists;
}

/// Reads each scene that opens.
class CaseReader {
public:
    void ReadScene();
    /// Opens all scenes.
    Routine ReadCase();
    bool IsWholeCase() const { return isWholeCase; }

private:
    void ReadComponents(const Components& components, const TextBoxes& boxes, MistakesInNames& names);
    void ReadText(const Vek::ITranslatable& text, const Component& component);
    void ReadWrittenLists(const std::vector<Vek::ActionList*>& lists, const ListFiles& files,
                          const TextBoxes& boxes, MistakesInNames& names);

    bool isWholeCase = false;
    OwnTexts texts;
    MistakesInStory story;
    MistakesInMenus menus;
    WaysBack waysBack;
    SpeakersInFiles speakers;
    std::set<std::string> readFiles;  // of lists; what they say is told once, not in every scene again
};

void CaseReader::ReadScene() {
    Components components;
    for (const SceneObject* root : Scenes::active().roots())
        std::ranges::copy(root->getAllBelow<Component>(true), std::back_inserter(components));
    const std::vector<Vek::ActionList*> lists = listsOfScene();
    const ListFiles files = Assets::loaded<Vek::ActionListAsset>();
    const bool isRoom = InGameHints::AppearIn(Scenes::active().name());
    const TextBoxes boxes(isWholeCase);
    texts.Open(Scenes::active().name());
    MistakesInNames names;
    ReadComponents(components, boxes, names);
    TellMistakesOfRoom(components, files, isWholeCase);
    ReadWrittenLists(lists, files, boxes, names);
    MistakesInForms forms(boxes, texts);
    for (const List& list : BegunAlone(lists)) forms.Read(list);
    TellOfCircles(lists);
    TellMistakesOfOrder(lists, isRoom);
    if (isRoom) TellOfForgotten(lists);
    names.TellOfUnstartedLists(components);
    names.TellOfUnopenedTalks(components, files);
    if (!isWholeCase) return;
    waysBack.Read(components);
    const Components all = WithAdded(components);
    story.Read(all);
    speakers.Read(all, files);
}

void CaseReader::ReadComponents(const Components& components, const TextBoxes& boxes, MistakesInNames& names) {
    MistakesInNames::TellOfSharedNumbers(components);
    for (const Component* component : components) names.Read(*component, placeOf(component->object()));
    for (const auto* talk : AllOf<Vek::Conversation>(components)) MistakesInConversations::ReadOptions(*talk);
    for (const auto* memory : AllOf<Vek::ConstantID>(components)) TellOfMissingNumber(*memory);
    for (const auto* list : AllOf<Vek::ActionList>(components))
        if (list->source == Vek::ActionListSource::AssetFile)
            TellMistakesOfValues(GivenBy(*list), "\"parameters\"", placeOf(list->object()));
    for (const auto* speaker : AllOf<Vek::Speaker>(components)) {
        ReadText(*speaker, *speaker);
        boxes.speaker.Measure(speaker->speechLabel, speaker->lineID, placeOf(speaker->object()), "its name");
    }
    for (const auto* hotspot : AllOf<Vek::Hotspot>(components)) {
        ReadText(*hotspot, *hotspot);
        TellMistakesOfUses(*hotspot, placeOf(hotspot->object()));
    }
    for (const auto* label : AllOf<Translations::TranslatableText>(components)) {
        ReadText(*label, *label);
        if (OwnTexts::IsOwn(label->speechManagerID))
            TextBox(label->get<Label>(), isWholeCase)
                .Measure(label->targetText, label->speechManagerID, placeOf(label->object()), "this");
    }
    for (const auto* settings : AllOf<Vek::SceneSettings>(components))
        for (const Vek::InvVar& value : settings->attributes)
            if (value.label == "Place")  // the lists of saves show it
                texts.Read(value.textVal, value.textValLineID, placeOf(settings->object()));
    for (const auto* page : AllOf<SNSSceneManager>(components)) TellMistakesOfPosts(*page, placeOf(page->object()));
    for (const auto* rules : AllOf<DocResearchItems>(components))
        TellMistakesOfConclusions(*rules, placeOf(rules->object()));
}

void CaseReader::ReadText(const Vek::ITranslatable& text, const Component& component) {
    texts.Read(text.GetTranslatableString(0), text.GetTranslationID(0), placeOf(component.object()));
}

void CaseReader::ReadWrittenLists(const std::vector<Vek::ActionList*>& lists, const ListFiles& files,
                                  const TextBoxes& boxes, MistakesInNames& names) {
    std::set<const Vek::Action*> jumpedTo;
    std::vector<List> written;
    for (const Vek::ActionList* list : lists) {
        jumpedTo.merge(JumpedTo(list->GetActions()));
        written.push_back(List(*list).AsWritten());
    }
    for (const Vek::ActionListAsset* file : files) {
        jumpedTo.merge(JumpedTo(file->actions));
        if (readFiles.insert(file->address()).second) written.push_back(List(*file).AsWritten());
    }
    for (const List& list : written) {
        for (int i = 0; i < int(list.All().size()); ++i) {
            const Vek::Action* action = list.At(i);
            // Lists of the screens may ask for a scene that only another case has.
            if (dynamic_cast<const Vek::ActionSceneCheck*>(action))
                names.Read(action, classOf<Vek::Action>().fields(), list.PlaceOf(i));
            else if (action)
                names.Read(*action, list.PlaceOf(i));
        }
        menus.Read(list.All());
        TellMistakesOfList(list, jumpedTo, boxes, texts);
    }
}

/// Waits after each scene, since some only lead to another one.
Routine CaseReader::ReadCase() {
    const bool isLogShown = Log::isEnabled();
    isWholeCase = true;
    readFiles.clear();
    bool isWhole = true;
    int rooms = 0;
    for (const std::string& address : Assets::addressesBelow("scenes")) {
        const std::string name = address.substr(address.rfind('/') + 1);
        if (name == "Bootup") continue;  // it would restart the game
        co_await settle();
        if (!Scenes::exists(name)) {
            isWhole = false;
            continue;
        }
        KickStarter::sceneChanger().ChangeScene(name, false, true);
        co_await settle();
        Assets::unloadUnused();  // what only the scene before it has needed
        co_await seconds(0.5f);
        if (isDead()) {
            isWhole = false;
            Mistake::Tell(Assets::fileOf(address),
                          "no list begins here, for it has no object with \"template\": \"templates/SceneEngine\"");
        }
        rooms += InGameHints::AppearIn(name);
        Log::setEnabled(isLogShown);  // the scene may have led to Bootup, which switches it off
    }
    TellMistakesOfCase(TextBoxes(true), texts);
    menus.Tell(texts);
    waysBack.Tell();
    if (isWhole) {  // what can't be read, or doesn't begin, may give what the others need
        speakers.Tell();
        texts.TellOfMissing();
        story.Tell();
    }
    isWholeCase = false;
    if (!Log::hasWarned()) Log::info(textOfNumber(rooms) + (rooms == 1 ? " room" : " rooms") + ", no mistakes.");
}

}

void WatchForMistakes() {
    const auto reader = std::make_shared<CaseReader>();
    Vek::EventManager::OnAfterChangeScene.add([reader](Vek::LoadingGame) {
        if (Log::isHeard()) reader->ReadScene();  // players would only wait longer at each door
    });
    // While all scenes are looked at, none of their lists runs. It could save, delete what is saved or lead away.
    Vek::EventManager::OnBeginActionList.add([reader](Vek::ActionList*, Vek::ActionListAsset*, int, bool) {
        if (reader->IsWholeCase()) Vek::ActionListManager::KillAll();
    });
    Play::addStep("mistakes", 0, 0, [reader](const Play::Words&) { return reader->ReadCase(); });
}
