#include "game/speech/SpeechWindowActions.h"

#include <algorithm>

#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/Scenes.h"
#include "game/data/Variables.h"
#include "game/finds/FindActions.h"
#include "game/glasses/IntractIconManager.h"
#include "game/hud/CarEmotion.h"
#include "game/input/VekInputBridge.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/speech/SpeechModes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/WayAhead.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

namespace {

void destroyCanvas(Menu& menu) {
    if (menu.runtimeCanvas) Engine::destroyNow(&menu.runtimeCanvas->object());
}

/// Opens a copy of the menu, used for a single talk.
void openCopyOf(Menu& written, Char* speaker) {
    Speech nobodyHears(speaker);
    const auto menu = std::make_shared<Menu>();
    IntractIconManager::Instance().speechbuf = menu;
    menu->DuplicateInGame(written);
    menu->SetSpeech(&nobodyHears);
    menu->LoadCanvasUI(true);
    menu->Recalculate();
    menu->Initalise();
    menu->TurnOn(true);
}

void destroyLater(const std::shared_ptr<Menu>& menu) {
    if (menu->runtimeCanvas)
        Engine::callAfter(1, menu->runtimeCanvas, [menu] {
            if (menu->runtimeCanvas) Engine::destroy(&menu->runtimeCanvas->object());
        });
}

/// Does nothing if another window has been opened meanwhile.
void forget(const std::shared_ptr<Menu>& menu) {
    if (IntractIconManager& manager = IntractIconManager::Instance(); manager.speechbuf == menu)
        manager.speechbuf = nullptr;
}

void tellEnd() {
    EventManager::Call_OnActionEndSpeech();
}

/// So that a loaded game shows the window again.
void note(ActionList* list, const Action& action) {
    ActionListManager* lists = KickStarter::actionListManager();
    if (lists && list) lists->resumption.NoteShown(*list, action);
}
void forgetNotes() {
    if (ActionListManager* lists = KickStarter::actionListManager()) lists->resumption.ForgetShown();
}

/// Closes the window without waiting.
void closeWindow() {
    forgetNotes();
    if (SubtitlesBG* window = SubtitlesBG::Present())
        window->EndSpeech([menu = IntractIconManager::Instance().speechbuf] {
            menu->ForceOff(true);
            destroyLater(menu);
            forget(menu);
            tellEnd();
        });
}

using After = SubtitlesBG::After;

/// What the list shows first after this action. Whatever takes time lets the room be seen.
After shownAfter(const Action& end, const ActionList& list) {
    // After an answer, the conversation goes on.
    After shown = dynamic_cast<const DialogueOption*>(&list) ? After::Talk : After::Room;
    const auto showsNothing = [&](const Action& action) {
        if (&action == &end) return true;
        if (dynamic_cast<const ActionConversation*>(&action))
            shown = After::Question;
        else if (dynamic_cast<const ActionSpeechStart*>(&action) ||
                 dynamic_cast<const ActionInventoryMenuWait*>(&action))
            shown = After::Talk;
        else if ((action.willWait && !dynamic_cast<const ActionRunActionList*>(&action)) ||
                 dynamic_cast<const ActionPause*>(&action) ||
                 dynamic_cast<const ActionDialogueEndConversation*>(&action))
            shown = After::Room;
        else
            return true;
        return false;
    };
    lookAhead(list.actions, showsNothing, size_t(list.IndexOf(&end)));
    return shown;
}

}

// ---- Opening

float ActionSpeechStart::Run() {
    if (isRunning || !KickStarter::dialog()) return Done();
    EventManager::Call_OnActionStartSpeech();
    Open();
    return Again(0.4f);
}

/// The window is only needed if the skipping stops before the end of the talk.
void ActionSpeechStart::Skip() {
    if (std::exchange(isRunning, false)) return;
    EventManager::Call_OnActionStartSpeech();
    forgetNotes();
    note(parentList, *this);
}

void ActionSpeechStart::CutOff() {
    SubtitlesBG* window = SubtitlesBG::Present();
    if (!parentList || !window || window->opener != parentList) return;
    window->opener = nullptr;
    closeWindow();
}

void ActionSpeechStart::BringBack() {
    EventManager::Call_OnActionStartSpeech();
    Open();
}

void ActionSpeechStart::Open() const {
    struct One {
        Engine::Ref<Char> character;  // might be in the window that is about to close
        bool isVisible;
        std::string anime;
    };
    One left{L_runtimeSpeaker, L_isVisible, L_anime}, right{R_runtimeSpeaker, R_isVisible, R_anime};
    if (isCharTransformCheck && (left.character || right.character)) {
        const One empty{nullptr, false, ""};
        if (!right.character) {
            if (left.character->GetLookDirection().x < 0) right = std::exchange(left, empty);
        } else if (!left.character) {
            if (right.character->GetLookDirection().x > 0) left = std::exchange(right, empty);
        } else if (left.character->transform().position().x > right.character->transform().position().x) {
            std::swap(left, right);
        }
    }

    Menu* written = PlayerMenus::GetMenuWithName("SubtitlesBG");
    for (Menu* menu : {PlayerMenus::GetMenuWithName("Subtitles"), written})
        if (menu) {
            menu->ForceOff(false);
            destroyCanvas(*menu);
        }
    IntractIconManager::Instance().RemoveSpeechWindow();
    if (!written) return;
    openCopyOf(*written, left.character ? left.character : right.character);
    SubtitlesBG* window = SubtitlesBG::Present();
    if (!window) return;
    window->opener = parentList;
    window->SetCanvas(left.isVisible, right.isVisible, left.character, right.character, left.anime, right.anime);
    if (IsBeforeOptions()) window->besideOptions.Begin();
    forgetNotes();
    note(parentList, *this);
}

/// True if the talk begins with something to choose. Nobody then comes only to leave again.
bool ActionSpeechStart::IsBeforeOptions() const {
    const int next = parentList ? parentList->IndexOf(this) + 1 : 0;
    return next > 0 && next < int(parentList->actions.size()) &&
           dynamic_cast<const ActionConversation*>(parentList->actions[size_t(next)].get());
}

// ---- Closing

float ActionSpeechEnd::Run() {
    if (isRunning) {
        if (closing) {
            destroyLater(closing);
            forget(closing);
            closing = nullptr;
        }
        tellEnd();
        return Done();
    }
    forgetNotes();
    if (SubtitlesBG* window = SubtitlesBG::Present()) {
        closing = IntractIconManager::Instance().speechbuf;
        window->opener = nullptr;  // which needn't close it any more
        if (parentList) window->after = shownAfter(*this, *parentList);
        window->EndSpeech([menu = closing] { menu->ForceOff(true); });
    } else {
        LogWarning("There is no speech window to close");
    }
    return Again(0.5f);
}

void ActionSpeechEnd::Skip() {
    if (isRunning) {
        if (closing) closing->ForceOff(true);
        Run();
        return;
    }
    closeWindow();
}

/// Only older saves bring it back, with all that their lists did before.
void ActionSpeechEnd::BringBack() {
    IntractIconManager::Instance().RemoveSpeechWindow();
    forgetNotes();
    tellEnd();
}

// ---- Changes

float SpeechWindowAction::Run() {
    if (isRunning) return Done();
    ChangeIfOpen(true);
    return Again(Wait());
}

void SpeechWindowAction::Skip() {
    if (!std::exchange(isRunning, false)) ChangeIfOpen(false);
}

void SpeechWindowAction::ChangeIfOpen(bool warns) {
    SubtitlesBG* window = SubtitlesBG::Present();
    const ActionListManager* lists = KickStarter::actionListManager();
    const bool opensLater = !window && lists && lists->resumption.IsAnythingShown();
    if (opensLater || (window && Change(*window))) return note(parentList, *this);
    if (warns) LogWarning(window ? "The speech window can't show that" : "There is no speech window");
}

bool ActionSpeechSwap::Change(SubtitlesBG& window) {
    const Player* player = KickStarter::player();
    if (const Char* looks = isPlayer ? runtimeSpeaker.get() : player; isCharTransformCheck && looks) {
        const float x = looks->GetLookDirection().x;
        const bool isOnLeft = isPlayer ? x > 0 : x < 0;  // the player character faces the other one
        if (x != 0) chooseLeftRight = isOnLeft ? ::ChooseLeftRight::IsLeft : ::ChooseLeftRight::IsRight;
    }
    if (!runtimeSpeaker) return false;
    window.Swap(chooseLeftRight, runtimeSpeaker, anime);
    return true;
}

bool ActionSpeechAdd::Change(SubtitlesBG& window) {
    return window.Add(chooseLeftRight, runtimeSpeaker, anime);
}

float ActionSpeechAnimation::Run() {
    if (isRunning || Engine::trimmed(triggerName).empty()) return Done();
    if (!Express()) LogWarning("There is no speech window");
    return Again(0.1f);
}

void ActionSpeechAnimation::Skip() {
    if (!std::exchange(isRunning, false) && !Engine::trimmed(triggerName).empty()) Express();
}

/// False if the character isn't visible.
bool ActionSpeechAnimation::Express() const {
    SubtitlesBG* window = SubtitlesBG::Present();
    if (window) {
        window->SetAnimation(runtimeSpeaker, triggerName);
        note(parentList, *this);
    }
    const Engine::SceneObject* screen = Engine::Scenes::findObject("_UI");
    auto* icons = screen ? screen->getBelow<CarEmotionChange>() : nullptr;
    if (icons) icons->SetAnimation(isPlayer, triggerName);
    return window || icons;
}

bool ActionSpeechCenterImage::Change(SubtitlesBG& window) {
    if (centerImageType == CenterImageType::Bustup) return window.BustupSwap(runtimeSpeaker);
    if (centerImageType == CenterImageType::Inventory) return window.InventorySwap(item1, item2, item3, item4);
    window.ImageSwapOnLoad(fileName);
    return true;
}

bool ActionSpeechImage::Change(SubtitlesBG& window) {
    return window.ImageSwapOn(invID);
}

bool ActionSpeechLoadImage::Change(SubtitlesBG& window) {
    if (isChange) {
        window.ImageChange(path);
    } else {
        VekSoundSupporter::PlayCue("SpeechLoadImageVertical");
        window.ImageSwapOnLoad(path);
    }
    return true;
}

bool ActionSpeechLoadImageVertical::Change(SubtitlesBG& window) {
    VekSoundSupporter::PlayCue("SpeechLoadImageVertical");
    window.VerticalImageSwapOnLoad(path);
    return true;
}

bool ActionSpeechCloseImage::Change(SubtitlesBG& window) {
    window.ImageClose();
    return true;
}

bool ActionSpeechMove::Change(SubtitlesBG& window) {
    window.Move(chooseLeftRight, move_x, duration);
    return true;
}

bool ActionSpeechFade::Change(SubtitlesBG& window) {
    window.Fade(alpha(), fadeSpeed);
    return true;
}

void ActionSpeechFade::Skip() {
    SpeechWindowAction::Skip();
    if (SubtitlesBG* window = SubtitlesBG::Present()) window->Fade(alpha(), 0).complete();
}

// ---- Praise

float ActionSpeechGood::Run() {
    SubtitlesBG* window = SubtitlesBG::Present();
    Engine::SceneObject* praise = window ? window->darsk_good : nullptr;
    auto* group = praise ? praise->get<Engine::CanvasGroup>() : nullptr;
    const auto fade = [&](float alpha, SpeechGoodStatus status) {
        speechGoodStatus = status;
        if (group) Engine::fadeTo(*group, alpha, fadeSpeed);
        return Again(fadeSpeed > 0 ? fadeSpeed : defaultPauseTime);  // a wait of 0 would end the action
    };
    if (!isRunning) {
        EventManager::Call_OnSkipEnd();
        if (!group) LogWarning("There is no speech window that praises");
        return fade(1, SpeechGoodStatus::Appears);
    }
    if (speechGoodStatus == SpeechGoodStatus::Appears) {
        speechGoodStatus = SpeechGoodStatus::Plays;
        return Again(group ? Praise(*praise) : 0.1f);
    }
    return speechGoodStatus == SpeechGoodStatus::Plays ? fade(0, SpeechGoodStatus::Disappears) : Done();
}

/// Returns its duration.
float ActionSpeechGood::Praise(Engine::SceneObject& picture) const {
    static const struct {
        const char* clipName;
        float motorLevel;
    } looks[] = {{"TokuteiHomeAnim01_anime", 0.2f},
                 {"TokuteiHomeAnim02_anime", 0.5f},
                 {"TokuteiHomeAnim03_anime", 0.7f},
                 {"TokuteiHomeAnim04_anime", 1}};
    const auto& look = looks[std::clamp(int(speechGoodType), 0, 3)];
    VekSoundSupporter::PlayCue(look.clipName);
    VekInputBridge::VibrationIfNeeded(0, look.motorLevel, duration);
    auto* animator = picture.getBelow<Engine::Animator>();
    if (!animator) return 0.1f;
    animator->play(look.clipName, -1, 0);
    return animator->lengthOf(look.clipName) + 0.1f;
}

/// Removes the picture, which would otherwise stay forever.
void ActionSpeechGood::Skip() {
    if (!std::exchange(isRunning, false)) EventManager::Call_OnSkipEnd();
    const SubtitlesBG* window = SubtitlesBG::Present();
    auto* group = window && window->darsk_good ? window->darsk_good->get<Engine::CanvasGroup>() : nullptr;
    if (group) Engine::fadeTo(*group, 0, 0).complete();
}

// ---- Settings

float ActionSpeechSetting::Run() {
    SpeechModes::ApplyAuto(isChangeSpeechAuto || (IsSet("IsAutoEvent") && SpeechModes::IsAuto()));
    KickStarter::speechManager().minimumDisplayTime = minimumDisplayTime;
    if (GVar* isAuto = GlobalVariables::GetVariable("IsAutoEvent")) isAuto->setBooleanValue(isChangeSpeechAuto);
    return 0;
}

}
