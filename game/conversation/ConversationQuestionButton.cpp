#include "game/conversation/ConversationQuestionButton.h"

#include "game/common/Show.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationQuestionCursor.h"
#include "game/conversation/PressEffect.h"
#include "game/data/Variables.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void ConversationQuestionButton::Init() {
    if (!bodyButton) bodyButton = get<Button>();
    bodyImage = get<Image>();
    if (bodyImage) bodyImage->ownMaterial();
}

void ConversationQuestionButton::SetButton(const ConversationOption& dialog) {
    object().setActive(true);
    buttonAnimationSequence.kill();
    if (bodyImage) {
        bodyImage->transform().setLocalScale({1, 1, 1});
        bodyImage->ownMaterial().set("_AddColor", Colour{0, 0, 0, 1});
    }
    buttonDialog = dialog;
    labelGroup = LabelOfLanguage(label, labelAR);
    if (labelGroup) {
        labelGroup->colour.a = 1;
        labelGroup->text = dialog.Label();
    }
    if (InputSourceSeeker::DuringPointerInput())
        SetButtonDisplayForMouseOrTap();
    else
        OnDeselect();
}

void ConversationQuestionButton::HideButton() {
    object().setActive(false);
}

// ---- Look

void ConversationQuestionButton::Select() {
    if (!bodyButton) return;
    if (bodyButton->isSelected())
        OnSelect();  // it may have lost its look
    else
        bodyButton->select();
}

void ConversationQuestionButton::onSelected() {
    if (manager && !manager->InTransition()) OnSelect();
}
void ConversationQuestionButton::onDeselected() {
    if (manager && !manager->InTransition()) OnDeselect();
}

void ConversationQuestionButton::OnSelect() {
    if (InputSourceSeeker::DuringPointerInput()) return;
    if (cursor) cursor->ShowCursor(transform().position());
    SetLook(true, true);
}

void ConversationQuestionButton::OnDeselect() {
    if (!InputSourceSeeker::DuringPointerInput()) SetLook(false, true);
}

void ConversationQuestionButton::SetButtonDisplayForMouseOrTap() {
    if (cursor) cursor->HideCursor();
    SetLook(true, false);
}

void ConversationQuestionButton::SetLook(bool isSelected, bool isUnscaled) {
    buttonAnimationSequence.kill();
    constexpr float seconds = 0.15f;
    const Sequence change;
    if (bodyImage) {
        bodyImage->sprite = isSelected ? selectedSprite : deselectedSprite;
        change.insert(0, colourTo(*bodyImage, isSelected ? selectedColor : deselectedColor, seconds));
        if (bodyImage->sprite)
            change.insert(0, sizeTo(bodyImage->rectTransform(), bodyImage->sprite->size(), seconds));
    }
    const float scale = isSelected ? selectedTextScale : deselectedTextScale;
    if (labelGroup) change.insert(0, scaleTo(labelGroup->transform(), {scale, scale, 1}, seconds));
    buttonAnimationSequence = change;
    if (isUnscaled) change.unscaled();
}

void ConversationQuestionButton::FadeAway() {
    buttonAnimationSequence.kill();
    const Sequence fade;
    if (bodyImage) fade.insert(0, fadeTo(*bodyImage, 0, 0.1f));
    if (labelGroup) fade.insert(0, fadeTo(*labelGroup, 0, 0.1f));
    buttonAnimationSequence = fade.unscaled();
}

// ---- The answer

bool ConversationQuestionButton::OnClick() {
    Button* documents = manager ? manager->docButton.get() : nullptr;
    if (IsSet("InGameDocButtonFlag") && !(documents && documents->isActive())) return false;
    buttonDialog.Hold();
    Show(documents, false);
    VekSoundSupporter::PlayCue("ConversationItemSelect");

    buttonAnimationSequence.kill();
    if (cursor) cursor->HideCursor();
    const Sequence effect = bodyImage ? PressEffect(*bodyImage, labelGroup) : Sequence();
    buttonAnimationSequence = effect.wait(0.1f).unscaled().boundTo(this).onEnd(
        [this, option = buttonDialog] { option.WhenOffered(*this, [this, option] { Submit(option); }); });
    return true;
}

void ConversationQuestionButton::Submit(const ConversationOption& option) {
    SetFlag(Variable::WasReadBefore, option.HasBeenChosen());
    option.MarkAsChosen();
    manager ? manager->course.Answer(option) : option.Run();
}
