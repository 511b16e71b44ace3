#pragma once
#include "engine/frame/Stream.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"

/// A card that can be highlighted and chosen.
class Card : public Engine::Component {
public:
    NEEDED_FIELD(Engine::Ref<Engine::Button>, _button);

    void SelectElement();  // highlights it
    void DeSelectElement() { Shade(false); }

protected:
    virtual void Shade(bool isLit) = 0;
};

/// A row of cards, one of which is highlighted. It scrolls by one card at a time, to keep that one in the middle.
class CardStrip : public Engine::Component {
public:
    COMPONENT(CardStrip)
    FIELD(Engine::Ref<Engine::RectTransform>, _rectTransform);  // the part that scrolls
    FIELD(float, _interval);                                    // the distance between cards
    // What stands beside the first and the last card, and scrolls with them
    FIELD(Engine::Ref<Engine::RectTransform>, before);
    FIELD(Engine::Ref<Engine::RectTransform>, after);
    FIELD(std::vector<Engine::Ref<Engine::RectTransform>>, aroundLit);  // goes with the highlighted card

    int currentIndex = 0;

    void PushLeft() { Slide(-1); }
    void PushRight() { Slide(1); }
    void SlideTo(int card) { Slide(card - currentIndex); }
    void PutAt(int card);  // at once, without highlighting it
    void ElementSelect();  // highlights the card in the middle
    bool CanSlide(int cards) const { return currentIndex + cards >= 0 && currentIndex + cards < count(); }
    bool IsHeld() const;  // away from the middle, and not on its way there
    bool IsSlideTweenerActive() const { return _slideTweener.isPlaying(); }

    void onCreated() override;
    void onFrame() override;
    void onAfterFrame() override;
    void onDestroyed() override { _slideTweener.kill(); }

protected:
    virtual int count() const { return 0; }
    virtual Card* card(int /*index*/) const { return nullptr; }

    Engine::Tween _slideTweener;
    float home = 0;  // where it rests with the first card in the middle

private:
    void Slide(int cards);
    bool HasFocus(int index) const;
};
