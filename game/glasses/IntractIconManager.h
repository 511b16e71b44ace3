#pragma once
#include "game/common/Singleton.h"
#include "game/glasses/PortraitWindow.h"
#include "game/glasses/SceneSides.h"
#include "game/glasses/TargetIcon.h"
#include "game/glasses/WalkMark.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {
class Button;
class Char;
class Hotspot;
class Paths;
}

/// What several exploration screens share. Each part is a class of its own; this one says when they change, and decides
/// what keys would use.
class IntractIconManager : public PersistentSingleton<IntractIconManager>,
                           public TargetIcon,
                           public WalkMark,
                           public SceneSides,
                           public PortraitWindow {
public:
    COMPONENT(IntractIconManager)
    static void OnAfterSceneLoadRuntimeMethod();
    static IntractIconManager& Instance();  // created when first needed

    enum class InteractionSpot { Walk, Talk };
    /// Shows the mark at the point (Walk), or the icon at the hotspot's object (Talk), and hides the last of both.
    void InteractionShow(InteractionSpot spot, Engine::SceneObject* hotspot, Engine::Vector2 point);
    /// What keys or a pad would use now. It has the icon; null while something is used, or if they mean nothing here.
    Engine::Ref<Vek::Hotspot> nearestHotspot;

    static bool AreGlassesOn();  // IsSenseVirtualOn, without creating the manager
    bool isNowProc() const;      // the player is putting them on or taking them off

    void onStart() override;
    void onFrame() override;

private:
    void OnHotspotInteract(Vek::Hotspot* hotspot, Vek::Button* button);
    void OnHotspotReach(Vek::Hotspot* /*hotspot*/, Vek::Button* /*button*/) { HideBufferObjectIfExist(); }
    void OnHotspotStopMovingTo(Vek::Hotspot* /*hotspot*/) { HideBufferObjectIfExist(); }
    void OnCharacterEndPath(Vek::Char* /*character*/, Vek::Paths* /*path*/) { RemoveMark(); }
    void OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) { CheckSceneSense(); }
};
