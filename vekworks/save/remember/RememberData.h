#pragma once
#include "vekworks/savetext/SavedText.h"

namespace Vek {

/// The first fields of all records written by Remember components.
class RememberData {
public:
    FIELD(int, objectID);
    FIELD(bool, savePrevented);
};

// Other records are beside their Remember component. These are also filled by the objects that they describe.

/// The transform of a movable object. If it is moving, this is its destination.
class MoveableData : public RememberData {
public:
    FIELD(bool, isOn);
    FIELD(int, trackID);
    FIELD(float, trackValue);
    FIELD(int, revolutions);
    FIELD(float, LocX);
    FIELD(float, LocY);
    FIELD(float, LocZ);
    FIELD(bool, doEulerRotation);  // otherwise a quaternion; inWorldSpace sets the space
    FIELD(float, RotW);
    FIELD(float, RotX);
    FIELD(float, RotY);
    FIELD(float, RotZ);
    FIELD(float, ScaleX);
    FIELD(float, ScaleY);
    FIELD(float, ScaleZ);
    FIELD(bool, inWorldSpace);
};

class VisibilityData : public RememberData {
public:
    FIELD(bool, isOn);
    FIELD(bool, isFading);
    FIELD(bool, isFadingIn);
    FIELD(float, fadeTime);
    FIELD(float, fadeStartTime);
    FIELD(float, fadeAlpha);
    FIELD(bool, useDefaultTintMap);
    FIELD(int, tintMapID);
    FIELD(float, tintIntensity);
    FIELD(float, colourR);
    FIELD(float, colourG);
    FIELD(float, colourB);
    FIELD(float, colourA);
};

}
