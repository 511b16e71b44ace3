#pragma once
#include "engine/motion/Ease.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

/// Shows how many finds the player has made, and how many the quest has. It flashes when the first number grows, and
/// isn't seen while the quest has nothing to find.
class CountUp : public Engine::Component {
public:
    COMPONENT(CountUp)
    FIELD(Engine::Ref<Engine::Label>, totalCountText);
    FIELD(Engine::Ref<Engine::Label>, currentCountText);
    FIELD(int, objectiveIDProperty, 2);  // the item property with the quest,
    FIELD(int, enabledProperty, 11);     // and the one that tells whether the item counts
    FIELD(Engine::Ref<Engine::Image>, backgroundImage);
    FIELD(float, duration);
    FIELD(Engine::Ease, ease, Engine::Ease::Linear);  // of the colour change
    FIELD(Engine::Ease, textEase, Engine::Ease::Linear);
    // The flash begins with the target colour and size, and ends with the original ones.
    FIELD(Engine::Colour, targetColor);
    FIELD(Engine::Colour, originalColor);
    FIELD(float, targetSize);
    FIELD(float, originalSize);

    bool CountsAnything() const;  // the last time

protected:
    void Write(int current, int total) const;
    Engine::Routine PlayCountUpEffect(bool isInRealTime);

    int currentObjectiveID = -1;
};
