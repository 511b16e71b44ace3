#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Light;
class SpriteRenderer;
}

namespace Vek {

class VisibilityData;

/// Determines how light tints characters, depending on their position: the scene's ambient light, plus the listed
/// lights.
class TintMap : public Engine::Component {
public:
    COMPONENT(TintMap)

    FIELD(Engine::Colour, colour);
    FIELD(std::vector<Engine::Ref<Engine::Light>>, lights);

    /// The tint of a white object there. An intensity of 0 gives white.
    Engine::Colour GetColour(Engine::Vector3 position, float intensity, float alpha = 1) const;
};

/// Tints its sprite according to a tint map.
class FollowTintMap : public Engine::Component {
public:
    COMPONENT(FollowTintMap)

    FIELD(bool, useDefaultTintMap, true);  // use the scene's map
    FIELD(Engine::Ref<TintMap>, tintMap);
    FIELD(float, intensity, 1);
    FIELD(bool, affectChildren);

    /// Call it after changing the map.
    virtual void ResetTintMap();
    void SetIntensity(float targetIntensity, float fadeTime = 0);
    bool IsFading() const { return fadeTime > 0; }
    void EndFade() { SetIntensity(targetIntensity); }

    VisibilityData& SaveData(VisibilityData& visibilityData) const;
    void LoadData(const VisibilityData& visibilityData);

    void onCreated() override { targetIntensity = intensity; }
    void onAfterFrame() override;

private:
    TintMap* MapToFollow() const;
    std::vector<Engine::SpriteRenderer*> Sprites() const;
    void RemoveTint() const;

    Engine::Ref<TintMap> actualTintMap;
    bool isTinted = false;
    float targetIntensity = 1, initialIntensity = 1;
    double fadeStartTime = 0;
    float fadeTime = 0;  // seconds; 0 if it isn't fading
};

}
