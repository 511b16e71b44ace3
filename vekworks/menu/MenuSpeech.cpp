#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/SpeechPanel.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/speech/SpeechProgress.h"

// Menus that show what is spoken.
namespace Vek {

namespace {

bool areSubtitlesShown(const Menu& menu) {
    if (menu.forceSubtitles || !Options::optionsData || Options::optionsData->showSubtitles) return true;
    const Dialog* dialog = KickStarter::dialog();
    return KickStarter::speechManager().forceSubtitles && !(dialog && dialog->FoundAudio());
}

}

void PlayerMenus::AssignSpeechToMenu(Speech* speech) {
    const Engine::Ref<Speech> line = speech;
    EachMenu(menus, [&](Menu& menu) {
        if (!line || !menu.GetsDuplicated() || !line->MenuCanShow(&menu) || !areSubtitlesShown(menu)) return;
        const auto copy = std::make_shared<Menu>();
        dupSpeechMenus.push_back(copy);
        copy->DuplicateInGame(menu);
        copy->SetSpeech(line);
        copy->LoadCanvasUI();
        copy->Recalculate();
        copy->Initalise();
        copy->TurnOn(true);
        PresentSpeech(*copy);
    });
}

/// Hands the line to what the game has put on the menu's canvas.
void PlayerMenus::PresentSpeech(Menu& menu) {
    const Engine::Ref<Speech> line = menu.speech;
    if (!line || !menu.runtimeCanvas) return;
    if (auto* panel = menu.runtimeCanvas->get<SpeechPanel>())
        panel->OnStartSpeech(&menu, line->GetSpeakingCharacter(), line->IsAfterHide, line->getHoldForever());
    if (!line || !menu.runtimeCanvas) return;
    if (auto* progress = menu.runtimeCanvas->get<SpeechProgress>()) line->setSpeechDialogSupport(progress);
}

void PlayerMenus::UpdateSpeechMenu(Menu& menu) {
    if (Present::state() == GameState::Paused) {
        if (!menu.showWhenPaused) menu.TurnOff(true);
        return;
    }
    const Dialog* dialog = KickStarter::dialog();
    const Speech* line = menu.isDuplicate ? menu.speech.get() : dialog ? dialog->GetLatestSpeech() : nullptr;
    if (line && line->MenuCanShow(&menu) && areSubtitlesShown(menu)) {
        if (menu.IsOff()) menu.TurnOn(true);
    } else {
        menu.TurnOff(!menu.canvasGroup ||
                     menu.canvasGroup->alpha > 0);  // it may have faded out before its line ended
    }
}

void PlayerMenus::UpdateSpeechCopies(int languageNumber) {
    for (size_t i = 0; i < dupSpeechMenus.size();) {
        const std::shared_ptr<Menu> menu = dupSpeechMenus[i];
        UpdateMenu(*menu, languageNumber, true);
        const bool isPaused = Present::state() == GameState::Paused;
        if (!menu->IsOff() || menu->IsAwaitingCanvas() || isPaused) {
            ++i;
            continue;
        }
        std::erase(dupSpeechMenus, menu);
        if (menu->runtimeCanvas) Engine::destroyNow(&menu->runtimeCanvas->object());
        i = 0;
    }
}

std::vector<Menu*> PlayerMenus::GetMenusAssignedToSpeech(const Speech* speech) const {
    std::vector<Menu*> found;
    for (const Menus* list : {&menus, &dupSpeechMenus})
        for (const auto& menu : *list)
            if (speech && menu->speech == speech) found.push_back(menu.get());
    return found;
}

bool PlayerMenus::IsSpeechShown(const Speech* speech) const {
    const Dialog* dialog = KickStarter::dialog();
    const bool isLatest = dialog && dialog->GetLatestSpeech() == speech;
    bool isAnyForSpeech = false;
    for (const auto& menu : menus) {
        if (menu->appearType != AppearType::WhenSpeechPlays) continue;
        isAnyForSpeech = true;
        if (!menu->GetsDuplicated() && isLatest && speech->MenuCanShow(menu.get()) && areSubtitlesShown(*menu))
            return true;
    }
    return !isAnyForSpeech || !GetMenusAssignedToSpeech(speech).empty();
}

void PlayerMenus::FadeOutSpeechFromMenu(const Speech* speech) {
    EachMenu(dupSpeechMenus, [&](Menu& menu) {
        if (speech && menu.speech == speech && menu.canvasGroup) Engine::fadeTo(*menu.canvasGroup, 0, 0.3f);
    });
}

void PlayerMenus::RemoveSpeechFromMenu(const Speech* speech) {
    EachMenu(dupSpeechMenus, [&](Menu& menu) {
        if (speech && menu.speech == speech) menu.speech = nullptr;
    });
}

void PlayerMenus::ForceOffSubtitles(SpeechMenuLimit speechMenuLimit) {
    EachMenu([&](Menu& menu) { ForceOffSubtitles(&menu, speechMenuLimit); });
}

void PlayerMenus::ForceOffSubtitles(Menu* menu, SpeechMenuLimit speechMenuLimit) {
    if (!menu || !menu->IsEnabled() || menu->appearType != AppearType::WhenSpeechPlays) return;
    if (speechMenuLimit != SpeechMenuLimit::BackgroundOnly || !menu->speech) menu->ForceOff(true);
}

}
