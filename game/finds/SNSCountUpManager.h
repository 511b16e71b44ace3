#pragma once
#include "game/finds/CountUp.h"

/// Counts on the screen of the network, whenever a find has been shown.
class SNSCountUpManager : public CountUp {
public:
    COMPONENT(SNSCountUpManager)
    int lastCount = 0;

    /// Whoever has shown a find tells the one in the scene, if there is one.
    static void Tell();
    Engine::Routine AfterUpdate();
    void onStart() override;

private:
    int Total() const;
    int Current() const;
};
