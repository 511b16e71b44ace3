/*
 * Lays a mouth over the portrait and changes its shape to the rhythm of the letters. Speak()
 * listens to a line, OnCharacter() chooses a shape and how long it stays, and onAfterFrame()
 * counts that time down and shows the sprite that fits the current face.
 */
#include "game/speech/PortraitMouth.h"

#include <unicode/uchar.h>

#include <utility>

#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/text/Typewriter.h"
#include "engine/ui/Image.h"
#include "game/speech/CharDialogAnimationItem.h"

using namespace Engine;

void PortraitMouth::SetOwner(const CharDialogAnimationItem* newOwner) {
    // The pointer leads into the old owner's speakingFaces, so it can't outlast a change of owner.
    if (owner != newOwner) face = nullptr;
    owner = newOwner;
}

void PortraitMouth::Speak(Typewriter& line) {
    begins = true;
    line.onCharacter.add(this, [this](char16_t character) { OnCharacter(character); });
    line.onShown.add(this, [this](bool) { Take(0, 0); });
}

void PortraitMouth::Take(int newShape, float seconds) {
    shape = newShape;
    stays = seconds;
}

/// Letters come faster than a mouth moves, so each shape stays for a while. The letter itself only makes the rhythm
/// irregular, which suits all scripts.
void PortraitMouth::OnCharacter(char16_t character) {
    auto* portrait = object().parent() ? object().parent()->get<Animator>() : nullptr;
    if (std::exchange(begins, false) && portrait && portrait->has("nods")) portrait->play("nods", -1, 0);
    silence = 0;
    // Spaces and punctuation close the mouth at once, even if the last shape hasn't had its time.
    if (!u_isalnum(character)) return Take(0, pause);
    if (stays > 0) return;
    constexpr int shapes[] = {1, 2, 1, 0, 2};
    // For 'a', 97 % 5 is 2, which gives shape 1 for 0.08 s. If shape 1 is already shown, it
    // becomes 2, so the mouth keeps moving.
    const int next = shapes[character % std::size(shapes)];
    Take(next == shape ? (next + 1) % 3 : next, 0.06f + 0.02f * float(character % 4));
}

void PortraitMouth::onAfterFrame() {
    auto* mouth = get<Image>();
    const auto* portrait = object().parent() ? object().parent()->get<Image>() : nullptr;
    if (!mouth || !portrait) return;
    stays -= Time::delta();
    silence += Time::delta();
    // Closes the mouth when letters stop coming without an end being reported.
    if (silence > pause) shape = 0;
    if (!owner) face = nullptr;
    if (owner)
        for (const SpeakingFace& one : owner->speakingFaces)  // a blinking face isn't listed, so the last one stays
            if (one.face == portrait->sprite) face = &one;
    // Shape 0 is closed, and shape 1 is mouths[0]. A face with a single mouth shows nothing for
    // shape 2.
    const bool isOpen = face && shape > 0 && shape <= int(face->mouths.size());
    mouth->setEnabled(isOpen);
    if (!isOpen) return;
    mouth->sprite = face->mouths[size_t(shape - 1)];
    mouth->flipX = portrait->flipX;
    mouth->colour = portrait->materialInUse() ? portrait->materialInUse()->tint : Colour();
}
