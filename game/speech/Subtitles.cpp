#include "game/speech/Subtitles.h"

#include "engine/ui/Graphic.h"
#include "game/hud/IntractIconManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/speech/Dialog.h"

namespace {

SubtitlesBG* portraits() {
    const Vek::Menu* window = IntractIconManager::SpeechWindow();
    return window && window->IsOn() ? window->runtimeCanvas->get<SubtitlesBG>() : nullptr;
}

}

void Subtitles::OnStartSpeech(Vek::Menu* /*menu*/, Vek::Char* speakingCharacter, bool isAfterHide,
                              bool /*holdForever*/) {
    IsAfterHide = isAfterHide;
    SubtitlesBG* window = portraits();
    if (!window || !speakingCharacter) return;
    if (auto* name = panel_narration ? panel_narration->get<Engine::Graphic>() : nullptr) name->setEnabled(false);
    window->SetSpeech(speakingCharacter);
}

void Subtitles::OnSkipSpeech(Vek::Speech* /*speech*/, bool justCompletingScroll) {
    if (!justCompletingScroll) VekSoundSupporter::PlayCue("SpeechSkip");
}

void Subtitles::onEnabled() {
    Vek::EventManager::OnSkipSpeech.add(this, &Subtitles::OnSkipSpeech);
}

void Subtitles::onDisabled() {
    Vek::EventManager::OnSkipSpeech.remove(this, &Subtitles::OnSkipSpeech);
}

void Subtitles::onDestroyed() {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    SubtitlesBG* window = portraits();
    // A newer line's bubble stays.
    if (IsAfterHide && window && dialog && !dialog->IsAnySpeechPlaying()) window->HideFukidashi();
}
