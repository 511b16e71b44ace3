#pragma once
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/scene/Call.h"
#include "vekworks/core/Registered.h"

namespace Engine {
class Renderer;
}

namespace Vek {

/// Makes a thing light up: for as long as wanted, for a moment, or again and again.
class Highlight : public Registered<Highlight> {
public:
    COMPONENT(Highlight)

    FIELD(bool, highlightWhenSelected, true);  // while its hotspot is
    FIELD(bool, brightenMaterials, true);      // of its object's renderer
    FIELD(bool, affectChildren, true);         // and of those below
    FIELD(float, fadeTime, 0.3f);
    FIELD(float, flashHoldTime);
    FIELD(Engine::Curve, highlightCurve, {0, 0, 1, 1}, {1, 1, 1, 1});  // its intensity while it fades on
    FIELD(bool, callEvents);
    FIELD(std::vector<Engine::Call>, onHighlightOn);
    FIELD(std::vector<Engine::Call>, onHighlightOff);
    FIELD(std::string, colorProperty);  // of the materials; "" for their tint

    void HighlightOn();
    void HighlightOff();
    void HighlightOnInstant();
    void HighlightOffInstant();
    void Flash();
    void Pulse();
    void CancelFlash();

    float GetHighlightIntensity() const { return highlight; }
    float GetHighlightAlpha() const;
    /// For what shows only while this flashes, and has the given opacity now.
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
    float shown = 0;         // the intensity that the renderers have now
    int direction = 0;       // 1 while it fades on, -1 while it fades off
    float fade = 0;          // the part of the fade that is done, from off to on
    float currentTimer = 0;  // while a flash holds
    HighlightState highlightState = HighlightState::None;
    std::vector<Lit> lit;  // while it is brighter than usual
};

}
