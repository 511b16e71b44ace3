/*
 * Writes the translated text into the label when the component is created or enabled, when the
 * language changes, and when a variable changes that the text may contain. All these paths end in
 * InjectText, which decides whether this label is concerned.
 */
#include "game/text/TranslatableText.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/RichText.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/LineText.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/LogContext.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Vek;

namespace Translations {

void TranslatableText::onEnabled() {
    hear(EventManager::OnChangeLanguage, &TranslatableText::OnChangeLanguage);
    hear(EventManager::OnVariableChange, &TranslatableText::OnVariableChange);
    InjectText();
}

/// Others may have written into a text without variables.
void TranslatableText::OnVariableChange(GVar* /*variable*/) {
    const auto hasVariable = [](const std::string& text) { return text.find('[') != text.npos; };
    // The translation source is checked as well, because targetText may be only a placeholder
    // without a bracket.
    if (speechManagerID >= 0 && (hasVariable(targetText) || hasVariable(LineText::Of(speechManagerID))))
        InjectText();
}

void TranslatableText::InjectText() {
    auto* label = get<Engine::RichText>();
    // Of two labels for opposite directions, the one not in use keeps its text, unless
    // isForceTrans is set.
    if (!label || (!isForceTrans && label->rightToLeft != IsReadFromRight())) return;
    label->text = speechManagerID < 0 ? targetText : Translated();
}

std::string TranslatableText::Translated() const {
    const LogContext here(*this);
    // While targetText is still the sample, the original is taken from the speech line; if that is
    // missing too, the sample itself is passed on.
    const SpeechLine* line = targetText == sample ? KickStarter::speechManager().GetLine(speechManagerID) : nullptr;
    return AdvGame::ConvertTokens(KickStarter::runtimeLanguages().GetTranslation(
        line ? line->text : targetText, speechManagerID, Options::GetLanguage()));
}

}
