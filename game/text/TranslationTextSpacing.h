#pragma once
#include <optional>

#include "engine/ui/Label.h"

/// Sets its label's spacings for the player's language while it is switched on.
class TranslationTextSpacing : public Engine::Component {
public:
    COMPONENT(TranslationTextSpacing)
    struct SpacingData {
        FIELD(float, character);
        FIELD(float, word);
        FIELD(float, line);
        FIELD(float, paragraph);
    };
    struct LocalizeSpacingData {
        FIELD(int, langID);
        FIELD(SpacingData, spacingData);
    };

    FIELD(std::vector<LocalizeSpacingData>, spacingDatas);  // the last entry for a language is used

    void ChangeSpacing(int langID);
    void onEnabled() override;

private:
    KEPT_FIELD(std::optional<SpacingData>, defaultSpacing);
};
