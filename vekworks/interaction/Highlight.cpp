#include "vekworks/interaction/Highlight.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/picture/Renderer.h"

namespace Vek {

// ---- On and off

void Highlight::Tell(bool isOn) {
    if (!callEvents) return;
    for (const Engine::Call& call : isOn ? onHighlightOn : onHighlightOff) call.run();
}

void Highlight::HighlightOn() {
    const bool wasOn = highlightState == HighlightState::Normal && direction > 0;
    if (wasOn || highlightState == HighlightState::On) return;
    highlightState = HighlightState::Normal;
    direction = 1;
    Tell(true);
}

void Highlight::HighlightOnInstant() {
    HighlightOn();
    highlightState = HighlightState::On;
    direction = 0;
    fade = 1;
    Show();
}

void Highlight::HighlightOff() {
    if (highlightState == HighlightState::None || (highlightState == HighlightState::Normal && direction < 0))
        return;
    highlightState = HighlightState::Normal;
    direction = -1;
    Tell(false);
}

void Highlight::HighlightOffInstant() {
    HighlightOff();
    highlightState = HighlightState::None;
    direction = 0;
    fade = 0;
    Show();
}

void Highlight::Flash() {
    const bool isLit = highlightState == HighlightState::On || highlightState == HighlightState::Normal;
    if (isLit && direction >= 0) return;  // it is already lit
    highlightState = HighlightState::Flash;
    direction = 1;
}

void Highlight::Pulse() {
    highlightState = HighlightState::Pulse;
    direction = 1;
}

void Highlight::CancelFlash() {
    if (highlightState == HighlightState::Flash) direction = -1;
}

// ---- Frame updates

void Highlight::_Update() {
    if (highlightState != HighlightState::None) Advance();
    Show();
}

void Highlight::Advance() {
    const float delta = Engine::Time::delta();
    if (direction == 0) {
        if (highlightState != HighlightState::Flash) return;
        currentTimer += delta;
        if (currentTimer >= flashHoldTime) CancelFlash();
        return;
    }
    fade = std::clamp(fadeTime > 0 ? fade + float(direction) * delta / fadeTime : float(direction), 0.0f, 1.0f);
    if (direction > 0 && fade >= 1) {
        direction = highlightState == HighlightState::Pulse ? -1 : 0;
        currentTimer = 0;
        if (highlightState == HighlightState::Normal) highlightState = HighlightState::On;
    } else if (direction < 0 && fade <= 0) {
        direction = highlightState == HighlightState::Pulse;
        if (highlightState != HighlightState::Pulse) highlightState = HighlightState::None;
    }
}

float Highlight::GetHighlightAlpha() const {
    return std::clamp(highlight, 0.0f, 1.0f);
}

float Highlight::GetFlashAlpha(float original) const {
    if (highlightState == HighlightState::Flash) return GetHighlightAlpha();
    return original > 0.01f ? original * std::max(1 - 5 * Engine::Time::delta(), 0.0f) : 0;
}

// ---- Rendering

namespace {

void paint(Engine::Renderer& renderer, const std::string& property, Engine::Colour colour) {
    if (property.empty())
        renderer.ownMaterial().tint = colour;
    else
        renderer.ownMaterial().set(property, colour);
}

}

void Highlight::Show() {
    highlight = std::max(fade > 0 ? highlightCurve.at(fade) : 0, minHighlight);
    if (!brightenMaterials || highlight == shown) return;
    if (highlight <= 0) return Dim();
    shown = highlight;
    if (lit.empty()) {
        auto renderers =
            affectChildren ? object().getAllBelow<Engine::Renderer>(true) : object().getAll<Engine::Renderer>();
        for (Engine::Renderer* renderer : renderers) {
            const bool hadOwnMaterial = renderer->hasOwnMaterial();
            const Engine::Material& material = renderer->ownMaterial();
            lit.push_back(
                {renderer, colorProperty.empty() ? material.tint : material.colour(colorProperty), hadOwnMaterial});
        }
    }
    for (const Lit& one : lit) {
        if (!one.renderer) continue;
        Engine::Colour colour = one.originalColour;
        for (float* part : {&colour.r, &colour.g, &colour.b}) *part *= 1 + highlight;
        paint(*one.renderer, colorProperty, colour);
    }
}

void Highlight::Dim() {
    shown = 0;
    for (const Lit& one : lit) {
        if (!one.renderer) continue;
        if (one.hadOwnMaterial)
            paint(*one.renderer, colorProperty, one.originalColour);
        else
            one.renderer->dropOwnMaterial();
    }
    lit.clear();
}

void Highlight::onDisabled() {
    Registered::onDisabled();
    highlightState = HighlightState::None;
    direction = 0;
    fade = highlight = 0;
    Dim();
}

}
