#pragma once
#include "game/finds/CountUp.h"

/// Counts on the social network screen, after each found item has been shown.
class SNSCountUpManager : public CountUp {
public:
    COMPONENT(SNSCountUpManager)
    int lastCount = 0;  // as last shown by AfterUpdate

    /// Call this when a found item has been shown. It tells the scene's counter, if there is one.
    static void Tell();
    /// Shows the new count with an effect, if it has changed since the last call. The first call compares it with 0.
    Engine::Routine AfterUpdate();
    void onStart() override;

private:
    int Total() const;
    int Current() const;
};
