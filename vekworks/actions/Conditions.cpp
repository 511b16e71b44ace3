/*
 * Builds both forms of a text and compares present with present and original with original, never
 * across.
 */
#include "vekworks/actions/Conditions.h"

#include "engine/text/Utf.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

Wording::Wording(const GVar& variable) : present(variable.TextValue()), original(variable.OriginalText()) {}
Wording::Wording(const Action& action, const std::string& entered)
    : present(action.ConvertTokens(entered)),
      // Only the action knows the parameters of its list.
      original(action.ConvertTokens(AdvGame::ConvertTokens(entered, 0, action.localVariables()))) {}

bool holds(const Wording& value, BoolCondition condition, const Wording& other, bool checkCase) {
    const auto isSame = [&](const std::string& one, const std::string& two) {
        return checkCase ? one == two : Engine::Utf::lowerCase(one) == Engine::Utf::lowerCase(two);
    };
    // The combined result is compared with true, so EqualTo needs one matching form, while
    // NotEqualTo needs both forms to differ.
    return holds(isSame(value.present, other.present) || isSame(value.original, other.original), condition, true);
}

}
