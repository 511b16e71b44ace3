/*
 * Declares a component that hides renderers, and how far below its object it reaches.
 */
#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

ENUMERATION(ChildrenToAffect, None, OnlyActive, All)

/// Hides objects that only authors should see.
class Invisible : public Engine::Component {
public:
    COMPONENT(Invisible)

    FIELD(bool, affectOwnObject, true);
    // With None and affectOwnObject false, nothing is hidden.
    FIELD(ChildrenToAffect, childrenToAffect, ChildrenToAffect::None);

    void onCreated() override;
};

}
