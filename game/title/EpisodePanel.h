#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/title/CardStrip.h"

/// An episode's card.
class EpisodeElement : public Card {
public:
    COMPONENT(EpisodeElement)
    FIELD(Engine::Ref<Engine::Image>, _pictureImage);
    FIELD(Engine::Ref<Engine::Image>, _frameImage);
    FIELD(Engine::Ref<Engine::Image>, _coverImage);   // darkens it
    FIELD(Engine::Ref<Engine::CanvasGroup>, _flash);  // drawn over it
    FIELD(Engine::Ref<Engine::RectTransform>, _pictureRect);

    Engine::Stream<> Observable() const { return Engine::Stream(_button->onClick).throttle(1); }
    void onStart() override;

protected:
    void Shade(bool isLit) override;

private:
    void Submit();
};

/// The episodes, side by side, as arranged in the scene.
class EpisodePanel : public CardStrip {
public:
    COMPONENT(EpisodePanel)
    FIELD(std::vector<Engine::Ref<EpisodeElement>>, _episodeElements);

    Engine::Stream<int> EpObservable() { return _epSubject; }  // counted from 1

    void onEnabled() override;
    void onStart() override;

protected:
    int count() const override { return int(_episodeElements.size()); }
    Card* card(int index) const override { return _episodeElements[size_t(index)]; }

private:
    Engine::Event<int> _epSubject;
    bool isStarted = false;
};
