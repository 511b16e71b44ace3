#include "vekworks/interaction/Highlight.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/picture/Renderer.h"
#include "vekworks/core/Ids.h"

namespace Vek {

// ---- On and off

void Highlight::Tell(bool isOn) {
    if (!callEvents) return;
    for (const Engine::Call& call : isOn ? onHighlightOn : onHighlightOff) call.run();
}

bool Highlight::IsLit() const {
    return phase == Phase::TurningOn || phase == Phase::On || phase == Phase::PulseRising ||
           phase == Phase::PulseFalling;
}

void Highlight::HighlightOn() {
    if (phase == Phase::TurningOn || phase == Phase::On) return;
    const bool wasLit = IsLit();
    phase = Phase::TurningOn;
    if (!wasLit) Tell(true);
}

void Highlight::HighlightOnInstant() {
    HighlightOn();
    phase = Phase::On;
    fade = 1;
    Show();
}

void Highlight::HighlightOff() {
    if (phase == Phase::TurningOff || phase == Phase::Off) return;
    const bool wasLit = IsLit();
    phase = Phase::TurningOff;
    if (wasLit) Tell(false);
}

void Highlight::HighlightOffInstant() {
    HighlightOff();
    phase = Phase::Off;
    fade = 0;
    Show();
}

void Highlight::Flash() {
    if (!IsLit()) phase = Phase::FlashRising;
}

void Highlight::Pulse() {
    const bool wasLit = IsLit();
    phase = Phase::PulseRising;
    if (!wasLit) Tell(true);
}

void Highlight::CancelFlash() {
    if (IsFlashing()) phase = Phase::FlashFalling;
}

bool Highlight::IsFlashing() const {
    return phase == Phase::FlashRising || phase == Phase::FlashHolding || phase == Phase::FlashFalling;
}

// ---- Frame updates

void Highlight::_Update() {
    Advance();
    Show();
}

void Highlight::Advance() {
    switch (phase) {
        case Phase::Off:
        case Phase::On:
            break;
        case Phase::TurningOn:
            if (HasFadedTo(1)) phase = Phase::On;
            break;
        case Phase::TurningOff:
        case Phase::FlashFalling:
            if (HasFadedTo(0)) phase = Phase::Off;
            break;
        case Phase::FlashRising:
            if (!HasFadedTo(1)) break;
            phase = Phase::FlashHolding;
            holdTime = 0;
            break;
        case Phase::FlashHolding:
            holdTime += Engine::Time::delta();
            if (holdTime >= flashHoldTime) phase = Phase::FlashFalling;
            break;
        case Phase::PulseRising:
            if (HasFadedTo(1)) phase = Phase::PulseFalling;
            break;
        case Phase::PulseFalling:
            if (HasFadedTo(0)) phase = Phase::PulseRising;
            break;
    }
}

/// Fades for one frame towards 0 or 1. True if it has arrived.
bool Highlight::HasFadedTo(float end) {
    const float step = fadeTime > 0 ? Engine::Time::delta() / fadeTime : 1;
    fade = end > fade ? std::min(fade + step, end) : std::max(fade - step, end);
    return fade == end;
}

float Highlight::GetHighlightAlpha() const {
    return std::clamp(highlight, 0.0f, 1.0f);
}

float Highlight::GetFlashAlpha(float original) const {
    if (IsFlashing()) return GetHighlightAlpha();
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

std::vector<Engine::Renderer*> Highlight::Renderers() const {
    return affectChildren ? object().getAllBelow<Engine::Renderer>(true) : object().getAll<Engine::Renderer>();
}

/// Null if it doesn't shine on it.
const Highlight::Lit* Highlight::Find(const Engine::Renderer& renderer) const {
    return firstWith(lit, &renderer, &Lit::renderer);
}

/// Of those that shine on it in the same way, which lie above it in the scene: a cup's own, and that of the cupboard in which
/// it stands. Null if there is no other.
const Highlight* Highlight::BrightestOther(const Engine::Renderer& renderer) const {
    const Highlight* brightest = nullptr;
    for (const Engine::SceneObject* place = &renderer.object(); place; place = place->parent()) {
        for (const auto& component : place->components()) {
            const auto* other = dynamic_cast<const Highlight*>(component.get());
            if (!other || other == this || other->colorProperty != colorProperty || !other->Find(renderer))
                continue;
            if (!brightest || other->highlight > brightest->highlight) brightest = other;
        }
    }
    return brightest;
}

/// How it looks without light. Who already shines on it knows.
Highlight::Lit Highlight::Unlit(Engine::Renderer& renderer) const {
    if (const Highlight* other = BrightestOther(renderer)) return *other->Find(renderer);
    const bool hadOwnMaterial = renderer.hasOwnMaterial();
    const Engine::Material& material = renderer.ownMaterial();
    return {&renderer, colorProperty.empty() ? material.tint : material.colour(colorProperty), hadOwnMaterial};
}

/// A copy of something that is lit begins without the light.
void Highlight::onCreated() {
    if (lit.empty()) return;
    const std::vector<Engine::Renderer*> own = Renderers();
    for (size_t at = 0; at < lit.size(); ++at) lit[at].renderer = at < own.size() ? own[at] : nullptr;
    Dim();
}

void Highlight::Show() {
    highlight = std::max(fade > 0 ? highlightCurve.at(fade) : 0, minHighlight);
    if (!brightenMaterials) return;
    if (highlight <= 0) return Dim();
    if (lit.empty())
        for (Engine::Renderer* renderer : Renderers()) lit.push_back(Unlit(*renderer));
    for (const Lit& one : lit) {
        if (!one.renderer) continue;
        const Highlight* other = BrightestOther(*one.renderer);
        if (other && other->highlight > highlight) continue;       // the brighter one is seen
        if (!one.hadOwnMaterial) one.renderer->dropOwnMaterial();  // the shared one may have turned grey since
        Engine::Colour colour = one.originalColour;
        for (float* part : {&colour.r, &colour.g, &colour.b}) *part *= 1 + highlight;
        paint(*one.renderer, colorProperty, colour);
    }
}

void Highlight::Dim() {
    for (const Lit& one : lit) {
        if (!one.renderer || BrightestOther(*one.renderer)) continue;
        if (one.hadOwnMaterial)
            paint(*one.renderer, colorProperty, one.originalColour);
        else
            one.renderer->dropOwnMaterial();
    }
    lit.clear();
}

void Highlight::onDisabled() {
    Registered::onDisabled();
    phase = Phase::Off;
    fade = highlight = 0;
    Dim();
}

}
