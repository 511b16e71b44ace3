#pragma once
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

/// A component that the state handler knows for as long as it is active: `class Highlight : public
/// Registered<Highlight>`. One that is something else as well names that: `Registered<Vek_Trigger, ActionList>`.
template <class Kind, class Base = Engine::Component>
class Registered : public Base {
public:
    void onEnabled() override {
        Base::onEnabled();
        KickStarter::stateHandler().Register(static_cast<Kind*>(this));
    }
    void onDisabled() override {
        KickStarter::stateHandler().Unregister(static_cast<Kind*>(this));
        Base::onDisabled();
    }
};

}
