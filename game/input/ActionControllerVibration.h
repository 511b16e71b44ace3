#pragma once
#include "vekworks/actionlist/Action.h"

namespace Vek {

class ActionControllerVibration final : public Action {
public:
    ACTION(ActionControllerVibration, Custom, "Control Vibration",
           "Asks for a vibration of the pad, after the delay. So far no device vibrates.")
    INNER_ENUMERATION(VibrationPreset, Light, Medium, Heavy, Custom)
    FIELD(VibrationPreset, preset, VibrationPreset::Custom);  // unused
    FIELD(int, motorIndex);
    FIELD(float, motorLevel);  // from 0 to 1
    FIELD(float, duration);    // seconds, like the next one
    FIELD(float, delay);

    float Run() override;
};

}
