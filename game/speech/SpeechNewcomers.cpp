// Characters who join somebody in the portrait window, or take their place.
#include <algorithm>
#include <ranges>

#include "engine/motion/Tweens.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/Portraits.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/character/Char.h"

using namespace Engine;
using Vek::Char;

void SubtitlesBG::Swap(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (!runtimeSpeaker) return;
    Side& side = where == ChooseLeftRight::IsLeft ? left : right;
    Portrait &leaves = side.first().picture, &comes = side.spare;
    Image& spoke = side.speaker();
    side.character = side.first().character = runtimeSpeaker;
    Dress(*comes.image, *runtimeSpeaker, anime);
    comes.image->ownMaterial().tint = setGray;
    comes.image->setEnabled(comes.image->sprite);
    for (Image* one : {&Opposite(side).speaker(), &spoke, leaves.image.get()}) ShadeTo(*one, setGray, shadeTime);

    // One goes before the other comes, so that they don't cross each other.
    constexpr float later = 0.1f;
    const float parking = comes.x;
    comes.FadeTo(1, later);
    comes.MoveTo(leaves.x, Ease::OutSine, later);
    leaves.FadeTo(0);
    leaves.MoveTo(parking, Ease::InSine);
    for (const Side& one : sides)
        fadeTo(*one.bubble->canvasGroup, 0, &side == &left ? 0.3f : 0.2f).ease(Ease::OutSine);
    std::swap(leaves, comes);
    last = nullptr;
    NameLater(side);
}

/// Once the bubble has left, or the new character has come.
void SubtitlesBG::NameLater(const Side& side) {
    callAfter(slideTime, this, [this, &side] {
        if (!side.character) return;
        ShowName(side);
        SetNameBg(side.character, side.plates[0], side.plates[1]);
    });
}

/// From now on, this one speaks on the left. Everybody else there is shaded.
void SubtitlesBG::TakeTurn(const Person& speaker, const std::string& anime) {
    Dress(*speaker.picture.image, *speaker.character, anime);
    for (const Person& one : left.people)
        ShadeTo(*one.picture.image, &one == &speaker ? Colour() : setGray, shadeTime);
    left.character = speaker.character;
    NameLater(left);
}

float SubtitlesBG::RightmostGuest() {
    return std::ranges::max(left_char_list() |
                            std::views::transform([](const Person& one) { return one.picture.x; }));
}

/// Moves a new character to the right of those on the left, who make room for it. If that isn't enough, the character
/// on the right does so, too.
void SubtitlesBG::LineUp(Portrait& added) {
    constexpr float apart = 300;  // distance of two added characters, in units of the canvas like those below
    Portrait &first = left.first().picture, &onRight = right.first().picture;
    const auto guests = left_char_list();
    switch (guests.size()) {
        case 1:
            added.MoveTo(-100);
            return first.MoveBy(-300);
        case 2:
            added.MoveTo(0);
            return guests[0].picture.MoveTo(-400);
        case 3:
            added.MoveTo(guests[1].picture.x + apart);
            return onRight.MoveBy(200);
        case 4:
            onRight.MoveBy(150);
            [[fallthrough]];
        default:
            added.MoveTo(RightmostGuest() + apart);
    }
}

/// Among four, somebody who speaks again comes to the front, on the right of the others. Fewer can stay where they are.
void SubtitlesBG::ComeToFront(Portrait& added) {
    if (left_char_list().size() < 4) return;
    added.MoveTo(RightmostGuest());
    SceneObject& slot = added.image->object();
    if (const SceneObject* row = slot.parent()) slot.setSiblingIndex(int(row->children().size()) - 1);
    for (Person& one : left_char_list())
        if (&one.picture != &added) one.picture.MoveBy(-400);
}

bool SubtitlesBG::Add(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (where == ChooseLeftRight::IsRight) return true;
    if (!runtimeSpeaker || !runtimeSpeaker->get<CharDialogAnimationItem>()) return false;
    auto person =
        std::ranges::find(left.people, runtimeSpeaker, [](const Person& one) { return one.character.get(); });
    const bool isNew = person == left.people.end();
    if (isNew) {
        const size_t place = left_char_list().size();
        if (place >= left_chars.size() || !left_chars[place]) return false;
        person = left.people.insert(person, {runtimeSpeaker, Portrait(left_chars[place])});
    }
    TakeTurn(*person, anime);
    if (person == left.people.begin()) return true;
    person->picture.FadeTo(1);
    if (isNew)
        LineUp(person->picture);
    else
        ComeToFront(person->picture);
    return true;
}
