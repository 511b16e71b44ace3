#pragma once
#include "vekworks/save/remember/RememberRecord.h"

namespace Vek {

class AnimatorData : public RememberData {
public:
    FIELD(SavedText, controllerID);
    FIELD(SavedText, parameterData);    // "1|0.5|", in the controller's order
    FIELD(SavedText, layerWeightData);  // for all layers except the first
    FIELD(SavedText, stateData);        // "hash,time|" for each layer
};

struct DefaultAnimParameter {
    FIELD(int, intValue);  // 1 means true
    FIELD(float, floatValue);
};

/// The controller, parameters and states of the object's animator.
class RememberAnimator : public RememberRecord<AnimatorData> {
public:
    COMPONENT(RememberAnimator)
    FIELD(bool, saveController);
    FIELD(bool, setDefaultParameterValues);
    FIELD(std::vector<DefaultAnimParameter>, defaultAnimParameters);
    void onEnabled() override;

private:
    void Save(AnimatorData& data) override;
    void Load(const AnimatorData& data) override;
};

}
