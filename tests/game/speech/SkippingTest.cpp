#include <cmath>
#include <map>

#include "SoundFiles.h"
#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "engine/picture/Bitmap.h"
#include "game/Author.h"
#include "game/Classes.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/character/Char.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/savetext/SavedText.h"
#include "vekworks/variables/Variables.h"

using namespace Vek;

namespace {

constexpr int rounds = 77;  // a variable that counts how often a list has begun again

/// A scene with one of everything that actions can change.
struct Stage : VekGame {
    static std::string thing(const std::string& name, int constantID, const std::string& components,
                             const std::string& place = "0, 0, 0") {
        return filled(
            R"({"name": "$1", "position": [$2], "components": [{"class": "ConstantID", "constantID": $3}, $4]})",
            name, place, constantID, components);
    }
    static std::string objects() {
        const std::string sound =
            R"({"class": "AudioSource", "clip": "hum", "playsOnCreation": false}, {"class": "Sound"})";
        const std::string says = R"({"class": "Cutscene", "actions": [{"class": "ActionPause", "timeToPause": 0.3},
            {"class": "ActionInventorySet", "invID": 1}]})";
        return Engine::joined(
            std::vector{
                thing("Box", 2,
                      listed({R"({"class": "Moveable"}, {"class": "SpriteRenderer", "sprite": "dot"},
                   {"class": "SpriteFader"}, {"class": "FollowTintMap"}, {"class": "Highlight"})",
                              sound})),
                thing("Crate", 3,
                      listed({R"({"class": "Moveable"}, {"class": "SpriteRenderer", "sprite": "dot"},
                   {"class": "BoxShape"}, {"class": "Hotspot"}, {"class": "Container"})",
                              sound}),
                      "1, 2, 0"),
                thing(
                    "Ida", 4,
                    R"({"class": "NPC", "walkSpeedScale": 5, "acceleration": 60}, {"class": "Paths"}, {"class": "Moveable"})",
                    "3, 0, 0"),
                thing("Bo", 5, R"({"class": "NPC", "walkSpeedScale": 5, "acceleration": 60}, {"class": "Paths"})",
                      "-2, 1, 0"),
                thing("Here", 6, R"({"class": "Marker"})", "-3, 0, 0"),
                thing("There", 7, R"({"class": "Marker"})", "2, 2, 0"),
                thing("Round", 8, R"({"class": "Paths", "nodes": [[0, 0, 0], [2, 0, 0], [2, 2, 0]]})"),
                thing("Back", 9,
                      R"({"class": "Paths", "pathType": "ReverseOnly", "nodes": [[0, 0, 0], [1, 1, 0]]})"),
                thing("Near", 10, R"({"class": "Camera"}, {"class": "_Camera"})", "0, 0, -10"),
                thing("Far", 11, R"({"class": "Camera"}, {"class": "_Camera"})", "9, 0, -10"),
                thing("Tint", 12, R"({"class": "TintMap"})"),
                thing("Cabinet", 13, R"({"class": "TimelinePlayer", "timeline": "turn", "playsOnStart": false})"),
                thing("Other", 14, says), thing("Third", 15, says)},
            ", ");
    }
    Stage()
        : VekGame(
              {{"scenes/Room.json", scene(objects())},
               {"hum.wav", silence(1)},
               {"dot.png", Engine::Bitmap{1, 1, {255, 255, 255, 255}}.png()},
               {"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                       {"id": 1, "type": "Integer"}, {"id": 2, "type": "Float"}, {"id": 3, "type": "String"},
                       {"id": 5, "type": "Boolean"}, {"id": 12, "type": "Vector3"}, {"id": 101, "type": "Integer"},
                       {"id": 77, "type": "Integer", "label": "Rounds"}]})"},
               {"managers/inventory.json", R"({"class": "InventoryManager", "items": [
                       {"id": 1, "label": "coin", "canCarryMultiple": true, "maxCount": 99}, {"id": 2, "label": "key"},
                       {"id": 3, "label": "lamp"}], "documents": [{"ID": 1, "title": "Letter"}, {"ID": 2}],
                       "objectives": [{"ID": 1, "states": [{"ID": 0}, {"ID": 1}, {"ID": 2}]}]})"},
               {"turn.json", R"({"class": "Timeline", "length": 1, "tracks": []})"},
               {"bench.json", R"({"class": "Template", "object": {"name": "Bench", "components": []}})"},
               {"lists/many.json", R"({"class": "ActionListAsset", "canRunMultipleInstances": true, "actions": [
                       {"class": "ActionPause", "timeToPause": 0.2}, {"class": "ActionInventorySet", "invID": 1}]})"},
               {"lists/one.json", R"({"class": "ActionListAsset", "actions": [
                       {"class": "ActionPause", "timeToPause": 0.2}, {"class": "ActionInventorySet", "invID": 1}]})"},
               {"Mara.json",
                R"({"class": "Template", "object": {"name": "Mara", "components": [{"class": "Player", "walkSpeedScale": 5, "acceleration": 60},
                       {"class": "Paths"}]}})"}},
              R"("player": "Mara", "saveFileName": "Case", "maxSaves": 9, "referenceScenesInSave": "Name")") {
        for (const char* asset : {"lists/many", "lists/one", "bench", "turn", "dot"}) Engine::Assets::load(asset);
        open("Room");
        frames(3);
    }
};

/// Everything that can be seen, heard or carried, by name.
class State {
public:
    explicit State(Stage& stage) {
        for (const Engine::Transform* place : Engine::Scenes::findAll<Engine::Transform>(true)) {
            Engine::SceneObject& object = place->object();
            if (object.name() == "List") continue;
            const std::string name = object.path() + "." + std::to_string(seen[object.path()]++) + " ";
            numbers[name + "on"] = object.isActive();
            for (int axis = 0; axis < 3; ++axis) {
                numbers[name + "place" + "xyz"[axis]] = place->position()[axis];
                numbers[name + "scale" + "xyz"[axis]] = place->localScale()[axis];
                numbers[name + "forward" + "xyz"[axis]] = place->forward()[axis];
            }
            for (const auto& component : object.components())
                if (!dynamic_cast<ActionList*>(component.get()) && !dynamic_cast<Paths*>(component.get()))
                    note(name + component->type().name, component->type().cast(component.get()),
                         component->type().fields());
        }
        numbers["saves"] = double(KickStarter::saveSystem().foundSaveFiles.size());
        SaveSystem::SaveGame(1);
        stage.frames(5);
        const auto text = Engine::Files::read("Case_1.save");
        const auto saved = SaveSystem::ExtractMainData(text ? *text : "");
        texts["saved"] = saved ? "yes" : "no";
        if (saved) note("", &*saved, Engine::fieldsOf<std::remove_cvref_t<decltype(*saved)>>());
    }
    /// The first difference, or "".
    std::string unlike(const State& other) const {
        std::string all;
        for (const auto& [name, number] : numbers) {
            const auto found = other.numbers.find(name);
            const bool isWalk = name.find("place") != name.npos || name.find("playerLoc") != name.npos;
            if (found == other.numbers.end() || !(std::abs(found->second - number) < (isWalk ? 0.3 : 0.05)))
                all += "\n  " + name + ": " + std::to_string(number) + " / " +
                       (found == other.numbers.end() ? "-" : std::to_string(found->second));
        }
        for (const auto& [name, text] : texts) {
            const auto found = other.texts.find(name);
            if (found == other.texts.end() || found->second != text)
                all += "\n  " + name + ": " + text + " / " + (found == other.texts.end() ? "-" : found->second);
        }
        return all;
    }

private:
    void note(const std::string& name, const void* record, const Engine::Fields& fields) {
        for (const Engine::Field& field : fields) note(name + "." + field.name, field.in(record), *field.type());
    }
    void note(const std::string& name, const void* value, const Engine::FieldType& type) {
        using Kind = Engine::FieldType::Kind;
        if (name.find("Samples") != name.npos) return;             // the music's position
        if (name.find("AudioSource.volume") != name.npos) return;  // also set for silent sources
        if (type.kind == Kind::Bool) numbers[name] = *static_cast<const bool*>(value);
        if (type.kind == Kind::Int || type.kind == Kind::Enumeration)
            numbers[name] = *static_cast<const int*>(value);
        if (type.kind == Kind::Float) numbers[name] = *static_cast<const float*>(value);
        if (type.kind == Kind::Text) texts[name] = *static_cast<const std::string*>(value);
        if (type.kind == Kind::Record) note(name, value, type.fields());
        if (*type.self == typeid(SavedText)) texts[name] = static_cast<const SavedText*>(value)->text();
        if (type.kind == Kind::List)
            for (size_t i = 0; i < type.count(value); ++i)
                note(name + "." + std::to_string(i), type.at(const_cast<void*>(value), i), *type.item());
        if (type.kind == Kind::Reference) {
            const Engine::Object* object = type.get(value);
            const auto* asset = dynamic_cast<const Engine::Asset*>(object);
            const auto* component = dynamic_cast<const Engine::Component*>(object);
            texts[name] = asset       ? asset->address()
                          : component ? component->object().path()
                          : object    ? "one"
                                      : "none";
        }
    }

    std::map<std::string, double> numbers;
    std::map<std::string, std::string> texts;
    std::map<std::string, int> seen;
};

/// True for actions that change data at once, with no effect over time.
bool isData(const Action& action) {
    const ActionCategory kind = action.Category();
    return kind == ActionCategory::Variable || kind == ActionCategory::Inventory ||
           kind == ActionCategory::Objective || kind == ActionCategory::ActionList;
}

/// False for actions that depend on chance, on the player's input or on other saved games.
bool isForSkipping(const Action& action) {
    static const char* const others[] = {"ActionRandomCheck",         "ActionCheckActionList", "ActionConversation",
                                         "ActionDocumentOpen",        "ActionContainerOpen",   "ActionQTE",
                                         "ActionCharFollow",          "ActionInputCheck",      "ActionScene",
                                         "ActionSceneSwitchPrevious", "ActionSceneAdd",        "ActionEndGame",
                                         "ActionManageSaves",         "ActionManageProfiles"};
    const auto* save = dynamic_cast<const ActionSaveHandle*>(&action);
    if (save &&
        (save->saveHandling == SaveHandling::LoadGame || save->saveHandling == SaveHandling::ContinueFromLastSave))
        return false;
    return std::ranges::none_of(others,
                                [&](const char* name) { return action.type().name == std::string_view(name); });
}

/// After an action that the list doesn't wait for, only data changes follow, which can't interfere with it.
void write(Author& author, ActionList& list) {
    author.isThorough = true;
    author.floats = {0, 0.05f, 0.3f, 0.5f};
    author.integers = {0, 1, 1, 2, 2, 3, 5, 101};
    const std::initializer_list<const char*> often{
        "ActionPause",     "ActionPause",        "ActionRunActionList", "ActionInventorySet", "ActionVarSet",
        "ActionTransform", "ActionCharPathFind", "ActionCharMove",      "ActionCharFace",     "ActionCamera",
        "ActionFade",      "ActionSpriteFade",   "ActionSpeech",        "ActionMusic",        "ActionSound",
        "ActionVolume",    "ActionSaveHandle"};
    bool leavesWork = false;
    for (int i = 0, count = 3 + author.below(5); i < count; ++i) {
        std::shared_ptr<Action> action;
        do action = author.below(2) ? author.any() : author.any(author.oneOf(often));
        while (!isForSkipping(*action) || (leavesWork && !isData(*action)));
        action->isEnabled = true;
        action->willWait = leavesWork || author.below(8);
        leavesWork |= !action->willWait;
        list.actions.push_back(action);
        author.leadOn(list, i);
        for (ActionEnd& ending : action->endings)
            ending.resultAction = author.oneOf(std::initializer_list<ResultAction>{
                ResultAction::Continue, ResultAction::Continue, ResultAction::Continue, ResultAction::Continue,
                ResultAction::Skip, ResultAction::RunCutscene});
    }
    if (author.below(2)) return;
    const int end = int(list.actions.size());
    for (const auto& action : list.actions) {
        action->willWait = true;  // otherwise the next round would interfere with it
        for (ActionEnd& ending : action->endings) ending.skipAction = std::min(ending.skipAction, end);
    }
    const auto count = ActionVarSet::CreateNew_Global(rounds, 1);  // continues for some more rounds
    count->setVarMethod = ActionVarSet::SetVarMethod::IncreaseByValue;
    const auto check = std::make_shared<ActionVarCheck>();
    check->variableID = rounds;
    check->intCondition = IntCondition::LessThan;
    check->intValue = 2 + author.below(5);
    ActionEnd back(true);
    back.resultAction = ResultAction::Skip;
    back.skipAction = author.below(end);
    check->endings = {back, ActionEnd()};
    list.actions.push_back(count);
    list.actions.push_back(check);
}

bool isAnybodyWalking() {
    for (const Char* character : KickStarter::stateHandler().characters)
        if (character->IsArriving()) return true;
    return false;
}

struct Played {
    int frames = 0;  // 0 if the list waits for the player
    std::optional<State> state;
    std::string text;
};

Played play(unsigned seed, std::optional<int> skippedAfter = {}) {
    Stage stage;
    Author author(seed);
    auto& list = Engine::SceneObject::make("List").add<Cutscene>();
    write(author, list);
    Played played;
    for (const auto& action : list.actions) played.text += std::string(" ") + action->type().name;
    ActionListManager& manager = *KickStarter::actionListManager();
    list.Interact();
    if (skippedAfter) {
        stage.frames(*skippedAfter);
        manager.EndCutscene();
    }
    while (manager.IsGameplayBlocked() && played.frames < 1200) {
        stage.frames(10);
        played.frames += 10;
    }
    if (played.frames >= 1200) return played;
    Engine::Time::setScale(1);
    stage.frames(120);
    for (int i = 0; i < 100 && isAnybodyWalking(); ++i) stage.frames(10);
    played.state.emplace(stage);
    return played;
}

}

TEST(Skipping, EndsAsPlayingDoes) {
    expectWarning();
    registerClasses();
    registerGame();
    int compared = 0;
    for (unsigned seed = 1; compared < 300 && seed < 600; ++seed) {
        const Played whole = play(seed);
        if (!whole.state) {
            std::cerr << seed << " never ends:" << whole.text << "\n";
            continue;
        }
        ++compared;
        const int moment = int(seed * 7919 % unsigned(whole.frames + 1));
        const Played skipped = play(seed, moment);
        ASSERT_EQ(whole.text, skipped.text);
        ASSERT_TRUE(skipped.state) << seed << whole.text;
        EXPECT_EQ(whole.state->unlike(*skipped.state), "") << "list " << seed << ", skipped after " << moment
                                                           << " of " << whole.frames << " frames:" << whole.text;
    }
    EXPECT_EQ(compared, 300);
}
