#include "engine/picture/Camera.h"
#include "engine/platform/Screen.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuItems.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"

// Where a menu is that follows something.
namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

float screenHeight() {
    return float(Engine::Screen::height());
}

/// A UI menu by its own setting, one that draws itself by the one that stands for it.
UIPositionType positionOf(const Menu& menu) {
    if (menu.IsCanvasUI()) return menu.uiPositionType;
    const int place = int(menu.positionType) - int(Vek_PositionType::FollowCursor);
    return place < 0 ? UIPositionType::Manual : UIPositionType(place + int(UIPositionType::FollowCursor));
}

/// Its own, else the one that is pointed at.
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
    const Engine::Camera* camera = menu.runtimeCanvas ? menu.runtimeCanvas->camera.get() : nullptr;
    if (isInWorld(menu) && camera)
        menu.SetCentre3D(camera->screenToWorld({pointer, 10}));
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

/// A menu that several lines share stays where it is while one is spoken that it doesn't show.
bool isOfOtherLines(const Menu& menu) {
    const Dialog* dialog = KickStarter::dialog();
    Speech* line = dialog ? dialog->GetLatestSpeech() : nullptr;
    return menu.appearType == AppearType::WhenSpeechPlays && !menu.GetsDuplicated() && line &&
           !line->MenuCanShow(&menu);
}

}

Vector2 PlayerMenus::InvertedMouse() {
    const PlayerInput* input = KickStarter::playerInput();
    const Vector2 pointer = input ? input->mousePosition : Vector2(0);
    return {pointer.x, screenHeight() - pointer.y};
}

void PlayerMenus::UpdateMenuPosition(Menu& menu, Vector2 invertedMouse, bool force) {
    if ((!force && !menu.IsEnabled()) || isOfOtherLines(menu)) return;
    if (!menu.IsCanvasUI() && menu.autoSizeEveryFrame && menu.sizeType == Vek_SizeType::Automatic)
        menu.Recalculate();
    const Vector2 pointer{invertedMouse.x, screenHeight() - invertedMouse.y};
    switch (positionOf(menu)) {
        case UIPositionType::Manual:
        case UIPositionType::AppearAtCursorAndFreeze:
            break;
        case UIPositionType::FollowCursor:
            moveToPointer(menu, pointer);
            break;
        case UIPositionType::OnHotspot:
            if (const std::optional<Vector2> place = PlaceOfItem(menu.forInvInstance.get()))
                menu.SetCentre(*place);
            else if (const Hotspot* hotspot = hotspotOf(menu, interactionMenuIsOn))
                moveTo(menu, hotspot->GetIconPosition());
            break;
        case UIPositionType::AboveSpeakingCharacter:
            if (menu.isDuplicate)
                moveToSpeech(menu, menu.speech ? menu.speech->GetSpeakingCharacter() : nullptr);
            else if (const Speech* line =
                         KickStarter::dialog() ? KickStarter::dialog()->GetLatestSpeech() : nullptr)
                moveToSpeech(menu, line->GetSpeakingCharacter());
            break;
        case UIPositionType::AbovePlayer:
            moveToSpeech(menu, KickStarter::player());
            break;
    }
}

void PlayerMenus::PlaceMenu(Menu& menu) {
    UpdateMenuPosition(menu, InvertedMouse(), true);
}

/// For a menu that appears at the pointer and stays there.
void PlayerMenus::PlaceAtPointer(Menu& menu) {
    if (positionOf(menu) != UIPositionType::AppearAtCursorAndFreeze) return;
    const Vector2 pointer = InvertedMouse();
    menu.EnableUI();
    if (!menu.IsCanvasUI()) {
        MainCamera* camera = KickStarter::mainCamera();
        const Engine::Rect area = camera ? camera->GetPlayableScreenArea(false) : Engine::Rect();
        const Vector2 shift = (menu.manualPosition - 50.0f) / 100.0f * Vector2(area.width, area.height);
        return menu.SetCentre({pointer.x + shift.x, screenHeight() - pointer.y - shift.y});
    }
    const Vector2 place{pointer.x, screenHeight() + 1 - pointer.y};
    if (menu.runtimeCanvas && menu.uiTransitionType == UITransition::None)
        startRoutine(RepositionInNextFrame(&menu, place));  // once its canvas has its size
    else
        menu.SetCentre(place);
}

Engine::Routine PlayerMenus::RepositionInNextFrame(Engine::Ref<Menu> menu, Vector2 place) {
    repositionMenu = menu;
    co_await Engine::nextFrame();
    if (menu && menu->IsEnabled()) menu->SetCentre(place);
    if (repositionMenu == menu) repositionMenu = nullptr;
}

/// In pixels from the lower left of the screen, where a menu shows it.
std::optional<Vector2> PlayerMenus::PlaceOfItem(const InvInstance* item) const {
    std::optional<Vector2> found;
    if (!InvInstance::IsValid(item)) return found;
    EachMenu(menus, [&](const Menu& menu) {
        if (found || !menu.IsEnabled()) return;
        for (const auto& element : menu.visibleElements) {
            const auto* items = dynamic_cast<const MenuItems*>(element.get());
            for (int slot = 0; items && slot < items->numSlots; ++slot)
                if (items->GetInstance(slot) == item) found = centreOf(menu, *items, slot);
        }
    });
    return found;
}

}
