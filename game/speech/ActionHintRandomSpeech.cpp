/*
 * Picks one line of a translated text at random and stores it in a global variable.
 */
#include "game/speech/ActionHintRandomSpeech.h"

#include "engine/core/Random.h"
#include "engine/core/Split.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

float ActionHintRandomSpeech::Run() {
    // The first run chooses and returns Again(). The run after it only ends the action, so the
    // line isn't chosen twice.
    if (isRunning) return Done();
    const std::string text =
        RuntimeLanguages::Translated(line_buffer, lineID_1, Options::GetLanguage(), Vek_TextType::Speech);
    const auto lines = Engine::split(text, '\n');
    const int chosen = Engine::Random::range(0, int(lines.size()));
    GlobalVariables::SetStringValue(var_number, std::string(lines[size_t(chosen)]), true);
    return Again();
}

}
