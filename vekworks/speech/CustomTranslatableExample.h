#pragma once
#include "engine/scene/Component.h"
#include "vekworks/speech/ITranslatable.h"

namespace Vek {

/// How a component of your own can have a text that is translated: the tools find the text and its line through
/// ITranslatable, and the component asks for the translation whenever the language changes.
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
