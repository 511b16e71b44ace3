#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class _Camera;

/// Only shows its object while certain cameras are active.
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
    bool IsVisible() const { return isVisible; }
    void SetVisibility(bool state);

    void onEnabled() override;

private:
    void OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);
    bool IsLimitedTo(const _Camera* camera) const;
    void FollowPresentCamera();
    Engine::Routine SetVisibilityLater(bool state, float delay);

    bool isLockedOff = false;
    bool isVisible = false;
};

}
