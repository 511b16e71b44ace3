/*
 * Saves the ID of the object's material as a list with one entry, and on loading finds that
 * material and sets it again.
 */
#include "vekworks/save/remember/RememberMaterial.h"

#include "engine/core/ClassOf.h"
#include "engine/picture/Material.h"
#include "vekworks/save/remember/FindAsset.h"

namespace Vek {

void RememberMaterial::Save(MaterialData& data) {
    const auto* shown = get<Engine::UsesMaterial>();
    if (!shown) return;
    data._materialIDs = ConstantID::ArrayToString(
        std::vector<std::string>{shown->material ? AssetLoader::GetAssetInstanceID(shown->material) : ""});
}

void RememberMaterial::Load(const MaterialData& data) {
    const auto names = ConstantID::StringToStringArray(data._materialIDs);
    if (!names) return;
    findAsset<Engine::Material>(*this, names->front(), [this](Engine::Material* material) {
        auto* shown = get<Engine::UsesMaterial>();
        // If the material isn't found, or the component is gone by then, nothing changes.
        if (material && shown) shown->material = material;
    });
}

}
