#pragma once
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/speech/SpeechModes.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/canvas/SpeechPanel.h"

namespace Vek {
class Speech;
}

/// On the canvas of the menu "Subtitles". Each line gets a copy of it, which lives until the next line begins. It
/// chooses the panel on which the line is typed, tells the portrait window who speaks, and sets the typing sound of
/// the speaker.
class Subtitles : public Engine::Component, public Vek::SpeechPanel {
public:
    COMPONENT(Subtitles)

    // ---- Panels: inside the portrait window, without it, and over a film

    FIELD(Engine::Ref<Engine::SceneObject>, panel_subtitles);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_narration);
    FIELD(Engine::Ref<Engine::CanvasGroup>, panel_movie);
    FIELD(Engine::Ref<Engine::SceneObject>, sp_l);  // for the left and the right speaker in the window
    FIELD(Engine::Ref<Engine::SceneObject>, sp_r);
    FIELD(Engine::Ref<Engine::SceneObject>, nextCursor);

    // ---- Typing sounds. The first entry whose names include the speaker's label is used. A speaker in one of the
    // general lists gets that list's sound instead.

    using Sounds = std::vector<Engine::Ref<Engine::AudioClip>>;
    using Labels = std::vector<std::string>;
    FIELD(Sounds, audioMerel);
    FIELD(Sounds, audioOlwen);
    FIELD(Sounds, audioDarsk);
    FIELD(Sounds, audioHesper);
    FIELD(Sounds, audioTalvi);
    FIELD(Sounds, audioBexley);
    FIELD(Sounds, audioQuill);
    FIELD(Sounds, audioFenwick);
    FIELD(Sounds, audioDoppel);
    FIELD(Sounds, audioAshgrove);
    FIELD(Labels, audioMerelLabel);
    FIELD(Labels, audioOlwenLabel);
    FIELD(Labels, audioDarskLabel);
    FIELD(Labels, audioHesperLabel);
    FIELD(Labels, audioTalviLabel);
    FIELD(Labels, audioBexleyLabel);
    FIELD(Labels, audioQuillLabel);
    FIELD(Labels, audioFenwickLabel);
    FIELD(Labels, audioDoppelLabel);
    FIELD(Labels, audioAshgroveLabel);
    FIELD(Sounds, audioMan);
    FIELD(Sounds, audioMan2);
    FIELD(Sounds, audioWoman);
    FIELD(Sounds, audioWoman2);
    FIELD(Labels, audioManLabel);
    FIELD(Labels, audioManLabel2);
    FIELD(Labels, audioWomanLabel);
    FIELD(Labels, audioWomanLabel2);

    // ---- Its own button for automatic speech. Sprites: 0 for on, 1 for off.

    FIELD(Engine::Ref<Engine::Button>, autoButton);
    FIELD(Engine::Ref<Engine::Image>, autoIcon);
    FIELD(Engine::Ref<Engine::Image>, autoText);
    FIELD(Engine::Ref<Engine::CanvasGroup>, autoCanvasGroup);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, iconImages);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, textImages);

    inline static bool autoButtonAutoDisplay = true;  // it appears after a tap and when the text is complete

    void OnStartSpeech(Vek::Menu* menu, Vek::Char* speakingCharacter, bool isAfterHide, bool holdForever) override;
    void OnSkipSpeech(Vek::Speech* speech, bool justCompletingScroll);
    void displayAutoButton();
    void refreshAutoButtonCollisionByAlpha() const;
    /// The sounds for a speaker with that label; null keeps those of the typewriter.
    const Sounds* SoundsOf(const std::string& speechLabel) const;

    void onEnabled() override;
    void onStart() override;
    void onFrame() override;
    void onDisabled() override;
    void onDestroyed() override;

private:
    void ShowAtOnce() const;
    void SpeakInWindow() const;
    void SpeakAlone();
    void ShowCursor() const;
    static bool _isAuto() { return SpeechModes::IsAuto(); }
    void SetUpAuto();
    void ClickAuto();
    void ShowAuto() const;
    bool MayShowAuto() const;

    void Event_OnStartSpeech(Vek::Char* speaker, const std::string& text, int lineID);
    void Event_OnEndSpeechScroll(Vek::Speech* speech);
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    void OnMenuTurnOff(Vek::Menu* which, bool isInstant);
    void Leave();
    void End();

    inline static Engine::Ref<Subtitles> latest;  // of the current line
    inline static double lastAlone = -1;          // when the last line without portraits ended

    Engine::Ref<Vek::Menu> menu;
    Engine::Tween autoButtonTween;
    Engine::Vector2 lastPointer{0};
    const char* staysAwake = nullptr;  // the reason for keeping the screen on
    bool hasLeft = false;
    bool isPlaced = false;  // on a screen, where the button for automatic speech has no room
    bool IsAfterHide = false;
    bool IsHoldForever = false;
};
