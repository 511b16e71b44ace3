/*
 * Runs a light through phases of fading, holding and pulsing, and brightens the materials of
 * renderers by its intensity. Most calls that switch it only set the phase; _Update then moves the
 * fade and Show turns it into an intensity through the curve and paints it. The instant variants
 * paint at once. Highlights that shine on the same renderer share one Picture, which remembers the
 * unlit colour and shows the brightest of them.
 */
#include "vekworks/interaction/Highlight.h"

#include <algorithm>
#include <utility>

#include "engine/frame/Time.h"
#include "engine/picture/Renderer.h"

namespace Vek {

// ---- On and off

void Highlight::Tell(bool isOn) {
    if (!callEvents) return;
    for (const Engine::Call& call : isOn ? onHighlightOn : onHighlightOff) call.run();
}

bool Highlight::IsLit() const {
    // Flashes and fading out don't count, so a flash runs no events.
    return phase == Phase::TurningOn || phase == Phase::On || phase == Phase::PulseRising ||
           phase == Phase::PulseFalling;
}

void Highlight::HighlightOn() {
    // A pulse isn't stopped here: it turns into steady light, without telling again that it is on.
    if (phase == Phase::TurningOn || phase == Phase::On) return;
    const bool wasLit = IsLit();
    // The phase is set before the events run, so that a call which asks or switches this highlight
    // meets the new state.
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
    // This also cuts a flash short, but without events, since a flash was never lit.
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
    // A flash started during another one rises again and, from full light, holds for the whole
    // time once more.
    if (!IsLit()) phase = Phase::FlashRising;
}

void Highlight::Pulse() {
    const bool wasLit = IsLit();
    phase = Phase::PulseRising;
    if (!wasLit) Tell(true);
}

void Highlight::CancelFlash() {
    // It falls from whatever brightness it has reached.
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
    // With a fadeTime of 0.3 and a frame of 0.03 seconds, a step is 0.1. A fadeTime of 0 arrives
    // in a single step and is never divided by.
    const float step = fadeTime > 0 ? Engine::Time::delta() / fadeTime : 1;
    // The step is cut off at the end value, which makes the exact comparison below reliable.
    fade = end > fade ? std::min(fade + step, end) : std::max(fade - step, end);
    return fade == end;
}

float Highlight::GetHighlightAlpha() const {
    return std::clamp(highlight, 0.0f, 1.0f);
}

float Highlight::GetFlashAlpha(float original) const {
    if (IsFlashing()) return GetHighlightAlpha();
    // Outside a flash the opacity decays: at 0.02 seconds a frame, 0.5 becomes 0.45. Frames longer
    // than 0.2 seconds would make the factor negative, hence the lower limit.
    return original > 0.01f ? original * std::max(1 - 5 * Engine::Time::delta(), 0.0f) : 0;
}

// ---- Pictures

std::vector<Engine::Renderer*> Highlight::Renderers() const {
    return affectChildren ? object().getAllBelow<Engine::Renderer>(true) : object().getAll<Engine::Renderer>();
}

/// Who already shines on it knows how it looks without light.
std::shared_ptr<Highlight::Picture> Highlight::PictureOf(Engine::Renderer& renderer) const {
    for (const Highlight* other : KickStarter::stateHandler().highlights)
        for (const auto& one : other->lit)
            if (one->renderer == &renderer && one->property == colorProperty) return one;
    // This has to be read before ownMaterial() is called, as the renderer has a material of its
    // own afterwards.
    const bool hadOwnMaterial = renderer.hasOwnMaterial();
    const Engine::Material& material = renderer.ownMaterial();
    const Engine::Colour unlit = colorProperty.empty() ? material.tint : material.colour(colorProperty);
    return std::make_shared<Picture>(&renderer, colorProperty, unlit, hadOwnMaterial);
}

void Highlight::Picture::Paint(Engine::Renderer& on, float light) const {
    if (!hadOwnMaterial) on.dropOwnMaterial();  // the shared one may have turned grey since
    if (!hadOwnMaterial && light <= 0) return;
    Engine::Colour colour = unlit;
    // The sum starts from the unlit colour each time, so repeated painting doesn't add up: 0.4
    // under a light of 0.5 is always 0.6. The opacity is left alone.
    for (float* part : {&colour.r, &colour.g, &colour.b}) *part *= 1 + light;
    if (property.empty())
        on.ownMaterial().tint = colour;
    else
        on.ownMaterial().set(property, colour);
}

/// The brightest light is seen.
void Highlight::Picture::Update() {
    float brightest = 0;
    for (const Highlight* light : lights)
        if (light) brightest = std::max(brightest, light->highlight);
    if (renderer) Paint(*renderer, brightest);
}

void Highlight::Show() {
    // A fade of 0 is dark whatever the curve says, and minHighlight keeps a glow even in phase
    // Off.
    highlight = std::max(fade > 0 ? highlightCurve.at(fade) : 0, minHighlight);
    if (!brightenMaterials || !isActive()) return;
    if (highlight <= 0) return Dim();
    // Renderers are collected when the light begins, so a child added later stays unlit until it
    // has gone dark once.
    if (lit.empty()) {
        for (Engine::Renderer* renderer : Renderers()) lit.push_back(PictureOf(*renderer));
        for (const auto& one : lit) one->lights.emplace_back(this);
    }
    for (const auto& one : lit) one->Update();
}

void Highlight::Dim() {
    for (const auto& one : std::exchange(lit, {})) {
        // Only this light is withdrawn; the picture is then repainted with the others that still
        // shine on it.
        std::erase_if(one->lights, [this](const Highlight* light) { return !light || light == this; });
        one->Update();
    }
}

/// A copy of something that is lit begins without the light.
void Highlight::onCreated() {
    // The copied pictures still belong to the original's renderers, so they only lend their unlit
    // colours, matched by position.
    const auto copied = std::exchange(lit, {});
    const std::vector<Engine::Renderer*> own = copied.empty() ? std::vector<Engine::Renderer*>() : Renderers();
    for (size_t at = 0; at < std::min(own.size(), copied.size()); ++at) copied[at]->Paint(*own[at], 0);
}

void Highlight::onDisabled() {
    Registered::onDisabled();
    // Events aren't run here, even if it was lit.
    phase = Phase::Off;
    fade = highlight = 0;
    Dim();
}

}
