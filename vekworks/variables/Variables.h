/*
 * Holds an object's variables and offers their texts for translation, one per variable. Lookups
 * return pointers into the vector itself, so adding or removing variables can leave earlier
 * results dangling.
 */
#pragma once
#include "engine/scene/Component.h"
#include "vekworks/variables/VariableIndex.h"

namespace Vek {

/// The variables of an object.
class Variables : public Engine::Component, public ITranslatable {
public:
    COMPONENT(Variables)

    FIELD(std::vector<GVar>, vars);

    // Linked variables are updated from their source first.
    GVar* GetVariable(int id);
    GVar* GetVariable(int id, VariableType type);
    GVar* GetVariable(const std::string& name);
    GVar* GetVariable(const std::string& name, VariableType type);

    void onStart() override;

    // The index is a position in vars, not an id; at() throws if it is out of range.
    std::string GetTranslatableString(int index) const override { return vars.at(index).GetTranslatableString(0); }
    int GetTranslationID(int index) const override { return vars.at(index).GetTranslationID(0); }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Variable; }

private:
    // Passes null through, so lookups needn't check first.
    GVar* Downloaded(GVar* variable);
    VariableIndex index;
};

}
