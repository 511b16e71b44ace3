#pragma once
#include <optional>

#include "engine/text/Label.h"

/// Gives its label the spacings of the player's language, as long as it is switched on.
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

    FIELD(std::vector<LocalizeSpacingData>, spacingDatas);  // the last one of a language counts

    void ChangeSpacing(int langID);
    void onEnabled() override;

private:
    std::optional<SpacingData> defaultSpacing;
};
