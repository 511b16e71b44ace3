#pragma once
#include "game/title/ChapterPanel.h"
#include "game/title/EpisodePanel.h"

// The two pages of the chapter select, and the second page's caption.

/// A row of cards between two arrows. Its own event tells which one has been chosen, once that has been shown. An arrow with
/// a CanvasGroup is seen only if there is a card on its side.
/// Who stands there doesn't come and go with the page, but fades.
class CardPage : public Engine::Component, public Engine::ScrollTarget {
public:
    COMPONENT(CardPage)
    FIELD(Engine::Ref<Engine::Button>, _leftButton);
    FIELD(Engine::Ref<Engine::Button>, _rightButton);
    FIELD(std::vector<Engine::Ref<Engine::CanvasGroup>>, standing);

    void EnableButton() { SetOn(true); }  // highlights its card, too
    void DisableButton() { SetOn(false); }
    bool OnInput() const { return isOn && !arrows.isAlive(); }  // whether it accepts any
    void onScroll(Engine::PointerEvent& event) override;        // one notch of the wheel, one card

    void onCreated() override;
    void onFrame() override;
    void onAfterFrame() override;

protected:
    virtual void SetOn(bool isAccepting);
    void Connect(CardStrip& strip);
    bool isOn = true;

private:
    void MoveArrows();
    Engine::Ref<CardStrip> cards;
    std::vector<float> ground;  // where they stand
    Engine::Tween arrows;       // their movement
    float scrolled = 0;         // in notches; touchpads send parts of them
};

class BodyChapter : public CardPage {
public:
    COMPONENT(BodyChapter)
    FIELD(Engine::Ref<::ChapterPanel>, _chapterPanel);
    FIELD(Engine::Ref<Engine::Button>, _backButton);
    FIELD(Engine::Ref<Engine::RectTransform>, _upFrame);
    FIELD(Engine::Ref<Engine::RectTransform>, _downFrame);

    void CreateChapter(int episode);  // the page has to be on
    /// The next time, it opens at that card, counted from 1, and not at the one of the chapter that the player is in.
    void StartAt(int chapter) { start = chapter; }
    Engine::Stream<> BackObservable() { return _backSubject; }
    Engine::Stream<int> CpObservable() { return _cpSubject; }  // raised with the item of the chosen chapter
    ::ChapterPanel* ChapterPanel() const { return _chapterPanel; }

    void onStart() override;
    void onDisabled() override { start = 0; }  // somebody may have chosen a card while the page was still leaving

protected:
    void SetOn(bool isAccepting) override;

private:
    void ChapterSubmit(int itemId);
    Engine::Event<> _backSubject;
    Engine::Event<int> _cpSubject;
    int start = 0;  // see StartAt
};

class BodyEpisode : public CardPage {
public:
    COMPONENT(BodyEpisode)
    FIELD(Engine::Ref<EpisodePanel>, _episodePanel);

    Engine::Stream<int> EpObservable() { return _epSubject; }  // counted from 1

    void onStart() override;

private:
    Engine::Event<int> _epSubject;
};

struct ChapterTitle {
    FIELD(int, _index);  // the episode, counted from 1
    FIELD(std::string, _title);
    FIELD(int, _speechId, -1);  // the line with its translations
};

/// Shows which episode the chapters belong to.
class TitleChapterMode : public Engine::Component {
public:
    COMPONENT(TitleChapterMode)
    FIELD(Engine::Ref<Engine::Label>, _titleText);
    FIELD(Engine::Ref<Engine::Label>, _titleTextAR);
    FIELD(std::vector<ChapterTitle>, _chapterTitles);

    void UpdateTitle(int episode);
};
