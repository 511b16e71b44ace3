/*
 * Seats characters on two sides, moves their pictures and bubbles, and brightens whoever speaks.
 * Begin() builds both sides from the authored fields and has to come first; SetCanvas() then fills
 * them out of view, and Enter() slides the first pictures in. Characters are looked up by pointer
 * among the people of each side, which Add() and Swap() change. The side whose bubble is in view
 * is kept in last: SetSpeech() sets it, Swap() clears it, and the cursors, the hiding of bubbles
 * and SetAnimation() depend on it.
 */
#include "game/speech/Speakers.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "game/common/Show.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/PortraitMouth.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"

using namespace Engine;
using Vek::Char;

namespace {

// Multiplied by a side's outwards: a left picture that belongs at -200 waits at -1000, and a right
// one at 200 waits at 1000.
constexpr float wayOut = 800;

}

// ---- Who is there

int Speakers::Side::IndexOf(const Char* character) const {
    const auto found = std::ranges::find(people, character, &Person::character);
    // Vacated places hold null, so a search for null could find one; it has to count as nobody.
    return character && found != people.end() ? int(found - people.begin()) : -1;
}

/// Who takes another place isn't there twice.
void Speakers::Side::Vacate(const Char* character) {
    const int place = IndexOf(character);
    if (place < 0) return;
    // The entry stays in the list, because speaker and the choice of the next guest image go by
    // index.
    people[size_t(place)].character = nullptr;
    people[size_t(place)].picture.FadeTo(0);
}

// The left side is asked first. Both sides are reached through reference members, which is why a
// const method can hand out one that can be changed.
Speakers::Side* Speakers::SideOf(const Char* character) const {
    if (IsLeft(character)) return &left;
    return IsRight(character) ? &right : nullptr;
}

// The pointer goes into the people vector, so it must not be kept across an Add(), which may
// reallocate that.
Speakers::Person* Speakers::PersonOf(const Char* character) const {
    Side* side = SideOf(character);
    return side ? &side->people[size_t(side->IndexOf(character))] : nullptr;
}

// ---- Opening and closing

/// Puts something unseen in place of each missing picture or bubble, so that nothing else has to ask for them.
void Speakers::FillGaps() {
    bool isWhole = true;
    const auto unseen = [&]() -> SceneObject& {
        isWhole = false;
        SceneObject& made = SceneObject::make("Missing", &object());
        made.setActive(false);
        made.add<RectTransform>();
        return made;
    };
    for (Ref<Image>* picture : {&sp_char_left, &sp_char_right, &sp_char_left_swap, &sp_char_right_swap})
        if (!*picture) *picture = &unseen().add<Image>();
    for (Ref<Fukidashi>* bubble : {&sp_left, &sp_right}) {
        // A bubble that lacks its canvas group or its RectTransform is replaced as well, not only
        // a null one.
        const bool isUsable = *bubble && (*bubble)->canvasGroup && (*bubble)->get<RectTransform>();
        if (isUsable) continue;
        *bubble = &unseen().add<Fukidashi>();
        (*bubble)->canvasGroup = &(*bubble)->object().add<CanvasGroup>();
    }
    if (!isWhole) Vek::VekDebug::LogWarning("The speech window lacks a picture or a bubble", this);
}

void Speakers::Begin() {
    // Comes first, since the sides below copy these references, and each Portrait reads its
    // resting place from its image.
    FillGaps();
    left = {.people = {{.picture = Portrait(sp_char_left)}},
            .spare = Portrait(sp_char_left_swap),
            .bubble = sp_left,
            .plates = {name_bg_left, name_ar_bg_left},
            .cursors = {nextCursorL, nextCursorL_AR},
            .outwards = -1};
    right = {.people = {{.picture = Portrait(sp_char_right)}},
             .spare = Portrait(sp_char_right_swap),
             .bubble = sp_right,
             .plates = {name_bg_right, name_ar_bg_right},
             .cursors = {nextCursorR, nextCursorR_AR},
             .outwards = 1};
}

/// Everybody is shaded until they speak.
void Speakers::Fill(Side& side, bool isVisible, Char* character, const std::string& anime) {
    side.people.front().character = character;
    side.people.front().isVisible = isVisible;
    side.spare.FadeTo(0);
    // The tweens are started and completed at once, so the fade and the grey are in place before
    // anything comes into view.
    for (Portrait* one : {&side.first(), &side.spare}) {
        one->ShadeTo(setGray);
        one->Arrive();
    }
    if (character) side.first().Dress(*character, anime);
    // Has to follow Dress(), which enables the image whenever there is a sprite. A speaker who is
    // unseen still keeps their place, their bubble and their name.
    if (!character || !isVisible) side.first().image->setEnabled(false);
    side.first().StandAside(side.outwards * wayOut);
    Name(side);
}

void Speakers::SetCanvas(bool L_isVisible, bool R_isVisible, Char* L_char, Char* R_char, const std::string& L_anime,
                         const std::string& R_anime) {
    const Vector2 bubblePlace = rectOf(*sp_left).anchoredPosition();  // of both
    for (const Side& side : sides)
        side.bubble->StandBy(bubblePlace, isVoiceHorizontal ? Vector2(side.outwards, 0) : Vector2(0, -1));
    Fill(left, L_isVisible, L_char, L_anime);
    Fill(right, R_isVisible, R_char, R_anime);
}

/// What a loaded list has changed already isn't seen.
void Speakers::Enter() {
    for (Side& side : sides) {
        // Finishes pending slides, fades and tints, including those of guests, so that only the
        // entrance of the two first pictures is seen.
        for (const Person& one : side.people) one.picture.Arrive();
        side.spare.Arrive();
        side.first().StandAside(side.outwards * wayOut);
        side.first().MoveBy(0);  // to where it belongs
    }
}

Sequence Speakers::Leave() {
    Sequence leaving;
    for (Side& side : sides) {
        // This slide runs by itself; the returned sequence holds only the bubbles, both inserted
        // at 0 so that they leave together. It also moves x outwards by 800, so the picture now
        // belongs out there.
        side.first().MoveBy(side.outwards * wayOut);
        leaving.insert(0, side.bubble->SlideOut());
    }
    return leaving;
}

void Speakers::PushOut(float distance, Ease ease) {
    // The spare moves along, so it keeps its distance from the first picture for a later Swap().
    // With 50 the left pair goes by -50 and the right pair by 50, and -50 brings both back.
    for (Side& side : sides)
        for (Portrait* one : {&side.first(), &side.spare}) one->MoveBy(side.outwards * distance, ease);
}

// ---- Who speaks

void Speakers::Light(const Person* speaker, float later) {
    // Null matches nobody and greys everyone. The delay holds back only the brightening; the
    // others start to turn grey at once.
    for (Side& side : sides)
        for (Person& one : side.people)
            if (&one == speaker)
                one.picture.ShadeTo(Colour(), later);
            else
                one.picture.ShadeTo(setGray);
}

void Speakers::LightRight() {
    right.first().ShadeTo(Colour());
}

void Speakers::Name(const Side& side) const {
    Char* speaker = side.people[side.speaker].character;
    if (!speaker) return;
    side.bubble->SetName(speaker->GetName(Vek::Options::GetLanguage()));
    SetNameBg(speaker, side.plates[0], side.plates[1]);
}

/// Once the bubble has left, or the new character has come.
void Speakers::NameLater(const Side& side) {
    // The speaker is looked up when the time is over, not now, so a change in between gives the
    // newer name.
    callAfter(slideTime, this, [this, &side] { Name(side); });
}

void Speakers::ShowCursors() const {
    if (!last) return;
    const bool waitsForTap = Vek::KickStarter::speechManager().canSkipWithMouseClicks;
    for (SceneObject* cursor : last->cursors) Show(cursor, waitsForTap);
}

void Speakers::HideFukidashi() {
    (last ? *last : right).bubble->FadeTo(0, 0.1f);
}

bool Speakers::SetSpeech(Char* speechChar) {
    Side* side = SideOf(speechChar);
    if (!side) return false;
    side->speaker = size_t(side->IndexOf(speechChar));
    // Stores the new side and compares it with the former one in a single step. After a swap the
    // former one is null, so the bubble comes in anew even on the same side.
    const bool isInView = std::exchange(last, side) == side;
    if (isInView) {
        side->bubble->FadeTo(1, 0.1f);  // it may have just started to fade out
    } else {
        Opposite(*side).bubble->Leave();
        side->bubble->Come();
    }
    // If the bubble changes sides, the speaker brightens only after the 0.3 seconds of a slide.
    Light(PersonOf(speechChar), isInView ? 0 : slideTime);
    ShowCursors();
    Name(*side);
    return true;
}

void Speakers::StartSpeech(Char* speechChar) {
    Side* side = SideOf(speechChar);
    if (!side) return;
    last = side;
    Opposite(*side).bubble->object().setActive(false);
    side->bubble->Come();
    PersonOf(speechChar)->picture.ShadeTo(Colour());
}

void Speakers::Speak(const Char* speechChar, Typewriter& line) {
    const Person* speaker = PersonOf(speechChar);
    if (auto* mouth = speaker ? speaker->picture.image->object().getBelow<PortraitMouth>() : nullptr)
        mouth->Speak(line);
}

void Speakers::SetAnimation(Char* speakingCharacter, const std::string& token) {
    Person* person = PersonOf(speakingCharacter);
    if (!person) person = &right.people.front();  // on purpose the right one for all others
    person->picture.Express(token);
    if (!last) person->picture.ShadeTo(Colour());  // between lines, a new expression is worth seeing
}

std::string_view Speakers::ExpressionOf(const Char* character) const {
    const Person* person = PersonOf(character);
    const auto* animator = person ? person->picture.image->get<Animator>() : nullptr;
    return animator ? animator->present().name : std::string_view();
}

// ---- Newcomers

void Speakers::Swap(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (!runtimeSpeaker) return;
    Side& side = where == ChooseLeftRight::IsLeft ? left : right;
    // Must come before the new entry is written, or it would find that one and empty it again.
    // Whoever is already first here simply slides in anew on the other image.
    side.Vacate(runtimeSpeaker);
    side.people.front().character = runtimeSpeaker;
    side.people.front().isVisible = true;
    side.speaker = 0;

    // One goes before the other comes, so that they don't cross each other.
    constexpr float later = 0.1f;
    Portrait &leaves = side.first(), &comes = side.spare;
    // Kept because MoveTo() overwrites comes.x. With the first at -200 and the spare at -600, the
    // newcomer goes to -200 and the old picture to -600.
    const float parking = comes.x;
    comes.Dress(*runtimeSpeaker, anime);
    comes.FadeTo(1, later);
    comes.MoveTo(leaves.x, Ease::OutSine, later);
    leaves.FadeTo(0);
    leaves.MoveTo(parking, Ease::InSine);
    Light(nullptr);
    // Only now, since both names are references to the slots. The old picture becomes the spare,
    // already turning grey, so it is ready for the next swap.
    std::swap(leaves, comes);

    for (const Side& one : sides) one.bubble->FadeTo(0, &side == &left ? 0.3f : 0.2f);
    last = nullptr;
    NameLater(side);
}

bool Speakers::Add(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (where == ChooseLeftRight::IsRight) return true;
    if (!runtimeSpeaker || !runtimeSpeaker->get<CharDialogAnimationItem>()) return false;
    const int place = left.IndexOf(runtimeSpeaker);
    // Someone on the left who speaks unseen counts as new, and gets a guest image in place of
    // their former entry.
    const bool isNew = place < 0 || !left.people[size_t(place)].isVisible;
    if (isNew) {
        // Vacated guests count too, so an image isn't given out twice: after two guests, one of
        // them gone, the next gets left_chars[2].
        const size_t guests = left_char_list().size();
        if (guests >= left_chars.size() || !left_chars[guests]) return false;
        left.Vacate(runtimeSpeaker);
        left.people.push_back({runtimeSpeaker, Portrait(left_chars[guests])});
    }
    left.speaker = isNew ? left.people.size() - 1 : size_t(place);
    // Taken after push_back(), which may move all entries.
    Person& person = left.people[left.speaker];
    person.picture.Dress(*runtimeSpeaker, anime);
    Light(&person);
    NameLater(left);
    if (left.speaker == 0) return true;
    person.picture.FadeTo(1);
    isNew ? LineUp(person.picture) : ComeToFront(person.picture);
    return true;
}

// ---- Places beside the first one on the left, in units of the canvas

float Speakers::RightmostGuest() {
    // Needs at least one guest, as the maximum of an empty range is undefined. Vacated guests are
    // included.
    return std::ranges::max(left_char_list() |
                            std::views::transform([](const Person& one) { return one.picture.x; }));
}

/// Moves a new character to the right of those on the left, who make room for it. If that isn't enough, the character
/// on the right does so, too.
void Speakers::LineUp(Portrait& added) {
    constexpr float apart = 300;
    const auto guests = left_char_list();
    // The new one is counted already. Places run -100; then -400 and 0; then 300 for the third.
    // The fourth lands at 600, unless its image was authored further right than 300, and by then
    // the right character has moved by 200 + 150.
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
void Speakers::ComeToFront(Portrait& added) {
    if (left_char_list().size() < 4) return;
    // Read before the others shift. With guests at -400, 0, 300 and 600, the second goes to 600
    // and the others to -800, -100 and 200.
    added.MoveTo(RightmostGuest());
    SceneObject& slot = added.image->object();
    if (const SceneObject* row = slot.parent()) slot.setSiblingIndex(int(row->children().size()) - 1);
    for (Person& one : left_char_list())
        if (&one.picture != &added) one.picture.MoveBy(-400);
}
