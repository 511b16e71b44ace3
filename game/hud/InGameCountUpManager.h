#pragma once
#include "engine/motion/Ease.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"

/// Shows how many finds of the present quest there are, and how many of them the player has. It counts whenever it is
/// switched on, and flashes if there is one more.
class InGameCountUpManager : public Engine::Component {
public:
    COMPONENT(InGameCountUpManager)
    FIELD(Engine::Ref<Engine::Label>, totalCountText);    // else the first one below it named "total_count",
    FIELD(Engine::Ref<Engine::Label>, currentCountText);  // and "current_count"
    FIELD(int, objectiveIDProperty, 2);                   // of items: their quest,
    FIELD(int, enabledProperty, 11);                      // and whether they count towards it
    FIELD(Engine::Ref<Engine::Image>, backgroundImage);
    FIELD(float, duration);
    FIELD(Engine::Ease, ease, Engine::Ease::Linear);  // of the colour
    FIELD(Engine::Ease, textEase, Engine::Ease::Linear);
    FIELD(Engine::Colour, targetColor);
    FIELD(Engine::Colour, originalColor);
    FIELD(float, targetSize);
    FIELD(float, originalSize);
    FIELD(float, delay, 0.2f);
    // Variables with what was shown last. Only lists set them.
    FIELD(std::string, lastQuestCountLabel, "LastQuestCount");
    FIELD(std::string, lastQuestIDLabel, "LastQuestID");

    void onEnabled() override { startRoutine(count()); }

private:
    struct Count {
        int total = 0, current = 0;
    };
    Engine::Routine count();
    Count CalculateCount() const;
    void findTexts();
    void write(Count count) const;
    Engine::Routine PlayCountUpEffect();

    int currentObjectiveID = -1;
};
