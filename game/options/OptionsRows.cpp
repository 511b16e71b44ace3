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
#include "game/text/GameLanguage.h"
#include "game/text/LabelOfLanguage.h"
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
        const auto found = std::ranges::find(languageOrder, GameLanguage::Of(id));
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

int idOf(const char* label) {
    const Vek::GVar* variable = GlobalVariables::GetVariable(label);
    return variable ? variable->id : -1;
}

const SafeAreaFillerFeature::SelectablePassList* designs() {
    const SafeAreaFillerFeature* feature = SafeAreaFillerFeature::lastCreated_g;
    return feature ? &feature->settings.selectablePassList() : nullptr;
}

}

// ---- The kinds of rows

void OptionsManager::AddToggles(const Row& row, std::function<int()> chosen, std::function<void(int)> choose) {
    if (!row) return;
    row->InitializeToggle(chosen());
    row->OnChangeToggle.add(this, std::move(choose));
    showing.emplace_back(row, [chosen = std::move(chosen)](OptionsElement& shown) { shown.ShowToggle(chosen()); });
}

void OptionsManager::AddSlider(const Row& row, std::function<float()> chosen, std::function<void(float)> choose) {
    if (!row || !row->slider || row->elementType != OptionsElement::ElementType::Slider) return;
    row->slider->onChanged.add(this, std::move(choose));
    showing.emplace_back(row, [chosen = std::move(chosen)](OptionsElement& shown) {
        if (shown.slider) shown.slider->value = chosen();
    });
}

void OptionsManager::AddSteps(const Row& row, const Steps& steps) {
    if (!row) return;
    if (Vek::MenuCycle* cycle = cycleOf(*row))
        cycle->optionsArray.assign(size_t(std::max(steps.count(), 1)), "");  // the row shows the names
    row->OnChangePrevNext = [steps](bool goNext) {
        const int count = steps.count();
        if (count > 0) steps.choose((steps.chosen() % count + (goNext ? 1 : -1) + count) % count);
        return steps.name();
    };
    // The name is asked for only when it may have changed, as each request warns of a line that isn't translated.
    showing.emplace_back(row, [steps, seen = std::pair(-1, -1)](OptionsElement& shown) mutable {
        const std::pair now(steps.chosen(), Vek::Options::GetLanguage());
        if (std::exchange(seen, now) == now) return;
        if (Vek::MenuCycle* cycle = cycleOf(shown)) cycle->selected = now.first;
        shown.InitializePrevNext(steps.name(), true);
    });
}

// ---- The window

void OptionsManager::StartScreen() {
    AddToggles(
        screenOption, [] { return Screen::isFullScreen() ? 0 : 1; },
        [](int index) { Screen::setFullScreen(index == 0); });
}

void OptionsManager::StartResolution() {
    const Resolution largest = croppedDisplay();
    for (const Resolution& preset : presetResolutions)
        if (preset.FitsIn(largest)) resolutions.push_back(preset);
    if (largest.width > 0 && largest.height > 0 && std::ranges::find(resolutions, largest) == resolutions.end()) {
        resolutions.push_back(largest);
        std::ranges::stable_sort(resolutions, {}, &Resolution::width);
    }
    Steps sizes;
    sizes.count = [this] { return int(resolutions.size()); };
    sizes.chosen = [this] { return CalcCurrentResolutionIndex(); };
    sizes.name = [this] { return nameOf(currentWindowedResolution); };
    sizes.choose = [this](int index) {
        currentWindowedResolution = resolutions[size_t(index)];
        Screen::setSize(currentWindowedResolution.width, currentWindowedResolution.height);
    };
    AddSteps(resolutionOption, sizes);
}

/// Keys and the window's edges change it, too.
void OptionsManager::FollowScreen() {
    const Resolution now =
        Screen::isFullScreen() ? croppedDisplay() : Resolution{Screen::width(), Screen::height()};
    if (std::exchange(screen, now) == now) return;
    currentWindowedResolution = now;
    if (resolutionOption) resolutionOption->InitializePrevNext(nameOf(now), true);
}

int OptionsManager::CalcCurrentResolutionIndex() const {
    for (size_t at = resolutions.size(); at-- > 0;)
        if (resolutions[at].FitsIn(currentWindowedResolution)) return int(at);
    return 0;
}

// ---- The language and the border

void OptionsManager::StartLanguage() {
    Steps languages;
    languages.count = [] { return int(languagesInMenus().size()); };
    languages.chosen = [] {
        const std::vector<int> ids = languagesInMenus();
        const auto now = std::ranges::find(ids, Vek::Options::GetLanguage());
        return now == ids.end() ? 0 : int(now - ids.begin());
    };
    languages.name = Vek::Options::GetLanguageName;
    languages.choose = [](int index) { Vek::Options::SetLanguage(languagesInMenus()[size_t(index)]); };
    AddSteps(language, languages);
}

void OptionsManager::StartOuterDesign() {
    if (!designs() || designs()->List().empty()) return;
    Steps borders;
    borders.count = [] { return designs() ? int(designs()->List().size()) : 0; };
    borders.chosen = [] { return GlobalVariables::GetIntegerValue(Variable::OuterDesign); };
    borders.name = [chosen = borders.chosen] {
        const int line = designs() ? designs()->Get(chosen()).lineId : -1;
        return Vek::KickStarter::runtimeLanguages().GetTranslation(line);
    };
    borders.choose = [](int index) { GlobalVariables::SetIntegerValue(Variable::OuterDesign, index, true); };
    AddSteps(outerDesign, borders);
}

// ---- Gameplay

void OptionsManager::StartMovement() {
    const int id = idOf("IsPlayerRun");
    if (id < 0) return;
    AddToggles(
        movementOption, [id] { return GlobalVariables::GetBooleanValue(id) ? 1 : 0; },
        [id](int index) { GlobalVariables::SetBooleanValue(id, index == 1, true); });
}

/// Saves only after the finger has stopped, since each save writes a file.
void OptionsManager::StartVibration() {
    const int id = idOf("VibrationStrength");
    if (!vibration || id < 0) return;
    const auto strength = [id] { return GlobalVariables::GetFloatValue(id); };
    AddSlider(vibration, strength, [this, id, strength](float value) {
        if (vibrationPreviewDuration > 0) VekInputBridge::VibrationIfNeeded(0, 1, vibrationPreviewDuration);
        if (std::lround(strength() * 10) != std::lround(value * 10))
            VekSoundSupporter::PlayCue("NankinNumberScroll");
        GlobalVariables::SetFloatValue(id, value);
        storing.kill();
        storing =
            callAfter(0.3f, this, [id, value] { GlobalVariables::SetFloatValue(id, value, true); }).unscaled();
    });
    vibration->InitializeSliderFloatValue(strength());
}

void OptionsManager::StartDialogue() {
    const int id = idOf("MessageSpeed");
    if (!dialogueOption || id < 0) return;
    const auto nearest = [id] {
        const float speed = GlobalVariables::GetFloatValue(id);
        const auto distance = [speed](float step) { return std::abs(step - speed); };
        return int(std::ranges::min_element(MessageSpeedSteps, {}, distance) - MessageSpeedSteps.begin());
    };
    AddSlider(dialogueOption, nearest, [this, id](float position) {
        GlobalVariables::SetFloatValue(id, MessageSpeedSteps[size_t(position)], true);
        VekSoundSupporter::PlayCue("NankinNumberScroll");
        for (const auto& sample : {messageSample, messageSampleAR})
            if (sample && sample->isActive() && sample->label()) sample->type(std::string(sample->label()->text));
    });
    dialogueOption->InitializeSliderIntValue(nearest());
    showing.emplace_back(dialogueOption, [this, id](OptionsElement&) {
        for (const auto& sample : {messageSample, messageSampleAR})
            if (sample) sample->secondsPerCharacter = GlobalVariables::GetFloatValue(id);
    });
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
    AddPreview(speech, speechMixerGroup, Vek::Options::GetSpeechVolume, speechClip);
    AddPreview(sfx, sfxMixerGroup, Vek::Options::GetSFXVolume, sfxClip);
}

void OptionsManager::AddPreview(const Row& row, MixerGroup* group, float (*volume)(), const Ref<AudioClip>& clip) {
    auto* source = &object().add<AudioSource>();
    source->group = group;
    source->playsOnCreation = false;
    source->ignoresPause = true;
    if (row && row->slider)
        row->slider->onChanged.add(this, [source, volume, &clip](float) {
            if (!source->group) source->volume = volume();  // otherwise the group controls it
            PlayAudioClip(source, clip);
        });
}

void OptionsManager::PlayAudioClip(AudioSource* source, AudioClip* clip) {
    if (!source || !clip) return;
    source->stop();
    source->clip = clip;
    source->play();
}
