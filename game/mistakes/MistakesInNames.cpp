/*
 * Checks what authors write as a number or a name against the items, lines, scenes and variables
 * there are, and finds lists and conversations that nothing starts. Read goes through the fields
 * of an object; the type of a field and its name decide which check applies. On the way it
 * collects the targets of all references. TellOfUnstartedLists and TellOfUnopenedTalks rest on
 * that set, so they must run after the last Read, or they would report things that are referred to
 * further on. TellOfSharedNumbers needs none of this and can be called at any time.
 */
#include "game/mistakes/MistakesInNames.h"

#include <algorithm>
#include <map>

#include "engine/core/Class.h"
#include "engine/core/Numbers.h"
#include "engine/core/Similar.h"
#include "engine/files/Assets.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/AuthoredTexts.h"
#include "game/mistakes/reading/AuthoredValues.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/Runs.h"
#include "game/mistakes/reading/SceneNames.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/character/NPC.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;

namespace {

// The fields that refer to something by its number or name.
constexpr std::string_view fieldsOfItems[] = {
    "invID", "invIDs",    "subIDs",      "linkedInventoryID",       "linkedID", "fusenID",
    "getID", "combineID", "inventoryID", "searchTargetWordItemIds", "itemID",   "resultID"};
// A field that holds a line number must be listed here to be compared with its text; a new one
// with another name would go unchecked.
constexpr std::string_view fieldsOfLines[] = {"lineID", "speechManagerID", "textValLineID"};
constexpr std::string_view fieldsOfScenes[] = {"sceneName", "previousSceneName", "startingSceneName",
                                               "newSceneName"};
// References in these fields become the present view or floor, which a saved game must find again
// by number.
constexpr std::string_view fieldsOfSaved[] = {"cameraOnStart", "linkedCamera", "newNavMesh"};

void tellOfItem(int id, const std::string& place) {
    // 0 and negative numbers stand for no item, so they aren't looked up.
    if (id > 0 && !Vek::InventoryManager::FindItem(id))
        Mistake::TellMissing(place, "There is no item " + textOfNumber(id));
}

void tellOfScene(const AuthoredValue& name, const std::string& place) {
    const auto& scene = name.As<std::string>();
    if (scene.empty()) return;
    // Not each owner of a scene name has a "chooseSceneBy" beside it; find gives null then, and
    // the name counts.
    const Field* by = name.beside.find("chooseSceneBy");
    if (by && *static_cast<const int*>(by->in(name.owner)) == int(Vek::ChooseSceneBy::Number))
        Mistake::Tell(place,
                      "its \"" + std::string(name.field) + "\" counts only with \"chooseSceneBy\": \"Name\"");
    // A name with a bracket holds a token that is filled in during play, so it can't be looked up
    // yet.
    if (scene.find('[') != scene.npos || HasScene(scene)) return;
    const std::string misplaced = MisplacedFileOf(scene);
    Similar similar(scene);
    // Addresses begin with the folder, so "scenes/Attic" is offered for comparison as "Attic". A
    // suggestion with the folder would be no valid name.
    for (const std::string& address : Assets::addressesBelow("scenes"))
        similar.add(std::string_view(address).substr(std::string_view("scenes/").size()));
    // A file that lies in the wrong place explains more than a similar name, so it goes first.
    Mistake::TellMissing(
        place, "There is no scene \"" + scene + "\"" + (misplaced.empty() ? similar.suggestion() : misplaced));
}

/// Players would read the brackets, or "True".
void tellOfVariables(std::string_view text, bool isFormula, const std::string& place) {
    constexpr std::string_view opening = "[var";
    // Finds "[var" followed at once by a digit or a space: "[var201]" and "[var 201]" are told,
    // "[var:201]" is not. If the "]" is missing, find gives npos, npos + 1 wraps to 0, and the
    // count becomes so large that substr takes the rest of the text.
    if (const size_t at = text.find(opening);
        at != text.npos && text.substr(at + opening.size()).find_first_of("0123456789 ") == 0)
        Mistake::Tell(place, "players read \"" + std::string(text.substr(at, text.find(']', at) + 1 - at)) +
                                 "\", for a variable needs a colon, as in \"[var:201]\"");
    for (const int id : VariablesIn(text)) {
        const Vek::GVar* variable = Vek::KickStarter::variablesManager().GetVariable(id);
        if (!variable && id > 0)  // an action that names none refers to 0
            Mistake::TellMissing(place, "There is no variable " + textOfNumber(id));
        else if (variable && variable->type == Vek::VariableType::Boolean && !isFormula)
            Mistake::Tell(place, "variable " + textOfNumber(id) + ", \"" + variable->label +
                                     "\", is no text, so players read \"True\" or \"False\"");
    }
}

}

void MistakesInNames::Read(const Object& object, const std::string& place) {
    // The fields are read relative to the address of the object's actual class, which may differ
    // from that of its Object part, hence the cast. The const_cast is needed just for that call;
    // the values are read and not changed.
    Read(object.type().cast(const_cast<Object*>(&object)), object.type().fields(), place);
}

void MistakesInNames::Read(const void* owner, const Fields& fields, const std::string& place) {
    eachValue(owner, fields, [&](const AuthoredValue& one) {
        const auto isOneOf = [&](const auto& names) { return std::ranges::count(names, one.field) > 0; };
        if (one.type.kind == FieldType::Kind::Reference) {
            // Null references go into the set as well. That does no harm, since LeadTo looks up
            // addresses of real objects.
            targets.insert(one.Object());
            if (isOneOf(fieldsOfSaved)) ReadSaved(one.Object());
        } else if (one.type.kind == FieldType::Kind::Int) {
            // These checks aren't exclusive: the kind of the field is tested once, then each list
            // of names for itself.
            if (isOneOf(fieldsOfItems)) tellOfItem(one.As<int>(), place);
            if (isOneOf(fieldsOfLines) && one.As<int>() > 0) ReadLine(one, place);
        } else if (one.type.kind == FieldType::Kind::Text) {
            if (isOneOf(fieldsOfScenes)) tellOfScene(one, place);
            // Notes are for authors and never shown, so brackets in them don't matter.
            if (!IsNote(one.field)) tellOfVariables(one.As<std::string>(), one.field == "formula", place);
        }
    });
}

/// A text must match the line it refers to, or players would read something else in other languages.
void MistakesInNames::ReadLine(const AuthoredValue& number, const std::string& place) {
    const int lineID = number.As<int>();
    const Vek::SpeechLine* line = Vek::KickStarter::speechManager().GetLine(lineID);
    if (!line) return Mistake::TellMissing(place, "There is no text " + textOfNumber(lineID));
    if (lineID < firstLineOfAuthors && !InGameHints::AppearIn(Scenes::active().name()))
        return;  // texts of the screens
    std::string said;
    bool isPassed = false;  // what it translates stands just before the number
    // One field that equals the text of the line is enough, wherever it stands. If none does, the
    // message quotes the last text before the number, or, if there is none, the first one after
    // it. With "label": "Open", "text": "Go", "lineID": 7 and "hint": "Wait", it quotes "Go".
    for (const Field& field : number.beside) {
        isPassed |= field.name == number.field;
        // A "title" stands beside the number without being what it translates.
        if (field.type()->kind != FieldType::Kind::Text || std::string_view(field.name) == "title") continue;
        const auto& text = *static_cast<const std::string*>(field.in(number.owner));
        if (text == line->text) return;
        if (!text.empty() && (said.empty() || !isPassed)) said = text;
    }
    if (!said.empty())
        Mistake::Tell(place, "line " + textOfNumber(lineID) + " translates \"" + line->text + "\", but it says \"" +
                                 said + "\"; without its \"" + std::string(number.field) +
                                 "\" it gets a line of its own by tools/number-texts");
}

/// A saved game refers to the present view and floor. The player's own eyes are found without a number, and so is the floor
/// with which the scene begins.
void MistakesInNames::ReadSaved(const Object* object) {
    const auto* part = dynamic_cast<const Component*>(object);
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    // Null ends here too, for the cast of a null object gives null.
    if (!part || dynamic_cast<const Vek::FirstPersonCamera*>(part) || (settings && settings->navMesh.get() == part))
        return;
    // A ConstantID with the number 0 is as good as none, for a saved game can't refer to it.
    const auto* number = part->get<Vek::ConstantID>();
    if (!number || !number->constantID)
        Mistake::Tell(*part, dynamic_cast<const Vek::_Camera*>(part)
                                 ? "without a ConstantID the view is lost after \"Continue\""
                                 : "without a ConstantID nobody can walk there after \"Continue\"");
}

// ---- What nothing refers to

namespace {

/// The game finds some lists by the names of their objects.
bool isFoundByName(const std::string& name) {
    return name == "SmartphoneCutscene" || name == "20_DocOpen" || name.starts_with("Interaction: ");
}

/// An action that names none may open any: it gets it from a parameter, or by its number.
bool mayOpenAny(const std::vector<std::shared_ptr<Vek::Action>>& list) {
    return std::ranges::any_of(list, [](const auto& action) {
        const auto* talk = dynamic_cast<const Vek::ActionConversation*>(action.get());
        return talk && !talk->conversation;
    });
}

}

bool MistakesInNames::LeadTo(const Component& component) const {
    // A field may refer to the component or to the object that carries it, and either leads to it.
    return targets.contains(&component) || targets.contains(&component.object());
}

void MistakesInNames::TellOfSharedNumbers(const OpenScene& scene) {
    std::map<int, const SceneObject*> owners;
    for (const auto* one : scene.All<Vek::ConstantID>()) {
        if (!one->constantID) continue;
        // The reference is to the entry in the map, which is null when new, so the first object
        // with a number becomes its owner. Two ConstantIDs on the same object with the same number
        // are no conflict.
        const SceneObject*& owner = owners[one->constantID];
        if (!owner) owner = &one->object();
        if (owner != &one->object())
            Mistake::Tell(*one, "its constantID " + textOfNumber(one->constantID) + " is also that of " +
                                    owner->path() + ", so one is remembered as the other");
    }
}

/// The other classes of lists start by themselves.
void MistakesInNames::TellOfUnstartedLists(const OpenScene& scene) const {
    for (const auto* list : scene.All<Vek::ActionList>()) {
        // Compares the exact class, so that classes derived from these aren't taken for them.
        const Class* type = &list->type();
        const bool isAnswer = type == &classOf<Vek::DialogueOption>();
        // An answer needs its conversation to run it everywhere. Cutscenes and interactions are
        // checked in rooms only, since elsewhere other things may start them.
        const bool needsStart =
            isAnswer ||
            (scene.isRoom && (type == &classOf<Vek::Cutscene>() || type == &classOf<Vek::Interaction>()));
        // Empty lists are passed over, as starting them would do nothing.
        if (!needsStart || list->actions.empty() || LeadTo(*list) || isFoundByName(list->object().name()) ||
            MayBeCalled(*list, "Interact"))
            continue;
        const bool isTouched = !isAnswer && list->get<Vek::Hotspot>(),
                   isSecond = list->object().get(*type) != static_cast<const Object*>(list);
        const std::string original = list->get<Vek::NPC>() ? "templates/Person" : "templates/Thing",
                          remedy = isSecond    ? "; it has two, and only the first one counts"
                                   : isTouched ? "; a tap does if the object has \"template\": \"" + original + "\""
                                               : "";
        Mistake::TellOfLack(placeOf(list->object()),
                            "nothing starts its " + std::string(isSecond ? "second " : "") + type->name + remedy);
    }
}

void MistakesInNames::TellOfUnopenedTalks(const OpenScene& scene) const {
    const auto mayOpenAny = [](const auto* list) { return ::mayOpenAny(list->actions); };
    // One action that doesn't name its conversation might open each of them, so then nothing can
    // be said about any. This looks at the lists in files as well as those in the scene.
    if (std::ranges::any_of(scene.All<Vek::ActionList>(), mayOpenAny) ||
        std::ranges::any_of(scene.files, mayOpenAny))
        return;
    // A conversation without options has nothing to open and isn't told.
    for (const auto* talk : scene.All<Vek::Conversation>())
        if (!talk->options.empty() && !LeadTo(*talk))
            Mistake::TellOfLack(
                placeOf(talk->object()),
                "nothing opens its Conversation, for no ActionConversation names it, nor any answer as its "
                "\"newConversation\"");
}
