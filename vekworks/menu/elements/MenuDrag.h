#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

ENUMERATION(DragElementType, EntireMenu, SingleElement)

/// A handle by which the pointer drags its menu, or one element of it.
class MenuDrag : public MenuElement {
public:
    OBJECT_CLASS(MenuDrag)
    MenuDrag() { isClickable = true; }

    FIELD(std::string, label);
    FIELD(DragElementType, dragType, DragElementType::EntireMenu);
    FIELD(std::string, elementName);  // SingleElement
    /// How far the pointer takes it, in hundredths of the playable area from its upper left; everywhere when empty.
    FIELD(Engine::Rect, dragRect);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void ProcessClickUI(Menu* menu, int slot, MouseState mouseState) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    bool DoDrag(Engine::Vector2 dragVector) override;
    std::string GetLabelToTranslate() const override { return label; }
    std::string GetLabel(int /*slot*/, int languageNumber) override { return TranslateLabel(languageNumber); }

private:
    Engine::RectTransform* DraggedPart() const;  // on a canvas
    Engine::Vector2* DraggedOffset() const;      // in a menu that draws itself
    Engine::Vector2 Limited(Engine::Vector2 point) const;

    Engine::Vector2 start{0, 0};  // where it was when it was taken
};

}
