#pragma once
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class TransformData;

ENUMERATION(GlobalLocal, Global, Local)

/// Keeps where its object is, and if asked to, who holds it and whether it is there at all. It counts while its
/// object is switched off, too.
class RememberTransform : public ConstantID {
public:
    COMPONENT(RememberTransform)

    FIELD(bool, saveParent);
    FIELD(bool, saveScenePresence);    // removed, it stays away; put there later, it comes back, from a template
    FIELD(int, linkedPrefabID);        // of a template that several copies are made from: its constant id
    FIELD(std::string, assetAddress);  // of that template
    FIELD(GlobalLocal, transformSpace, GlobalLocal::Global);
    FIELD(bool, savePrevented);

    TransformData SaveTransformData() const;
    void LoadTransformData(const TransformData& data);
    /// For a copy that was just made: it gets a number of its own.
    void OnSpawn();

private:
    bool SaveHand(TransformData& data) const;
    void LoadParent(const TransformData& data);
};

}
