#pragma once
#include <memory>
#include <vector>

#include "engine/core/Curve.h"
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
    void onCreated() override;
    void onDisabled() override;

private:
    /// What one highlight shines on, or several: a cup's own, and that of the cupboard in which it stands.
    struct Picture {
        Engine::Ref<Engine::Renderer> renderer;
        std::string property;
        Engine::Colour unlit;
        bool hadOwnMaterial;
        std::vector<Engine::Ref<const Highlight>> lights = {};

        void Paint(Engine::Renderer& on, float light) const;
        void Update();
    };
    enum class Phase {
        Off,
        TurningOn,
        On,
        TurningOff,
        FlashRising,
        FlashHolding,
        FlashFalling,
        PulseRising,
        PulseFalling
    };
    bool IsLit() const;  // until it is turned off
    bool IsFlashing() const;
    void Tell(bool isOn);
    void Advance();
    bool HasFadedTo(float end);
    std::vector<Engine::Renderer*> Renderers() const;
    std::shared_ptr<Picture> PictureOf(Engine::Renderer& renderer) const;
    void Show();
    void Dim();

    Phase phase = Phase::Off;
    float fade = 0;      // progress of the fade, 0 to 1
    float holdTime = 0;  // seconds at full intensity so far, during a flash
    float highlight = 0;
    float minHighlight = 0;
    KEPT_FIELD(std::vector<std::shared_ptr<Picture>>, lit);  // in the order of Renderers(); empty while it is off
};

}
