#include "game/title/EpisodePanel.h"

#include "engine/motion/Tweens.h"
#include "game/sound/VekSoundSupporter.h"

using namespace Engine;

// ---- A card

void EpisodeElement::onStart() {
    Observable().listen(this, [this] { Submit(); });
}

void EpisodeElement::Submit() {
    VekSoundSupporter::PlayCue("ConversationItemSelect");
    if (auto* card = dynamic_cast<RectTransform*>(&transform()))  // it takes a run-up before its page slides away
        anchorTo(*card, card->anchoredPosition(), 0.6f).jump(-36);
    if (!_flash || !_pictureRect) return;
    Sequence()
        .append(fadeTo(*_flash, 0.5f, 0.08f))
        .join(scaleTo(*_pictureRect, 0.95f, 0.1f).ease(Ease::OutBack))
        .append(fadeTo(*_flash, 0, 0.1f))
        .join(scaleTo(*_pictureRect, 1, 0.1f).ease(Ease::OutBack));
}

void EpisodeElement::Shade(bool isLit) {
    constexpr float time = 0.15f;
    for (Image* image : {_pictureImage.get(), _frameImage.get()})
        if (image) colourTo(*image, isLit ? Colour(1, 1, 1) : Colour(0.5f, 0.5f, 0.5f), time);
    if (_coverImage) fadeTo(*_coverImage, isLit ? 0 : 0.5f, time);
}

// ---- All cards

void EpisodePanel::onStart() {
    for (int card = 0; card < count(); ++card)
        if (EpisodeElement* element = _episodeElements[size_t(card)])
            element->Observable().listen(this, [this, card] { _epSubject.raise(card + 1); });
    isStarted = true;
    ElementSelect();
}

void EpisodePanel::onEnabled() {
    if (isStarted) ElementSelect();
}
