/*
 * Sets up a room with two speakers and turns the speech events into a list of short words that a
 * test can compare. The constructor adds the speech settings and the skip key to the content,
 * passes it to ListGame and then subscribes to the events. After that, say starts a line, tap
 * presses the key, and took hands over what has happened and empties the list.
 */
#pragma once
#include "ListGame.h"
#include "Watcher.h"
#include "engine/input/Input.h"
#include "vekworks/character/Char.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

/// A room where Ada and Bo speak. Lines appear at 25 letters per second, and the space key skips them.
class SpeechGame : public ListGame {
public:
    explicit SpeechGame(const std::string& speechSettings = "", const Lists& lists = {}, const Content& more = {})
        : ListGame(lists, with(more, speechSettings)) {
        // Keeps only the pointer, so what has to be a literal or live as long as the subscription.
        const auto note = [this](const char* what) { return [this, what](Speech*) { happened.push_back(what); }; };
        EventManager::OnStartSpeech_Alt.add(&watcher, note("start"));
        EventManager::OnEndSpeechScroll_Alt.add(&watcher, note("rest"));
        EventManager::OnCompleteSpeechScroll_Alt.add(&watcher, note("complete"));
        EventManager::OnStopSpeech_Alt.add(&watcher, note("end"));
        EventManager::OnSkipSpeech.add(&watcher, [this](Speech*, bool justCompletingScroll) {
            happened.push_back(justCompletingScroll ? "skip text" : "skip");
        });
        EventManager::OnSpeechToken_Alt.add(&watcher,
                                            [this](Speech*, const std::string& key, const std::string& value) {
                                                happened.push_back(key + "=" + value);
                                            });
    }

    Dialog& dialog() { return *KickStarter::dialog(); }
    SpeechManager& settings() { return KickStarter::speechManager(); }
    // These members are initialised after ListGame and before the constructor body, so the room
    // has to exist by then, and events raised while they are made are not recorded.
    Engine::Ref<Dialog> ownDialog = &Engine::Scenes::findObject("Engine")->add<Dialog>();
    Char* ada = figure("Ada");
    Char* bo = figure("Bo");

    /// Says a line in the foreground, as a list that blocks gameplay would.
    Speech* say(const std::string& text, Char* speaker = nullptr, int lineID = -1) {
        // The cutscene mode stays on afterwards; nothing in this class turns it off again.
        KickStarter::stateHandler().setEnforceCutsceneMode(true);
        return dialog().StartDialog(speaker, text, false, lineID);
    }
    void tap() {
        // Down and up are each followed by frames, so that a second tap counts as a new press.
        Engine::Input::feedKey("space", true);
        frames();
        Engine::Input::feedKey("space", false);
        frames();
    }
    /// The events of lines since the last call.
    std::string took() { return Engine::joined(std::exchange(happened, {}), ", "); }

private:
    static Char* figure(const char* name) {
        Char& made = Engine::SceneObject::make(name).add<Char>();
        made.speechLabel = name;
        return &made;
    }
    static Content with(Content content, const std::string& speechSettings) {
        // The caller's settings come last because record lets the last value win: a
        // scrollNarration of false in speechSettings replaces the true given here.
        content.emplace_back(
            "managers/speech.json",
            record(listed({R"("class": "SpeechManager", "scrollNarration": true)", speechSettings})));
        content.emplace_back("input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard",
            "bindings": [{"action": "SkipSpeech", "input": "space"}]}]})");
        return content;
    }

    Watcher watcher;
    std::vector<std::string> happened;
};

}
