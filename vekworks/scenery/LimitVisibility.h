#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class _Camera;

/// Shows its object only while the game looks through certain cameras.
class LimitVisibility : public Engine::Component {
public:
    COMPONENT(LimitVisibility)

    FIELD(Engine::Ref<_Camera>, limitToCamera);  // from older data: one more of those below
    FIELD(std::vector<Engine::Ref<_Camera>>, limitToCameras);
    FIELD(bool, affectChildren);
    FIELD(bool, negateEffect);  // only while it looks through others

    /// Hidden, whatever the camera.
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
