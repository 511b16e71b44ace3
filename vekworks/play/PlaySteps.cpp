/*
 * Gives plays, which are scripts made of words, the steps that drive a running game and the
 * expectations that inspect it. A step is a routine that acts, waits for the effect and throws if
 * it fails; its arguments begin at words[1]. An expectation gets its arguments from words[0] on
 * and returns "" if it holds, or else what was seen instead. Mistakes in an expectation itself go
 * through check, which throws. addPlaySteps registers them and has to be called before a play uses
 * them.
 */
#include "vekworks/play/PlaySteps.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/play/Named.h"
#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"
#include "vekworks/play/StatusBox.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Play;
using Engine::Routine;
using Engine::Named::number;
namespace Scenes = Engine::Scenes;

namespace {

StateHandler& states() {
    if (!KickStarter::hasStateHandler()) throw std::runtime_error("the framework has not started");
    return KickStarter::stateHandler();
}

Routine goTo(const Play::Words& words) {
    const std::string name = words[1], how = words.size() > 2 ? words[2] : "";
    if (!KickStarter::hasSceneChanger()) co_await Engine::nextFrame();  // the first scene is about to open
    // A change of scene may still be running. Looking for the scene before it ends could find one
    // that is about to close.
    co_await Engine::until([] { return !KickStarter::sceneChanger().IsLoading(); });
    Engine::Scene* open = Scenes::find(name);
    // A plain step to the scene that is already active does nothing, so it doesn't start again.
    if (how.empty() && open == &Scenes::active()) co_return;
    if (how == "beside") {
        if (!Scenes::open(name, Scenes::Mode::Beside))
            throw std::runtime_error("there is no scene \"" + name + "\"");
    } else if (how == "main") {
        // "main" opens nothing; it makes a scene active that is already open, for instance by an
        // earlier step with "beside".
        if (!open) throw std::runtime_error("the scene \"" + name + "\" is not open");
        Scenes::setActive(*open);
    } else if (!KickStarter::hasSceneChanger() || !KickStarter::sceneChanger().ChangeScene(name, true)) {
        // This branch also takes any other third word, and then changes the scene even if it is
        // already the active one.
        throw std::runtime_error("the scene did not change to \"" + name + "\"");
    }
    co_await Engine::until([] { return !KickStarter::sceneChanger().IsLoading(); });
    co_await Engine::nextFrame();
    // Loading can end without the scene being there, so its name is looked up once more.
    if (!Scenes::find(name)) throw std::runtime_error("the scene \"" + name + "\" could not be opened");
}

Routine save(const Play::Words& words) {
    const int slot = int(number(words[1]));
    SaveSystem::SaveGame(slot);
    // Completes the save within this step, so that the next line can look for it and a following
    // load finds it.
    KickStarter::saveSystem().FinishSaving();
    if (!SaveSystem::DoesSaveExist(slot)) throw std::runtime_error("nothing was saved");
    // Nothing here waits, but without a co_return this wouldn't be a coroutine and would have to
    // return a Routine itself.
    co_return;
}

/// Loads the given save or the last one.
Routine load(const Play::Words& words) {
    if (!(words.size() > 1 ? SaveSystem::LoadGame(int(number(words[1]))) : SaveSystem::ContinueGame()))
        throw std::runtime_error("there is no such save");
    // LoadGame and ContinueGame only start the loading. Without this wait, the next step would act
    // on the old state.
    co_await Engine::until([] { return KickStarter::saveSystem().loadingGame() == LoadingGame::No; });
    co_await Engine::nextFrame();
}

/// Throws if there is no language with this number, and tells which there are.
int languageOf(const std::string& word) {
    const std::vector<Language>& all = KickStarter::runtimeLanguages().Languages();
    const auto language = Engine::numberOfText<int>(word);
    // A word that isn't a number is refused like one out of range. With English and German, "2"
    // throws and lists "0 English, 1 German".
    if (language && *language >= 0 && size_t(*language) < all.size()) return *language;
    std::string known;
    for (size_t i = 0; i < all.size(); ++i) known += (i ? ", " : "") + std::to_string(i) + " " + all[i].name;
    throw std::runtime_error("there is no language \"" + word + "\", only " + known);
}

/// Sets the language by index. As the first step of a play, this happens before the first scene shows any text.
Routine speak(const Play::Words& words) {
    if (KickStarter::hasStateHandler()) {
        Options::SetLanguage(languageOf(words[1]));
    } else {
        // The listener has to know its own handle to remove itself, but add returns that only
        // after the lambda has been made. A static variable needs no capture and outlives this
        // routine.
        static int listener;
        listener = EventManager::OnInitialiseScene.add([word = words[1]] {
            EventManager::OnInitialiseScene.remove(listener);
            Options::SetLanguage(languageOf(word));
        });
    }
    co_await Engine::nextFrame();
    // Checks the word in the step as well, because the listener does so inside the event, outside
    // this routine.
    languageOf(words[1]);
}

/// Splits a text with gaps, such as "The girl waits for [her mother
/// the moon].", into its parts, which are translated separately.
std::vector<std::string> partsOf(const std::string& text) {
    std::vector<std::string> parts;
    // The example above gives "The girl waits for ", "her mother", "the moon" and ".". Because of
    // <=, a text that ends with a bracket gets an empty last part: "a[b]" becomes "a", "b" and "".
    // This way, parts with the same index belong together in the original and its translation.
    for (size_t at = 0, end; at <= text.size(); at = end + 1) {
        end = std::min(text.find_first_of("[|]", at), text.size());
        parts.push_back(text.substr(at, end - at));
    }
    return parts;
}

/// Plays contain English texts, so this returns their translations in the current language.
std::vector<std::string> wordings(const std::string& text) {
    std::vector<std::string> all;
    const SpeechManager& manager = KickStarter::speechManager();
    const int written = KickStarter::runtimeLanguages().GetLanguageIndex("English");
    // If the game runs in English, the text of the play is already the one on screen.
    if (written < 0 || Options::GetLanguage() == written) return all;
    // The first translation belongs to language 1, so a line needs as many as the higher of the
    // two indices. With English as 0 and the current language 2, lines with fewer than two
    // translations are skipped.
    const size_t least = std::max(written, Options::GetLanguage());  // translations begin with language 1
    for (const SpeechLine& line : manager.lines) {
        if (line.translationText.size() < least) continue;
        const std::string& original = line.GetTranslation(line.text, written);
        // A part is contained in its line, so this passes over unrelated lines without missing any
        // part.
        if (original.find(text) == original.npos) continue;
        const std::string spoken = line.GetTranslation(line.text, Options::GetLanguage());
        // A whole line gets the line breaks added as well, whereas parts are compared without
        // them. Several lines with the same English text may each add a wording.
        if (original == text) all.push_back(RuntimeLanguages::AddLineBreaks(spoken));
        const auto from = partsOf(original), to = partsOf(spoken);
        // A translation may have fewer or more gaps than the original; parts without a counterpart
        // are left out.
        for (size_t part = 0; part < std::min(from.size(), to.size()); ++part)
            if (from[part] == text) all.push_back(to[part]);
    }
    return all;
}

Routine setPaused(bool paused) {
    states().setEnforcePauseMode(paused);
    co_await Engine::nextFrame();
    co_await Engine::nextFrame();
}

/// Throws if the play itself is wrong. Otherwise a misspelt `expect no …` would always hold.
void check(bool isRight, const std::string& mistake) {
    // The exception type differs from the runtime_error thrown elsewhere here, which keeps
    // mistakes of this kind apart.
    if (!isRight) throw std::invalid_argument(mistake);
}

std::string compareState(const Play::Words& words) {
    // The word has to be the label of a GameState; the value passed to labelsOf only selects the
    // type.
    check(words.size() == 1 && Engine::valueOfLabel(labelsOf(GameState{}), words[0]), "there is no such state");
    const std::string seen = Engine::labelOf(states().gameState());
    return words[0] == seen ? "" : "the state is " + seen;
}

InvInstance& carried(const std::string& name) {
    InvInstance* stack = KickStarter::runtimeInventory().GetInstance(name);
    if (!stack) throw std::runtime_error("the player doesn't carry \"" + name + "\"");
    return *stack;
}

Routine useItem(const Play::Words& words) {
    co_await Play::present().awaitReady();
    InvInstance& stack = carried(words[1]);
    // Read before the item is used, since it may no longer be carried afterwards.
    const bool hasOwnUse = stack.InvItem()->useActionList;
    // With two names the first item is combined with the second. If the second isn't carried,
    // carried throws before anything has happened.
    if (words.size() > 2)
        stack.Combine(&carried(words[2]), false);
    else
        stack.Use(true);
    co_await Engine::nextFrame();
    const auto& inventory = KickStarter::runtimeInventory();
    // A single item without an action list of its own must at least end up selected, or the game
    // must be in gameplay. Otherwise the use had no effect, and the play would go on as if it had.
    // Combining two items isn't checked.
    check(
        words.size() > 2 || hasOwnUse || inventory.SelectedInstance() || KickStarter::stateHandler().IsInGameplay(),
        "nothing can be used now; `until state Normal` waits until the player can act");
}

std::string compareCarried(const Play::Words& words) {
    Play::Words seen;
    // Invalid entries are skipped. A count is added only above one, so three coins read "Coin 3"
    // and a single key reads "Key".
    for (const auto& stack : KickStarter::runtimeInventory().PlayerInvCollection()->InvInstances())
        if (InvInstance::IsValid(stack.get()))
            seen.push_back(stack->InvItem()->label +
                           (stack->Count() > 1 ? " " + std::to_string(stack->Count()) : ""));
    std::string all;
    for (const std::string& one : seen) all += " \"" + one + "\"";
    // The whole list has to match in order and count. Without any names, this holds if the player
    // carries nothing.
    return words == seen ? "" : "the player carries" + (all.empty() ? " nothing" : all);
}

/// Adds items by their names in data.
Routine give(const Play::Words& words) {
    // Items are added one by one, so those before an unknown name have been added when this
    // throws.
    for (size_t i = 1; i < words.size(); ++i) {
        const InvItem* item = KickStarter::inventoryManager().GetItem(words[i]);
        if (!item) throw std::runtime_error("there is no item \"" + words[i] + "\"");
        KickStarter::runtimeInventory().Add(item->id);
    }
    co_await Engine::nextFrame();
}

std::string compareHeld(const Play::Words& words) {
    // Unlike compareCarried, this ignores order, counts and whatever else the player carries.
    for (const std::string& name : words) {
        check(InventoryManager::FindItem(name), "there is no item \"" + name + "\"");
        if (!KickStarter::runtimeInventory().GetInstance(name)) return "\"" + name + "\" is missing";
    }
    return "";
}

std::string compareObjective(const Play::Words& words) {
    check(words.size() == 2, "expect objective \"title\" STATE is expected");
    const Objective* objective = firstWith(KickStarter::inventoryManager().objectives, words[0], &Objective::title);
    // Both the objective and its state have to exist in the data. An objective the player hasn't
    // got yet is no mistake and is reported below.
    check(objective && firstWith(objective->states, words[1], &ObjectiveState::label),
          "there is no objective \"" + words[0] + "\" with the state " + words[1]);
    const ObjectiveState* state = KickStarter::runtimeObjectives().GetObjectiveState(objective->ID);
    if (!state) return "the player hasn't got that objective";
    return state->label == words[1] ? "" : "it is " + state->label;
}

/// Whether the player character has arrived in the scene, or at its destination.
std::string compareArrived(const Play::Words& /*words*/) {
    const Player* player = KickStarter::player();
    const MainCamera* camera = KickStarter::mainCamera();
    if (!player || !camera || camera->IsShowingForcedOverlay()) return "the scene has not started";
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    // The path alone isn't enough, because the player can still have a hotspot to go to without
    // one.
    const bool isOnTheWay = player->GetPath() || (interaction && interaction->GetHotspotMovingTo());
    return isOnTheWay ? "the player has not arrived yet" : "";
}

/// Whether the current line is fully shown, so that the next tap ends it.
std::string compareRead(const Play::Words& /*words*/) {
    const Speech* line = Present::speech();
    if (!line || !line->isAlive || line->isBackground) return "nobody says anything";
    return line->IsRead() ? "" : "\"" + line->FullText() + "\" is not fully shown yet, or only just";
}

/// The object selected by keyboard or pad.
std::string compareSelected(const Play::Words& words) {
    const Player* player = KickStarter::player();
    const Hotspot* selected = player && player->hotspotDetector ? player->hotspotDetector->GetSelected() : nullptr;
    // Without a player, a detector or a selection this is "", so an empty name expects that
    // nothing is selected.
    const std::string seen = selected ? selected->object().name() : "";
    return words == Play::Words{seen} ? "" : "it is \"" + seen + "\"";
}

std::string compareMenu(const Play::Words& words) {
    const Play::Words possible{"on", "off", "fading", "locked"};
    check(words.size() == 2 && std::ranges::count(possible, words[1]),
          "expect menu \"title\" on, off, fading or locked is expected");
    const auto& written = KickStarter::menuManager().menus;
    // The title can only be checked if the data has menus at all; with an empty list, any title
    // passes.
    check(written.empty() || std::ranges::any_of(written, [&](const auto& one) { return one->title == words[0]; }),
          "there is no menu \"" + words[0] + "\"");
    const Menu* menu = PlayerMenus::GetMenuWithName(words[0]);
    if (!menu) return "the menus haven't been created";
    // Later lines win over earlier ones: a menu that is on, fading and locked counts as locked, so
    // "on" means neither fading nor locked.
    std::string seen = menu->IsOn() ? "on" : "off";
    if (menu->IsFading()) seen = "fading";
    if (menu->isLocked) seen = "locked";
    return seen == words[1] ? "" : "it is " + seen;
}

std::string compareKeymap(const Play::Words& words) {
    // The function may not be set, in which case the name is "".
    const std::string seen = StatusBox::enabledMapName ? StatusBox::enabledMapName() : "";
    return words == Play::Words{seen} ? "" : "it is " + seen;
}

}

void addPlaySteps() {
    // These two hooks let the engine's search by name find translated texts, and tell it which
    // hotspot's object is at a place.
    Engine::Named::wordings = wordings;
    Engine::Named::thingAt = [](Engine::Vector2 place) -> const Engine::SceneObject* {
        const PlayerInteraction* interaction = KickStarter::playerInteraction();
        const Hotspot* hotspot = interaction ? interaction->FindAt(place) : nullptr;
        return hotspot ? &hotspot->object() : nullptr;
    };
    // Wraps a step so that it begins only once the framework has started. The numbers are the
    // least and most words after the name, so with a least of 1 a step can read words[1] without
    // checking.
    const auto add = [](const char* name, size_t leastWords, size_t mostWords, Play::Action step) {
        Play::addStep(name, leastWords, mostWords, [step](const Play::Words& words) -> Routine {
            if (!KickStarter::hasStateHandler())
                co_await Engine::nextFrame();  // as a first step this runs before the first frame
            // Called only for its exception, in case one frame wasn't enough for the framework to
            // start.
            states();
            // Steps get the words by reference and may read them after a wait, so these have to
            // last until the step ends.
            co_await step(words);
        });
    };
    add("scene", 1, 2, goTo);
    add("pause", 0, 0, [](const Play::Words&) { return setPaused(true); });
    add("resume", 0, 0, [](const Play::Words&) { return setPaused(false); });
    // Registered without the wrapper, which would wait for the framework, whereas speak has to add
    // its listener before the first scene is initialised.
    Play::addStep("language", 1, 1, speak);
    add("give", 1, 20, give);
    add("use", 1, 2, useItem);
    add("save", 1, 1, save);
    add("load", 0, 1, load);
    Play::addExpectation("state", compareState);
    Play::addExpectation("arrived", compareArrived);
    Play::addExpectation("read", compareRead);
    Play::addExpectation("selected", compareSelected);
    Play::addExpectation("menu", compareMenu);
    Play::addExpectation("keymap", compareKeymap);
    Play::addExpectation("carried", compareCarried);
    Play::addExpectation("held", compareHeld);
    Play::addExpectation("objective", compareObjective);
}

}
