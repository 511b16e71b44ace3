#pragma once
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "vekworks/managers/SettingsManager.h"

namespace Qarn::SafeAreas {

/// Computes the playable area: the largest part of the safe area with the design's aspect ratio, in whole pixels.
struct ScreenUtil {
    static Engine::Rect CalcPlyableRect(float targetAspect, Vek::PlayableScreenCenteringMode centeringMode,
                                        Engine::Rect rawSafeArea);
    /// Places an area of that size within the safe area.
    static Engine::Rect GetCenteredRect(Vek::PlayableScreenCenteringMode centeringMode, Engine::Vector2 screenSize,
                                        Engine::Rect safeArea, Engine::Vector2 targetSafeSize);
};

struct CanvasUtil {
    /// The root canvas's camera; null if it is an overlay.
    static Engine::Camera* GetValidWorldCamera(const Engine::Canvas& canvas);
    /// Stretches a direct child of a canvas over a part of the screen, in pixels, even beside the canvas's own view.
    static void Cover(Engine::RectTransform& child, Engine::Rect part);
};

struct SceneUtil {
    static Engine::Scene& GetDontDestroyedLoadScene() { return Engine::Scenes::persistent(); }
};

}
