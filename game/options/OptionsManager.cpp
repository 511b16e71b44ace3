#include "game/options/OptionsManager.h"

#include "engine/platform/Device.h"
#include "game/common/SceneObjectUtil.h"
#include "game/input/TimerManager.h"
#include "game/settings/SettingManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"

using namespace Engine;

// ---- Set-up

void OptionsManager::onCreated() {
    if (Device::isPhone())  // phones have no windows, and end games by themselves
        for (Row* row : {&screenOption, &resolutionOption, &exitGameOption}) LeaveOut(*row);
    for (const Row& row : {speech, music, sfx, movementOption, dialogueOption, screenOption, resolutionOption,
                           language, outerDesign, vibration, continueButton, backTitleButton, clearedOption,
                           chapterOption, resqueOption, resetOption, exitGameOption, licenseButton, creditButton})
        if (row) elements.push_back(row);
}

void OptionsManager::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOff, &OptionsManager::OnMenuTurnOff);
    hear(InputSourceSeeker::OnInputSourceChanged, &OptionsManager::OnInputSourceChanged);
    HideBackTitleInTimeLimit();
    if (mainPanelGroup) mainPanelGroup->alpha = 0;
    Enter(nullptr);  // the screen may have been closed while a row was entered
}

void OptionsManager::onStart() {
    Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(menuName);
    for (const Row& row : elements)
        if (row) row->ParentMenu = menu;
    StartScreen();
    StartResolution();
    StartLanguage();
    StartOuterDesign();
    StartMovement();
    StartVibration();
    StartDialogue();
    StartButtons();
    StartPreviews();
}

void OptionsManager::onFrame() {
    FollowScreen();
    for (const auto& [row, show] : showing)
        if (row) show(*row);
}

/// With a time limit, the player can't return to the title.
void OptionsManager::HideBackTitleInTimeLimit() {
    if (SceneObjectUtil::FindIfThere<TimerManager>("TimerManager")) LeaveOut(backTitleButton);
}

/// Hides a row and removes it from the navigation.
void OptionsManager::LeaveOut(Row& row) {
    if (!row) return;
    if (const Selectable* left = row->elementHeaderButton)
        for (Selectable* other : object().getAllBelow<Selectable>(true))
            for (const auto way : {&Navigation::up, &Navigation::down, &Navigation::left, &Navigation::right})
                if (other->navigation.*way == left) other->navigation.*way = left->navigation.*way;
    row->object().setActive(false);
    std::erase(elements, row);
    row = nullptr;
}

void OptionsManager::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != menuName) return;
    storing.complete();
    Vek::Options::Flush();
    if (SettingManager* settings = SettingManager::s_Instance()) settings->FlushChanges();
}

void OptionsManager::setCanvasGroupInteractable(bool isInteractable) {
    if (mainPanelGroup) mainPanelGroup->interactable = isInteractable;
}

// ---- Entering and leaving rows

void OptionsManager::ToggleGrayOutElements(bool grayOut) {
    for (const Row& row : elements)
        if (row) row->ToggleGrayOut(grayOut);
}

void OptionsManager::OnElementHeaderButtonSubmitted(OptionsElement* entered) {
    if (!entered) return;
    if (cursor) cursor->setChaseTargetEnable(false);
    Enter(entered);
    if (Selectable* content = entered->GetElementContentSelectable()) content->select();
}

void OptionsManager::OnElementContentSubmitted() {
    const Row left = lastSubmittedElement;
    if (!left) return;
    Enter(nullptr);
    if (left->elementHeaderButton) left->elementHeaderButton->select();
    if (cursor) cursor->setChaseTargetEnable(true);
}

void OptionsManager::Enter(OptionsElement* row) {
    if (lastSubmittedElement) lastSubmittedElement->ToggleHeaderButtonScale(false);
    lastSubmittedElement = row;
    ShowEntered();
}

/// Greys all rows but the one that was entered. A finger can use them all, so it sees none of this.
void OptionsManager::ShowEntered() {
    const bool isSeen = Submitted() && !InputSourceSeeker::DuringPointerInput();
    for (const Row& row : elements)
        if (row) row->ToggleGrayOut(isSeen && row != lastSubmittedElement);
    if (lastSubmittedElement) lastSubmittedElement->ToggleHeaderButtonScale(isSeen);
    if (cursor) cursor->SizeTween(isSeen ? lastSubmittedElement->headerButtonScaleOnSubmit : 1, sizeTime);
}

/// A touch leaves the row entered, until keys or a pad are used again.
void OptionsManager::OnInputSourceChanged(InputSourceType source, InputSourceType previous) {
    if (source == InputSourceType::MouseOrTap)
        ShowEntered();
    else if (previous == InputSourceType::MouseOrTap)
        Enter(nullptr);
}

void OptionsManager::Step(const Row& row, bool goNext) const {
    if (row && row == lastSubmittedElement) row->ChangePrevNext(goNext);
}
