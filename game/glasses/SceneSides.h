#pragma once
#include <vector>

#include "engine/core/Ref.h"

namespace Engine {
class Material;
class SceneObject;
}
namespace Vek {
class Hotspot;
}

/// The two sides of a scene: what is below "_SetGeometry", and below "_VirtualGeometry", which has a layer of its own.
/// Only the glasses show the other side, and only one side can be touched.
class SceneSides {
public:
    bool IsSenseVirtualOn = false;  // the glasses show the other side
    Engine::Ref<Engine::SceneObject> senseGeometry, senseVirtualGeometry;
    Engine::Ref<Engine::Material> senseCharSharedMaterial;

    /// Finds both sides and shows the normal one.
    void CheckSceneSense();
    /// Switches what can be seen and found, but not IsSenseVirtualOn; ActionSenseOff does everything. Changes that
    /// the story makes meanwhile are kept when the normal side returns.
    void ShowSide(bool isVirtual);
    /// Shows or hides all hotspots of a side. The story can still switch them meanwhile.
    static void ShowHotspots(const Engine::SceneObject* geometry, bool isShown);
    /// Whether the main camera also shows the layer of the other side.
    static void ShowVirtualLayer(bool isShown);
    /// The material must use the shader "Grey".
    static void SetGrey(Engine::Material& material, bool isGrey);
    void sharedMaterialBoolean(bool IsEnable);  // SetGrey for senseCharSharedMaterial
    void SenseVirtualOff();                     // only switches off the other side's objects
    /// Affects only visible parts: sprites and particles.
    static void SetLayerRecursively(Engine::SceneObject& obj, int newLayer);

private:
    void TurnPale(const Engine::SceneObject& thing, const Vek::Hotspot& hotspot);
    void Hide(Engine::SceneObject* object);
    void BringBack();

    // Until the normal side returns
    std::vector<Engine::Ref<Engine::SceneObject>> hidden;
    std::vector<Engine::Ref<Engine::Material>> grey;
};
