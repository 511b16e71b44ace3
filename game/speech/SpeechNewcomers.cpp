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
    if (!runtimeSpeaker) return;
    const size_t number = where == ChooseLeftRight::IsLeft ? 0 : 1;
    Side& side = sides[number];
    Portrait &leaves = side.picture(), &comes = side.other();
    side.character = runtimeSpeaker;
    Dress(*comes.image, *runtimeSpeaker, anime);
    comes.image->ownMaterial().tint = setGray;
    comes.image->setEnabled(comes.image->sprite);
    for (Image* one : {&sides[1 - number].speaker(), &side.speaker(), leaves.image.get()})
        ShadeTo(*one, setGray, shadeTime);
    side.added = nullptr;

    // One goes before the other comes, so that they don't cross each other.
    constexpr float later = 0.1f;
    const float parking = comes.x;
    comes.FadeTo(1, later);
    comes.MoveTo(leaves.x, Ease::OutSine, later);
    leaves.FadeTo(0);
    leaves.MoveTo(parking, Ease::InSine);
    for (const Side& one : sides)
        fadeTo(*one.bubble->canvasGroup, 0, number == 0 ? 0.3f : 0.2f).ease(Ease::OutSine);
    side.shown = 1 - side.shown;
    last = nobody;
    NameLater(number);
}

/// Once the bubble has left, or the new character has come.
void SubtitlesBG::NameLater(size_t side) {
    callAfter(slideTime, this, [this, side] {
        const Side& changed = sides[side];
        if (!changed.character) return;
        ShowName(changed);
        SetNameBg(changed.character, changed.plates[0], changed.plates[1]);
    });
}

/// Lights the added character, and shades everybody else on the left.
void SubtitlesBG::Light(size_t added) const {
    if (&sides[0].speaker() != joined[added].image) ShadeTo(sides[0].speaker(), setGray, shadeTime);
    for (size_t i = 0; i < left_char_list.size(); ++i)
        if (joined[i].image) ShadeTo(*joined[i].image, i == added ? Colour() : setGray, shadeTime);
}

float SubtitlesBG::RightmostAdded() const {
    return std::ranges::max(joined, {}, &Portrait::x).x;
}

/// Moves a new character to the right of those on the left, who make room for it. If that isn't enough, the character
/// on the right does so, too.
void SubtitlesBG::LineUp(Portrait& added) {
    constexpr float apart = 300;  // distance of two added characters, in units of the canvas like those below
    Portrait &first = sides[0].picture(), &onRight = sides[1].picture();
    switch (left_char_list.size()) {
        case 1:
            added.MoveTo(-100);
            return first.MoveBy(-300);
        case 2:
            added.MoveTo(0);
            return joined[0].MoveTo(-400);
        case 3:
            added.MoveTo(joined[1].x + apart);
            return onRight.MoveBy(200);
        case 4:
            onRight.MoveBy(150);
            [[fallthrough]];
        default:
            added.MoveTo(RightmostAdded() + apart);
    }
}

/// Among four, somebody who speaks again comes to the front, on the right of the others. Fewer can stay where they are.
void SubtitlesBG::ComeToFront(Portrait& added) {
    if (left_char_list.size() < 4) return;
    added.MoveTo(RightmostAdded());
    SceneObject& slot = added.image->object();
    if (const SceneObject* row = slot.parent()) slot.setSiblingIndex(int(row->children().size()) - 1);
    for (size_t i = 0; i < left_char_list.size(); ++i)
        if (&joined[i] != &added) joined[i].MoveBy(-400);
}

bool SubtitlesBG::Add(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (where == ChooseLeftRight::IsRight) return true;
    const auto* look = runtimeSpeaker ? runtimeSpeaker->get<CharDialogAnimationItem>() : nullptr;
    const auto known = std::ranges::find(left_char_list, runtimeSpeaker, &Ref<Char>::get);
    const bool isNew = known == left_char_list.end();
    const auto number = size_t(known - left_char_list.begin());
    if (!look || number >= joined.size() || !joined[number].image) return false;
    if (isNew) left_char_list.emplace_back(runtimeSpeaker);

    Portrait& added = joined[number];
    Image& picture = *added.image;
    picture.sprite = look->CurrentCharPortraitGraphic();
    if (auto* animator = picture.get<Animator>()) {
        animator->setController(look->CurrentCharPortraitAnimator());
        Express(*animator, anime);
    }
    Light(number);
    sides[0].character = runtimeSpeaker;
    sides[0].added = &picture;
    added.FadeTo(1);
    if (isNew)
        LineUp(added);
    else
        ComeToFront(added);
    NameLater(0);
    return true;
}
