#pragma once
#include "vekworks/actionlist/Action.h"

namespace Vek {

class ActionControllerVibration final : public Action {
public:
    ACTION(ActionControllerVibration, Custom, "Control Vibration",
           "Lets the pad vibrate, as far as the player wants that.")
    INNER_ENUMERATION(VibrationPreset, Light, Medium, Heavy, Custom)
    FIELD(VibrationPreset, preset, VibrationPreset::Custom);
    FIELD(int, motorIndex);
    FIELD(float, motorLevel);
    FIELD(float, duration);  // seconds, like the next one
    FIELD(float, delay);

    float Run() override;
};

}
