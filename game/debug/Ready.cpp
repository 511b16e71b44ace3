#include "game/debug/Ready.h"

#include <algorithm>
#include <functional>

#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/EventSystem.h"
#include "game/conversation/ConversationChoiceScroller.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/hud/WithoutMenu.h"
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
#include "vekworks/scene/SceneChanger.h"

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

/// Pages without menus, such as the samples, need no screen that asks for keys.
bool isPlainPage() {
    return !Scenes::findAll<WithoutMenu>().empty() && !Vek::FrontScreen::IsAny() &&
           Vek::Present::state() == Vek::GameState::Normal;
}

std::string compareReady(const Play::Words& /*words*/) {
    const Vek::MainCamera* camera = KickStarter::mainCamera();
    if (!KickStarter::sceneSettings() && !KickStarter::sceneChanger().IsLoading()) return "";  // just a picture
    if (KickStarter::saveSystem().IsBetweenScenes()) return "a scene is loading";
    if (camera && (camera->IsShowingForcedOverlay() || camera->isFading())) return "the picture fades";
    const std::string_view keys = Vek::FrontScreen::Keys();
    if (keys.empty() && !isPlainPage()) return "no key means anything";
    for (const Vek::Menu* menu : Vek::PlayerMenus::GetMenus())
        if (menu->IsFading()) return "the menu \"" + menu->title + "\" fades";
    if (isTurningPages(keys)) return "a page is turned";
    if (EventSystem::isTimeToRead()) return "something has just appeared";
    const Vek::GameState state = Vek::Present::state();
    if (state == Vek::GameState::Cutscene && (keys == "InGame" || keys == "Default"))
        return Play::seenInsteadOf({"read"});
    const bool isChoosingHint = keys == "TODO";
    if (state != Vek::GameState::Normal || isChoosingHint) return "";
    if (KickStarter::stateHandler().IsResting()) return "a scene has just ended";
    if (isPlainPage()) return "";
    return Vek::Hold::isAny() ? "somebody holds the player" : Play::seenInsteadOf({"arrived"});
}

/// A tap does one of two things on the wheel of answers, depending on where its answer is.
std::string remarkOnWheel() {
    const auto wheels = Scenes::findAll<ConversationChoiceScroller>();
    if (std::ranges::none_of(wheels, &ConversationChoiceScroller::CurrentSelectedChoice)) return "";
    return "\nOn the wheel, a tap gives only the answer in the middle, and turns any other one there. "
           "`click text \"…\"` gives each at once.";
}

}

void AddReady() {
    Play::addExpectation("ready", compareReady);
    Play::remark = remarkOnWheel;
}
