#pragma once
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/scene/Call.h"
#include "vekworks/core/Registered.h"

namespace Engine {
class Renderer;
}

namespace Vek {

/// Makes an object light up: permanently, briefly or pulsing.
class Highlight : public Registered<Highlight> {
public:
    COMPONENT(Highlight)

    FIELD(bool, highlightWhenSelected, true);  // while its hotspot is selected
    FIELD(bool, brightenMaterials, true);      // of its object's renderer
    FIELD(bool, affectChildren, true);         // also renderers of child objects
    FIELD(float, fadeTime, 0.3f);
    FIELD(float, flashHoldTime);
    FIELD(Engine::Curve, highlightCurve, {0, 0, 1, 1}, {1, 1, 1, 1});  // intensity during the fade
    FIELD(bool, callEvents);
    FIELD(std::vector<Engine::Call>, onHighlightOn);
    FIELD(std::vector<Engine::Call>, onHighlightOff);
    FIELD(std::string, colorProperty);  // material property to change; "" for the tint

    void HighlightOn();
    void HighlightOff();
    void HighlightOnInstant();
    void HighlightOffInstant();
    void Flash();  // once
    void Pulse();  // until it is turned off
    void CancelFlash();

    float GetHighlightIntensity() const { return highlight; }
    float GetHighlightAlpha() const;
    /// The opacity for something that is only visible during a flash, given its current opacity.
    float GetFlashAlpha(float original) const;
    float MinHighlight() const { return minHighlight; }
    void SetMinHighlight(float value) { minHighlight = value; }
    float GetFadeTime() const { return fadeTime; }
    float GetFlashTime() const { return fadeTime * 2 + flashHoldTime; }

    void _Update();
    void onDisabled() override;

private:
    struct Lit {
        Engine::Ref<Engine::Renderer> renderer;
        Engine::Colour originalColour;
        bool hadOwnMaterial;
    };
    void Tell(bool isOn);
    void Advance();
    void Show();
    void Dim();

    float highlight = 0;
    float minHighlight = 0;
    float shown = 0;                                       // the intensity last applied to the renderers
    int direction = 0;                                     // 1 while fading in, -1 while fading out
    float fade = 0;                                        // progress of the fade, 0 to 1
    float currentTimer = 0;                                // time at full intensity during a flash
    HighlightState highlightState = HighlightState::None;  // Normal during a fade, then On or None
    std::vector<Lit> lit;                                  // renderers that are brightened now
};

}
