/*
 * Copies the state of visible, movable and animated scene objects into records and applies it
 * again. Save and Load look up the components on the object at each call, and what they find
 * decides the route: a fader goes before a plain sprite colour, and a draggable before the
 * object's layer. Several Load methods depend on their order, with general state first and the
 * more specific state after it. Lists are read up to the shorter length, so a record still loads
 * if the scene has a different number of entries.
 */
#include "vekworks/save/remember/RememberScenery.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/picture/Light.h"
#include "engine/picture/ParticleSystem.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/shapes/Shapes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/moveable/Moveable_Drag.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/save/remember/Placement.h"
#include "vekworks/scenery/LimitVisibility.h"
#include "vekworks/scenery/Shapeable.h"
#include "vekworks/scenery/SpriteFader.h"

namespace Vek {

// ---- Visibility

namespace {

/// A light must also be turned on.
bool isShown(const Engine::Renderer& one) {
    // Renderers other than lights pass the second test automatically, as the cast gives null for
    // them.
    const auto* light = dynamic_cast<const Engine::Light*>(&one);
    return LimitVisibility::IsShown(one) && (!light || light->isOn);
}

}

/// The object's own renderer, unless that is limited to certain cameras, and with `affectChildren` all others below it.
/// Canvases are renderers, too.
std::vector<Engine::Renderer*> RememberVisibility::Parts() const {
    if (affectChildren) return object().getAllBelow<Engine::Renderer>();
    // With a LimitVisibility on the object the list is empty, so callers that go through the parts
    // leave the object's own renderer alone. Otherwise it holds one entry or none.
    auto* own = get<LimitVisibility>() ? nullptr : get<Engine::Renderer>();
    return own ? std::vector{own} : std::vector<Engine::Renderer*>();
}

bool RememberVisibility::IsShown() const {
    if (const auto* limit = get<LimitVisibility>()) return !limit->IsLockedOff();
    if (const auto* own = get<Engine::Renderer>()) return isShown(*own);
    // Reached only if the object has neither a limiter nor a renderer of its own. One visible
    // child is then enough to count as shown; without affectChildren the list is empty and the
    // answer is false.
    return std::ranges::any_of(Parts(), [](const auto* one) { return isShown(*one); });
}

void RememberVisibility::Show(bool state) {
    LimitVisibility::Show(object(), affectChildren, state);
    // Lights have their own switch, which isShown also checks. Without this loop, a light that was
    // turned off would still count as hidden after being shown.
    for (Engine::Renderer* one : Parts())
        if (auto* light = dynamic_cast<Engine::Light*>(one)) light->isOn = state;
}

void RememberVisibility::onCreated() {
    Show(startState == Vek_OnOff::On);
}

void RememberVisibility::Save(VisibilityData& data) {
    const auto* sprite = get<Engine::SpriteRenderer>();
    // The fader takes precedence: if there is one, the sprite's colour isn't saved even with
    // saveColour. Load makes the same choice, so both sides use the same fields.
    if (const auto* fader = get<SpriteFader>()) {
        data.isFading = fader->isFading;
        if (fader->isFading) {
            data.isFadingIn = fader->fadeType == FadeType::fadeIn;
            data.fadeTime = fader->fadeTime;
            data.fadeStartTime = fader->fadeStartTime;
        }
        data.fadeAlpha = fader->GetAlpha();
    } else if (saveColour && sprite) {
        data.colourR = sprite->colour.r;
        data.colourG = sprite->colour.g;
        data.colourB = sprite->colour.b;
        data.colourA = sprite->colour.a;
    }
    if (const auto* tint = get<FollowTintMap>()) tint->SaveData(data);
    data.isOn = IsShown();
    // For a hidden object that isn't fading, the direction has no meaning, so the field serves as
    // a mark that it was hidden on purpose. Load calls ShowLater for hidden objects whose record
    // lacks it. This must come after isOn and isFading have been set.
    if (!data.isOn && !data.isFading) data.isFadingIn = true;  // in older saves, perhaps only the camera hid it
}

void RememberVisibility::Load(const VisibilityData& data) {
    auto* sprite = get<Engine::SpriteRenderer>();
    if (auto* fader = get<SpriteFader>()) {
        if (data.isFading) {
            fader->Fade(data.isFadingIn ? FadeType::fadeIn : FadeType::fadeOut, data.fadeTime, data.fadeAlpha);
        } else {
            // A fade that is still running has to end first, or it could go on changing the alpha
            // that is set next.
            fader->EndFade();
            fader->SetAlpha(data.fadeAlpha);
        }
    } else if (saveColour && sprite) {
        sprite->colour = {data.colourR, data.colourG, data.colourB, data.colourA};
    }
    if (auto* tint = get<FollowTintMap>()) tint->LoadData(data);
    // Show also sets the lights, so ShowLater comes after it and works on parts that have just
    // been hidden.
    Show(data.isOn);
    if (!data.isOn && !data.isFadingIn)
        for (Engine::Renderer* one : Parts()) LimitVisibility::ShowLater(*one);
}

// ---- Position

namespace {

// The layer is passed as a pointer to the settings member, so the actual layer is looked up in the
// settings and isn't fixed here.
void setLayer(Engine::SceneObject& object, bool isOn) {
    placeOnLayer(object, isOn ? &SettingsManager::hotspotLayer : &SettingsManager::deactivatedLayer);
}

}

void RememberMoveable::onCreated() {
    // A draggable switches itself on or off. The layer is only set directly for objects that have
    // none, and Save and Load make the same distinction.
    const bool isOn = startState == Vek_OnOff::On;
    auto* draggable = get<DragBase>();
    if (!draggable)
        setLayer(object(), isOn);
    else if (isOn)
        draggable->TurnOn(false);
    else
        draggable->TurnOff();
}

void RememberMoveable::Save(MoveableData& data) {
    const auto* own = get<DragBase>();
    data.isOn = own ? own->IsOn(false) : isOnLayer(object(), &SettingsManager::hotspotLayer);
    // Overrides the result above: an object on the distant layer is saved as on, since otherwise
    // loading would turn it off for good.
    if (isOnLayer(object(), &SettingsManager::distantHotspotLayer)) data.isOn = true;  // only out of reach
    if (const auto* draggable = get<Moveable_Drag>()) {
        if (draggable->dragMode == DragMode::LockToTrack && draggable->track)
            data.trackID = Serializer::GetConstantID(&draggable->track->object(), false);
        // The value and turns are saved for a Moveable_Drag in any drag mode, but Load applies
        // them only with LockToTrack. The track's ID is saved only in that mode.
        const Moveable_Drag::Position position = draggable->PositionToKeep();
        data.trackValue = position.value;
        data.revolutions = position.turns;
    }
    savePlacement(data, object());
    if (const auto* moveable = get<Moveable>()) moveable->SaveData(data);
}

void RememberMoveable::Load(const MoveableData& data) {
    auto* draggable = get<DragBase>();
    if (draggable) {
        // An object that the player is holding is released before anything else changes, so that
        // the drag doesn't act on the restored state.
        if (draggable->IsHeld()) draggable->LetGo(true);
        if (data.isOn)
            draggable->TurnOn();
        else
            draggable->TurnOff();
    } else {
        setLayer(object(), data.isOn);
    }
    loadPlacement(data, object());
    // Runs after loadPlacement because the position on the track is more exact than the plain
    // transform. Automatic movement is stopped first, then the object is put on its track, and the
    // turns are restored last, as the track value alone doesn't tell how many there were. The cast
    // gives null if there is no draggable.
    if (auto* onTrack = dynamic_cast<Moveable_Drag*>(draggable);
        onTrack && onTrack->dragMode == DragMode::LockToTrack) {
        onTrack->StopAutoMove(false);
        onTrack->SnapToTrack(ConstantID::GetComponent<DragTrack>(data.trackID, object().scene(), true),
                             data.trackValue);
        onTrack->RestorePosition(data.trackValue, data.revolutions);
    }
    if (auto* moveable = get<Moveable>()) moveable->LoadData(data);
}

// ---- Track regions. The text has one part per region, in order, with the region's ID.

void RememberTrack::Save(TrackData& data) {
    const auto* track = get<DragTrack>();
    if (!track || track->allTrackSnapData.empty()) return;
    std::string states;
    // Regions 3 (on) and 7 (off) give "3:1|7:0|".
    for (const TrackSnapData& region : track->allTrackSnapData)
        states += std::to_string(region.id) + (region.IsEnabled() ? ":1|" : ":0|");
    data.enabledStates = states;
}

void RememberTrack::Load(const TrackData& data) {
    auto* track = get<DragTrack>();
    if (!track) return;
    const auto parts = Engine::split(data.enabledStates.text(), '|');
    // The index only limits how many parts are read; the region itself is found by its ID, so a
    // different order does no harm. Parts that don't have exactly two pieces are skipped, such as
    // an empty one after the last separator.
    for (size_t i = 0; i < std::min(parts.size(), track->allTrackSnapData.size()); ++i) {
        const auto pieces = Engine::split(parts[i], ':');
        if (pieces.size() != 2) continue;
        const auto id = Engine::numberOfText<int>(pieces[0]), state = Engine::numberOfText<int>(pieces[1]);
        // Both numbers must be readable and the ID must be known, otherwise the region stays as it
        // is. A state other than 1 turns it off.
        TrackSnapData* region = id && state ? track->GetSnapData(*id) : nullptr;
        if (region) region->setIsEnabled(*state == 1);
    }
}

// ---- Blend shapes

void RememberShapeable::Save(ShapeableData& data) {
    const auto* shapeable = get<Shapeable>();
    if (!shapeable) return;
    std::vector<int> ids;
    std::vector<float> values;
    // Both lists get one entry per group in the same pass, so that an index means the same group
    // in each.
    for (const ShapeGroup& group : shapeable->shapeGroups) {
        ids.push_back(group.GetActiveKeyID());
        values.push_back(group.GetActiveKeyValue());
    }
    data._activeKeyIDs = ConstantID::ArrayToString(ids);
    data._values = ConstantID::ArrayToString(values);
}

void RememberShapeable::Load(const ShapeableData& data) {
    auto* shapeable = get<Shapeable>();
    const auto ids = ConstantID::StringToIntArray(data._activeKeyIDs);
    const auto values = ConstantID::StringToFloatArray(data._values);
    // If either list can't be read, no group is changed, because an ID without its value is of no
    // use.
    if (!shapeable || !ids || !values) return;
    for (size_t i = 0; i < std::min({shapeable->shapeGroups.size(), ids->size(), values->size()}); ++i)
        shapeable->shapeGroups[i].SetActive((*ids)[i], (*values)[i], 0, MoveMethod::Linear);
}

// ---- Particle systems

void RememberParticleSystem::Save(ParticleSystemData& data) {
    const auto* particles = get<Engine::ParticleSystem>();
    if (!particles) return;
    data.isPaused = particles->isPaused();
    data.isPlaying = particles->isPlaying();
    data.currentTime = particles->time();
}

void RememberParticleSystem::Load(const ParticleSystemData& data) {
    auto* particles = get<Engine::ParticleSystem>();
    if (!particles) return;
    // The time is set before the state, so that playing or pausing starts from the saved moment.
    // Playing is tested first and wins if a record has both flags.
    particles->setTime(data.currentTime);
    if (data.isPlaying)
        particles->play();
    else if (data.isPaused)
        particles->pause();
    else
        particles->stop();
}

}
