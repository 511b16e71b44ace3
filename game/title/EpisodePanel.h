#pragma once
#include "engine/frame/Stream.h"
#include "engine/ui/CanvasGroup.h"
#include "game/title/CardStrip.h"

/// An episode's card.
class EpisodeElement : public Engine::Component {
public:
    COMPONENT(EpisodeElement)
    FIELD(Engine::Ref<Engine::Button>, _button);
    FIELD(Engine::Ref<Engine::Image>, _pictureImage);
    FIELD(Engine::Ref<Engine::Image>, _frameImage);
    FIELD(Engine::Ref<Engine::Image>, _coverImage);   // darkens it
    FIELD(Engine::Ref<Engine::CanvasGroup>, _flash);  // drawn over it
    FIELD(Engine::Ref<Engine::RectTransform>, _pictureRect);

    void SelectElement();
    void DeSelectElement();
    Engine::Stream<> Observable() { return _subject; }  // raised when it is chosen

    void onStart() override;

private:
    void Submit();
    void Shade(Engine::Colour picture, float cover);
    Engine::Event<> _subject;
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
    void Light(int card, bool isLit) override;
    Engine::Button* button(int card) const override;

private:
    Engine::Event<int> _epSubject;
    bool isStarted = false;
};
