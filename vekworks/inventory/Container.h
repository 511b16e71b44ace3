#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// A thing in a scene that holds items.
class Container : public Registered<Container> {
public:
    COMPONENT(Container)
};

}
