#pragma once
#include "engine/ui/Label.h"
#include "game/text/Default.h"
#include "game/text/LanguageChanger.h"

/// Sets its label's font size, letter spacing, weight and top margin for the player's language.
class LocalizeFontSizeChanger : public LanguageChanger {
public:
    COMPONENT(LocalizeFontSizeChanger)
    struct LocalizeFontSizeData {
        FIELD(LocalizeLanguage, language, LocalizeLanguage::Japanese);
        FIELD(float, fontSize);  // the largest, if the label fits its size to the text; 0 keeps it
        FIELD(bool, isCharacterSpacing);
        FIELD(float, characterSpacing);
        FIELD(bool, isBoldReverse);  // a plain label becomes bold, any other plain
        FIELD(bool, isMarginTop);
        FIELD(float, marginTop);
    };

    FIELD(std::vector<LocalizeFontSizeData>, changeFontSizeDatas);
    FIELD(bool, IsStartSkip);  // code that fills the label calls StartProc instead

    void StartProc();
    void ChangeFontSize(int langID);
    void onStart() override {
        if (!IsStartSkip) StartProc();
    }

protected:
    void Apply(int langID) override { ChangeFontSize(langID); }

private:
    struct Weight {
        bool bold = false, italic = false, underlined = false, struck = false;
        bool operator==(const Weight&) const = default;
    };
    Weight weight() const;  // of the label, which must exist
    void setWeight(Weight weight);

    KEPT_FIELD(Default<float>, defaultFontSize);
    KEPT_FIELD(Default<float>, defaultCharacterSpacing);
    KEPT_FIELD(Default<Weight>, defaultFontStyle);
    KEPT_FIELD(Default<Engine::Vector4>, defaultMargin);
};
