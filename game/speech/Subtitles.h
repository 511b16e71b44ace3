#pragma once
#include "engine/scene/SceneObject.h"
#include "vekworks/menu/SpeechPanel.h"

namespace Vek {
class Speech;
}

/// On the canvas of the menu "Subtitles", of which each line gets a copy. Tells the portrait window who speaks.
class Subtitles : public Engine::Component, public Vek::SpeechPanel {
public:
    COMPONENT(Subtitles)
    FIELD(Engine::Ref<Engine::SceneObject>, panel_narration);  // what the portrait window shows itself

    void OnStartSpeech(Vek::Menu* menu, Vek::Char* speakingCharacter, bool isAfterHide, bool holdForever) override;
    void OnSkipSpeech(Vek::Speech* speech, bool justCompletingScroll);

    void onEnabled() override;
    void onDisabled() override;
    void onDestroyed() override;

private:
    bool IsAfterHide = false;
};
