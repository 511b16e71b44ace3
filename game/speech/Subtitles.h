#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "game/speech/AutoButton.h"
#include "game/speech/SpeakerSounds.h"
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

    SpeakerSounds voices;
    AutoButton automatic{0};                          // the subtitle's own
    inline static bool autoButtonAutoDisplay = true;  // it appears after a tap and when the text is complete

    void OnStartSpeech(Vek::Menu* menu, Vek::Char* speakingCharacter, bool isAfterHide, bool holdForever) override;
    void OnSkipSpeech(Vek::Speech* speech, bool justCompletingScroll);
    void displayAutoButton();
    void refreshAutoButtonCollisionByAlpha() const;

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
    static bool _isAuto() { return AutoButton::IsOn(); }
    void SetUpAuto();
    void OnAutoChange();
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
