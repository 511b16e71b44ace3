/*
 * Moves a menu, or one element of it, along with the pointer. ProcessClick stores the position at
 * the press and registers this element with the player input; DoDrag then sets each new position
 * from that start, so nothing adds up from frame to frame. Canvas menus move a RectTransform,
 * while the others change a dragOffset.
 */
#include "vekworks/menu/elements/MenuDrag.h"

#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"

namespace Vek {

using Engine::Vector2;

void MenuDrag::LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) {
    auto* button = LinkUIElement<Engine::Button>(canvas);
    LinkSlot(button);
    // Reacts to the press, not the finished click, because the drag has to begin while the button
    // is down.
    if (addEventListeners) CreateUIEvent(button, menu, UIPointerState::PointerDown);
}

void MenuDrag::PreDisplay(int /*slot*/, int languageNumber, bool /*isActive*/) {
    const Engine::RectTransform* control = GetRectTransform(0);
    if (!control) return;
    UpdateUISelectable(control->get<Engine::Selectable>(), uiSelectableHideStyle);
    // An empty label leaves the text on the canvas as it is.
    auto* text = label.empty() ? nullptr : control->object().getBelow<Engine::Label>(true);
    if (text) ShowText(*text, TranslateLabel(languageNumber));
}

/// Doesn't reset the click, because the press continues as a drag.
void MenuDrag::ProcessClickUI(Menu* menu, int slot, MouseState mouseState) {
    ProcessClick(menu, slot, mouseState);
}

bool MenuDrag::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    PlayerInput* input = KickStarter::playerInput();
    if (!menu || !menu->IsClickable() || !input || mouseState != MouseState::SingleClick) return false;
    // At most one of the two applies, depending on whether the menu is on a canvas. If neither
    // finds a target, such as for an unknown elementName, no drag begins.
    if (const Engine::RectTransform* part = DraggedPart())
        start = part->anchoredPosition();
    else if (const Vector2* offset = DraggedOffset())
        start = *offset;
    else
        return false;
    input->SetActiveDragElement(this);
    return MenuElement::ProcessClick(menu, slot, mouseState);
}

// ---- Dragging

Engine::RectTransform* MenuDrag::DraggedPart() const {
    if (!parentMenu || !parentMenu->IsCanvasUI()) return nullptr;
    if (dragType == DragElementType::EntireMenu) return parentMenu->rectTransform;
    const MenuElement* element = parentMenu->GetElementWithName(elementName);
    return element ? element->GetRectTransform(0) : nullptr;
}

// Points into the menu or element itself, so DoDrag moves it by writing here.
Vector2* MenuDrag::DraggedOffset() const {
    if (!parentMenu || parentMenu->IsCanvasUI()) return nullptr;
    if (dragType == DragElementType::EntireMenu) return &parentMenu->dragOffset;
    MenuElement* element = parentMenu->GetElementWithName(elementName);
    return element ? &element->dragOffset : nullptr;
}

Vector2 MenuDrag::Limited(Vector2 point) const {
    MainCamera* camera = KickStarter::mainCamera();
    if (!camera) return point;
    const Engine::Rect area = camera->GetPlayableScreenArea(false, true);
    const Vector2 corner{area.x, area.y}, size{area.width, area.height};
    // Without a width or height, the whole playable area is the limit. In an area of 1000 by 500
    // at the origin, a dragRect of 10, 20, 50, 50 allows x from 100 to 600 and y from 100 to 350.
    const bool isLimited = dragRect.width > 0 && dragRect.height > 0;
    const Vector2 from = isLimited ? Vector2(dragRect.x, dragRect.y) / 100.0f : Vector2(0);
    const Vector2 extent = isLimited ? Vector2(dragRect.width, dragRect.height) / 100.0f : Vector2(1);
    return glm::clamp(point, corner + from * size, corner + (from + extent) * size);
}

bool MenuDrag::DoDrag(Vector2 dragVector) {
    const PlayerInput* input = KickStarter::playerInput();
    if (!parentMenu || !parentMenu->IsEnabled() || !IsVisible() || !input) return false;
    // The grip is where the press began. The pointer is limited, not the edges of what it drags:
    // with a grip at 220, a pointer at 300 and a limit of 250, the part moves by 30.
    const Vector2 grip = input->GetInvertedMouse() - dragVector, to = Limited(grip + dragVector);
    if (Vector2* offset = DraggedOffset()) {
        *offset = start + to - grip;
        return true;
    }
    Engine::RectTransform* part = DraggedPart();
    const Engine::RectTransform* above = part ? part->parent() : nullptr;
    if (!above || !parentMenu->runtimeCanvas) return false;
    const auto inside = [&](Vector2 point) {
        // Turns the height around, as the pointer is measured from the top here: on a screen 1080
        // high, 100 becomes 980.
        return above->localPoint({point.x, float(Engine::Screen::height()) - point.y},
                                 parentMenu->runtimeCanvas->viewer());
    };
    const auto there = inside(to), here = inside(grip);
    // Both points are converted to the parent's space, so the difference fits its scale. If either
    // can't be converted, the part stays where it is and the drag goes on.
    if (there && here) part->setAnchoredPosition(start + *there - *here);
    return true;
}

}
