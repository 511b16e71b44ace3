#pragma once
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

/// A component that the state handler knows for as long as it is active: `class Highlight : public
/// Registered<Highlight>`.
template <class Kind>
class Registered : public Engine::Component {
public:
    void onEnabled() override {
        if (StateHandler* stateHandler = KickStarter::stateHandler())
            stateHandler->Register(static_cast<Kind*>(this));
    }
    void onDisabled() override {
        if (StateHandler* stateHandler = KickStarter::stateHandler())
            stateHandler->Unregister(static_cast<Kind*>(this));
    }
};

}
