#pragma once
#include <optional>

#include "engine/ui/Label.h"

namespace Qarn::UI {

/// Enlarges its label by a scale that all texts share and one of its own.
class FontSizeScaler : public Engine::Component {
public:
    COMPONENT(FontSizeScaler)
    static inline float globalFontScale = 1.1f;
    static inline float fontUnit = 0.5f;  // sizes are rounded to multiples of this

    FIELD(float, fontScale, 1);
    FIELD(Engine::Ref<Engine::Label>, targetText);  // by default the one on its own object

    void Apply();
    void Revert();
    float GetScale() const { return fontScale * globalFontScale; }
    float GetScaledFontSize(float fontSize) const;

    void onEnabled() override;
    void onDisabled() override;

private:
    Engine::Label* label() const { return targetText ? targetText.get() : get<Engine::Label>(); }
    bool IsDriven() const;  // another component changes the size with the language

    struct Sizes {
        float originalFontSize = 0, originalFontSizeMax = 0;
    };
    KEPT_FIELD(std::optional<Sizes>, applied);  // to them
};

}
