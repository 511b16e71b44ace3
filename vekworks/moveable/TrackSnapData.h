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

/// DragVector pushes the object along its track; CursorPosition keeps it under the pointer.
ENUMERATION(DragMovementCalculation, DragVector, CursorPosition)

/// A connection from a region to another track.
class TrackSnapConnection {
public:
    FIELD(Engine::Ref<DragTrack>, connectedTrack);

    bool IsValid() const;
    /// Higher if the player drags the object more towards the other track.
    float EvaluateInputScore(DragMovementCalculation calculation, const Moveable_Drag& draggable,
                             Engine::Vector3 dragForce) const;
    void MakeConnection(Moveable_Drag& draggable) const;
};

/// A region of a track. Objects near it snap to its position.
class TrackSnapData {
public:
    FIELD(bool, isDisabled);
    FIELD(float, positionAlong);  // 0 to 1, like the next one
    FIELD(float, width, 0.1f);    // to each side
    FIELD(int, id);
    FIELD(std::vector<TrackSnapConnection>, connections);
    FIELD(Engine::Ref<Cutscene>, cutsceneOnSnap);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnSnap);  // used instead, depending on the track
    FIELD(Engine::Ref<Engine::AudioClip>, soundOnEnter);

    TrackSnapData() = default;
    /// With an unused id.
    TrackSnapData(float positionAlong, const std::vector<int>& idArray);

    int ID() const { return id; }
    float PositionAlong() const { return positionAlong; }
    float Width() const { return width; }
    Engine::AudioClip* SoundOnEnter() const { return soundOnEnter; }
    bool IsEnabled() const { return !isDisabled; }
    void setIsEnabled(bool value) { isDisabled = !value; }

    bool IsWithinRegion(float value) const;
    float GetDistanceFrom(float value) const { return positionAlong - value; }  // below 0 if it is farther back
    Engine::Vector3 GetWorldPosition(const DragTrack& track) const;
    /// Moves the object to a connected track if the player drags it there.
    void EvaluateConnectionPoints(const DragTrack& track, Moveable_Drag& draggable,
                                  Engine::Vector3 dragForce) const;
    void MoveTo(Moveable_Drag& draggable, float speed) const;
    void RunSnapCutscene(ActionListSource source) const;
};

}
