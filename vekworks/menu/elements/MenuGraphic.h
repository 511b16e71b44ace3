#pragma once
#include "vekworks/interaction/CursorIcon.h"
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Image;
}

namespace Vek {

ENUMERATION(Vek_GraphicType, Normal, DialoguePortrait, DocumentTexture, ObjectiveTexture)

/// A picture: its own, or that of who speaks, of the open document or of the selected task. It is hidden while there
/// is none.
class MenuGraphic : public MenuElement {
public:
    OBJECT_CLASS(MenuGraphic)

    FIELD(Vek_GraphicType, graphicType, Vek_GraphicType::Normal);
    FIELD(CursorIconBase, graphic);  // its own; without one its control keeps what it shows

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void SetSpeech(Speech* newSpeech) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;

private:
    Engine::Sprite* Picture();

    Engine::Ref<Engine::Image> uiImage;
    Engine::Ref<Speech> speech;
    bool isDuppingSpeech = false;  // its menu says which line
};

}
