#pragma once
#include <string>

#include "vekworks/core/Registered.h"

namespace Vek {

/// A figure that walks, turns and talks.
class Char : public Registered<Char> {
public:
    COMPONENT(Char)

    virtual bool IsPlayer() const { return false; }
    virtual std::string GetName(int /*languageNumber*/ = 0) const;
    virtual void EndPath() {}
    virtual void Halt(bool /*haltTurning*/ = true) {}

    virtual void _Update() {}
    virtual void _LateUpdate() {}
    virtual void _FixedUpdate() {}
};

}
