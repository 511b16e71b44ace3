#pragma once
#include "vekworks/save/remember/RememberRecord.h"

// What can be remembered of how a scene looks. Each class lies beside the component whose state it keeps.
namespace Vek {

class LimitVisibility;

/// Whether the object is seen, and how far it has faded.
class RememberVisibility : public RememberRecord<VisibilityData> {
public:
    COMPONENT(RememberVisibility)
    FIELD(Vek_OnOff, startState, Vek_OnOff::On);
    FIELD(bool, affectChildren);
    FIELD(bool, saveColour);  // of the sprite; a SpriteFader keeps its alpha anyway
    void onEnabled() override;

private:
    bool IsShown() const;
    void Show(bool state);
    void Save(VisibilityData& data) override;
    void Load(const VisibilityData& data) override;
};

/// Where something is that a Moveable moves or the player drags. One under way is found where it would have ended.
class RememberMoveable : public RememberRecord<MoveableData> {
public:
    COMPONENT(RememberMoveable)
    FIELD(Vek_OnOff, startState, Vek_OnOff::On);
    void onEnabled() override;

private:
    void Save(MoveableData& data) override;
    void Load(const MoveableData& data) override;
};

class TrackData : public RememberData {
public:
    FIELD(bool, isOn);
    FIELD(SavedText, enabledStates);  // "ID:1|" for each region that is on, "ID:0|" for others
};
/// Which regions of a DragTrack are on.
class RememberTrack : public RememberRecord<TrackData> {
public:
    COMPONENT(RememberTrack)

private:
    void Save(TrackData& data) override;
    void Load(const TrackData& data) override;
};

class ShapeableData : public RememberData {
public:
    // One entry for each group of shapes, by its place.
    FIELD(SavedText, _activeKeyIDs);
    FIELD(SavedText, _values);
};
/// The look on a face, say.
class RememberShapeable : public RememberRecord<ShapeableData> {
public:
    COMPONENT(RememberShapeable)

private:
    void Save(ShapeableData& data) override;
    void Load(const ShapeableData& data) override;
};

class ParticleSystemData : public RememberData {
public:
    FIELD(bool, isPaused);
    FIELD(bool, isPlaying);
    FIELD(float, currentTime);
};
class RememberParticleSystem : public RememberRecord<ParticleSystemData> {
public:
    COMPONENT(RememberParticleSystem)

private:
    void Save(ParticleSystemData& data) override;
    void Load(const ParticleSystemData& data) override;
};

}
