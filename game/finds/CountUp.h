#pragma once
#include "engine/motion/Ease.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"

/// Shows how many finds of a quest there are, and how many of them the player has. It flashes when there is one
/// more.
class CountUp : public Engine::Component {
public:
    COMPONENT(CountUp)
    FIELD(Engine::Ref<Engine::Label>, totalCountText);
    FIELD(Engine::Ref<Engine::Label>, currentCountText);
    FIELD(int, objectiveIDProperty, 2);  // of items: their quest,
    FIELD(int, enabledProperty, 11);     // and whether they count towards it
    FIELD(Engine::Ref<Engine::Image>, backgroundImage);
    FIELD(float, duration);
    FIELD(Engine::Ease, ease, Engine::Ease::Linear);  // of the colour
    FIELD(Engine::Ease, textEase, Engine::Ease::Linear);
    FIELD(Engine::Colour, targetColor);
    FIELD(Engine::Colour, originalColor);
    FIELD(float, targetSize);
    FIELD(float, originalSize);

protected:
    void Write(int current, int total) const;
    Engine::Routine PlayCountUpEffect(bool isInRealTime);

    int currentObjectiveID = -1;
};
