#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/ITranslatable.h"

namespace Vek {

/// Example of a component with a translated text. Tools find the text and its line ID through ITranslatable; the
/// component updates the translation when the language changes.
class CustomTranslatableExample : public Engine::Component, public ITranslatable {
public:
    COMPONENT(CustomTranslatableExample)

    FIELD(std::string, myCustomText);
    FIELD(int, myCustomLineID, -1);

    void onEnabled() override;

    std::string GetTranslatableString(int /*index*/) const override { return myCustomText; }
    int GetTranslationID(int /*index*/) const override { return myCustomLineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Custom; }

private:
    void OnChangeLanguage(int language);
};

}
