#pragma once
#include "engine/core/Field.h"
#include "vekworks/speech/ITranslatable.h"

namespace Vek {

/// The default labels of new saves. Text 1 is for imported saves, 2 for the autosave, any other for normal saves.
class SaveLabels : public ITranslatable {
public:
    FIELD(std::string, defaultSaveLabel, "Save");
    FIELD(int, saveLabelID, -1);
    FIELD(std::string, defaultImportLabel, "Import");
    FIELD(int, importLabelID, -1);
    FIELD(std::string, defaultAutosaveLabel, "Autosave");
    FIELD(int, autosaveLabelID, -1);

    std::string GetTranslatableString(int index) const override {
        if (index == 1) return defaultImportLabel;
        return index == 2 ? defaultAutosaveLabel : defaultSaveLabel;
    }
    int GetTranslationID(int index) const override {
        if (index == 1) return importLabelID;
        return index == 2 ? autosaveLabelID : saveLabelID;
    }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::MenuElement; }
};

}
