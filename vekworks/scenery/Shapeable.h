#pragma once
#include "engine/core/Curve.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class MeshRenderer;
}

namespace Vek {

/// A blend shape of a mesh.
struct ShapeKey {
    FIELD(int, index, 0);  // in the mesh
    FIELD(std::string, label);
    FIELD(int, ID, 0);
    float value = 0, targetValue = 0, initialValue = 0;  // 0 to 100

    ShapeKey() = default;
    explicit ShapeKey(const std::vector<int>& idArray);
    void SetValue(float newValue, Engine::MeshRenderer& mesh);
};

/// A group of blend shapes of which only one is active, such as all mouth shapes.
class ShapeGroup {
public:
    FIELD(std::string, label);
    FIELD(int, ID, 0);
    FIELD(std::vector<ShapeKey>, shapeKeys);

    ShapeGroup() = default;
    explicit ShapeGroup(const std::vector<int>& idArray);

    /// Changes the shape with this ID or label to the intensity and all others to 0. An unknown ID sets all of them
    /// to 0. A time below 0 changes nothing.
    void SetActive(int keyID, float intensity, float newChangeTime, MoveMethod newMoveMethod,
                   const Engine::Curve& newTimeCurve = {});
    void SetActive(const std::string& keyLabel, float intensity, float newChangeTime, MoveMethod newMoveMethod,
                   const Engine::Curve& newTimeCurve = {});
    int GetActiveKeyID() const;  // -1 if there is none
    float GetActiveKeyValue() const;
    bool IsChanging() const { return changeTime > 0; }
    void EndChange() { changeTime = 0; }
    void UpdateKeys();
    void SetSMR(Engine::MeshRenderer* mesh);  // the mesh that has the shapes

    // Used while a timeline controls them
    void SetTimelineOverride(int keyID, int intensity);
    void SetTimelineOverride(int keyID_A, int intensityA, int keyID_B, int intensityB);
    void ReleaseTimelineOverride() { isTimelineOverride = false; }
    const void* timelineTrack = nullptr;  // the last one that had a clip for it; only for comparison

private:
    template <class Match>
    void Activate(const Match& isActive, float intensity, float newChangeTime, MoveMethod newMoveMethod,
                  const Engine::Curve& newTimeCurve);
    const ShapeKey* ActiveKey() const;

    Engine::Ref<Engine::MeshRenderer> smr;
    int activeKey = -1;  // index of the active shape
    float startTime = 0, changeTime = 0;
    MoveMethod moveMethod = MoveMethod::Linear;
    Engine::Curve timeCurve;
    bool isTimelineOverride = false;
};

/// Controls the blend shapes of the mesh on its object or a child, for example of a face.
class Shapeable : public Engine::Component {
public:
    COMPONENT(Shapeable)
    FIELD(std::vector<ShapeGroup>, shapeGroups);

    Engine::MeshRenderer* SkinnedMesh();
    ShapeGroup* GetGroup(int groupID);
    ShapeGroup* GetGroup(const std::string& label);
    template <class Group, class Key>
    void SetActiveKey(const Group& group, const Key& key, float value, float duration, MoveMethod moveMethod,
                      const Engine::Curve& timeCurve = {}) {
        if (ShapeGroup* found = GetGroup(group)) found->SetActive(key, value, duration, moveMethod, timeCurve);
    }
    template <class Group>
    void DisableAllKeys(const Group& group, float duration, MoveMethod moveMethod,
                        const Engine::Curve& timeCurve = {}) {
        SetActiveKey(group, -1, 0, duration, moveMethod, timeCurve);
    }
    /// Changes a single shape of the mesh, regardless of its group.
    void Change(int shape, float target, float duration);
    bool IsChanging() const;
    void EndChanges();

    void onCreated() override;
    void onAfterFrame() override;

private:
    void UpdateChange();

    Engine::Ref<Engine::MeshRenderer> skinnedMesh;
    bool isChanging = false;
    int shapeKey = 0;
    float targetShape = 0, actualShape = 0, originalShape = 0;
    float startTime = 0, changeTime = 0;
};

}
