#include "game/speech/SpeechWindowActions.h"

#include "engine/core/ClassOf.h"
#include "engine/motion/Tween.h"
#include "game/hud/IntractIconManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

namespace {

SubtitlesBG* openWindow() {
    const Menu* menu = IntractIconManager::SpeechWindow();
    return menu ? menu->runtimeCanvas->get<SubtitlesBG>() : nullptr;
}

void destroyCanvas(Menu& menu) {
    if (menu.runtimeCanvas) Engine::destroyNow(&menu.runtimeCanvas->object());
}

void destroyLater(const std::shared_ptr<Menu>& menu) {
    if (menu->runtimeCanvas)
        Engine::callAfter(1, menu->runtimeCanvas, [menu] {
            if (menu->runtimeCanvas) Engine::destroy(&menu->runtimeCanvas->object());
        });
}

/// Unless another one has been opened meanwhile.
void forget(const std::shared_ptr<Menu>& menu) {
    if (IntractIconManager& manager = IntractIconManager::Instance(); manager.speechbuf == menu)
        manager.speechbuf = nullptr;
}

void tellEnd() {
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnActionEndSpeech();
}

}

// ---- Opening

float ActionSpeechStart::Run() {
    if (isRunning || !KickStarter::dialog() || !KickStarter::stateHandler()) return done();
    KickStarter::eventManager()->Call_OnActionStartSpeech();
    Open();
    return again(0.4f);
}

void ActionSpeechStart::Skip() {
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnActionStartSpeech();
}

void ActionSpeechStart::Open() const {
    struct One {
        Char* character;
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
    IntractIconManager& manager = IntractIconManager::Instance();
    if (const auto old = std::exchange(manager.speechbuf, nullptr)) destroyCanvas(*old);
    if (!written) return;

    Speech nobodyHears(left.character ? left.character : right.character);
    const auto menu = std::make_shared<Menu>();
    manager.speechbuf = menu;
    menu->DuplicateInGame(*written);
    menu->SetSpeech(&nobodyHears);
    menu->LoadCanvasUI(true);
    menu->Recalculate();
    menu->Initalise();
    menu->TurnOn(true);
    if (SubtitlesBG* window = openWindow())
        window->SetCanvas(left.isVisible, right.isVisible, left.character, right.character, left.anime,
                          right.anime);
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
        return done();
    }
    if (SubtitlesBG* window = openWindow()) {
        closing = IntractIconManager::Instance().speechbuf;
        window->EndSpeech([menu = closing] { menu->ForceOff(true); });
    } else {
        LogWarning("There is no speech window to close");
    }
    return again(0.5f);
}

void ActionSpeechEnd::Skip() {
    SubtitlesBG* window = openWindow();
    if (!window) return;
    window->EndSpeech([menu = IntractIconManager::Instance().speechbuf] {
        menu->ForceOff(true);
        destroyLater(menu);
        forget(menu);
        tellEnd();
    });
}

// ---- Changes

float SpeechWindowAction::Run() {
    if (isRunning) return done();
    ChangeIfOpen(true);
    return again(Wait());
}

void SpeechWindowAction::Skip() {
    ChangeIfOpen(false);
}

void SpeechWindowAction::ChangeIfOpen(bool warns) {
    SubtitlesBG* window = openWindow();
    if (window && Change(*window)) return;
    if (warns) LogWarning(window ? "The speech window can't show that" : "There is no speech window");
}

bool ActionSpeechSwap::Change(SubtitlesBG& window) {
    const Player* player = KickStarter::player();
    if (const Char* looks = isPlayer ? runtimeSpeaker.get() : player; isCharTransformCheck && looks) {
        const float x = looks->GetLookDirection().x;
        const bool isOnLeft = isPlayer ? x > 0 : x < 0;  // the player looks at the other one
        if (x != 0) chooseLeftRight = isOnLeft ? ::ChooseLeftRight::IsLeft : ::ChooseLeftRight::IsRight;
    }
    if (!runtimeSpeaker) return false;
    window.Swap(chooseLeftRight, runtimeSpeaker, anime);
    return true;
}

bool ActionSpeechAdd::Change(SubtitlesBG& window) {
    return window.Add(chooseLeftRight, runtimeSpeaker, anime);
}

bool ActionSpeechCenterImage::Change(SubtitlesBG& window) {
    if (centerImageType == CenterImageType::Bustup) return window.BustupSwap(runtimeSpeaker);
    if (centerImageType == CenterImageType::Inventory) return window.InventorySwap(item1, item2, item3, item4);
    window.ImageSwapOnLoad(fileName);
    return true;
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

}
