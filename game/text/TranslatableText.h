#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/ITranslatable.h"

namespace Vek {
class GVar;
}

namespace Translations {

/// Keeps the label on its object in the player's language. If an object has separate labels for left-to-right and
/// right-to-left languages, each changes only while its own direction is in use.
class TranslatableText : public Engine::Component, public Vek::ITranslatable {
public:
    COMPONENT(TranslatableText)

    static constexpr const char* sample = "Sample text";
    FIELD(std::string, targetText, sample);  // the original; a label for other languages may only name its line
    FIELD(int, speechManagerID, -1);         // that line, with the translations; without it, the text never changes
    FIELD(bool, isForceTrans);               // changes in any direction

    const std::string& TargetText() const { return targetText; }
    void setTargetText(const std::string& value) { targetText = value; }
    void InjectText();

    void onCreated() override { InjectText(); }
    void onEnabled() override;

    std::string GetTranslatableString(int /*index*/) const override { return targetText; }
    int GetTranslationID(int /*index*/) const override { return speechManagerID; }
    Vek::Vek_TextType GetTranslationType(int /*index*/) const override { return Vek::Vek_TextType::Custom; }

private:
    std::string Translated() const;
    void OnChangeLanguage(int /*language*/) { InjectText(); }
    void OnVariableChange(Vek::GVar* /*variable*/);
};

}
