#pragma once
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class TransformData;

ENUMERATION(GlobalLocal, Global, Local)

/// Saves its object's transform and, optionally, its parent and whether it exists. This also works while the object
/// is inactive.
class RememberTransform : public ConstantID {
public:
    COMPONENT(RememberTransform)

    FIELD(bool, saveParent);
    FIELD(bool, saveScenePresence);  // restores removal from the scene, and recreates added objects from a template
    FIELD(int, linkedPrefabID);      // constant ID of the template, if there can be several copies
    FIELD(std::string, assetAddress);  // address of that template
    FIELD(GlobalLocal, transformSpace, GlobalLocal::Global);
    FIELD(bool, savePrevented);

    TransformData SaveTransformData() const;
    void LoadTransformData(const TransformData& data);
    /// Call it for a newly created copy. With a linkedPrefabID, it gets its own constant ID.
    void OnSpawn();

private:
    bool LeavesParent() const;
    bool SaveHand(TransformData& data) const;
    void LoadParent(const TransformData& data);
};

}
