#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Renderer;
}

namespace Vek {

class _Camera;

/// Only shows its object while certain cameras are active. What else is shown or hidden there counts for all cameras, so
/// call Show for it instead of switching a renderer: it then waits for a camera that may see it.
class LimitVisibility : public Engine::Component {
public:
    COMPONENT(LimitVisibility)

    FIELD(Engine::Ref<_Camera>, limitToCamera);  // older data; added to the list below
    FIELD(std::vector<Engine::Ref<_Camera>>, limitToCameras);
    FIELD(bool, affectChildren);
    FIELD(bool, negateEffect);  // hides it while those cameras are active

    /// True if it stays hidden with any camera.
    bool IsLockedOff() const { return isLockedOff; }
    void setIsLockedOff(bool value);
    bool IsVisible() const { return isVisible && !isLockedOff; }
    void SetVisibility(bool state);  // for the present camera

    static void Show(Engine::Renderer& one, bool state);
    /// The whole object, and with `affectChildren` everything below it.
    static void Show(Engine::SceneObject& object, bool affectChildren, bool state);
    /// True if it is seen now, or will be with another camera.
    static bool IsShown(const Engine::Renderer& one);
    /// Shows it with the next camera that may see it, if its visibility is limited.
    static void ShowLater(Engine::Renderer& one);

    void onCreated() override;
    void onEnabled() override;

private:
    void OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);
    bool IsLimitedTo(const _Camera* camera) const;
    std::vector<Engine::Renderer*> Parts() const;
    bool Limits(const Engine::Renderer& one) const;
    void ShowVideo();
    void FollowPresentCamera();
    Engine::Routine SetVisibilityLater(bool state, float delay);

    bool isLockedOff = false;
    bool isVisible = true;
    std::vector<Engine::Ref<Engine::Renderer>> waiting;  // shown as soon as a camera may see it
};

}
