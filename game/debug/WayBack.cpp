#include "game/debug/WayBack.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <stdexcept>

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/platform/Screen.h"
#include "engine/play/Hands.h"
#include "engine/play/Look.h"
#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "game/conversation/ConversationNumberInput.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/input/Focus.h"
#include "game/input/VekInputBridge.h"
#include "game/title/CatchUp.h"
#include "vekworks/core/Hold.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"

using namespace Engine;

namespace {

constexpr int mostIdle = 10, mostPresses = 80, enoughAnswers = 5;
constexpr float settling = 1, longestScene = 90;  // seconds

bool canAct() {
    return Vek::Present::state() == Vek::GameState::Normal && !Vek::Hold::isAny() &&
           (VekInputBridge::IsEnabledMap("InGame") || VekInputBridge::IsEnabledMap("SNSTimeline") ||
            VekInputBridge::IsEnabledMap("SNSSearchWindow"));
}

/// True if the game waits for the player; false while a scene plays by itself.
bool isAsked() {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    return Vek::Present::state() != Vek::GameState::Cutscene || (dialog && dialog->IsAnySpeechPlaying(true)) ||
           !VekInputBridge::IsEnabledMap("InGame");
}

/// Everything that a press can visibly change.
std::string seen() {
    std::string all = Scenes::active().name() + VekInputBridge::GetNowEnabledMapName();
    if (const SceneObject* focused = FocusedObject()) all += focused->path();
    for (const Label* label : Scenes::findAll<Label>()) all += label->text;
    return all;
}

std::string described() {
    const SceneObject* focused = FocusedObject();
    return "the state is " + Engine::labelOf(Vek::Present::state()) + ", the keys are " +
           VekInputBridge::GetNowEnabledMapName() + ", the focus is on " + (focused ? focused->path() : "nothing") +
           (Vek::Hold::isAny() ? ", and somebody holds the player" : "");
}

/// The controls that a finger can reach.
std::vector<std::pair<std::string, Vector2>> controls() {
    std::vector<std::pair<std::string, Vector2>> all;
    for (const Selectable* control : Scenes::findAll<Selectable>())
        if (Look::isWithinReach(*control))
            all.emplace_back(control->object().path(), *Look::placeOnScreen(control->object()));
    return all;
}

/// Alternates between a button that closes something, the middle, where a tap reads on, and any other control.
Vector2 placeToTap(int idle) {
    static constexpr std::array closing{"Close", "Back", "Go on", "GoOn", "Button_load"};
    const auto all = controls();
    const Vector2 middle(float(Screen::width()) / 2, float(Screen::height()) * 0.3f);
    if (idle % 2 == 0)
        for (const char* name : closing)
            for (const auto& [path, place] : all)
                if (path.ends_with(name) || path.find(std::string(name) + "/") != path.npos) return place;
    if (idle % 3 == 1 || all.empty()) return middle;
    return all[size_t(idle) % all.size()].second;
}

/// Tries the most likely input twice, then the other button. Each question gets a different answer from the last, and on a
/// screen another control is chosen. `idle` counts the presses that have changed nothing so far.
Routine press(Hands& hands, const std::string& by, int idle, int presses) {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    const Vek::GameState state = Vek::Present::state();
    const bool isQuestion = state == Vek::GameState::DialogOptions;
    const Vek::Speech* line = Vek::Present::speech();
    const bool isLineInFront = dialog && dialog->IsAnySpeechPlaying() && !(line && line->IsCovered());
    const bool isTalk = isQuestion || (state != Vek::GameState::Paused && isLineInFront);
    if (by == "finger") {
        int attempt = idle;
        if (isTalk) ++attempt;  // a tap in the middle comes first
        if (isQuestion) attempt = presses;
        co_await hands.tap(placeToTap(attempt));
        co_return;
    }
    const auto strike = [&](const std::string& key, const std::string& button) {
        return by == "keys" ? hands.key(key) : hands.press(button);
    };
    const bool triesTheOther = idle % 3 == 2 || presses % 8 == 7;  // what changes each time may still lead nowhere
    const bool goesOn = isTalk != triesTheOther;                   // a talk wants to go on, a screen to be closed
    if (!goesOn) {
        co_await strike("escape", "b");
        co_return;
    }
    for (int steps = isQuestion || !isTalk ? presses % 4 : 0; steps > 0; --steps) {
        co_await strike(isQuestion ? "down" : "up", isQuestion ? "dpdown" : "dpup");
        co_await realSeconds(0.3f);
    }
    co_await strike(isTalk ? "space" : "return", "a");
}

/// In a list of controls, one must have the focus before keys can work. A number lock needs none.
bool isLost(const std::string& by) {
    if (by == "finger" || !Scenes::findAll<ConversationNumberInput>().empty() ||
        !VekInputBridge::IsEnabledMap("Menu"))
        return false;
    const SceneObject* focused = FocusedObject();
    return !focused || !focused->isActive() || !Look::placeOnScreen(*focused);
}

Routine goBack(const Play::Words& words) {
    const std::string by = words[1];
    if (by != "pad" && by != "keys" && by != "finger")
        throw std::runtime_error("back pad, keys or finger is expected");
    Hands& hands = Play::hands();
    int idle = 0, answers = 0;
    std::string pressed;
    for (int presses = 0;; ++presses) {
        co_await realSeconds(settling);
        for (float waited = 0; !isAsked() && waited < longestScene; ++waited) co_await realSeconds(1);
        if (canAct() || answers == enoughAnswers) co_return;
        if (idle >= mostIdle || presses >= mostPresses)
            throw std::runtime_error(std::to_string(presses) + " presses by " + by +
                                     " did not lead back: " + described());
        if (presses > 0 && isLost(by)) throw std::runtime_error("the focus can't be seen: " + described());
        const std::string before = seen();
        const bool isQuestion = Vek::Present::state() == Vek::GameState::DialogOptions;
        co_await press(hands, by, idle, presses);
        co_await realSeconds(settling);
        idle = seen() == before ? idle + 1 : 0;
        answers += isQuestion && idle == 0;
    }
}

}

void AddWayBack() {
    Play::addStep("back", 1, 1, goBack);
}
