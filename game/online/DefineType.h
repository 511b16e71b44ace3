#pragma once
#include "engine/core/Field.h"

namespace Qarn {

/// The platforms that the game's code can check for.
ENUMERATION(DefineType, None, ANDROID_BUILD, IOS_BUILD, APPLEARCADE_BUILD)

struct DefineTypeHelper {
    /// Whether the game was built for this platform. Its touch-screen version counts as the Android build everywhere.
    static constexpr bool isDefined(DefineType self) { return self == DefineType::ANDROID_BUILD; }
};

}
