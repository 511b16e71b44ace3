#pragma once
#include <functional>
#include <string>

#include "game/speech/BesideOptions.h"
#include "game/speech/Speakers.h"
#include "game/speech/SpeechButtons.h"
#include "game/speech/SpeechInserts.h"

namespace Vek {
class ActionList;
class Menu;
class Speech;
}

/// The portrait window, in which people talk. Each part is a class of its own, whose fields are authored as those of this
/// component; this one says when they change. Whoever opens it calls SetCanvas(); after that, each line tells it who speaks.
class SubtitlesBG : public Speakers, public SpeechInserts {
public:
    COMPONENT(SubtitlesBG)
    SubtitlesBG() : SpeechInserts(this) {}
    BesideOptions besideOptions{*this};
    SpeechButtons buttons;

    static SubtitlesBG* Present();        // null if there is none
    Engine::Ref<Vek::ActionList> opener;  // the list that opened it
    /// What is seen once it closes. A find needs the same background as another talk.
    enum class After { Talk, Question, Room } after = After::Talk;

    static const char* SpeechLogMenuName() { return SpeechButtons::logMenu; }

    void SetSpeech(Vek::Char* speechChar);  // each line calls this
    void EndSpeech(std::function<void()> callback);
    Engine::Tween Fade(float alpha, float seconds);  // of the whole window; ends the last one

    void onCreated() override;
    void onEnabled() override;
    void onStart() override;
    void onFrame() override;

private:
    Engine::Routine Open();
    static bool _isAuto() { return AutoButton::IsOn(); }

    void OnSpeechToken(Vek::Char* speaker, int lineID, const std::string& tokenKey, const std::string& tokenValue);
    std::string OnRequestSpeechTokenReplacement(Vek::Speech* speech, const std::string& tokenKey,
                                                const std::string& tokenValue);
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnRestartGame();

    Engine::Tween fading;
};
