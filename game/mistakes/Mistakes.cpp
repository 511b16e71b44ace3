#include "game/mistakes/Mistakes.h"

#include <set>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/frame/Time.h"
#include "engine/play/Play.h"
#include "engine/scene/Place.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/hud/InGameHints.h"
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

/// Reads each scene that opens.
class CaseReader {
public:
    void ReadScene();
    /// Opens all scenes.
    Routine ReadCase();
    bool IsWholeCase() const { return isWholeCase; }

private:
    void ReadText(const Component& component, const std::string& place);
    void ReadLists(MistakesInNames& names, const ListFiles& files, const TextBoxes& boxes);

    bool isWholeCase = false;
    OwnTexts texts;
    MistakesInStory story;
    MistakesInMenus menus;
    std::set<std::string> readFiles;  // of lists; what they say is told once, not in every scene again
};

void CaseReader::ReadScene() {
    std::vector<Component*> components;
    for (const SceneObject* root : Scenes::active().roots())
        for (Component* component : root->getAllBelow<Component>(true)) components.push_back(component);
    MistakesInNames::TellOfSharedNumbers(components);
    texts.Open(Scenes::active().name());
    MistakesInNames names;
    for (Component* component : components) {
        const std::string place = placeOf(component->object());
        names.Read(component->type().cast(component), component->type().fields(), place);
        if (const auto* conversation = dynamic_cast<const Vek::Conversation*>(component))
            MistakesInConversations::ReadOptions(*conversation);
        if (const auto* memory = dynamic_cast<const Vek::ConstantID*>(component)) TellOfMissingNumber(*memory);
        ReadText(*component, place);
        if (const auto* hotspot = dynamic_cast<const Vek::Hotspot*>(component)) TellMistakesOfUses(*hotspot, place);
        if (const auto* page = dynamic_cast<const SNSSceneManager*>(component)) TellMistakesOfPosts(*page, place);
        if (const auto* rules = dynamic_cast<const DocResearchItems*>(component))
            TellMistakesOfConclusions(*rules, place);
    }
    const ListFiles lists = Assets::loaded<Vek::ActionListAsset>();
    TellMistakesOfRoom(components, lists, isWholeCase);
    ReadLists(names, lists, TextBoxes(isWholeCase));
    names.TellOfUnstartedLists(components);
    names.TellOfUnopenedTalks(components, lists);
    if (isWholeCase) story.Read(components);
}

void CaseReader::ReadText(const Component& component, const std::string& place) {
    const auto* label = dynamic_cast<const Translations::TranslatableText*>(&component);
    if (!label && !dynamic_cast<const Vek::Hotspot*>(&component) && !dynamic_cast<const Vek::Speaker*>(&component))
        return;
    const auto& text = dynamic_cast<const Vek::ITranslatable&>(component);
    texts.Read(text.GetTranslatableString(0), text.GetTranslationID(0), place);
    if (label && OwnTexts::IsOwn(label->speechManagerID))
        TextBox(label->get<Label>(), isWholeCase).Measure(label->targetText, label->speechManagerID, place, "this");
}

void CaseReader::ReadLists(MistakesInNames& names, const ListFiles& files, const TextBoxes& boxes) {
    MistakesInLists reader(boxes, texts);
    std::set<const Vek::Action*> jumpedTo;
    const auto read = [&](const Actions& actions, const std::string& place) {
        for (size_t i = 0; i < actions.size(); ++i) {
            Vek::Action* action = actions[i].get();
            if (!action) continue;
            // Lists of the screens may ask for a scene that only another case has.
            const Class& type =
                dynamic_cast<Vek::ActionSceneCheck*>(action) ? classOf<Vek::Action>() : action->type();
            names.Read(type.cast(action), type.fields(),
                       place + ", action " + textOfNumber(int(i)) + ", " + action->type().name);
        }
        menus.Read(actions);
        reader.Read(actions, place);
        TellOfUnreachedActions(actions, jumpedTo, place);
    };

    std::vector<Vek::ActionList*> lists = Scenes::findAll<Vek::ActionList>(true);
    std::erase_if(lists, [](const Vek::ActionList* list) {  // those of files are read below
        return list->source != Vek::ActionListSource::InScene || dynamic_cast<const Vek::RuntimeActionList*>(list);
    });
    for (const Vek::ActionList* list : lists) jumpedTo.merge(JumpedTo(list->GetActions()));
    for (const Vek::ActionListAsset* list : files) jumpedTo.merge(JumpedTo(list->actions));
    TellOfLockedMenus(lists);
    const std::set<List> alone = BegunAlone(lists);
    const bool isRoom = InGameHints::AppearIn(Scenes::active().name());
    for (Vek::ActionList* list : lists) {
        read(list->GetActions(), placeOf(list->object()));
        if (alone.contains(*list)) reader.ReadTalks(*list);
        if (isRoom) TellOfTraces(*list, alone.contains(*list));
        reader.FollowCircles(*list);
    }
    if (isRoom) {
        TellOfViews(alone);
        Course begin;
        if (const Vek::SceneSettings* settings = KickStarter::sceneSettings();
            settings && settings->cutsceneOnStart)
            begin.Follow(*settings->cutsceneOnStart);
        TellOfForgotten(lists, begin);
    }
    for (const Vek::ActionListAsset* list : files)
        if (readFiles.insert(list->address()).second) read(list->actions, Vek::VekDebug::PlaceOf(list));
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
    if (isWhole) {  // what can't be read, or doesn't begin, may give what the others need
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
