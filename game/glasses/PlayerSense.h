#pragma once
#include "engine/ui/RectTransform.h"
#include "vekworks/actionlist/ActionListAsset.h"

namespace Engine {
class Material;
class Template;
}

/// On a character who can use the glasses, which show what others can't see.
class PlayerSense : public Engine::Component {
public:
    COMPONENT(PlayerSense)
    FIELD(Engine::Ref<Vek::ActionListAsset>, vek);      // run when they are put on
    FIELD(Engine::Ref<Vek::ActionListAsset>, vek_off);  // run when they are taken off
    FIELD(Engine::Ref<Engine::Template>, glass);        // drawn over the picture during the change; removes itself
    FIELD(bool, nowSense);                              // they are on

    Engine::Ref<Engine::SceneObject> _glass_on;

    /// `isSense` is the current state: true takes them off, false puts them on.
    void Sense(bool isSense);
    bool IsPlaying() const { return _glass_on; }
    void onStart() override;

private:
    Engine::Ref<Engine::SceneObject> _ui;
};

/// The effect over the picture during the change. It destroys itself.
class GlassOverlay : public Engine::Component {
public:
    COMPONENT(GlassOverlay)
    FIELD(float, seconds, 0.6f);
    void onStart() override;
};

/// The rim of the glasses, seen from within, around all that the screen shows of the room. Stands directly in a canvas.
class GlassRim : public Engine::Component {
public:
    COMPONENT(GlassRim)
    using NeedsTransform = Engine::RectTransform;
    void onStart() override { onAfterFrame(); }
    void onAfterFrame() override;
};

/// Lets a timeline turn everything that uses `material` grey while things that only the glasses show fade in.
class Paleness : public Engine::Component {
public:
    COMPONENT(Paleness)
    FIELD(Engine::Ref<Engine::Material>, material);
    FIELD(Engine::Ref<Engine::Material>, beyond);  // the material of things that only the glasses show
    FIELD(Engine::Ref<Engine::Material>, gone);    // and of those that they don't show
    FIELD(float, share, 0);                        // 0 is the usual view, 1 that through the glasses
    void onAfterFrame() override;

private:
    float shown = -1;  // materials outlive scenes
};
