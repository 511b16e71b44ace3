/*
 * Picks a sprite and shows it along one of two paths: PreDisplay puts it on the linked canvas
 * image, while Display draws it directly into the slot's rectangle. Both ask Picture, which looks
 * up the current line, document or objective anew at each call, so nothing has to tell the element
 * that these have changed. PreDisplay does nothing until LoadCanvasUI has linked an image.
 */
#include "vekworks/menu/elements/MenuGraphic.h"

#include "engine/picture/Immediate.h"
#include "engine/ui/Image.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/objectives/ObjectiveInstance.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

void MenuGraphic::LoadCanvasUI(Menu* /*menu*/, Engine::Canvas* canvas, bool /*addEventListeners*/) {
    uiImage = LinkUIElement<Engine::Image>(canvas);
    LinkSlot(uiImage);
}

void MenuGraphic::SetSpeech(Speech* newSpeech) {
    // From here on Picture uses this speech even if it is null, and no longer falls back to the
    // line that Present reports.
    speech = newSpeech;
    isDuppingSpeech = true;
}

Engine::Sprite* MenuGraphic::Picture() {
    if (graphicType == Vek_GraphicType::DialoguePortrait) {
        const Speech* line = isDuppingSpeech ? speech.get() : Present::speech();
        return line ? line->GetPortraitSprite() : nullptr;
    }
    if (graphicType == Vek_GraphicType::DocumentTexture) {
        const Document* document = KickStarter::runtimeDocuments().ActiveDocument();
        graphic.ReplaceTexture(document ? document->texture.get() : nullptr);
    } else if (graphicType == Vek_GraphicType::ObjectiveTexture) {
        const ObjectiveInstance* selected = KickStarter::runtimeObjectives().SelectedObjective();
        const Objective* objective = selected ? selected->Objective() : nullptr;
        graphic.ReplaceTexture(objective ? objective->texture.get() : nullptr);
    }
    return graphic.GetAnimatedSprite();
}

void MenuGraphic::PreDisplay(int /*slot*/, int /*languageNumber*/, bool /*isActive*/) {
    // During the fade the image keeps its last sprite; otherwise the portrait would vanish as soon
    // as its line has ended, before the menu has.
    if (!uiImage || (parentMenu && parentMenu->IsFadingOut())) return;
    Engine::Sprite* picture = Picture();
    if (picture) uiImage->sprite = picture;
    uiImage->object().setActive(IsVisible() && (picture || graphicType == Vek_GraphicType::Normal));
}

void MenuGraphic::Display(const TextStyle& style, int slot, float zoom, bool isActive) {
    const Engine::Sprite* picture = Picture();
    // Only the alpha of the style is passed on, so the picture fades with the text but isn't
    // tinted by its colour.
    if (picture && parentMenu)
        Engine::Immediate::picture(parentMenu->ZoomRect(GetSlotRectRelative(slot)), *picture,
                                   {1, 1, 1, style.colour.a});
    MenuElement::Display(style, slot, zoom, isActive);
}

}
