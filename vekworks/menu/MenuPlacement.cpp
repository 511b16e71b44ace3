#include "vekworks/menu/MenuPlacement.h"

#include "engine/picture/Camera.h"
#include "engine/platform/Screen.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuItems.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

float screenHeight() {
    return float(Engine::Screen::height());
}

/// The position type of a canvas menu, or the equivalent one for an immediate-mode menu.
UIPositionType positionOf(const Menu& menu) {
    if (menu.IsCanvasUI()) return menu.uiPositionType;
    const int place = int(menu.positionType) - int(Vek_PositionType::FollowCursor);
    return place < 0 ? UIPositionType::Manual : UIPositionType(place + int(UIPositionType::FollowCursor));
}

/// The hotspot that the menu was opened for, otherwise the one under the pointer.
const Hotspot* hotspotOf(const Menu& menu, bool isInteractionMenuOn) {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (menu.forHotspot || !interaction) return menu.forHotspot;
    return isInteractionMenuOn ? interaction->GetLastOrActiveHotspot() : interaction->GetActiveHotspot();
}

/// In pixels from the lower left of the screen.
std::optional<Vector2> centreOf(const Menu& menu, const MenuElement& element, int slot) {
    if (!menu.IsCanvasUI()) {
        const Vector2 centre = element.GetSlotRectRelative(slot).centre();
        return Vector2(centre.x, screenHeight() - centre.y);
    }
    const Engine::RectTransform* rect = element.GetRectTransform(slot);
    if (!rect || !menu.runtimeCanvas) return std::nullopt;
    const Vector3 centre = rect->toWorld({rect->rect().centre(), 0});
    const Engine::Camera* camera = menu.runtimeCanvas->viewer();
    return Vector2(camera ? camera->worldToScreen(centre) : centre);
}

bool isInWorld(const Menu& menu) {
    return menu.runtimeCanvas && menu.runtimeCanvas->mode == Engine::Canvas::Mode::World;
}

void moveTo(Menu& menu, Vector3 worldPoint) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (isInWorld(menu))
        menu.SetCentre3D(worldPoint);
    else if (camera)
        menu.SetCentre(Vector2(camera->worldToScreen(worldPoint)));
}

void moveToPointer(Menu& menu, Vector2 pointer) {
    constexpr float distance = 10;  // from the camera
    const Engine::Camera* camera = menu.runtimeCanvas ? menu.runtimeCanvas->camera.get() : nullptr;
    if (isInWorld(menu) && camera)
        menu.SetCentre3D(camera->screenToWorld({pointer, distance}));
    else
        menu.SetCentre(pointer);
}

void moveToSpeech(Menu& menu, const Char* speaker) {
    if (!speaker || (!menu.moveWithCharacter && menu.HasMoved())) return;
    if (isInWorld(menu))
        menu.SetCentre3D(speaker->GetSpeechWorldPosition());
    else
        menu.SetCentre(speaker->GetSpeechScreenPosition());
}

/// True if the current line of speech is shown elsewhere. A menu that is shared by several lines then stays in
/// place.
bool isOfOtherLines(const Menu& menu) {
    const Speech* line = Present::speech();
    return menu.appearType == AppearType::WhenSpeechPlays && !menu.GetsDuplicated() && line &&
           !line->MenuCanShow(&menu);
}

/// In pixels from the lower left of the screen, like all following functions.
Vector2 pointer() {
    const PlayerInput* input = KickStarter::playerInput();
    return input ? input->mousePosition : Vector2(0);
}

/// The position at which a menu shows the item.
std::optional<Vector2> placeOfItem(const InvInstance* item) {
    std::optional<Vector2> found;
    if (!InvInstance::IsValid(item)) return found;
    for (const Menu* menu : PlayerMenus::GetMenus()) {
        if (found || !menu->IsEnabled()) continue;
        for (const auto& element : menu->visibleElements) {
            const auto* items = dynamic_cast<const MenuItems*>(element.get());
            for (int slot = 0; items && slot < items->numSlots; ++slot)
                if (items->GetInstance(slot) == item) found = centreOf(*menu, *items, slot);
        }
    }
    return found;
}

Engine::Routine placeInNextFrame(Engine::Ref<Menu> menu, Vector2 place) {
    menu->isBeingPlaced = true;
    co_await Engine::nextFrame();
    if (!menu) co_return;
    if (menu->IsEnabled()) menu->SetCentre(place);
    menu->isBeingPlaced = false;
}

}

void MenuPlacement::update(Menu& menu) {
    if (menu.IsEnabled()) begin(menu);
}

void MenuPlacement::begin(Menu& menu) {
    if (isOfOtherLines(menu)) return;
    if (!menu.IsCanvasUI() && menu.autoSizeEveryFrame && menu.sizeType == Vek_SizeType::Automatic)
        menu.Recalculate();
    switch (positionOf(menu)) {
        case UIPositionType::Manual:
        case UIPositionType::AppearAtCursorAndFreeze:
            break;
        case UIPositionType::FollowCursor:
            moveToPointer(menu, pointer());
            break;
        case UIPositionType::OnHotspot:
            if (const std::optional<Vector2> place = placeOfItem(menu.forInvInstance.get()))
                menu.SetCentre(*place);
            else if (const Hotspot* hotspot = hotspotOf(menu, KickStarter::playerMenus().IsInteractionMenuOn()))
                moveTo(menu, hotspot->GetIconPosition());
            break;
        case UIPositionType::AboveSpeakingCharacter:
            if (menu.isDuplicate)
                moveToSpeech(menu, menu.speech ? menu.speech->GetSpeakingCharacter() : nullptr);
            else if (const Speech* line = Present::speech())
                moveToSpeech(menu, line->GetSpeakingCharacter());
            break;
        case UIPositionType::AbovePlayer:
            moveToSpeech(menu, KickStarter::player());
            break;
    }
}

void MenuPlacement::freezeAtPointer(Menu& menu) {
    if (positionOf(menu) != UIPositionType::AppearAtCursorAndFreeze) return;
    menu.EnableUI();
    if (!menu.IsCanvasUI()) {
        MainCamera* camera = KickStarter::mainCamera();
        const Engine::Rect area = camera ? camera->GetPlayableScreenArea(false) : Engine::Rect();
        // For these menus, manualPosition is a shift from the pointer; (50, 50) is none.
        const Vector2 shift = (menu.manualPosition - 50.0f) / 100.0f * Vector2(area.width, area.height);
        return menu.SetCentre(pointer() + shift * Vector2(1, -1));
    }
    const Vector2 place = pointer() + Vector2(0, 1);  // a pixel above it, on purpose
    if (menu.runtimeCanvas && menu.uiTransitionType == UITransition::None)
        KickStarter::playerMenus().startRoutine(placeInNextFrame(&menu, place));  // when its canvas has its size
    else
        menu.SetCentre(place);
}

}
