/*
 * Lets timeline clips control the shape groups of a Shapeable. Each shot copies its IDs and
 * intensity into a behaviour; on each frame the mixer takes the previous and the current clip and
 * passes their weighted intensities to the group as an override. The group's timelineTrack tells
 * which mixer wrote to it last, so a mixer that stops releases only the groups it still holds.
 */
#include "vekworks/scenery/ShapeableTrack.h"

#include "vekworks/core/ActiveClips.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/scenery/Shapeable.h"

namespace Vek {

namespace {

class ShapeableClipBehaviour : public Engine::TimelineBehaviour {
public:
    explicit ShapeableClipBehaviour(const ShapeableShot& shot)
        : groupID(shot.groupID), keyID(shot.keyID), intensity(shot.intensity) {}
    bool IsValid() const { return true; }

    int groupID, keyID, intensity;
};

class ShapeableMixer : public Engine::TimelineMixer {
public:
    void onFrame(const Engine::TimelineFrame& frame) override {
        if (!shapeable) shapeable = frame.get<Shapeable>();
        if (!shapeable) return;
        const auto [previous, current] = ActiveClips<ShapeableClipBehaviour>(frame);
        const int groupID = current ? current->groupID : 0;
        ShapeGroup* group = shapeable->GetGroup(groupID);
        bool isBlending = bool(previous);
        // An override sets the keys of a single group, so clips of different groups can't be
        // blended. Only the current one is then shown, and the warning comes once per mixer
        // instead of on every frame.
        if (previous && previous->groupID != groupID && previous->intensity >= 1) {
            if (!std::exchange(hasComplained, true))
                VekDebug::LogWarning("Mismatching shape group IDs - cannot blend between them in Timeline",
                                     shapeable);
            isBlending = false;
        }
        if (!group) return;
        const bool isOthers = group->timelineTrack && group->timelineTrack != this;
        // Without a clip this mixer would set the shapes to 0 and so wipe out what the other track
        // shows in the same group.
        if (!current && isOthers) return;
        group->timelineTrack = this;
        // The cast drops the fraction: a weight of 0.5 and an intensity of 75 give 37.
        const auto shown = [](const auto& clip) { return clip ? int(clip.weight * float(clip->intensity)) : 0; };
        const int keyID = current ? current->keyID : 0;
        if (isBlending)
            group->SetTimelineOverride(previous->keyID, shown(previous), keyID, shown(current));
        else
            group->SetTimelineOverride(keyID, shown(current));
    }

    void onStop(const Engine::TimelineFrame&) override {
        if (!shapeable) return;
        for (ShapeGroup& group : shapeable->shapeGroups) {
            if (group.timelineTrack != this) continue;
            group.timelineTrack = nullptr;
            group.ReleaseTimelineOverride();
        }
    }

private:
    Engine::Ref<Shapeable> shapeable;
    bool hasComplained = false;
};

}

std::unique_ptr<Engine::TimelineBehaviour> ShapeableShot::makeBehaviour(Engine::TimelinePlayer&) {
    return std::make_unique<ShapeableClipBehaviour>(*this);
}

std::unique_ptr<Engine::TimelineMixer> ShapeableTrack::makeMixer(Engine::TimelinePlayer&) {
    return std::make_unique<ShapeableMixer>();
}

}
