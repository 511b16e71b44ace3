#include "game/input/AndroidBackKeyBehaviour.h"

#include "engine/frame/Stream.h"
#include "engine/input/InputMaps.h"
#include "engine/platform/Device.h"
#include "engine/platform/Screen.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "game/input/GameReset.h"
#include "game/input/InputSourceSeeker.h"
#include "game/input/MenuState.h"
#include "game/input/VekInputBridge.h"
#include "game/text/LineText.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/VekDebug.h"

using namespace Engine;

namespace Qarn::Inputs {

// ---- The message

void AndroidBackKeyBehaviour::AndroidToast::Show(const std::string& text) {
    constexpr const char* address = "menus/toast";
    Cancel();
    const Template* original = Assets::contains(address) ? Assets::load<Template>(address) : nullptr;
    if (!original) return;
    SceneObject& made = original->make();
    Scenes::keep(made);
    toast_g_ = &made;
    for (Label* label : made.getAllBelow<Label>(true)) label->text = text;
}

void AndroidBackKeyBehaviour::AndroidToast::Cancel() {
    if (toast_g_) destroy(toast_g_);
    toast_g_ = nullptr;
}

/// A computer's window stays open. There the key only leads out of the full screen.
void AndroidBackKeyBehaviour::AndroidUtil::MoveTaskToBack() {
    if (Device::isPhone())
        Window::minimise();
    else
        Screen::setFullScreen(false);
}

// ---- Handling a press

AndroidBackKeyBehaviour::ActionType AndroidBackKeyBehaviour::canMoveTaskToBack() const {
    if (IsBlocked()) return ActionType::None;
    const std::string& scene = Scenes::active().name();
    const std::string category = GetCurrentCategory();
    if (scene == "Bootup" || scene == "0_Logo" || scene == "0_Opening_5_Attension" ||
        (scene == "0_Title" && category == "Title"))
        return ActionType::MoveTaskToBack;
    return category == "InGame" || category == "Title" ? ingameActionType_ : ActionType::None;
}

void AndroidBackKeyBehaviour::DoAction(ActionType mode) {
    switch (mode) {
        case ActionType::None:
            break;
        case ActionType::BackToTitle:
            return BackToTitle();
        case ActionType::Setting:
            return OpenOptions();
        case ActionType::MoveTaskToBack:
            return AndroidUtil::MoveTaskToBack();
    }
}

void AndroidBackKeyBehaviour::Warn(const std::string& message) {
    Vek::VekDebug::LogWarning(message, this);
}

void AndroidBackKeyBehaviour::BackToTitle() {
    auto* reset = get<GameReset>();
    if (!reset) return Warn("The back key needs a GameReset beside it to lead to the title");
    if (toastRestTime_ <= 0) {
        const bool hasKeys = toastLineIdForKeys_ && !InputSourceSeeker::DuringPointerInput();
        const int line = hasKeys ? toastLineIdForKeys_ : toastLineId_;
        const std::string text = LineText::Of(line);
        if (text.empty())
            return Warn("There is no line " + std::to_string(line) + " that says what the back key does next");
        toastRestTime_ = toastDuration_;
        AndroidToast::Show(text);
        return EventSystem::giveTimeToRead();
    }
    // Neither this press nor the next one, if it is as quick, answers the message.
    if (EventSystem::isTimeToRead()) {
        toastRestTime_ = toastDuration_;
        return EventSystem::giveTimeToRead();
    }
    toastRestTime_ = 0;
    AndroidToast::Cancel();
    reset->ResetGame();
}

void AndroidBackKeyBehaviour::OpenOptions() {
    if (IsMenuOn("Options_InGame_Mobile") || IsMenuOn("Options_Title_Mobile")) return;
    if (!optionActionList_) return Warn("The back key has no list that opens the options");
    optionActionList_->Interact();
}

std::string AndroidBackKeyBehaviour::GetCurrentCategory() const {
    if (InputMaps* maps = InputMaps::ofPlayer(0))
        for (const InputMaps::LiveMap& map : maps->liveMaps())
            if (map.isEnabled && map.category != "Default") return map.category;
    return "Default";
}

// ---- Set-up and events

void AndroidBackKeyBehaviour::onStart() {
    // On a phone, the back key also counts as a keyboard key. Avoid handling it twice.
    InputMaps* maps = Device::isPhone() ? InputMaps::ofPlayer(0) : nullptr;
    if (InputController* keys = maps ? maps->controller(ControllerKind::Keyboard) : nullptr)
        keys->isEnabled = false;
    Stream(everyFrame()).filter([] { return VekInputBridge::GetButtonDown("Back"); }).listen(this, [this] {
        DoAction(canMoveTaskToBack());
    });
}

/// Counts down after the key has been checked, so that a block set in one frame still applies in the next.
void AndroidBackKeyBehaviour::onAfterFrame() {
    if (toastRestTime_ > 0 && (toastRestTime_ -= Time::unscaledDelta()) <= 0) AndroidToast::Cancel();
    if (restBlockFrameCount_g_ > 0) --restBlockFrameCount_g_;
}

}
