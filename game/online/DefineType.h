#pragma once
#include "engine/core/Field.h"

namespace Qarn {

/// The builds that the game's code knows.
ENUMERATION(DefineType, None, ANDROID_BUILD, IOS_BUILD, APPLEARCADE_BUILD)

struct DefineTypeHelper {
    /// Whether this build is one.
    static constexpr bool isDefined(DefineType self) { return self == DefineType::ANDROID_BUILD; }
};

}
