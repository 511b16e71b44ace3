// Characters who join somebody in the portrait window, or take their place.
#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/Portraits.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/character/Char.h"

using namespace Engine;
using Vek::Char;

void SubtitlesBG::Swap(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (!IsWhole() || !runtimeSpeaker) return;
    const size_t number = where == ChooseLeftRight::IsLeft ? 0 : 1;
    Side& side = sides[number];
    if (!hasOpened) {
        RectTransform& place = side.picture().rectTransform();
        place.setAnchoredPosition({side.home, place.anchoredPosition().y});
        return Fill(side, true, runtimeSpeaker, anime);
    }
    side.character = runtimeSpeaker;
    Image& leaves = side.picture();
    Image& comes = side.other();
    Dress(comes, *runtimeSpeaker, anime);
    side.home = leaves.rectTransform().anchoredPosition().x;
    const float parking = comes.rectTransform().anchoredPosition().x;
    comes.ownMaterial().tint = setGray;
    for (Image* one : {&sides[1 - number].speaker(), &side.speaker(), &leaves}) ShadeTo(*one, setGray, shadeTime);
    side.added = nullptr;
    comes.setEnabled(comes.sprite);

    Sequence change;
    // One goes before the other comes, so that they don't cross each other.
    constexpr float later = 0.1f;
    if (auto* group = leaves.get<CanvasGroup>()) change.insert(0, fadeTo(*group, 0, slideTime));
    if (auto* group = comes.get<CanvasGroup>()) {
        group->alpha = 0;
        change.insert(later, fadeTo(*group, 1, slideTime));
    }
    for (const Side& one : sides)
        change.insert(0, fadeTo(*one.bubble->canvasGroup, 0, number == 0 ? 0.3f : 0.2f).ease(Ease::OutSine));
    change.insert(0, anchorTo<0>(leaves.rectTransform(), parking, slideTime).ease(Ease::InSine))
        .insert(later, anchorTo<0>(comes.rectTransform(), side.home, slideTime).ease(Ease::OutSine))
        .boundTo(this)
        .onEnd([this, number] {
            const Side& changed = sides[number];
            if (!changed.character) return;
            ShowName(changed);
            SetNameBg(changed.character, changed.plates[0], changed.plates[1]);
        });
    side.shown = 1 - side.shown;
    last = nobody;
}

/// Lights the added character, and shades everybody else on the left.
void SubtitlesBG::Light(size_t added) const {
    if (&sides[0].speaker() != left_chars[added].get()) ShadeTo(sides[0].speaker(), setGray, shadeTime);
    for (size_t i = 0; i < left_char_list.size(); ++i)
        if (left_chars[i]) ShadeTo(*left_chars[i], i == added ? Colour() : setGray, shadeTime);
}

namespace {

Tween slideTo(const Image& picture, float x) {
    return anchorTo<0>(picture.rectTransform(), x, slideTime).ease(Ease::OutSine);
}

float placeOf(const Image* picture) {
    return picture ? picture->rectTransform().anchoredPosition().x : 0;
}

constexpr float apart = 300;  // distance of two added characters, in units of the canvas like those below

}

float SubtitlesBG::RightmostAdded() const {
    float rightmost = placeOf(left_chars[0]);
    for (const Image* picture : left_chars) rightmost = std::max(rightmost, placeOf(picture));
    return rightmost;
}

/// Moves a new character to the right of those on the left, who make room for it. If that isn't enough, the character
/// on the right does so, too.
void SubtitlesBG::LineUp(Sequence& change, const Image& added) const {
    const Image &first = sides[0].picture(), &onRight = sides[1].picture();
    switch (left_char_list.size()) {
        case 1:
            change.insert(0, slideTo(added, -100)).insert(0, slideTo(first, -300).relative());
            break;
        case 2:
            change.insert(0, slideTo(added, 0)).insert(0, slideTo(*left_chars[0], -400));
            break;
        case 3:
            change.insert(0, slideTo(added, placeOf(left_chars[1]) + apart))
                .insert(0, slideTo(onRight, 200).relative());
            break;
        default:
            change.insert(0, slideTo(added, RightmostAdded() + apart)).insert(0, slideTo(onRight, 150).relative());
    }
}

/// Among four, somebody who speaks again comes to the front, on the right of the others. Fewer can stay where they are.
void SubtitlesBG::ComeToFront(Sequence& change, const Image& added) const {
    if (left_char_list.size() < 4) return;
    change.insert(0, slideTo(added, RightmostAdded()));
    if (const SceneObject* row = added.object().parent())
        added.object().setSiblingIndex(int(row->children().size()) - 1);
    for (const Image* other : left_chars)
        if (other && other != &added) change.insert(0, slideTo(*other, -400).relative());
}

bool SubtitlesBG::Add(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (where == ChooseLeftRight::IsRight) return true;
    const auto* look = runtimeSpeaker ? runtimeSpeaker->get<CharDialogAnimationItem>() : nullptr;
    const auto known = std::ranges::find(left_char_list, runtimeSpeaker, &Ref<Char>::get);
    const bool isNew = known == left_char_list.end();
    const auto number = size_t(known - left_char_list.begin());
    if (!IsWhole() || !look || number >= left_chars.size() || !left_chars[number]) return false;
    if (isNew) left_char_list.emplace_back(runtimeSpeaker);

    Image& slot = *left_chars[number];
    slot.sprite = look->CurrentCharPortraitGraphic();
    if (auto* animator = slot.get<Animator>()) {
        animator->setController(look->CurrentCharPortraitAnimator());
        Express(*animator, anime);
    }
    Light(number);
    sides[0].character = runtimeSpeaker;
    sides[0].added = &slot;

    Sequence change;
    if (auto* group = slot.get<CanvasGroup>()) change.insert(0, fadeTo(*group, 1, slideTime).ease(Ease::OutSine));
    if (isNew)
        LineUp(change, slot);
    else
        ComeToFront(change, slot);
    change.boundTo(this).onEnd([this] {
        if (!sides[0].character) return;
        ShowName(sides[0]);
        SetNameBg(sides[0].character, name_bg_left, name_ar_bg_left);
    });
    return true;
}
