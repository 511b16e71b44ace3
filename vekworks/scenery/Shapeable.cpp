/*
 * Moves the blend shape weights of a mesh over time, in two ways. A ShapeGroup gives each of its
 * keys a target, and UpdateKeys carries them there from their initial values; Shapeable::Change
 * moves one shape by its index in the mesh, whether or not a group has it. After each frame the
 * groups are updated first and the single change second, so the latter wins where both write the
 * same shape. While a timeline overrides a group, the group's own updates rest.
 */
#include "vekworks/scenery/Shapeable.h"

#include <algorithm>

#include "engine/core/ClassOf.h"
#include "engine/frame/Time.h"
#include "engine/picture/MeshRenderer.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::Curve;
using Engine::MeshRenderer;

namespace {

float now() {
    return float(Engine::Time::now());
}

}

ShapeKey::ShapeKey(const std::vector<int>& idArray) : ID(newID(idArray)) {}
ShapeGroup::ShapeGroup(const std::vector<int>& idArray) : ID(newID(idArray)) {}

void ShapeKey::SetValue(float newValue, MeshRenderer& mesh) {
    value = newValue;
    mesh.setBlendShapeWeight(index, value);
}

// ---- ShapeGroup

template <class Match>
void ShapeGroup::Activate(const Match& isActive, float intensity, float newChangeTime, MoveMethod newMoveMethod,
                          const Curve& newTimeCurve) {
    if (newChangeTime < 0) return;
    // Stays -1 if no key matches. If several do, all of them get the intensity, but the last one
    // counts as the active key.
    activeKey = -1;
    for (size_t i = 0; i < shapeKeys.size(); ++i) {
        ShapeKey& key = shapeKeys[i];
        if (isActive(key)) activeKey = int(i);
        key.targetValue = isActive(key) ? intensity : 0;
        // Starting from the present value lets a new change take over from a running one without a
        // jump: a key that has reached 60 on its way to 100 goes from 60 to 0 when another becomes
        // active.
        key.initialValue = key.value;
    }
    moveMethod = newMoveMethod;
    timeCurve = newTimeCurve;
    changeTime = newChangeTime;
    startTime = now();
}

void ShapeGroup::SetActive(int keyID, float intensity, float newChangeTime, MoveMethod newMoveMethod,
                           const Curve& newTimeCurve) {
    Activate([&](const ShapeKey& key) { return key.ID == keyID; }, intensity, newChangeTime, newMoveMethod,
             newTimeCurve);
}
void ShapeGroup::SetActive(const std::string& keyLabel, float intensity, float newChangeTime,
                           MoveMethod newMoveMethod, const Curve& newTimeCurve) {
    Activate([&](const ShapeKey& key) { return key.label == keyLabel; }, intensity, newChangeTime, newMoveMethod,
             newTimeCurve);
}

const ShapeKey* ShapeGroup::ActiveKey() const {
    // shapeKeys is public and may have become shorter since Activate stored the index, so the
    // upper bound is checked too.
    return activeKey >= 0 && size_t(activeKey) < shapeKeys.size() ? &shapeKeys[size_t(activeKey)] : nullptr;
}
int ShapeGroup::GetActiveKeyID() const {
    return ActiveKey() ? ActiveKey()->ID : -1;
}
float ShapeGroup::GetActiveKeyValue() const {
    return ActiveKey() ? ActiveKey()->targetValue : 0;
}

void ShapeGroup::SetSMR(MeshRenderer* mesh) {
    smr = mesh;
}

void ShapeGroup::UpdateKeys() {
    if (!smr || isTimelineOverride) return;
    const float done =
        changeTime > 0 ? Engine::clamp01(AdvGame::Interpolate(startTime, changeTime, moveMethod, timeCurve)) : 1;
    // Once the time is up, the 0 ends IsChanging and makes the loop write the exact targets,
    // whatever the curve came to. Later calls keep writing them, so a weight that is set directly
    // on the mesh doesn't last if a group has that shape.
    if (now() > startTime + changeTime) changeTime = 0;
    for (ShapeKey& key : shapeKeys)
        key.SetValue(changeTime > 0 ? Engine::lerp(key.initialValue, key.targetValue, done) : key.targetValue,
                     *smr);
}

void ShapeGroup::SetTimelineOverride(int keyID, int intensity) {
    SetTimelineOverride(keyID, intensity, keyID, intensity);
}
void ShapeGroup::SetTimelineOverride(int keyID_A, int intensityA, int keyID_B, int intensityB) {
    isTimelineOverride = true;
    if (!smr) return;
    for (ShapeKey& key : shapeKeys) {
        int intensity = key.ID == keyID_B ? intensityB : 0;
        if (key.ID == keyID_A) intensity = intensityA;
        // The key's target stays as it was, so after the release the next UpdateKeys returns to
        // what SetActive last asked for.
        key.SetValue(float(intensity), *smr);
    }
}

// ---- Shapeable

void Shapeable::onCreated() {
    MeshRenderer* mesh = SkinnedMesh();
    if (!mesh) return;
    for (ShapeGroup& group : shapeGroups) {
        group.SetSMR(mesh);
        // Brings the mesh in line with the keys, whose values also start at 0.
        for (ShapeKey& key : group.shapeKeys) key.SetValue(0, *mesh);
    }
}

MeshRenderer* Shapeable::SkinnedMesh() {
    // A mesh that was found is kept. While there is none, each call searches and warns again.
    if (!skinnedMesh) skinnedMesh = object().getBelow<MeshRenderer>(true);
    if (!skinnedMesh)
        VekDebug::LogWarning("No skinned mesh renderer found on the Shapeable object " + object().name(), this);
    return skinnedMesh;
}

ShapeGroup* Shapeable::GetGroup(int groupID) {
    return firstWith(shapeGroups, groupID, &ShapeGroup::ID);
}
ShapeGroup* Shapeable::GetGroup(const std::string& label) {
    return firstWith(shapeGroups, label, &ShapeGroup::label);
}

void Shapeable::onAfterFrame() {
    for (ShapeGroup& group : shapeGroups) group.UpdateKeys();
    if (isChanging) UpdateChange();
}

void Shapeable::Change(int shape, float target, float duration) {
    if (isChanging && shape != shapeKey) {  // there is room for one, so that ends at once
        // With a time of 0, UpdateChange writes the old shape's target at once. This has to happen
        // before the fields below are overwritten with the new change.
        changeTime = 0;
        UpdateChange();
    }
    shapeKey = shape;
    targetShape = target;
    changeTime = duration;
    isChanging = true;
    startTime = now();
    // Read from the mesh and not from a key, since the shape may belong to no group.
    if (const MeshRenderer* mesh = SkinnedMesh()) originalShape = mesh->blendShapeWeight(shape);
    for (ShapeGroup& group : shapeGroups)  // otherwise a group would change the shape back
        for (ShapeKey& key : group.shapeKeys)
            if (key.index == shape) key.initialValue = key.targetValue = target;
}

bool Shapeable::IsChanging() const {
    return isChanging || std::ranges::any_of(shapeGroups, &ShapeGroup::IsChanging);
}

void Shapeable::EndChanges() {
    std::ranges::for_each(shapeGroups, &ShapeGroup::EndChange);
    // With the times at 0, one normal update writes the final values and clears isChanging.
    changeTime = 0;
    onAfterFrame();
}

void Shapeable::UpdateChange() {
    // A duration of 0 or less counts as done. Otherwise the change is linear: from 20 to 80, half
    // of the time gives 50.
    const float done = changeTime > 0 ? Engine::clamp01((now() - startTime) / changeTime) : 1;
    actualShape = Engine::lerp(originalShape, targetShape, done);
    if (done >= 1) isChanging = false;
    if (skinnedMesh) skinnedMesh->setBlendShapeWeight(shapeKey, actualShape);
}

}
