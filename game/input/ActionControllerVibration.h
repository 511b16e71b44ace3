#pragma once
#include "vekworks/actionlist/Action.h"

namespace Vek {

class ActionControllerVibration final : public Action {
public:
    ACTION(ActionControllerVibration, Custom, "Control Vibration",
           "Makes the pad vibrate, if the player's options allow it.")
    INNER_ENUMERATION(VibrationPreset, Light, Medium, Heavy, Custom)
    FIELD(VibrationPreset, preset, VibrationPreset::Custom);
    FIELD(int, motorIndex);
    FIELD(float, motorLevel);
    FIELD(float, duration);  // seconds, like the next one
    FIELD(float, delay);

    float Run() override;
};

}
