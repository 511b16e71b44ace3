#pragma once
#include "vekworks/save/remember/RememberRecord.h"

// Components that save how a scene looks. Each belongs on the same object as the component whose state it saves.
// `startState` is only for the beginning.
namespace Engine {
class Renderer;
}

namespace Vek {

/// The object's visibility and how far it has faded.
class RememberVisibility : public RememberRecord<VisibilityData> {
public:
    COMPONENT(RememberVisibility)
    FIELD(Vek_OnOff, startState, Vek_OnOff::On);
    FIELD(bool, affectChildren);
    FIELD(bool, saveColour);  // the sprite's colour; a SpriteFader's alpha is always saved
    void onCreated() override;

private:
    std::vector<Engine::Renderer*> Parts() const;
    bool IsShown() const;
    void Show(bool state);
    void Save(VisibilityData& data) override;
    void Load(const VisibilityData& data) override;
};

/// The transform of an object that is moved by a Moveable or dragged by the player. If it is moving, its
/// destination is saved.
class RememberMoveable : public RememberRecord<MoveableData> {
public:
    COMPONENT(RememberMoveable)
    FIELD(Vek_OnOff, startState, Vek_OnOff::On);
    void onCreated() override;

private:
    void Save(MoveableData& data) override;
    void Load(const MoveableData& data) override;
};

class TrackData : public RememberData {
public:
    FIELD(bool, isOn);
    FIELD(SavedText, enabledStates);  // "ID:1|" for each region that is on, "ID:0|" for the others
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
    // One entry per group, by index.
    FIELD(SavedText, _activeKeyIDs);
    FIELD(SavedText, _values);
};
/// Saves blend shapes, for example a facial expression.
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
