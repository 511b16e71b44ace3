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

/// Once the bubble has left, or the new character has come.
void SubtitlesBG::NameLater(const Side& side) {
    callAfter(slideTime, this, [this, &side] { Name(side); });
}

void SubtitlesBG::Swap(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (!runtimeSpeaker) return;
    Side& side = where == ChooseLeftRight::IsLeft ? left : right;
    side.people.front().character = runtimeSpeaker;
    side.people.front().isVisible = true;
    side.speaker = 0;

    // One goes before the other comes, so that they don't cross each other.
    constexpr float later = 0.1f;
    Portrait &leaves = side.first(), &comes = side.spare;
    const float parking = comes.x;
    comes.Dress(*runtimeSpeaker, anime);
    comes.FadeTo(1, later);
    comes.MoveTo(leaves.x, Ease::OutSine, later);
    leaves.FadeTo(0);
    leaves.MoveTo(parking, Ease::InSine);
    Light(nullptr);
    std::swap(leaves, comes);

    for (const Side& one : sides)
        fadeTo(*one.bubble->canvasGroup, 0, &side == &left ? 0.3f : 0.2f).ease(Ease::OutSine);
    last = nullptr;
    NameLater(side);
}

bool SubtitlesBG::Add(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (where == ChooseLeftRight::IsRight) return true;
    if (!runtimeSpeaker || !runtimeSpeaker->get<CharDialogAnimationItem>()) return false;
    int place = left.IndexOf(runtimeSpeaker);
    const bool isNew = place < 0 || !left.people[size_t(place)].isVisible;
    if (isNew) {
        const size_t guests = left_char_list().size();
        if (guests >= left_chars.size() || !left_chars[guests]) return false;
        place = int(left.people.size());
        left.people.push_back({runtimeSpeaker, Portrait(left_chars[guests])});
    }
    left.speaker = size_t(place);
    NameLater(left);
    Person& person = left.people[left.speaker];
    person.picture.Dress(*runtimeSpeaker, anime);
    Light(&person);
    if (place == 0) return true;
    person.picture.FadeTo(1);
    if (isNew)
        LineUp(person.picture);
    else
        ComeToFront(person.picture);
    return true;
}

// ---- Places beside the first one on the left, in units of the canvas

float SubtitlesBG::RightmostGuest() {
    return std::ranges::max(left_char_list() |
                            std::views::transform([](const Person& one) { return one.picture.x; }));
}

/// Moves a new character to the right of those on the left, who make room for it. If that isn't enough, the character
/// on the right does so, too.
void SubtitlesBG::LineUp(Portrait& added) {
    constexpr float apart = 300;
    const auto guests = left_char_list();
    switch (guests.size()) {
        case 1:
            added.MoveTo(-100);
            return left.first().MoveBy(-300);
        case 2:
            added.MoveTo(0);
            return guests[0].picture.MoveTo(-400);
        case 3:
            added.MoveTo(guests[1].picture.x + apart);
            return right.first().MoveBy(200);
        case 4:
            right.first().MoveBy(150);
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
