#pragma once
#include "engine/scene/Component.h"

/// Fades its canvas group out while the game is paused or another screen is in front, as it would shine through that.
class AwayInPause : public Engine::Component {
public:
    COMPONENT(AwayInPause)

    void onEnabled() override;
    void onFrame() override;

private:
    bool IsCovered() const;

    bool isAway = false;
};
