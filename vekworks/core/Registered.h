#pragma once
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

/// A component that the state handler keeps track of while it is active: `class Highlight : public
/// Registered<Highlight>`. If it has another base class, name that too: `Registered<Vek_Trigger, ActionList>`.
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
