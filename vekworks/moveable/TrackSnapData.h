#pragma once
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class AudioClip;
}

namespace Vek {

class ActionListAsset;
class Cutscene;
class DragTrack;
class Moveable_Drag;

/// Whether a drag pushes a thing along its track, or the thing keeps below the pointer.
ENUMERATION(DragMovementCalculation, DragVector, CursorPosition)

/// Another track that a thing can go on to from a region.
class TrackSnapConnection {
public:
    FIELD(Engine::Ref<DragTrack>, connectedTrack);

    bool IsValid() const;
    /// The higher, the more the player drags the thing there.
    float EvaluateInputScore(DragMovementCalculation calculation, const Moveable_Drag& draggable,
                             Engine::Vector3 dragForce) const;
    void MakeConnection(Moveable_Drag& draggable) const;
};

/// A place on a track that draws in what comes near it.
class TrackSnapData {
public:
    FIELD(bool, isDisabled);
    FIELD(float, positionAlong);  // from 0 to 1, like the next one
    FIELD(float, width, 0.1f);    // to each side
    FIELD(int, id);
    FIELD(std::vector<TrackSnapConnection>, connections);
    FIELD(Engine::Ref<Cutscene>, cutsceneOnSnap);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnSnap);  // in place of it, if the track says so
    FIELD(Engine::Ref<Engine::AudioClip>, soundOnEnter);

    TrackSnapData() = default;
    /// With a number that the list lacks.
    TrackSnapData(float positionAlong, const std::vector<int>& idArray);

    int ID() const { return id; }
    float PositionAlong() const { return positionAlong; }
    float Width() const { return width; }
    Engine::AudioClip* SoundOnEnter() const { return soundOnEnter; }
    bool IsEnabled() const { return !isDisabled; }
    void setIsEnabled(bool value) { isDisabled = !value; }

    bool IsWithinRegion(float value) const;
    float GetDistanceFrom(float value) const { return positionAlong - value; }
    Engine::Vector3 GetWorldPosition(const DragTrack& track) const;
    /// Takes the thing to the other track that the player drags it to, if there is one.
    void EvaluateConnectionPoints(const DragTrack& track, Moveable_Drag& draggable,
                                  Engine::Vector3 dragForce) const;
    void MoveTo(Moveable_Drag& draggable, float speed) const;
    void RunSnapCutscene(ActionListSource source) const;
};

}
