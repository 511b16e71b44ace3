#pragma once
#include <memory>
#include <optional>

#include "engine/motion/Tween.h"
#include "game/common/Singleton.h"
#include "game/glasses/SceneSides.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Sprite;
class SpriteRenderer;
class Template;
}
namespace Vek {
class Button;
class Char;
class Hotspot;
class Menu;
class Paths;
}

/// Manages what several exploration screens share: the mark where the player is walking to, the icon over the
/// hotspot that will be examined, the two sides of a scene, of which the glasses show the other one, and the portrait
/// window.
class IntractIconManager : public PersistentSingleton<IntractIconManager>, public SceneSides {
public:
    COMPONENT(IntractIconManager)
    static void OnAfterSceneLoadRuntimeMethod();
    static IntractIconManager& Instance();  // created when first needed

    // ---- The mark at a point (Walk), or the icon at a hotspot's object (Talk). There is at most one of each. An icon
    // without a picture of its own tells what the hotspot's button does.

    enum class InteractionSpot { Walk, Talk };
    Engine::Ref<Engine::SceneObject> bufferObject, bufferObjectWalk;  // the icon and the mark currently visible
    /// What keys or a pad would use now. It has the icon; null while something is used, or if they mean nothing here.
    Engine::Ref<Vek::Hotspot> nearestHotspot;

    void InteractionShow(InteractionSpot spot, Engine::SceneObject* hotspot, Engine::Vector2 point);
    void HideBufferObjectIfExist();
    void RemoveMark();
    Engine::SceneObject* Icon() const;  // the one currently visible

    static bool AreGlassesOn();  // IsSenseVirtualOn, without creating the manager
    bool isNowProc() const;      // the player is putting them on or taking them off

    // ---- The portrait window

    std::shared_ptr<Vek::Menu> speechbuf;  // a copy of the menu "SubtitlesBG"
    void setSpeechMenu(std::shared_ptr<Vek::Menu> menu) { speechbuf = std::move(menu); }
    std::shared_ptr<Vek::Menu> getSpeechMenu() const { return speechbuf; }
    void RemoveSpeechWindow();
    /// Null if its canvas is gone, for example after a restart.
    static Vek::Menu* SpeechWindow();
    /// Checks the copy, or the original menu if a scene has turned that on itself.
    static bool IsSpeechWindowOn();

    void onStart() override;
    void onFrame() override;

private:
    void OnHotspotInteract(Vek::Hotspot* hotspot, Vek::Button* button);
    void OnHotspotReach(Vek::Hotspot* /*hotspot*/, Vek::Button* /*button*/) { HideBufferObjectIfExist(); }
    void OnHotspotStopMovingTo(Vek::Hotspot* /*hotspot*/) { HideBufferObjectIfExist(); }
    void OnCharacterEndPath(Vek::Char* character, Vek::Paths* path);
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);

    void ShowMark(Engine::Vector2 point);
    void ShowIcon(const Vek::Hotspot& hotspot);
    void Paint(const Vek::Hotspot& hotspot);  // shows on the icon what using it does
    void RestorePicture();
    Engine::SpriteRenderer* Picture() const;  // of the icon
    /// Of that picture, while it shows another one; may be none.
    std::optional<Engine::Ref<Engine::Sprite>> ownSprite;

    Engine::Ref<Engine::Template> mark;
    Engine::Tween fading;  // of the icon
};
