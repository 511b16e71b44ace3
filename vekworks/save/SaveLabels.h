#pragma once
#include "engine/picture/Texture.h"
#include "vekworks/core/ITranslatable.h"

namespace Vek {

/// The default labels of new saves.
class SaveLabels : public ITranslatable {
public:
    enum Index { Normal, Import, Autosave };

    FIELD(std::string, defaultSaveLabel, "Save");
    FIELD(int, saveLabelID, -1);
    FIELD(std::string, defaultImportLabel, "Import");
    FIELD(int, importLabelID, -1);
    FIELD(std::string, defaultAutosaveLabel, "Autosave");
    FIELD(int, autosaveLabelID, -1);

    std::string GetTranslatableString(int index) const override {
        if (index == Import) return defaultImportLabel;
        return index == Autosave ? defaultAutosaveLabel : defaultSaveLabel;
    }
    int GetTranslationID(int index) const override {
        if (index == Import) return importLabelID;
        return index == Autosave ? autosaveLabelID : saveLabelID;
    }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::MenuElement; }
};

/// Shown with the saves of a place, or with those whose own label begins with the same text.
struct SavePicture {
    FIELD(std::string, label);  // may be a token, like the name
    FIELD(int, saveID, -1);     // a slot whose saves all have this label and this name, wherever they were made
    FIELD(std::string, name);
    FIELD(Engine::Ref<Engine::Sprite>, picture);
};

}
