#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Light;
class SpriteRenderer;
}

namespace Vek {

class VisibilityData;

/// Says how light colours the figures, by where they stand: that of the scene everywhere, and on top of it what the
/// named lights give at a place.
class TintMap : public Engine::Component {
public:
    COMPONENT(TintMap)

    FIELD(Engine::Colour, colour);
    FIELD(std::vector<Engine::Ref<Engine::Light>>, lights);

    /// What a white thing looks like there; at an intensity of 0 white.
    Engine::Colour GetColour(Engine::Vector3 position, float intensity, float alpha = 1) const;
};

/// Takes the colour of its sprite from a tint map.
class FollowTintMap : public Engine::Component {
public:
    COMPONENT(FollowTintMap)

    FIELD(bool, useDefaultTintMap, true);  // the scene's
    FIELD(Engine::Ref<TintMap>, tintMap);
    FIELD(float, intensity, 1);
    FIELD(bool, affectChildren);

    /// After a change of the map.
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

    Engine::Ref<TintMap> actualTintMap;
    float targetIntensity = 1, initialIntensity = 1;
    double fadeStartTime = 0;
    float fadeTime = 0;  // seconds; 0 when it doesn't fade
};

}
