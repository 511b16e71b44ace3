#include "game/title/StaffRoll.h"

#include "engine/motion/Tweens.h"
#include "engine/platform/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;

namespace {

RectTransform* partIn(const SceneObject* object) {
    return object ? object->get<RectTransform>() : nullptr;
}

}

void PanelScrollTop::ScrollStart() {
    const RectTransform* canvas = partIn(_canvas);
    const RectTransform* end = partIn(end_target);
    const float scroll_height = canvas ? canvas->sizeDelta().y : float(Screen::height());
    const float height = rectOf(*this).sizeDelta().y;
    const float y = IsEndTarget && end ? scroll_height / 2 - end->anchoredPosition().y * transform().localScale().y
                                       : scroll_height + (height == 0 ? scroll_height : height);
    anchorTo(rectOf(*this), {0, y}, descTime).ease(Ease::Linear);
}

void PanelScrollTop::StartAlpha() {
    auto* group = get<CanvasGroup>();
    if (!group) return;
    fadeTo(*group, 1, descTime);
    group->interactable = group->blocksPointer = true;
}

void PanelScrollTop::AssistMenu() {
    const Vek::MainCamera* camera = Vek::KickStarter::mainCamera();
    if (!camera || camera->isFading() || camera->GetFadeAlpha() > 0) return;
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("Msgbox")) menu->TurnOn(false);
}
