#pragma once
#include <vector>

#include "engine/text/Typewriter.h"
#include "vekworks/speech/SpeechProgress.h"

/// Reports how far a line has been typed. Each typewriter uses the label that suits the language.
class SpeechDialogSupport : public Vek::SpeechProgress {
public:
    COMPONENT(SpeechDialogSupport)

    FIELD(Engine::Ref<Engine::Typewriter>, speech_l);
    FIELD(Engine::Ref<Engine::Typewriter>, speech_r);
    FIELD(Engine::Ref<Engine::Typewriter>, nar_normal);
    FIELD(Engine::Ref<Engine::Typewriter>, mov_normal);
    FIELD(float, time_delay, 500);            // milliseconds from a letter to its report
    FIELD(float, mov_time_after_delay, 500);  // the same for the end of a text over a film, even if it was skipped

    static float GetProgress(const Engine::Typewriter& player) { return player.progress(); }

    void onStart() override;

private:
    struct Late {
        float progress;
        float left;  // seconds
    };
    void Publish(float value, float milliseconds);
    void PublishDue();
    void FollowPause();
    void FollowSpeaker(Engine::Typewriter* player);
    void FollowNarration(Engine::Typewriter* player);
    void FollowFilm(Engine::Typewriter* player);

    int toldPause = -1;      // the pause that the typing has reached
    std::vector<Late> late;  // each has its own time, so a later one may be due earlier
};
