#pragma once
#include <vector>

#include "engine/text/Typewriter.h"
#include "vekworks/speech/SpeechProgress.h"

/// Tells a line how far it is typed. Each typewriter drives whichever label of its pair the language uses.
class SpeechDialogSupport : public Vek::SpeechProgress {
public:
    COMPONENT(SpeechDialogSupport)

    FIELD(Engine::Ref<Engine::Typewriter>, speech_l);
    FIELD(Engine::Ref<Engine::Typewriter>, speech_r);
    FIELD(Engine::Ref<Engine::Typewriter>, nar_normal);
    FIELD(Engine::Ref<Engine::Typewriter>, mov_normal);
    FIELD(float, time_delay, 500);            // milliseconds, as is the next
    FIELD(float, mov_time_after_delay, 500);  // a film's text stays so long, even when it was skipped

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

    int toldPause = -1;      // that the typing has come to
    std::vector<Late> late;  // each waits by itself, so a later one may be due earlier
};
