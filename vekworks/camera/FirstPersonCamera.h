#pragma once
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/LerpUtils.h"

namespace Engine {
class Animator;
}

namespace Vek {

class Player;

ENUMERATION(FirstPersonHeadBobMethod, BuiltIn, CustomAnimation, CustomScript)

/// Shows the view through a player's eyes. It is a child of the player, who turns it sideways; it tilts by itself.
class FirstPersonCamera : public _Camera {
public:
    COMPONENT(FirstPersonCamera)

    FIELD(Engine::Vector2, sensitivity, 15, 15);
    FIELD(float, minY, -60);  // degrees below the horizon
    FIELD(float, maxY, 60);
    FIELD(bool, allowMouseWheelZooming);
    FIELD(float, minimumZoom, 13);  // field of view in degrees
    FIELD(float, maximumZoom, 65);

    FIELD(bool, headBob, true);
    FIELD(FirstPersonHeadBobMethod, headBobMethod, FirstPersonHeadBobMethod::BuiltIn);
    FIELD(float, builtInSpeedFactor, 1);
    FIELD(float, bobbingAmount, 0.2f);
    // Speed parameters of the animator on the same object; "" if it has none
    FIELD(std::string, headBobSpeedParameter);
    FIELD(std::string, headBobSpeedSideParameter);

    void _UpdateFPCamera();  // once a frame, by the player
    void ApplyTilt();
    float GetHeadBobSpeed() const;
    void SetPitch(float angle, bool isInstant);
    void IncreasePitch(float increase);
    bool IsTilting() const { return actualTilt != 0; }
    float GetTilt() const { return actualTilt; }
    float GetTargetTilt() const { return targetTilt; }

    void onCreated() override;
    void onEnabled() override;

private:
    void OnInitialiseScene();
    void BobBuiltIn();
    void TellAnimator();
    void Zoom();

    Engine::Ref<Player> player;
    Engine::Ref<Engine::Animator> headBobAnimator;
    LerpUtils::FloatLerp tiltLerp;
    float actualTilt = 0, targetTilt = 0;  // degrees below the horizon
    float height = 0;                      // above the player's feet
    float bobTimer = 0;                    // radians
};

}
