#pragma once
#include "engine/scene/Component.h"
#include "vekworks/actionlist/ActionListAsset.h"

namespace Engine {
class Material;
class Template;
}
namespace Vek {
class GVar;
}

/// On whoever can put on the glasses that show what others don't see.
class PlayerSense : public Engine::Component {
public:
    COMPONENT(PlayerSense)
    FIELD(Engine::Ref<Vek::ActionListAsset>, vek);      // run as they are put on
    FIELD(Engine::Ref<Vek::ActionListAsset>, vek_off);  // and taken off
    FIELD(Engine::Ref<Engine::Template>, glass);        // laid over the picture meanwhile; it ends by itself
    FIELD(bool, nowSense);                              // they are on

    Engine::Ref<Engine::SceneObject> _glass_on;

    /// Told what is so now: who has them on takes them off.
    void Sense(bool isSense);
    bool IsPlaying() const { return _glass_on; }
    void onStart() override;

private:
    Engine::Ref<Engine::SceneObject> _ui;
};

/// On what is laid over the picture meanwhile: it goes by itself.
class GlassOverlay : public Engine::Component {
public:
    COMPONENT(GlassOverlay)
    FIELD(float, seconds, 0.6f);
    void onStart() override;
};

/// How far the colours have gone from all that has a material, so that a timeline can take them away little by little.
/// What only the glasses show comes as they go.
class Paleness : public Engine::Component {
public:
    COMPONENT(Paleness)
    FIELD(Engine::Ref<Engine::Material>, material);
    FIELD(Engine::Ref<Engine::Material>, beyond);  // of what only the glasses show
    FIELD(float, share, 0);
    void onAfterFrame() override;

private:
    float shown = 0;
};

/// Two lamps, which follow a variable each.
class PlayerLight : public Engine::Component {
public:
    COMPONENT(PlayerLight)
    FIELD(Engine::Ref<Engine::SceneObject>, light_head);
    FIELD(Engine::Ref<Engine::SceneObject>, light_hand);

    void onStart() override;

private:
    void OnVariableChange(Vek::GVar* variable);
};

/// A wall that dissolves. Its picture lies on the object "Sprite" below it.
class KabeState : public Engine::Component {
public:
    COMPONENT(KabeState)
    FIELD(bool, isDead);
    FIELD(float, dest, 1.5f);  // seconds

    void SetDead();
};
