#pragma once
#include "game/finds/CountUp.h"

/// Counts the items of the current quest each time it is switched on. By default it uses the first texts below it
/// named "total_count" and "current_count".
class InGameCountUpManager : public CountUp {
public:
    COMPONENT(InGameCountUpManager)
    FIELD(float, delay, 0.2f);
    // Variables with the values that were shown last. Only lists set them.
    FIELD(std::string, lastQuestCountLabel, "LastQuestCount");
    FIELD(std::string, lastQuestIDLabel, "LastQuestID");

    void onEnabled() override { startRoutine(Recount()); }

private:
    struct Count {
        int total = 0, current = 0;
    };
    Engine::Routine Recount();
    Count CalculateCount() const;
    void FindTexts();
};
