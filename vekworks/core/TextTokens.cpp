#include <algorithm>
#include <optional>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

namespace {

// A replacement can contain its own token, so the number of passes is limited.
constexpr int mostPasses = 1000;
constexpr size_t longestText = 100'000;

struct Context {
    int language;
    LocalVariables* localVariables;
    std::vector<ActionParameter>* parameters;
};

using Replacement = std::optional<std::string>;

Replacement valueOf(GVar* variable, const Context& context) {
    if (!variable) return std::nullopt;
    const bool isOriginal = context.language == 0 && variable->type == VariableType::String;
    return isOriginal ? variable->OriginalText() : variable->GetValue(context.language);
}

Replacement lineText(int id, const Context&) {
    std::string text = KickStarter::runtimeLanguages().GetCurrentLanguageText(id);
    return text.empty() ? std::nullopt : Replacement(std::move(text));
}

Replacement globalVariable(int id, const Context& context) {
    return valueOf(GlobalVariables::GetVariable(id, true), context);
}

Replacement localVariable(int id, const Context& context) {
    return valueOf(LocalVariables::GetVariable(id, context.localVariables), context);
}

template <std::string (ActionParameter::*text)() const>
Replacement parameterText(int id, const Context& context) {
    const ActionParameter* parameter = Action::GetParameterWithID(context.parameters, id);
    return parameter ? Replacement((parameter->*text)()) : std::nullopt;
}

Replacement parameterValue(int id, const Context& context) {
    const ActionParameter* parameter = Action::GetParameterWithID(context.parameters, id);
    if (!parameter) return std::nullopt;
    GVar* variable = parameter->GetVariable();
    return variable ? valueOf(variable, context) : parameter->GetValueAsString();
}

struct Token {
    std::string_view prefix;
    Replacement (*find)(int id, const Context& context);
};
constexpr std::string_view componentVariablePrefix = "[compvar:";
constexpr Token tokens[] = {
    {"[line:", lineText},           {"[param:", parameterText<&ActionParameter::GetValueAsString>},
    {"[paramval:", parameterValue}, {"[paramlabel:", parameterText<&ActionParameter::GetLabel>},
    {"[var:", globalVariable},      {"[Var:", globalVariable},
    {"[localvar:", localVariable},  {componentVariablePrefix, nullptr}};  // takes two numbers

/// The text between the first occurrence of the prefix and the next bracket.
std::optional<std::string> firstValue(std::string_view text, std::string_view prefix) {
    const size_t start = text.find(prefix);
    if (start == text.npos) return std::nullopt;
    const size_t end = text.find(']', start + prefix.size());
    if (end == text.npos || end == start + prefix.size()) return std::nullopt;
    return std::string(text.substr(start + prefix.size(), end - start - prefix.size()));
}

/// Returns false and changes nothing if the text would become too long.
bool replaceAll(std::string& text, const std::string& from, const std::string& to) {
    size_t count = 0;
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += from.size()) ++count;
    if (text.size() + count * to.size() > longestText + count * from.size()) return false;
    Engine::replaceAll(text, from, to);
    return true;
}

Replacement replacementFor(const Token& token, const std::string& value, const Context& context) {
    if (token.find) {
        const auto id = Engine::numberOfText<int>(value);
        return id ? token.find(*id, context) : std::nullopt;
    }
    const size_t colon = value.find(':');
    if (colon == value.npos) return std::nullopt;
    const auto constantID = Engine::numberOfText<int>(value.substr(0, colon));
    const auto id = Engine::numberOfText<int>(value.substr(colon + 1));
    if (!constantID || !id) return std::nullopt;
    Variables* variables = ConstantID::GetComponent<Variables>(*constantID);
    return variables ? valueOf(variables->GetVariable(*id), context) : std::nullopt;
}

/// Only replaces the first token of each type, so one that can't be replaced blocks later ones of the same type.
bool convertOnce(std::string& text, const Context& context) {
    bool hasChanged = false;
    for (const Token& token : tokens) {
        const auto value = firstValue(text, token.prefix);
        const Replacement found = value ? replacementFor(token, *value, context) : std::nullopt;
        if (found) hasChanged |= replaceAll(text, std::string(token.prefix) + *value + "]", *found);
    }
    return hasChanged;
}

/// Only replaces the first token of each key, on purpose.
void convertEventTokens(std::string& text, const RuntimeVariables& variables) {
    for (const std::string& key : variables.TextEventTokenKeys()) {
        if (key.empty()) continue;
        const std::string prefix = "[" + key + ":";
        if (const auto value = firstValue(text, prefix))
            replaceAll(text, prefix + *value + "]", EventManager::Call_OnRequestTextTokenReplacement(key, *value));
    }
}

}

std::string AdvGame::ConvertTokens(const std::string& text) {
    return ConvertTokens(text, Options::GetLanguage());
}

std::string AdvGame::ConvertTokens(std::string text, int languageNumber, LocalVariables* localVariables,
                                   std::vector<ActionParameter>* parameters) {
    if (text.find('[') == text.npos) return text;
    const RuntimeVariables& variables = KickStarter::runtimeVariables();
    convertEventTokens(text, variables);
    const Context context{languageNumber, localVariables, parameters};
    for (int pass = 0; pass < mostPasses && convertOnce(text, context); ++pass) {
    }
    return variables.ConvertCustomTokens(std::move(text));
}

namespace {

/// Also true if its value isn't known here, as that of a list's parameter.
bool hasValue(std::string_view token, int language) {
    return std::ranges::any_of(tokens, [&](const Token& one) { return token.starts_with(one.prefix); }) ||
           AdvGame::ConvertTokens(std::string(token), language) != token;
}

/// Leaves out tokens without a value, such as "[wait]". Empty, at the end of the text, if there is no other.
std::string_view firstToken(std::string_view text, int language) {
    for (size_t open = 0; (open = text.find('[', open)) != text.npos; ++open) {
        const size_t close = text.find(']', open);
        if (close == text.npos) break;
        const std::string_view token = text.substr(open, close + 1 - open);
        if (hasValue(token, language)) return token;
    }
    return text.substr(text.size());
}

}

std::optional<std::string> AdvGame::TranslateShown(std::string_view shown, std::string_view from, int fromLanguage,
                                                   std::string to, int toLanguage) {
    std::string_view token = firstToken(from, fromLanguage);
    const auto takeTextBefore = [&] {
        const std::string_view before = from.substr(0, size_t(token.data() - from.data()));
        from.remove_prefix(before.size() + token.size());
        return before;
    };
    std::string_view before = takeTextBefore();
    if (!shown.starts_with(before)) return std::nullopt;
    shown.remove_prefix(before.size());
    while (!token.empty()) {
        const std::string name(token), present = ConvertTokens(name, fromLanguage);
        token = firstToken(from, fromLanguage);
        before = takeTextBefore();
        const size_t end = token.empty() ? shown.rfind(before) : shown.find(before);
        if (end == shown.npos) return std::nullopt;
        const std::string value(shown.substr(0, end));
        Engine::replaceAll(to, name, value == present ? ConvertTokens(name, toLanguage) : value);
        shown.remove_prefix(end + before.size());
    }
    return shown.empty() ? std::optional(std::move(to)) : std::nullopt;
}

std::string AdvGame::CombineLanguageString(const std::string& string1, const std::string& string2,
                                           int languageIndex, bool separateWithSpace) {
    if (string1.empty() || string2.empty()) return string1 + string2;
    const bool isReversed = KickStarter::runtimeLanguages().LanguageReadsRightToLeft(languageIndex);
    return (isReversed ? string2 : string1) + (separateWithSpace ? " " : "") + (isReversed ? string1 : string2);
}

}
