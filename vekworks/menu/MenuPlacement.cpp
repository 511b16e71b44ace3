#include "engine/picture/Camera.h"
#include "engine/platform/Screen.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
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

void moveTo(Menu& menu, Vector3 worldPoint) {
    const bool isInWorld = menu.runtimeCanvas && menu.runtimeCanvas->mode == Engine::Canvas::Mode::World;
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (isInWorld)
        menu.SetCentre3D(worldPoint);
    else if (camera)
        menu.SetCentre(Vector2(camera->worldToScreen(worldPoint)));
}

}

Vector2 PlayerMenus::InvertedMouse() {
    const PlayerInput* input = KickStarter::playerInput();
    const Vector2 pointer = input ? input->mousePosition : Vector2(0);
    return {pointer.x, screenHeight() - pointer.y};
}

void PlayerMenus::UpdateMenuPosition(Menu& menu, Vector2 invertedMouse, bool force) {
    if (!force && !menu.IsEnabled()) return;
    if (!menu.IsCanvasUI() && menu.autoSizeEveryFrame && menu.sizeType == Vek_SizeType::Automatic) menu.Recalculate();
    const Vector2 pointer{invertedMouse.x, screenHeight() - invertedMouse.y};
    switch (positionOf(menu)) {
        case UIPositionType::Manual:
        case UIPositionType::AppearAtCursorAndFreeze:
            break;
        case UIPositionType::FollowCursor:
            menu.SetCentre(pointer);
            break;
        case UIPositionType::OnHotspot:
            if (const Hotspot* hotspot = hotspotOf(menu, interactionMenuIsOn)) moveTo(menu, hotspot->GetIconPosition());
            break;
        case UIPositionType::AboveSpeakingCharacter:
            if (menu.moveWithCharacter || !menu.HasMoved())
                if (const Char* speaker = menu.speech ? menu.speech->GetSpeakingCharacter() : nullptr)
                    moveTo(menu, speaker->transform().position());
            break;
        case UIPositionType::AbovePlayer:
            if (menu.moveWithCharacter || !menu.HasMoved())
                if (const Player* player = KickStarter::player()) moveTo(menu, player->transform().position());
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
    menu.SetCentre({pointer.x, screenHeight() + 1 - pointer.y});
}

}
