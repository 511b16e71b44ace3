/*
 * Decides when an object is within a region of a track, moves it to the region's position, and
 * switches it to a connected track if the player drags it that way. EvaluateConnectionPoints
 * scores the present track and each valid connection with the same function, so the results can be
 * compared. The score depends on the track's calculation mode: closeness to the pointer, or the
 * part of the drag force that points along the track.
 */
#include "vekworks/moveable/TrackSnapData.h"

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/moveable/DragTrack.h"
#include "vekworks/moveable/Moveable_Drag.h"

namespace Vek {

using Engine::Vector3;

namespace {

// Returns null if the track has no regions. The pointer refers to an element of the track's own
// list, so it mustn't be kept while that list changes.
const TrackSnapData* nearestRegion(const DragTrack& track, Vector3 place) {
    const auto wayTo = [&](const TrackSnapData& region) {
        return glm::distance(region.GetWorldPosition(track), place);
    };
    const auto nearest = std::ranges::min_element(track.allTrackSnapData, {}, wayTo);
    return nearest == track.allTrackSnapData.end() ? nullptr : &*nearest;
}

/// How strongly the player drags an object along the track from this position.
float score(const DragTrack& track, float value, DragMovementCalculation calculation, Vector3 dragForce) {
    if (calculation == DragMovementCalculation::CursorPosition) {
        const PlayerInput* input = KickStarter::playerInput();
        // The distance is negated so that the nearer track scores higher.
        return input ? -track.GetMinDistanceToScreenPoint(input->GetMousePosition()) : 0;
    }
    const float along = glm::dot(dragForce, track.DirectionAt(value));
    // At the end of a track it can't be dragged any farther.
    const bool isAtEnd = !track.Loops() && (along < 0 ? value <= 0 : value >= 1);
    // The sign of the force only matters for the end check, as a track can be followed either way.
    // At the far end, a forward force scores 0, so a connected track with even 0.5 wins.
    return isAtEnd ? 0 : std::abs(along);
}

}

// ---- Connections

bool TrackSnapConnection::IsValid() const {
    // EvaluateInputScore and MakeConnection dereference the nearest region without a check, so
    // this must be true before they are called.
    return connectedTrack && connectedTrack->TypeSupportsSnapConnections() &&
           !connectedTrack->allTrackSnapData.empty();
}

float TrackSnapConnection::EvaluateInputScore(DragMovementCalculation calculation, const Moveable_Drag& draggable,
                                              Vector3 dragForce) const {
    const TrackSnapData& region = *nearestRegion(*connectedTrack, draggable.transform().position());
    return score(*connectedTrack, region.positionAlong, calculation, dragForce);
}

void TrackSnapConnection::MakeConnection(Moveable_Drag& draggable) const {
    // Picks the region in the same way as EvaluateInputScore, so the object lands at the place
    // that was scored.
    const TrackSnapData& region = *nearestRegion(*connectedTrack, draggable.transform().position());
    draggable.SnapToTrack(connectedTrack, region.positionAlong);
}

// ---- Regions

TrackSnapData::TrackSnapData(float positionAlong, const std::vector<int>& idArray)
    : positionAlong(positionAlong), id(newID(idArray)) {}

bool TrackSnapData::IsWithinRegion(float value) const {
    // The borders are included: a region at 0.5 with a width of 0.25 reaches from 0.25 to 0.75.
    return IsEnabled() && std::abs(GetDistanceFrom(value)) <= width;
}

Vector3 TrackSnapData::GetWorldPosition(const DragTrack& track) const {
    return track.GetGizmoPosition(positionAlong);
}

void TrackSnapData::EvaluateConnectionPoints(const DragTrack& track, Moveable_Drag& draggable,
                                             Vector3 dragForce) const {
    const DragMovementCalculation calculation = track.dragMovementCalculation;
    if (calculation == DragMovementCalculation::CursorPosition) {
        constexpr float near = 0.05f;  // of the screen's height; no track is chosen while the pointer is this near
        const PlayerInput* input = KickStarter::playerInput();
        if (!input || DragTrack::ScreenDistance(draggable.transform().position(), input->GetMousePosition()) < near)
            return;
    }
    const TrackSnapConnection* chosen = nullptr;
    // The present track sets the score to beat, so the object stays on it in a tie.
    float best = score(track, positionAlong, calculation, dragForce);
    for (const TrackSnapConnection& connection : connections) {
        if (!connection.IsValid() || connection.connectedTrack == &track) continue;
        const float own = connection.EvaluateInputScore(calculation, draggable, dragForce);
        if (own <= best) continue;
        best = own;
        chosen = &connection;
    }
    // Connecting waits until the loop is over because it moves the object, whose position the
    // scores depend on.
    if (chosen) chosen->MakeConnection(draggable);
}

void TrackSnapData::MoveTo(Moveable_Drag& draggable, float speed) const {
    // At 2.75 along a track with counted turns, trackValue is 0.75. A region at 0.5 is -0.25 away,
    // so the target is 2.5 and not 0.5, which would unwind two turns.
    const float position =
        draggable.GetPositionAlong() + GetDistanceFrom(draggable.trackValue);  // within the same turn
    draggable.AutoMoveAlongTrack(position, speed, true, Engine::Layers::mask({"Default"}), id);
}

void TrackSnapData::RunSnapCutscene(ActionListSource source) const {
    if (source == ActionListSource::AssetFile)
        AdvGame::RunActionListAsset(actionListAssetOnSnap);
    else if (cutsceneOnSnap)
        cutsceneOnSnap->Interact();
}

}
