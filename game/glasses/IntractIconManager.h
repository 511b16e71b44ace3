#pragma once
#include <memory>
#include <vector>

#include "game/common/Singleton.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Material;
class Template;
}
namespace Vek {
class ActionList;
class Button;
class Char;
class Conversation;
class Hotspot;
class Menu;
class Paths;
}

/// Keeps what screens of the exploration share: the mark where the player was sent to, the icon over what will be
/// looked at, and the two sides of a scene, of which the glasses show the other one.
class IntractIconManager : public PersistentSingleton<IntractIconManager> {
public:
    COMPONENT(IntractIconManager)
    enum class InteractionSpot { Walk, Talk };

    bool IsSenseVirtualOn = false;         // the glasses show the other side of the scene
    bool isNowProc = false;                // they are just being put on or taken off
    std::shared_ptr<Vek::Menu> speechbuf;  // the portrait window, a copy of the menu "SubtitlesBG"
    Engine::Ref<Vek::ActionList> talk;     // the list that has opened it
    Engine::Ref<Engine::SceneObject> senseGeometry, senseVirtualGeometry;  // above what belongs to either side
    Engine::Ref<Engine::Material> senseCharSharedMaterial;
    Engine::Ref<Engine::SceneObject> bufferObject, bufferObjectWalk;  // the icon and the mark that are seen now
    Engine::Ref<Vek::Hotspot> nearestHotspot;

    static void OnAfterSceneLoadRuntimeMethod();
    static IntractIconManager& Instance();  // made when it is first needed

    // ---- The mark at a point, or the icon of a hotspot's object. There is never more than one of either.

    void InteractionShow(InteractionSpot spot, Engine::SceneObject* hotspot, Engine::Vector2 point);
    void HideBufferObjectIfExist();

    // ---- The two sides of a scene: "_SetGeometry", and "_VirtualGeometry" with its layer of the same name

    /// Looks for them, and shows the usual side.
    void CheckSceneSense();
    /// What can be found and seen there. Back on the usual side everything is as the story has made it meanwhile.
    void ShowSide(bool isVirtual);
    /// The hotspot of each thing right below can be found, or not, whatever the story makes of it meanwhile.
    static void ShowHotspots(const Engine::SceneObject* geometry, bool isShown);
    /// What the main camera shows: everything, or all but the other side.
    static void ShowVirtualLayer(bool isShown);
    /// For a material with the shader "Grey".
    static void SetGrey(Engine::Material& material, bool isGrey);
    void sharedMaterialBoolean(bool IsEnable);
    void SenseVirtualOff();
    /// Of what is seen in it: sprites and particles.
    static void SetLayerRecursively(Engine::SceneObject& obj, int newLayer);

    // ---- The portrait window

    void setSpeechMenu(std::shared_ptr<Vek::Menu> menu) { speechbuf = std::move(menu); }
    std::shared_ptr<Vek::Menu> getSpeechMenu() const { return speechbuf; }
    void RemoveSpeechWindow();
    /// None once its canvas is gone, as after a restart.
    static Vek::Menu* SpeechWindow();
    /// The copy or, where a scene turns it on by itself, the menu that it is made from.
    static bool IsSpeechWindowOn();
    static bool AreGlassesOn();

    void onStart() override;
    void onFrame() override;

private:
    void OnInitialiseScene();
    void OnHotspotInteract(Vek::Hotspot* hotspot, Vek::Button* button);
    void OnHotspotReach(Vek::Hotspot* /*hotspot*/, Vek::Button* /*button*/) { HideBufferObjectIfExist(); }
    void OnHotspotStopMovingTo(Vek::Hotspot* /*hotspot*/) { HideBufferObjectIfExist(); }
    void OnCharacterEndPath(Vek::Char* character, Vek::Paths* path);
    void OnClickConversation(Vek::Conversation* conversation, int optionID);
    void OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) { CheckSceneSense(); }
    void RemoveMark();
    void Hide(Engine::SceneObject* object);

    std::vector<Engine::Ref<Engine::SceneObject>> hidden;  // by the glasses, and so are these grey
    std::vector<Engine::Ref<Engine::Material>> grey;
    Engine::Ref<Engine::Template> mark;
};
