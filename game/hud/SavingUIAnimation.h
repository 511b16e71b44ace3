#pragma once
#include "engine/ui/RectTransform.h"

/// Rotates while the game is saving.
class SavingUIAnimation : public Engine::Component {
public:
    COMPONENT(SavingUIAnimation)
    FIELD(Engine::Ref<Engine::RectTransform>, dummy);  // rotates in the opposite direction
    void ResetPositionAndRotation();
    void onEnabled() override;
    void onStart() override;

private:
    Engine::Vector3 originalPosition{0};
    Engine::Quaternion originalRotation{1, 0, 0, 0};
};
