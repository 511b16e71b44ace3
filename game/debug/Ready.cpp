#include "game/debug/Ready.h"

#include <algorithm>
#include <functional>

#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/EventSystem.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/sns/SNSUIController.h"
#include "game/title/ChapterSelectManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/Hold.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/menu/FrontScreen.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

/// Some screens ignore input while their pages move.
bool isTurningPages(std::string_view keys) {
    const auto any = [](const auto& screens, const auto& isMoving) {
        return std::ranges::any_of(screens, isMoving);
    };
    return any(Scenes::findAll<ConversationManager_Modify>(), &ConversationManager_Modify::InTransition) ||
           any(Scenes::findAll<ChapterSelectManager>(), std::not_fn(&ChapterSelectManager::OnInput)) ||
           (keys == "SNSTimeline" && any(Scenes::findAll<SNSUIController>(), &SNSUIController::InTransition));
}

std::string compareReady(const Play::Words& /*words*/) {
    const Vek::MainCamera* camera = KickStarter::mainCamera();
    if (KickStarter::saveSystem().IsBetweenScenes()) return "a scene is loading";
    if (camera && (camera->IsShowingForcedOverlay() || camera->isFading())) return "the picture fades";
    const std::string_view keys = Vek::FrontScreen::Keys();
    if (keys.empty()) return "no key means anything";
    for (const Vek::Menu* menu : Vek::PlayerMenus::GetMenus())
        if (menu->IsFading()) return "the menu \"" + menu->title + "\" fades";
    if (isTurningPages(keys)) return "a page is turned";
    if (EventSystem::isTimeToRead()) return "something has just appeared";
    const Vek::GameState state = Vek::Present::state();
    if (state == Vek::GameState::Cutscene && (keys == "InGame" || keys == "Remark" || keys == "Default"))
        return Play::seenInsteadOf({"read"});
    const bool isChoosingHint = keys == "TODO";
    if (state != Vek::GameState::Normal || isChoosingHint) return "";
    if (KickStarter::stateHandler().IsResting()) return "a scene has just ended";
    return Vek::Hold::isAny() ? "somebody holds the player" : Play::seenInsteadOf({"arrived"});
}

}

void AddReady() {
    Play::addExpectation("ready", compareReady);
}
