#include "game/title/ChapterPages.h"

#include "engine/frame/Time.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"
#include "game/title/ChapterList.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Engine;

// ---- Shared by both pages

void CardPage::onCreated() {
    for (const CanvasGroup* one : standing) ground.push_back(one ? rectOf(*one).anchoredPosition().y : 0);
}

void CardPage::onAfterFrame() {
    const float way = rectOf(*this).anchoredPosition().y;
    for (size_t i = 0; i < standing.size(); ++i) {
        CanvasGroup* one = standing[i];
        if (!one) continue;
        rectOf(*one).setAnchoredPosition({rectOf(*one).anchoredPosition().x, ground[i] - way});
        one->alpha = clamp01(1 - std::abs(way) / 250);
    }
}

void CardPage::SetOn(bool isAccepting) {
    isOn = isAccepting;
    for (Button* button : {_leftButton.get(), _rightButton.get()})
        if (button) button->setEnabled(isOn);
    if (isOn && cards) cards->ElementSelect();
}

/// A click during a slide does nothing, but it starts the 0.3 seconds too.
void CardPage::Connect(CardStrip& strip) {
    cards = &strip;
    const auto on = [&](Button* button, void (CardStrip::*push)()) {
        if (!button) return;
        Stream(button->onClick)
            .throttle(0.3)
            .filter([&strip] { return !strip.IsSlideTweenerActive(); })
            .listen(&strip, [this, &strip, push] {
                VekSoundSupporter::PlayCue("ConversationArrowOnClick");
                MoveArrows();
                (strip.*push)();
            });
    };
    on(_leftButton, &CardStrip::PushLeft);
    on(_rightButton, &CardStrip::PushRight);
}

void CardPage::onFrame() {
    const auto show = [this](const Button* arrow, int side) {
        auto* group = arrow ? arrow->get<CanvasGroup>() : nullptr;
        if (!group) return;
        group->interactable = group->blocksPointer = cards && cards->CanSlide(side);
        const float aim = group->interactable && !cards->IsHeld() ? 1 : 0;
        group->alpha = group->interactable ? lerp(group->alpha, aim, nearing(20, Time::delta())) : 0;
    };
    show(_leftButton, -1);
    show(_rightButton, 1);
}

void CardPage::onScroll(PointerEvent& event) {
    const float toLeft = IsReadFromRight() ? event.scroll.x : -event.scroll.x;
    scrolled += event.scroll.y != 0 ? event.scroll.y : toLeft;
    if (std::abs(scrolled) < 1) return;
    Button* arrow = scrolled > 0 ? _leftButton : _rightButton;
    scrolled = 0;
    if (arrow && OnInput()) arrow->click();
}

void CardPage::MoveArrows() {
    constexpr float distance = 20, time = 0.15f;
    if (!_leftButton || !_rightButton) return;
    arrows.complete();  // start from their normal position
    const auto by = [](const Button& arrow, float way) {
        return anchorTo<0>(rectOf(arrow), way, time).relative().ease(Ease::OutBack);
    };
    const Sequence both;
    both.append(by(*_leftButton, -distance))
        .join(by(*_rightButton, distance))
        .append(by(*_leftButton, distance))
        .join(by(*_rightButton, -distance));
    arrows = both.boundTo(this);
}

// ---- Chapters

void BodyChapter::onStart() {
    if (!_chapterPanel) return;
    const auto isStill = [this] { return !_chapterPanel->IsSlideTweenerActive(); };
    Connect(*_chapterPanel);
    _chapterPanel->CpObservable().filter(isStill).listen(this, [this](int itemId) { ChapterSubmit(itemId); });
    if (_backButton)
        Stream(_backButton->onClick).throttle(0.4).filter(isStill).listen(this, [this] {
            _backSubject.raise();
            DisableButton();
        });
}

void BodyChapter::CreateChapter(int episode) {
    if (!_chapterPanel) return;
    _chapterPanel->CreateElements(ChapterSelectData(episode));
    _chapterPanel->PutAt(start > 0 ? start - 1 : _chapterPanel->Present());
}

void BodyChapter::SetOn(bool isAccepting) {
    if (_backButton) _backButton->setEnabled(isAccepting);
    CardPage::SetOn(isAccepting);
}

/// A card at the side comes to the middle, or what is asked then would seem to be about another chapter.
void BodyChapter::ChapterSubmit(int itemId) {
    if (!isOn) return;  // one has been chosen already
    DisableButton();
    VekSoundSupporter::PlayCue("ConversationItemSelect");
    _chapterPanel->SlideTo(_chapterPanel->CardOf(itemId));
    const Sequence frames;
    for (const auto& [scale, time] : {std::pair(1.2f, 0.15f), std::pair(1.0f, 0.1f)}) {
        if (_upFrame) frames.append(scaleTo(*_upFrame, scale, time).ease(Ease::InBounce));
        if (_upFrame && _downFrame) frames.join(scaleTo(*_downFrame, scale, time).ease(Ease::InBounce));
    }
    frames.boundTo(this).onEnd([this, itemId] { _cpSubject.raise(itemId); });
}

// ---- Episodes

void BodyEpisode::onStart() {
    if (!_episodePanel) return;
    Connect(*_episodePanel);
    _episodePanel->EpObservable()
        .filter([this] { return !_episodePanel->IsSlideTweenerActive(); })
        .listen(this, [this](int episode) {
            DisableButton();
            _epSubject.raise(episode);
        });
}

// ---- The caption

void TitleChapterMode::UpdateTitle(int episode) {
    const auto title = std::ranges::find(_chapterTitles, episode, &ChapterTitle::_index);
    Label* label = OfLanguage(_titleText, _titleTextAR);
    if (title == _chapterTitles.end() || !label) return;
    label->text = Vek::RuntimeLanguages::Translated(title->_title, title->_speechId, Vek::Options::GetLanguage(),
                                                    Vek::Vek_TextType::Custom);
}
