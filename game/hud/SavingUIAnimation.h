#pragma once
#include "engine/ui/RectTransform.h"

/// Turns while the game is being saved.
class SavingUIAnimation : public Engine::Component {
public:
    COMPONENT(SavingUIAnimation)
    FIELD(Engine::Ref<Engine::RectTransform>, dummy);  // turns against it
    void ResetPositionAndRotation();
    void onEnabled() override;
    void onStart() override;

private:
    Engine::Vector3 originalPosition{0};
    Engine::Quaternion originalRotation{1, 0, 0, 0};
};
