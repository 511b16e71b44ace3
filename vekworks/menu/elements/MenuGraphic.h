#pragma once
#include "vekworks/interaction/CursorIcon.h"
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Image;
}

namespace Vek {

ENUMERATION(Vek_GraphicType, Normal, DialoguePortrait, DocumentTexture, ObjectiveTexture)

/// Shows a picture: its own, the speaker's portrait, or that of the open document or the selected objective. The last
/// three are hidden if there is none.
class MenuGraphic : public MenuElement {
public:
    OBJECT_CLASS(MenuGraphic)

    FIELD(Vek_GraphicType, graphicType, Vek_GraphicType::Normal);
    FIELD(CursorIconBase, graphic);  // for type Normal; if empty, the control keeps its picture

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void SetSpeech(Speech* newSpeech) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;

private:
    Engine::Sprite* Picture();

    Engine::Ref<Engine::Image> uiImage;
    Engine::Ref<Speech> speech;
    bool isDuppingSpeech = false;  // the menu was copied for a line, so it sets the speech
};

}
