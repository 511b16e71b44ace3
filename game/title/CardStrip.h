#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"

/// A row of cards of which one is lit. It slides sideways, a card at a time, to have that one in the middle.
class CardStrip : public Engine::Component {
public:
    COMPONENT(CardStrip)
    FIELD(Engine::Ref<Engine::RectTransform>, _rectTransform);  // what slides
    FIELD(float, _interval);                                    // from one card to the next

    int currentIndex = 0;

    void PushLeft() { Slide(-1); }
    void PushRight() { Slide(1); }
    bool IsSlideTweenerActive() const { return _slideTweener.isPlaying(); }

    void onFrame() override;
    void onDestroyed() override { _slideTweener.kill(); }

protected:
    virtual int count() const { return 0; }
    virtual void Light(int /*card*/, bool /*isLit*/) {}
    virtual Engine::Button* button(int /*card*/) const { return nullptr; }
    void ElementSelect();

    Engine::Tween _slideTweener;

private:
    void Slide(int cards);
};
