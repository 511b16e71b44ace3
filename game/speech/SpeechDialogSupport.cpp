#include "game/speech/SpeechDialogSupport.h"

#include "engine/frame/Time.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"

using Engine::Typewriter;

namespace {

/// True during a fade-in, when the first letters would be invisible.
bool isComingFromTheDark() {
    const Vek::MainCamera* camera = Vek::KickStarter::mainCamera();
    return camera && (camera->IsShowingForcedOverlay() || (camera->isFading() && camera->GetFadeAlpha() > 0.4f));
}

}

void SpeechDialogSupport::onStart() {
    progress = 0;
    preProgress = 0;
    late.reserve(64);
    FollowSpeaker(speech_l);
    FollowSpeaker(speech_r);
    FollowNarration(nar_normal);
    FollowFilm(mov_normal);
    // Not in onFrame(): pending events must arrive even while the window is switched off.
    Engine::Stream(Engine::everyFrame()).listen(this, [this] {
        FollowPause();
        PublishDue();
    });
}

/// Typing stops where the line has a pause, and the pause begins only when the typing gets there.
void SpeechDialogSupport::FollowPause() {
    const bool isDark = isComingFromTheDark();
    for (Typewriter* player : {speech_l.get(), speech_r.get(), nar_normal.get(), mov_normal.get()}) {
        if (!player) continue;
        player->stopsAt = isDark ? 0 : waitsAt;
        if (isDark || !player->isStopped() || std::exchange(toldPause, waitsAt) == waitsAt) continue;
        late.clear();  // they belong to earlier letters
        preProgress = GetProgress(*player);
        progress = preProgress.get();
    }
}

void SpeechDialogSupport::FollowSpeaker(Typewriter* player) {
    if (!player) return;
    player->onCharacter.add(this, [this, player](char16_t) {
        const float typed = GetProgress(*player);
        preProgress = typed;
        Publish(typed, typed < 1 ? time_delay : time_delay / 3);  // the end is reported sooner
    });
    player->onShown.add(this, [this](bool skipped) { Publish(1, skipped ? 0 : time_delay / 3); });
}

void SpeechDialogSupport::FollowNarration(Typewriter* player) {
    if (!player) return;
    player->onCharacter.add(this, [this, player](char16_t) {
        preProgress = GetProgress(*player);
        Publish(preProgress, time_delay);
    });
    player->onShown.add(this, [this](bool) { Publish(1, 0); });
}

void SpeechDialogSupport::FollowFilm(Typewriter* player) {
    if (!player) return;
    player->onCharacter.add(this, [this, player](char16_t) {
        preProgress = GetProgress(*player);
        if (preProgress < 1) Publish(preProgress, time_delay);
    });
    player->onShown.add(this, [this](bool) {
        preProgress = 1;
        Publish(1, mov_time_after_delay);
    });
}

void SpeechDialogSupport::Publish(float value, float milliseconds) {
    if (milliseconds <= 0)
        progress = value;
    else
        late.push_back({value, milliseconds / 1000});
}

void SpeechDialogSupport::PublishDue() {
    constexpr float almostNothing = 0.0001f;  // summed frame times have small rounding errors
    for (Late& one : late) one.left -= Engine::Time::delta();
    for (size_t i = 0; i < late.size();) {
        if (late[i].left > almostNothing) {
            ++i;
            continue;
        }
        const float value = late[i].progress;
        late.erase(late.begin() + std::ptrdiff_t(i));  // erase it first, since a listener may add another
        progress = value;
    }
}
