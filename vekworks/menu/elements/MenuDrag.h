#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

ENUMERATION(DragElementType, EntireMenu, SingleElement)

/// A handle for dragging the menu, or one element of it, with the pointer.
class MenuDrag : public MenuElement {
public:
    OBJECT_CLASS(MenuDrag)
    MenuDrag() { isClickable = true; }

    FIELD(std::string, label);
    FIELD(DragElementType, dragType, DragElementType::EntireMenu);
    FIELD(std::string, elementName);  // for SingleElement
    /// Limits for dragging, as percentages of the playable area from its upper left. No limits if empty.
    FIELD(Engine::Rect, dragRect);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void ProcessClickUI(Menu* menu, int slot, MouseState mouseState) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    bool DoDrag(Engine::Vector2 dragVector) override;
    std::string GetLabelToTranslate() const override { return label; }
    std::string GetLabel(int /*slot*/, int languageNumber) override { return TranslateLabel(languageNumber); }

private:
    Engine::RectTransform* DraggedPart() const;  // for canvas menus
    Engine::Vector2* DraggedOffset() const;      // for immediate-mode menus
    Engine::Vector2 Limited(Engine::Vector2 point) const;

    Engine::Vector2 start{0, 0};  // position when the drag began
};

}
