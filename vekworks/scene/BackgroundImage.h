#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// A picture that a background camera shows.
class BackgroundImage : public Registered<BackgroundImage> {
public:
    COMPONENT(BackgroundImage)
};

}
