#pragma once
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

ENUMERATION(GlobalLocal, Global, Local)

/// Lets an object be found again where it was, and if wanted also that it was there at all.
class RememberTransform : public ConstantID {
public:
    COMPONENT(RememberTransform)

    FIELD(bool, saveParent);
    FIELD(bool, saveScenePresence);
    FIELD(int, linkedPrefabID);  // of the template that it is a copy of, if there can be several
    FIELD(GlobalLocal, transformSpace, GlobalLocal::Global);
    FIELD(std::string, assetAddress);
    FIELD(bool, savePrevented);

    /// Gives a copy of a template numbers of its own.
    void OnSpawn();
};

}
