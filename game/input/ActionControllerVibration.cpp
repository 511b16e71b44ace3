#include "game/input/ActionControllerVibration.h"

#include "game/input/VekInputBridge.h"

namespace Vek {

float ActionControllerVibration::Run() {
    if (!isRunning && delay > 0) return Again(delay);
    VekInputBridge::VibrationIfNeeded(motorIndex, motorLevel, duration);
    return Done();
}

}
