/*
 * Tints an object's sprites by the ambient colour of a map and by the lights that reach them.
 * After each frame a running fade moves the intensity on, then a changed map is noticed, and last
 * the sprites are coloured, so they show the new intensity and map at once. Only the alpha of a
 * sprite survives this; other changes to its colour are overwritten while a map is followed. A
 * save holds the target of a fade, and loading jumps to it.
 */
#include "vekworks/navigation/FollowTintMap.h"

#include <utility>

#include "engine/frame/Time.h"
#include "engine/picture/Light.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/remember/RememberData.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Colour;

Colour TintMap::GetColour(Engine::Vector3 position, float intensity, float alpha) const {
    Colour lit = colour;
    for (const Engine::Light* light : lights) {
        if (!light) continue;
        const float strength = light->strengthAt(position);
        // Each channel stops at 1. An ambient 0.4 with a light of 0.5 at strength 0.6 gives 0.7,
        // and two such lights reach 1.
        lit.r = std::min(lit.r + light->colour.r * strength, 1.0f);
        lit.g = std::min(lit.g + light->colour.g * strength, 1.0f);
        lit.b = std::min(lit.b + light->colour.b * strength, 1.0f);
    }
    return withAlpha(Engine::lerp(Colour(), lit, intensity), alpha);
}

TintMap* FollowTintMap::MapToFollow() const {
    if (!useDefaultTintMap) return tintMap;
    const SceneSettings* settings = KickStarter::sceneSettings();
    return settings ? settings->tintMap.get() : nullptr;
}

std::vector<Engine::SpriteRenderer*> FollowTintMap::Sprites() const {
    return affectChildren ? object().getAllBelow<Engine::SpriteRenderer>(true)
                          : object().getAll<Engine::SpriteRenderer>();
}

void FollowTintMap::ResetTintMap() {
    actualTintMap = MapToFollow();
    if (!actualTintMap) VekDebug::Log(object().name() + " cannot find Tint Map to follow!", this);
    RemoveTint();
}

void FollowTintMap::RemoveTint() const {
    for (Engine::SpriteRenderer* sprite : Sprites()) sprite->colour = Engine::withAlpha({}, sprite->colour.a);
}

void FollowTintMap::SetIntensity(float newTarget, float newFadeTime) {
    targetIntensity = newTarget;
    // Starting from the present intensity avoids a jump if another fade is still running. A
    // negative time counts as 0, which sets the target at once.
    initialIntensity = intensity;
    fadeStartTime = Engine::Time::now();
    fadeTime = std::max(newFadeTime, 0.0f);
    if (fadeTime == 0) intensity = targetIntensity;
}

void FollowTintMap::onAfterFrame() {
    if (fadeTime > 0) {
        const float part = Engine::clamp01(float(Engine::Time::now() - fadeStartTime) / fadeTime);
        intensity = Engine::lerp(initialIntensity, targetIntensity, part);
        if (part >= 1) fadeTime = 0;
    }
    if (MapToFollow() != actualTintMap) ResetTintMap();  // the scene has changed
    // The exchange stores the new state and returns the old one, so this removes the tint only in
    // the frame in which the map is lost.
    if (std::exchange(isTinted, bool(actualTintMap)) && !isTinted) RemoveTint();
    if (!isTinted) return;
    for (Engine::SpriteRenderer* sprite : Sprites())
        sprite->colour = actualTintMap->GetColour(sprite->transform().position(), intensity, sprite->colour.a);
}

// ---- Saving

VisibilityData& FollowTintMap::SaveData(VisibilityData& visibilityData) const {
    const ConstantID* number = tintMap ? tintMap->get<ConstantID>() : nullptr;
    visibilityData.useDefaultTintMap = useDefaultTintMap;
    visibilityData.tintIntensity = targetIntensity;
    // A map without a ConstantID is stored as 0, and LoadData then leaves the present map in
    // place.
    visibilityData.tintMapID = number ? number->constantID : 0;
    return visibilityData;
}

void FollowTintMap::LoadData(const VisibilityData& visibilityData) {
    useDefaultTintMap = visibilityData.useDefaultTintMap;
    SetIntensity(visibilityData.tintIntensity);
    if (visibilityData.tintMapID) tintMap = ConstantID::GetComponent<TintMap>(visibilityData.tintMapID);
    if (isTinted) ResetTintMap();  // else its colour is its own
}

}
