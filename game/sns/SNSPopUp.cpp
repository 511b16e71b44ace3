#include "game/sns/SNSPopUp.h"

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

/// Does the set-up, since its object may be switched off before onStart.
void SNSPopUp::SetUp() {
    if (std::exchange(isSetUp, true)) return;
    for (Button* button : {closeButton.get(), bgButton.get()})
        if (button) Stream(button->onClick).throttle(1).listen(this, [this] { ClosePopUp(); });
}

void SNSPopUp::ShowPopUp(SNSSearchResult result, PopUpType type, Callback onClosed) {
    SetUp();
    moving.kill(true);  // one that still closes tells so
    const struct {
        SNSSearchResult result;
        Label *label, *labelAR;
    } bodies[] = {{SNSSearchResult::Success, bodyLabel_Success, bodyLabel_SuccessAR},
                  {SNSSearchResult::FailedResultOver, bodyLabel_FailedResultOver, bodyLabel_FailedResultOverAR},
                  {SNSSearchResult::FailedNoResult, bodyLabel_No, bodyLabel_NoAR},
                  {SNSSearchResult::NoSelect, bodyLabel_NoSelect, bodyLabel_NoSelectAR}};
    for (const auto& body : bodies)
        for (Label* label : {body.label, body.labelAR}) Show(label, false);
    for (const auto& body : bodies)
        if (body.result == result) Show(OfLanguage(body.label, body.labelAR), true);
    if (closeButton) closeButton->interactable = false;
    closeCallback = std::move(onClosed);
    object().setActive(true);
    if (auto* group = get<CanvasGroup>(); group && type == PopUpType::Negative) {
        group->alpha = 0;
        fadeTo(*group, 1, 0.13f);
    }
    Darken(type);
    if (type == PopUpType::Negative)
        OpenAnimation_Negative();
    else
        OpenAnimation_Positive();
    onShowPopupSubject.raise();
}

void SNSPopUp::AllowClosing() {
    if (closeButton) closeButton->interactable = true;
}

void SNSPopUp::Darken(PopUpType type) {
    if (!bgGroup) return;
    Tweens::kill(bgGroup);
    bgGroup->alpha = type == PopUpType::Negative ? 1 : 0;
    // After a success it replaces the dark background of the search window, which fades out.
    if (type == PopUpType::Positive) fadeTo(*bgGroup, 1, 0.3f);
}

void SNSPopUp::OpenAnimation_Positive() {
    window->setLocalScale(Vector3(0));
    moving = scaleTo(*window, 1, 0.3f).ease(Ease::OutBack, 3).unscaled().onEnd([this] { AllowClosing(); });
}

void SNSPopUp::OpenAnimation_Negative() {
    window->setLocalScale(Vector3(1));
    const Sequence shake;
    for (const float way : {18, -36, 30, -24, 18, -12, 6})
        shake.append(anchorTo<0>(*window, way, 0.07f).relative());
    shake.unscaled().boundTo(this).onEnd([this] { AllowClosing(); });
    moving = shake;
}

void SNSPopUp::ClosePopUp() {
    if (closeButton) closeButton->interactable = false;
    moving.kill(true);
    if (closeButton) closeButton->interactable = false;  // the end of the opening animation has turned it on
    if (bgGroup) fadeTo(*bgGroup, 0, 0.15f);
    const auto end = [this] {
        const Callback call = std::exchange(closeCallback, nullptr);
        if (call) call();
        object().setActive(false);
    };
    moving = scaleTo(*window, 0, 0.15f).unscaled().onEnd(end);
}
