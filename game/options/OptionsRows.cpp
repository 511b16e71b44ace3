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

/// After the last comes the first.
int stepped(int from, bool goNext, size_t count) {
    const int all = int(count);
    return (from % all + (goNext ? 1 : -1) + all) % all;
}

}

void OptionsManager::AddToggles(const Row& row, std::function<int()> chosen, std::function<void(int)> choose) {
    if (!row) return;
    row->InitializeToggle(chosen());
    row->OnChangeToggle.add(this, std::move(choose));
    showing.emplace_back(row, [chosen = std::move(chosen)](OptionsElement& shown) { shown.ShowToggle(chosen()); });
}

void OptionsManager::AddSteps(const Row& row, size_t choices, std::function<std::string()> name,
                              std::function<void(bool goNext)> step) {
    if (!row) return;
    if (Vek::MenuCycle* cycle = cycleOf(*row)) cycle->optionsArray.assign(choices, "");  // the row shows the names
    row->OnChangePrevNext = [name, step = std::move(step)](bool goNext) {
        step(goNext);
        return name();
    };
    showing.emplace_back(row, [name = std::move(name)](OptionsElement& shown) {
        const Label* label = LabelOfLanguage(shown.bodyText, shown.bodyTextAR);
        if (const std::string now = name(); !label || label->text != now) shown.InitializePrevNext(now, true);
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
    const auto name = [this] { return nameOf(currentWindowedResolution); };
    AddSteps(resolutionOption, 1, name, [this](bool goNext) {
        if (resolutions.empty()) return;
        currentWindowedResolution =
            resolutions[size_t(stepped(CalcCurrentResolutionIndex(), goNext, resolutions.size()))];
        Screen::setSize(currentWindowedResolution.width, currentWindowedResolution.height);
    });
}

/// Keys and the window's edges change it, too.
void OptionsManager::FollowScreen() {
    const Resolution now =
        Screen::isFullScreen() ? croppedDisplay() : Resolution{Screen::width(), Screen::height()};
    if (std::exchange(screen, now) != now) currentWindowedResolution = now;
}

int OptionsManager::CalcCurrentResolutionIndex() const {
    for (size_t at = resolutions.size(); at-- > 0;)
        if (resolutions[at].FitsIn(currentWindowedResolution)) return int(at);
    return 0;
}

// ---- The language and the border

void OptionsManager::StartLanguage() {
    AddSteps(language, languagesInMenus().size(), Vek::Options::GetLanguageName, [](bool goNext) {
        const std::vector<int> ids = languagesInMenus();
        if (ids.empty()) return;
        const auto now = std::ranges::find(ids, Vek::Options::GetLanguage());
        const int place = now == ids.end() ? 0 : int(now - ids.begin());
        Vek::Options::SetLanguage(ids[size_t(stepped(place, goNext, ids.size()))]);
    });
}

void OptionsManager::StartOuterDesign() {
    const size_t count = designs() ? designs()->List().size() : 0;
    if (count == 0) return;
    const auto chosen = [] { return GlobalVariables::GetIntegerValue(Variable::OuterDesign); };
    // Asked for only after a change, as each request warns of a line that isn't translated.
    const auto name = [chosen, named = std::pair(-1, -1), text = std::string()]() mutable {
        const std::pair now(chosen(), Vek::Options::GetLanguage());
        if (std::exchange(named, now) != now && designs())
            text = Vek::KickStarter::runtimeLanguages().GetTranslation(designs()->Get(now.first).lineId);
        return text;
    };
    AddSteps(outerDesign, count, name, [chosen, count](bool goNext) {
        GlobalVariables::SetIntegerValue(Variable::OuterDesign, stepped(chosen(), goNext, count), true);
    });
    showing.emplace_back(outerDesign, [chosen](OptionsElement& shown) {
        if (Vek::MenuCycle* cycle = cycleOf(shown)) cycle->selected = chosen();
    });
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
    if (!vibration || !vibration->slider || id < 0) return;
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
    showing.emplace_back(vibration,
                         [id](OptionsElement& shown) { shown.slider->value = GlobalVariables::GetFloatValue(id); });
}

void OptionsManager::StartDialogue() {
    const int id = idOf("MessageSpeed");
    if (!dialogueOption || !dialogueOption->slider || id < 0) return;
    const auto position = [id] {
        const float speed = GlobalVariables::GetFloatValue(id);
        const auto distance = [speed](float step) { return std::abs(step - speed); };
        return int(std::ranges::min_element(MessageSpeedSteps, {}, distance) - MessageSpeedSteps.begin());
    };
    dialogueOption->InitializeSliderIntValue(position());
    dialogueOption->OnIntValueChange.add(this, [this, id](int to) {
        GlobalVariables::SetFloatValue(id, MessageSpeedSteps[size_t(to)], true);
        VekSoundSupporter::PlayCue("NankinNumberScroll");
        for (const auto& sample : {messageSample, messageSampleAR})
            if (sample && sample->isActive() && sample->label()) sample->type(std::string(sample->label()->text));
    });
    showing.emplace_back(dialogueOption, [this, id, position](OptionsElement& shown) {
        shown.slider->value = float(position());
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
