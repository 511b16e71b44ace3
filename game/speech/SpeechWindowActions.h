#pragma once
#include "game/speech/SubtitlesBG.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/character/Char.h"

// Actions that open the portrait window, speak in it, change it and close it. If no window is open, those that
// change it only take the same time.
namespace Vek {

class Menu;

/// On purpose the help text of all these actions.
inline constexpr const char* aboutSpeech =
    "Makes a Character talk, or – if no Character is specified – displays a message. Subtitles only appear if they "
    "are enabled from the Options menu. A 'thinking' effect can be produced by opting to not play any animation.";

/// Opens the window with one character or two. `anime` is the expression that each begins with.
class ActionSpeechStart final : public Action {
public:
    ACTION(ActionSpeechStart, Dialogue, "Play speech start", aboutSpeech)
    FIELD(bool, L_isVisible, true);
    OBJECT(Char, L_speaker, L_constantID, L_parameterID, L_runtimeSpeaker);
    OR_PLAYER(L_runtimeSpeaker, L_isPlayer, L_playerID, L_parameterID);
    FIELD(std::string, L_anime);
    FIELD(bool, R_isVisible, true);
    OBJECT(Char, R_speaker, R_constantID, R_parameterID, R_runtimeSpeaker);
    OR_PLAYER(R_runtimeSpeaker, R_isPlayer, R_playerID, R_parameterID);
    FIELD(std::string, R_anime);
    FIELD(bool, isCharTransformCheck);  // places the characters in the window as they stand in the scene

    float Run() override;
    void Skip() override;
    void CutOff() override;
    void BringBack() override;

private:
    void Open() const;
    bool IsBeforeOptions() const;
};

/// A line of a conversation. The character in the room is not animated.
class ActionSpeechZEV final : public SpeakingAction {
public:
    ACTION(ActionSpeechZEV, Dialogue, "Play speech ZEV", aboutSpeaking)
    SPEAKING_FACTORIES(ActionSpeechZEV)
};

/// Closes the window.
class ActionSpeechEnd final : public Action {
public:
    ACTION(ActionSpeechEnd, Dialogue, "Play speech end", aboutSpeech)
    float Run() override;
    void Skip() override;
    void CutOff() override {
        if (isRunning) Skip();
    }
    void BringBack() override;

private:
    std::shared_ptr<Menu> closing;
};

/// The base of actions that change the window once and give the change some time.
class SpeechWindowAction : public Action {
public:
    OBJECT_CLASS(SpeechWindowAction)
    float Run() override;
    void Skip() override;
    void BringBack() override { ChangeIfOpen(false); }

protected:
    virtual float Wait() const { return 0.6f; }
    /// False if something it needs is missing.
    virtual bool Change(SubtitlesBG& window) = 0;

private:
    void ChangeIfOpen(bool warns);
};

/// Replaces the character on one side.
class ActionSpeechSwap final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechSwap, Dialogue, "Play speech swap", aboutSpeech)
    FIELD(::ChooseLeftRight, chooseLeftRight, ::ChooseLeftRight::IsLeft);
    OBJECT(Char, speaker, constantID, parameterID, runtimeSpeaker);
    OR_PLAYER(runtimeSpeaker, isPlayer, playerID, parameterID);
    FIELD(std::string, anime);
    FIELD(bool, isCharTransformCheck);  // chooses the side by where they look, and keeps it

protected:
    bool Change(SubtitlesBG& window) override;
};

/// Adds a character beside those on the left.
class ActionSpeechAdd final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechAdd, Dialogue, "Play speech add", aboutSpeech)
    FIELD(::ChooseLeftRight, chooseLeftRight, ::ChooseLeftRight::IsLeft);
    OBJECT(Char, speaker, constantID, parameterID, runtimeSpeaker);
    OR_PLAYER(runtimeSpeaker, isPlayer, playerID, parameterID);
    FIELD(std::string, anime);

protected:
    bool Change(SubtitlesBG& window) override;
};

/// Also changes the emotion icons on screens that have them.
class ActionSpeechAnimation final : public Action {
public:
    ACTION(ActionSpeechAnimation, Dialogue, "Play speech animation", aboutSpeech)
    OBJECT(Char, speaker, constantID, parameterID, runtimeSpeaker);
    OR_PLAYER(runtimeSpeaker, isPlayer, playerID, parameterID);
    FIELD(std::string, triggerName);

    float Run() override;
    void Skip() override;
    void BringBack() override { Skip(); }

private:
    bool Express() const;
};

ENUMERATION(CenterImageType, Bustup, LoadImage, Inventory)

/// Shows a character, a picture or up to four items between the two; the type decides which fields are used.
class ActionSpeechCenterImage final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechCenterImage, Dialogue, "Play speech CenterImage", aboutSpeech)
    FIELD(CenterImageType, centerImageType, CenterImageType::Bustup);
    OBJECT(Char, speaker, constantID, charParameterID, runtimeSpeaker);
    FIELD(int, item1);
    FIELD(int, item2);
    FIELD(int, item3);
    FIELD(int, item4);
    FIELD(std::string, fileName);

protected:
    float Wait() const override { return 1; }
    bool Change(SubtitlesBG& window) override;
};

/// Shows the picture of an item.
class ActionSpeechImage final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechImage, Dialogue, "Play speech image", aboutSpeech)
    ITEM(invID, parameterID);

protected:
    bool Change(SubtitlesBG& window) override;
};

/// Shows the picture with this address.
class ActionSpeechLoadImage final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechLoadImage, Dialogue, "Play speech LoadImage from Assets", aboutSpeech)
    FIELD(std::string, path);
    FIELD(bool, isChange);  // replaces only the picture

protected:
    bool Change(SubtitlesBG& window) override;
};

/// The same in an upright frame, which ActionSpeechCloseImage doesn't close.
class ActionSpeechLoadImageVertical final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechLoadImageVertical, Dialogue, "Play speech Vertical Image from Assets", aboutSpeech)
    FIELD(std::string, path);

protected:
    bool Change(SubtitlesBG& window) override;
};

class ActionSpeechCloseImage final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechCloseImage, Dialogue, "close image", aboutSpeech)

protected:
    bool Change(SubtitlesBG& window) override;
};

/// Does not move the portraits; it only takes the time.
class ActionSpeechMove final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechMove, Dialogue, "Play speech move", aboutSpeech)
    FIELD(::ChooseLeftRight, chooseLeftRight, ::ChooseLeftRight::IsLeft);
    FIELD(float, move_x);
    FIELD(float, duration);

protected:
    float Wait() const override { return duration; }
    bool Change(SubtitlesBG& window) override;
};

/// Fades the whole window. Without one, it takes no time.
class ActionSpeechFade final : public SpeechWindowAction {
public:
    ACTION(ActionSpeechFade, Dialogue, "speech fade", aboutSpeech)
    FIELD(FadeType, fadeType, FadeType::fadeIn);
    FIELD(float, fadeSpeed);  // seconds

    void Skip() override;

protected:
    float Wait() const override { return SubtitlesBG::Present() ? fadeSpeed : 0; }
    bool Change(SubtitlesBG& window) override;

private:
    float alpha() const { return fadeType == FadeType::fadeIn ? 1 : 0; }
};

ENUMERATION(SpeechGoodType, Great, Excelent, Brilliant, Fabulous)

/// Praises the player for a good answer: a picture appears, plays its animation and disappears.
class ActionSpeechGood final : public Action {
public:
    ACTION(ActionSpeechGood, Dialogue, "Speech Good", "称賛演出")
    FIELD(SpeechGoodType, speechGoodType, SpeechGoodType::Great);
    FIELD(float, fadeSpeed, 0.3f);
    FIELD(float, duration, 0.5f);  // of the vibration

    float Run() override;
    void Skip() override;
    void CutOff() override {
        if (isRunning) Skip();
    }

private:
    enum class SpeechGoodStatus { Appears, Plays, Disappears };
    float Praise(Engine::SceneObject& picture) const;

    SpeechGoodStatus speechGoodStatus = SpeechGoodStatus::Appears;
};

/// Sets whether speech advances automatically.
class ActionSpeechSetting final : public Action {
public:
    ACTION(ActionSpeechSetting, Dialogue, "Speech Setting", "Enables and disables Speech Settting.")
    FIELD(bool, isChangeSpeechAuto);
    FIELD(float, minimumDisplayTime, 3);

    float Run() override;
    bool ChangesScene() const override { return true; }  // the framework's settings, which no save contains
};

}
