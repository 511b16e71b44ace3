// The settings in the rows of the options screen.
#include <algorithm>
#include <cmath>

#include "game/common/SceneObjectUtil.h"
#include "game/data/Variables.h"
#include "game/input/VekInputBridge.h"
#include "game/options/OptionsManager.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "game/settings/SettingManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/elements/MenuCycle.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Qarn::SafeAreas::SafeAreaFillerFeature;
using Vek::GlobalVariables;

namespace {

/// The usual order in menus. Languages that aren't listed come first.
constexpr std::array languageOrder = [] {
    using enum LocalizeLanguage;
    return std::array{Japanese, SimplifiedChinese, TraditionalChinese, Korean,  English, Deutsch, France,
                      Spanish,  Italian,           Brazilian,          Russian, Hindi,   Arabic};
}();

/// The ids of the languages that players can choose, in this order.
std::vector<int> languagesInMenus() {
    const std::vector<Vek::Language>& all = Vek::KickStarter::runtimeLanguages().Languages();
    std::vector<int> ids;
    for (size_t id = 0; id < all.size(); ++id)
        if (!all[id].isDisabled) ids.push_back(int(id));
    std::ranges::stable_sort(ids, {}, [](int id) {
        const auto found = std::ranges::find(languageOrder, LocalizeLanguage(id));
        return found == languageOrder.end() ? -1 : int(found - languageOrder.begin());
    });
    return ids;
}

OptionsManager::Resolution croppedDisplay() {
    const Screen::Size display = Screen::displaySize();
    const Screen::Size cropped = SettingManager::CropTo16By9(display.width, display.height);
    return {cropped.width, cropped.height};
}

std::string nameOf(const OptionsManager::Resolution& size) {
    return std::to_string(size.width) + "x" + std::to_string(size.height);
}

/// The menu element that shows the row's value.
Vek::MenuCycle* cycleOf(const OptionsElement& row) {
    return row.ParentMenu
               ? dynamic_cast<Vek::MenuCycle*>(row.ParentMenu->GetElementWithName(row.cycleButtonElementName))
               : nullptr;
}

/// The row itself shows the names.
void setChoices(const OptionsElement& row, size_t count) {
    if (Vek::MenuCycle* cycle = cycleOf(row)) cycle->optionsArray.assign(count, "");
}

int idOf(const char* label) {
    const Vek::GVar* variable = GlobalVariables::GetVariable(label);
    return variable ? variable->id : -1;
}

const SafeAreaFillerFeature::SelectablePassList* designs() {
    const SafeAreaFillerFeature* feature = SafeAreaFillerFeature::lastCreated_g;
    return feature ? &feature->settings.selectablePassList() : nullptr;
}

}

// ---- The window

void OptionsManager::StartResolutions() {
    const Resolution largest = croppedDisplay();
    for (const Resolution& preset : presetResolutions)
        if (preset.FitsIn(largest)) resolutions.push_back(preset);
    if (largest.width <= 0 || largest.height <= 0 || std::ranges::find(resolutions, largest) != resolutions.end())
        return;
    resolutions.push_back(largest);
    std::ranges::stable_sort(resolutions, {}, &Resolution::width);
}

int OptionsManager::CalcCurrentResolutionIndex() const {
    for (size_t at = resolutions.size(); at-- > 0;)
        if (resolutions[at].FitsIn(currentWindowedResolution)) return int(at);
    return 0;
}

std::string OptionsManager::Apply(Resolution size) {
    currentWindowedResolution = size;
    Screen::setSize(size.width, size.height);
    return nameOf(size);
}

void OptionsManager::StartScreen() {
    if (!screenOption) return;
    isFullScreen = Screen::isFullScreen();
    screenOption->InitializeToggle(isFullScreen ? 0 : 1);
    screenOption->OnChangeToggle.add(this, [this](int index) {
        Screen::setFullScreen(index == 0);
        FollowScreen();
    });
}

/// Keys change it, too.
void OptionsManager::FollowScreen() {
    const bool on = Screen::isFullScreen();
    if (!screenOption || on == std::exchange(isFullScreen, on)) return;
    screenOption->ShowToggle(on ? 0 : 1);
    currentWindowedResolution = {Screen::width(), Screen::height()};  // the window has its own size again
    if (resolutionOption)
        resolutionOption->InitializePrevNext(nameOf(on ? croppedDisplay() : currentWindowedResolution), true);
}

void OptionsManager::StartResolution() {
    currentWindowedResolution = {Screen::width(), Screen::height()};
    if (!resolutionOption) return;
    setChoices(*resolutionOption, 1);
    resolutionOption->InitializePrevNext(nameOf(currentWindowedResolution), true);
    resolutionOption->OnChangePrevNext = [this](bool goNext) { return StepResolution(goNext); };
}

std::string OptionsManager::StepResolution(bool goNext) {
    const size_t count = resolutions.size();
    if (count == 0) return nameOf(currentWindowedResolution);
    return Apply(resolutions[(size_t(CalcCurrentResolutionIndex()) + (goNext ? 1 : count - 1)) % count]);
}

// ---- The language

void OptionsManager::StartLanguage() {
    if (!language) return;
    setChoices(*language, languagesInMenus().size());
    language->InitializePrevNext(Vek::Options::GetLanguageName(), true);
    language->OnChangePrevNext = [](bool goNext) { return StepLanguage(goNext); };
}

std::string OptionsManager::StepLanguage(bool goNext) {
    const std::vector<int> ids = languagesInMenus();
    if (const size_t count = ids.size()) {
        const auto now = std::ranges::find(ids, Vek::Options::GetLanguage());
        const size_t at = now == ids.end() ? 0 : size_t(now - ids.begin());
        Vek::Options::SetLanguage(ids[(at + (goNext ? 1 : count - 1)) % count]);
    }
    return Vek::Options::GetLanguageName();
}

void OptionsManager::OnChangeLanguage(int /*language*/) {
    if (language) language->InitializePrevNext(Vek::Options::GetLanguageName(), true);
    ShowOuterDesign();
}

// ---- The border

void OptionsManager::StartOuterDesign() {
    if (!outerDesign || !designs()) return;
    setChoices(*outerDesign, designs()->List().size());
    ShowOuterDesign();
    outerDesign->OnChangePrevNext = [this](bool goNext) { return StepOuterDesign(goNext); };
}

std::string OptionsManager::OuterDesignName() const {
    const int chosen = GlobalVariables::GetIntegerValue(Variable::OuterDesign);
    if (Vek::MenuCycle* cycle = cycleOf(*outerDesign)) cycle->selected = chosen;
    return Vek::KickStarter::runtimeLanguages().GetTranslation(designs()->Get(chosen).lineId);
}

void OptionsManager::ShowOuterDesign() {
    if (outerDesign && designs()) outerDesign->InitializePrevNext(OuterDesignName(), true);
}

std::string OptionsManager::StepOuterDesign(bool goNext) {
    if (const int count = designs() ? int(designs()->List().size()) : 0) {
        const int next = (GlobalVariables::GetIntegerValue(Variable::OuterDesign) + (goNext ? 1 : -1)) % count;
        GlobalVariables::SetIntegerValue(Variable::OuterDesign, next < 0 ? next + count : next, true);
    }
    return OuterDesignName();
}

// ---- Gameplay

void OptionsManager::StartMovement() {
    const int id = idOf("IsPlayerRun");
    if (!movementOption || id < 0) return;
    movementOption->InitializeToggle(GlobalVariables::GetBooleanValue(id) ? 1 : 0);
    movementOption->OnChangeToggle.add(this,
                                       [id](int index) { GlobalVariables::SetBooleanValue(id, index == 1, true); });
}

/// Saves only after the finger has stopped, since each save writes a file.
void OptionsManager::StartVibration() {
    const int id = idOf("VibrationStrength");
    if (!vibration || id < 0) return;
    vibration->InitializeSliderFloatValue(GlobalVariables::GetFloatValue(id));
    vibration->OnFloatValueChange.add(this, [this, id](float value) {
        if (vibrationPreviewDuration > 0) VekInputBridge::VibrationIfNeeded(0, 1, vibrationPreviewDuration);
        const float before = GlobalVariables::GetFloatValue(id);
        GlobalVariables::SetFloatValue(id, value);
        if (std::lround(before * 10) != std::lround(value * 10)) VekSoundSupporter::PlayCue("NankinNumberScroll");
        storing.kill();
        storing =
            callAfter(0.3f, this, [id, value] { GlobalVariables::SetFloatValue(id, value, true); }).unscaled();
    });
}

void OptionsManager::StartDialogue() {
    const int id = idOf("MessageSpeed");
    if (!dialogueOption || id < 0) return;
    const float speed = GlobalVariables::GetFloatValue(id);
    SetMessageSpeed(speed);
    const auto* nearest =
        std::ranges::min_element(MessageSpeedSteps, {}, [speed](float step) { return std::abs(step - speed); });
    dialogueOption->InitializeSliderIntValue(int(nearest - MessageSpeedSteps.begin()));
    dialogueOption->OnIntValueChange.add(this, [this, id](int position) {
        const float value = MessageSpeedSteps[size_t(position)];
        GlobalVariables::SetFloatValue(id, value, true);
        VekSoundSupporter::PlayCue("NankinNumberScroll");
        SetMessageSpeed(value);
        for (const auto& sample : {messageSample, messageSampleAR})
            if (sample && sample->isActive() && sample->label()) sample->type(std::string(sample->label()->text));
    });
}

void OptionsManager::SetMessageSpeed(float secondsPerCharacter) const {
    for (const auto& sample : {messageSample, messageSampleAR})
        if (sample) sample->secondsPerCharacter = secondsPerCharacter;
}

// ---- Buttons

void OptionsManager::StartButtons() {
    const std::pair<Row, const char*> lists[] = {
        {clearedOption, "Clear"}, {resetOption, "Reset"}, {chapterOption, "Chapter"}};
    for (const auto& [row, name] : lists) {
        if (!row || !row->elementHeaderButton) continue;
        row->elementHeaderButton->onClick.add(this, [this, name = name, way = row->elementHeaderButton] {
            wayOn = way;
            SceneObjectUtil::RunListOf(name);
        });
    }
    for (const Row& row : {continueButton, backTitleButton, licenseButton, creditButton}) {
        if (!row) continue;
        row->InitializeExitButton();
        OptionsElement* exit = row;
        const auto highlight = [this, exit = exit](bool isLit) {
            exit->ToggleHeaderButtonScale(isLit);
            if (cursor) cursor->SizeTween(isLit ? exit->headerButtonScaleOnSubmit : 1, sizeTime);
        };
        exit->OnExitButtonSelected.add(this, [highlight] { highlight(true); });
        exit->OnExitButtonDeselected.add(this, [highlight] { highlight(false); });
    }
}

// ---- Volume samples

void OptionsManager::StartPreviews() {
    AddPreview(speech, speechMixerGroup, Vek::Options::GetSpeechVolume, &OptionsManager::speechClip);
    AddPreview(sfx, sfxMixerGroup, Vek::Options::GetSFXVolume, &OptionsManager::sfxClip);
}

void OptionsManager::AddPreview(const Row& row, MixerGroup* group, float (*volume)(),
                                Ref<AudioClip> OptionsManager::*clip) {
    auto* source = &object().add<AudioSource>();
    source->group = group;
    source->playsOnCreation = false;
    source->ignoresPause = true;
    if (row && row->slider)
        row->slider->onChanged.add(this, [this, source, volume, clip](float) {
            if (!source->group) source->volume = volume();  // otherwise the group controls it
            PlayAudioClip(source, this->*clip);
        });
}

void OptionsManager::PlayAudioClip(AudioSource* source, AudioClip* clip) {
    if (!source || !clip) return;
    source->stop();
    source->clip = clip;
    source->play();
}
