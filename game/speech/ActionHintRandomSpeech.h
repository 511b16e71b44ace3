#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/core/ITranslatable.h"

namespace Vek {

class ActionHintRandomSpeech final : public Action, public ITranslatable {
public:
    ACTION(ActionHintRandomSpeech, Dialogue, "Hint Random Speech", "Puts a random line of a text into a variable.")
    FIELD(std::string, line_buffer);  // the text, in the language of the case
    FIELD(int, var_number);           // a global String variable
    FIELD(int, lineID_1, -1);

    float Run() override;

    std::string GetTranslatableString(int /*index*/) const override { return line_buffer; }
    int GetTranslationID(int /*index*/) const override { return lineID_1; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Speech; }
};

}
