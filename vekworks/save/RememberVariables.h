/*
 * Pairs a record that holds all variables of an object as one text with the component that writes
 * and reads it.
 */
#pragma once
#include "vekworks/save/Remember.h"
#include "vekworks/save/RememberData.h"

namespace Vek {

class VariablesData : public RememberData {
public:
    FIELD(SavedText, variablesData, "");
};

/// Keeps the variables of its object.
class RememberVariables : public Remember {
public:
    COMPONENT(RememberVariables)

    bool LoadedData() const { return loadedData; }
    std::string SaveData() override;
    void LoadData(const std::string& stringData) override;

private:
    // Set anew by each LoadData call.
    bool loadedData = false;
};

}
