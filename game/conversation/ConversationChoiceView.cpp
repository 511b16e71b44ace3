#include "game/conversation/ConversationChoiceView.h"

#include "engine/ui/EventSystem.h"
#include "game/conversation/PressEffect.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void ConversationChoiceView::onCreated() {
    HideSelectedCursor(true);
    SetSelected(false);
    selectedButtonImageTween.complete();
    labelTextGroup = LabelOfLanguage(labelText, labelTextAR);
    if (labelTextGroup) labelTextDefaultColor = labelTextGroup->colour;
    if (!buttonImage) return;
    buttonImageDefaultColor = buttonImage->colour;
    buttonImageDefaultScale = buttonImage->transform().localScale();
}

void ConversationChoiceView::SetInitialDisplay() {
    if (labelTextGroup) labelTextGroup->colour = labelTextDefaultColor;
    if (!buttonImage) return;
    buttonImage->ownMaterial().set("_AddColor", Colour{0, 0, 0, 0});
    buttonImage->transform().setLocalScale(buttonImageDefaultScale);
    buttonImage->colour = buttonImageDefaultColor;
}

void ConversationChoiceView::SetLabel(const std::string& label) {
    labelTextGroup = LabelOfLanguage(labelText, labelTextAR);  // the language may have changed
    if (labelTextGroup) labelTextGroup->text = label;
}

void ConversationChoiceView::SetNews(bool news, bool newOff) {
    isGrey = !news && !newOff;
    Shade();
    if (newCanvas) newCanvas->alpha = news && !newOff ? 1 : 0;
}

void ConversationChoiceView::Shade() {
    const float text = isGrey ? 0.5f : 1, picture = isGrey ? lerp(0.5f, 1.0f, light) : 1;
    if (labelTextGroup) labelTextGroup->colour = {text, text, text, 1};
    if (buttonImage) buttonImage->colour = {picture, picture, picture, 1};
}

// ---- Selection

void ConversationChoiceView::SetSelected(bool selected) {
    if (selected)
        ShowSelectedCursor(false);
    else
        HideSelectedCursor(false);
    selectedButtonImageTween.kill();
    if (buttonImagesParent)
        selectedButtonImageTween = selected ? scaleTo(*buttonImagesParent, {1, 1, 1}, 0.15f)
                                            : scaleTo(*buttonImagesParent, {smallSize, smallSize, 1}, 0.1f);
    if (!choiceButton) return;
    if (selected)
        choiceButton->select();
    else if (EventSystem* events = EventSystem::current(); events && choiceButton->isSelected())
        events->select(nullptr);
}

void ConversationChoiceView::Grow(float nearness) {
    if (lightsUp && !asked && std::exchange(light, nearness) != nearness && isGrey) Shade();
    if (!buttonImagesParent) return;
    const float own = buttonImagesParent->localScale().x;
    const float size = std::max(lerp(smallSize, 1.0f, nearness) / own, 1.0f);
    rectTransform().setLocalScale({size, size, 1});
}

void ConversationChoiceView::ShowSelectedCursor(bool instant) {
    cursorSequence.kill();
    if (!selectedCursor) return;
    if (instant) {
        CursorRect().setSizeDelta(cursorDefaultSize);
        selectedCursor->alpha = 1;
        return;
    }
    cursorSequence = Sequence()
                         .insert(0, sizeTo(CursorRect(), cursorDefaultSize * 1.03f, 0.5f).ease(Ease::OutQuint))
                         .insert(0, fadeTo(*selectedCursor, 1, 0.6f).ease(Ease::InQuint))
                         .append(sizeTo(CursorRect(), cursorDefaultSize, 0.1f))
                         .ease(Ease::OutQuint)
                         .unscaled();
}

void ConversationChoiceView::HideSelectedCursor(bool instant) {
    cursorSequence.kill();
    if (!selectedCursor) return;
    if (instant) {
        CursorRect().setSizeDelta(cursorDefaultSize * 0.75f);
        selectedCursor->alpha = 0;
        return;
    }
    cursorSequence = Sequence()
                         .insert(0, sizeTo(CursorRect(), cursorDefaultSize * 0.75f, 0.2f))
                         .insert(0, fadeTo(*selectedCursor, 0, 0.2f))
                         .ease(Ease::OutQuint)
                         .unscaled();
}

void ConversationChoiceView::onDisabled() {
    if (asked) destroy(asked);
}

Sequence ConversationChoiceView::OnInteractEffectTween() {
    if (buttonImagesParent && !asked) {
        if (labelTextGroup) labelTextGroup->colour = {1, 1, 1, 1};  // it is being asked
        const SceneObject& plate = buttonImagesParent->object();
        asked = &SceneObject::copy(plate, plate.parent());
        asked->setName("Asked");
        asked->transform().setLocalScale({0.94f, 0.94f, 1});
        scaleTo(asked->transform(), {1, 1, 1}, 0.25f).ease(Ease::OutBack);
        fadeTo(asked->add<CanvasGroup>(), 0, 0.15f).delay(0.4f);  // it makes room for the faces
    }
    const Sequence effect = buttonImage ? PressEffect(*buttonImage, labelTextGroup) : Sequence();
    if (selectedCursor) {
        cursorSequence.kill();
        effect.insert(0, sizeTo(CursorRect(), cursorDefaultSize * 0.95f, 0.1f));
        effect.insert(0, sizeTo(CursorRect(), cursorDefaultSize * 1.15f, 0.3f));
        effect.insert(0, fadeTo(*selectedCursor, 0, 0.2f));
    }
    return effect.wait(0.1f);
}
