#pragma once
#include "game/finds/CountUp.h"

/// Counts the finds of the present quest whenever it is switched on. Texts that it isn't given are the first ones
/// below it named "total_count" and "current_count".
class InGameCountUpManager : public CountUp {
public:
    COMPONENT(InGameCountUpManager)
    FIELD(float, delay, 0.2f);
    // Variables with what was shown last. Only lists set them.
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
