#pragma once
#include <array>
#include <functional>

#include "engine/motion/Tween.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Typewriter.h"
#include "game/input/InputSourceSeeker.h"
#include "game/ui/OptionsElement.h"
#include "game/ui/SelectCursor.h"

/// The options screen. Each row shows a setting and lets the player change it. A menu has only the rows that it
/// names.
class OptionsManager : public Engine::Component {
public:
    COMPONENT(OptionsManager)
    using Row = Engine::Ref<OptionsElement>;
    struct Resolution {
        FIELD(int, width);
        FIELD(int, height);
        bool operator==(const Resolution& other) const { return width == other.width && height == other.height; }
        bool FitsIn(const Resolution& other) const { return width <= other.width && height <= other.height; }
    };

    FIELD(std::string, menuName);
    FIELD(Engine::Ref<Engine::Label>, optionsText);
    FIELD(Engine::Ref<Engine::CanvasGroup>, mainPanelGroup);
    FIELD(Row, speech);
    FIELD(Row, music);
    FIELD(Row, sfx);
    FIELD(Row, language);
    FIELD(Row, outerDesign);
    FIELD(Row, vibration);
    FIELD(Row, continueButton);
    FIELD(Row, backTitleButton);
    FIELD(Row, clearedOption);
    FIELD(Row, chapterOption);
    FIELD(Row, resqueOption);
    FIELD(Row, resetOption);
    FIELD(Row, exitGameOption);
    FIELD(Row, screenOption);
    FIELD(Row, resolutionOption);
    FIELD(Row, movementOption);
    FIELD(Row, dialogueOption);
    FIELD(Row, licenseButton);
    FIELD(Row, creditButton);
    FIELD(Engine::Ref<SelectCursor>, cursor);
    FIELD(std::vector<Resolution>, presetResolutions);
    FIELD(int, defaultResolutionIndex);
    FIELD(Engine::Ref<Engine::Typewriter>, messageSample);
    FIELD(Engine::Ref<Engine::Typewriter>, messageSampleAR);
    FIELD(float, vibrationPreviewDuration, 0.2f);
    FIELD(Engine::Ref<Engine::AudioClip>, speechClip);
    FIELD(Engine::Ref<Engine::AudioClip>, sfxClip);
    FIELD(Engine::Ref<Engine::MixerGroup>, speechMixerGroup);
    FIELD(Engine::Ref<Engine::MixerGroup>, sfxMixerGroup);

    /// Seconds per character, from slowest to fastest.
    static constexpr std::array MessageSpeedSteps{0.09f, 0.05f, 0.03f, 0.015f, 0.001f};
    static constexpr float sizeTime = 0.1f;  // seconds in which the frame grows together with its row

    // ---- For OptionsInput

    const std::string& MenuName() const { return menuName; }
    float CanvasGroupAlpha() const { return mainPanelGroup ? mainPanelGroup->alpha : 0; }
    bool CanvasGroupInteractable() const { return mainPanelGroup && mainPanelGroup->interactable; }
    void setCanvasGroupInteractable(bool isInteractable);
    OptionsElement* LastSubmittedElement() const { return lastSubmittedElement; }  // the one that was entered
    bool Submitted() const { return lastSubmittedElement; }
    SelectCursor* Cursor() const { return cursor; }
    /// The button that led to a question or another screen. It gets the focus when this one comes back.
    Engine::Ref<Engine::Selectable> wayOn;

    void OnElementHeaderButtonSubmitted(OptionsElement* row);  // enters the row
    void OnElementContentSubmitted();                          // leaves it
    // These do nothing unless that row has been entered.
    void LanguageChange(bool goNext) { Step(language, goNext); }
    void OuterDesignChange(bool goNext) { Step(outerDesign, goNext); }
    void ResolutionChange(bool goNext) { Step(resolutionOption, goNext); }

    void ToggleGrayOutElements(bool grayOut);
    int CalcCurrentResolutionIndex() const;
    static void PlayAudioClip(Engine::AudioSource* source, Engine::AudioClip* clip);

    void onCreated() override;
    void onEnabled() override;
    void onStart() override;
    void onFrame() override;

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    void Step(const Row& row, bool goNext) const;
    void HideBackTitleInTimeLimit();
    void LeaveOut(Row& row);
    void Enter(OptionsElement* row);  // null to leave the one that was entered
    void ShowEntered();
    void FollowScreen();

    // ---- The rows (OptionsRows.cpp). Each of these connects one, if there is one.
    void StartScreen();
    void StartResolution();
    void StartLanguage();
    void StartOuterDesign();
    void StartMovement();
    void StartVibration();
    void StartDialogue();
    void StartButtons();
    void StartPreviews();
    // For each kind of row: what is chosen at present, and what chooses another.
    void AddToggles(const Row& row, std::function<int()> chosen, std::function<void(int)> choose);
    void AddSlider(const Row& row, std::function<float()> chosen, std::function<void(float)> choose);
    struct Steps {  // "previous" and "next" lead through several choices; after the last comes the first
        std::function<int()> count, chosen;
        std::function<std::string()> name;  // of the one that is chosen
        std::function<void(int)> choose;
    };
    void AddSteps(const Row& row, const Steps& steps);
    void AddPreview(const Row& row, Engine::MixerGroup* group, float (*volume)(),
                    const Engine::Ref<Engine::AudioClip>& clip);

    std::vector<Row> elements;  // from top to bottom
    /// How rows show what is set. Others can change that at any time, so they do it in each frame.
    std::vector<std::pair<Row, std::function<void(OptionsElement&)>>> showing;
    Row lastSubmittedElement;
    Engine::Tween storing;                 // of the vibration, delayed while the player is still choosing
    std::vector<Resolution> resolutions;   // the available ones
    Resolution currentWindowedResolution;  // the last one that was chosen, or that the screen took by itself
    Resolution screen;                     // as last seen
};
