/*
 * Declares the action that lists use to free memory and pause; CreateNew() makes one in code with
 * the pause already set.
 */
#pragma once
#include "vekworks/actionlist/Action.h"

namespace Vek {

class ActionUnloadUnusedAssets final : public Action {
public:
    ACTION(ActionUnloadUnusedAssets, Engine, "UnloadUnusedAssets",
           "Frees memory that isn't used any more, and then waits for `timeToPause` seconds.")
    INPUT(float, timeToPause, parameterID, 1.5f);  // below 0: one frame

    static std::shared_ptr<ActionUnloadUnusedAssets> CreateNew(float waitTime);

    float Run() override;
};

}
