#pragma once
#include "vekworks/save/remember/RememberRecord.h"

namespace Vek {

class MaterialData : public RememberData {
public:
    FIELD(SavedText, _materialIDs);
};

/// The material that the object is drawn with.
class RememberMaterial : public RememberRecord<MaterialData> {
public:
    COMPONENT(RememberMaterial)

private:
    void Save(MaterialData& data) override;
    void Load(const MaterialData& data) override;
};

}
