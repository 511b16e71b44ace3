#include "game/sns/SNSPostViews.h"

#include <algorithm>

#include "engine/core/Split.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/text/FontChangers.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Engine;

namespace {

void show(Image* image, Sprite* sprite) {
    if (!image) return;
    image->setEnabled(sprite != nullptr);
    image->sprite = sprite;
}

}

// ---- Shared by posts and replies

Label* SNSPostLayout::body() const {
    return OfLanguage(bodyText, bodyText_AR);
}

bool SNSPostLayout::SetBody(const SNSPostGroupModel& post) {
    reveal.kill();
    Vek::InvItem& item = *post.postDataItem;
    Label* label = LabelOfLanguage(bodyText, bodyText_AR);
    const std::string text = ZevCommonFunc::CustomTagReplace(
        ParseTaggedWordsPositions(ItemValues::Text(item, ItemProperty::Text), post.glassAleadyRead));
    if (label) {
        if (auto* font = label->get<LocalizeFontChanger>()) font->StartProc();
        label->text = text;
        label->resetLooks();
    }
    if (userIcon) userIcon->sprite = post.userIcon;
    Sprite* picture = PhotoOf(item);
    show(photo, picture);
    if (photoFrame) photoFrame->setEnabled(picture);
    SetPickIcon(post.isTalk, post.alreadyRead);
    SetGlassIcon(post.glassAleadyRead);
    return !text.empty();
}

float SNSPostLayout::Top() const {
    return IsReadFromRight() ? paddingTop_AR : paddingTop;
}

float SNSPostLayout::SetLayout(float y, bool textExist, float minHeight, float belowPhoto) {
    if (const Label* label = body(); label && textExist) {
        const float height = std::max(label->preferredHeight(), minHeight);
        label->rectTransform().lay(1, y, height);
        y += height + spacing;
    }
    if (photo && photo->isEnabled()) {
        RectTransform& picture = (photoFrame ? photoFrame : photo)->rectTransform();
        const float height = picture.size().y;
        picture.lay(1, y, height);
        y += height + spacing + belowPhoto;
    }
    return y;
}

void SNSPostLayout::ChangeSelectedState(bool selected) {
    if (userIconFrame) {
        userIconFrame->sprite = selected ? iconFrame_selected : iconFrame_normal;
        userIconFrame->setEnabled(userIconFrame->sprite);
        userIconFrame->setNativeSize();
    }
    if (bodyBg) bodyBg->sprite = selected ? bodyBg_selected : bodyBg_normal;
}

void SNSPostLayout::SetPickIcon(bool canClick, bool alreadyRead) {
    if (!pickIcon) return;
    pickIcon->object().setActive(canClick);
    pickIcon->sprite = alreadyRead ? pickIconOff : pickIconOn;
}

bool SNSPostLayout::IsOnPickIcon(Vector2 screenPoint) const {
    if (!pickIcon || !pickIcon->object().isActive()) return false;
    PointerEvent tap;
    tap.position = screenPoint;
    const auto point = localPoint(pickIcon->rectTransform(), tap);
    const Rect icon = pickIcon->rect();
    const Vector2 around = Vector2(icon.width, icon.height) / 2.0f;  // it is smaller than a finger
    return point && Rect{icon.x - around.x, icon.y - around.y, icon.width * 2, icon.height * 2}.contains(*point);
}

void SNSPostLayout::SetGlassIcon(bool isShown) {
    Show(glassIcon, isShown);
}

// ---- A post

void SNSPostView::SetView(const SNSPostGroupModel& post) {
    const bool hasText = SetBody(post);
    Label* name = LabelOfLanguage(userNameText, userNameText_AR);
    if (name) name->text = ItemValues::Name(*post.postDataItem);
    burningCount = post.burningCount;
    if (burningCounterText) {
        Tweens::kill(burningCounterText);
        burningCounterText->text = std::to_string(burningCount);
    }
    float y = SetLayout(Top(), hasText, 0, 0);
    if (burningCounter) {
        burningCounter->object().setActive(burningCount > 0);
        if (burningCount > 0) {
            const float height = burningCounter->size().y;
            burningCounter->lay(1, y, height);
            y += spacing + height;
        }
    }
    BodyRectTr().setHeight(y - spacing + paddingBottom);
}

// ---- A reply

void SNSReplyView::SetView(const SNSPostGroupModel& post) {
    const bool hasText = SetBody(post);
    Show(rtPanel, post.isRt);
    if (Label* name = post.isRt ? LabelOfLanguage(rtName, rtNameAR) : nullptr) {
        std::string line = Vek::RuntimeLanguages::Translated(
            "{0}", rtNameFormatSpeechId, Vek::Options::GetLanguage(), Vek::Vek_TextType::Speech);
        replaceAll(line, "{0}", ItemValues::Text(*post.postDataItem, ItemProperty::Who));
        name->text = line;
    }
    const float from = Top() + (post.isRt ? paddingTop_Rt : 0);
    BodyRectTr().setHeight(SetLayout(from, hasText, minHeight_bodyText, additionalPaddingBottom_ForPhoto) -
                           spacing + paddingBottom);
}

// ---- A cell

SNSPostLayout& SNSPostGroupView::shown() const {
    if (postView->object().isActiveSelf()) return *postView;
    return *replyView;
}

SNSPostLayout& SNSPostGroupView::layoutFor(const SNSPostGroupModel& post) const {
    if (post.isReply) return *replyView;
    return *postView;
}

void SNSPostGroupView::SetView(SNSPostGroupModel& post, bool calcurateSize) {
    if (!post.userIcon && userIcons)
        post.userIcon = userIcons->GetIcon(post.postDataItem->GetTranslatableString(0));
    postView->object().setActive(!post.isReply);
    replyView->object().setActive(post.isReply);
    layoutFor(post).SetView(post);
    ChangeSelectedState(post.selected);
    if (post.isFocus) ShakeSentence();
    if (calcurateSize) post.cellSize = shown().BodyRectTr().size().y;
}

void SNSPostGroupView::SetBurningCounterDisplay(int count) {
    if (!postView->object().isActive()) return;
    if (postView->burningCounterText) countTo(*postView->burningCounterText, postView->burningCount, count, 0.3f);
    postView->burningCount = count;
}

void SNSPostGroupView::GlassSubmit(SNSPostGroupModel& post) {
    SetFlag(Variable::WasReadBefore, post.glassAleadyRead);
    post.glassAleadyRead = true;
    post.isFocus = false;
    layoutFor(post).GlassSubmit();
}
