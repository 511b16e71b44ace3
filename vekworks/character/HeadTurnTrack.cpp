/*
 * Lets a timeline turn a character's head. Each shot looks up its target and makes a behaviour
 * from it; the track's mixer picks the active clips each frame and passes the result to the
 * character. Mixers share the character's headTurnTrack, which holds the one that last had a clip,
 * so that no other mixer releases the head.
 */
#include "vekworks/character/HeadTurnTrack.h"

#include "engine/motion/TimelinePlayer.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/ActiveClips.h"

namespace Vek {

namespace {

class HeadTurnClipBehaviour : public Engine::TimelineBehaviour {
public:
    HeadTurnClipBehaviour(Engine::Transform* headTurnTarget, Engine::Vector3 headTurnOffset)
        : headTurnTarget(headTurnTarget), headTurnOffset(headTurnOffset) {}
    bool IsValid() const { return headTurnTarget; }

    Engine::Ref<Engine::Transform> headTurnTarget;
    Engine::Vector3 headTurnOffset;
};

class HeadTurnMixer : public Engine::TimelineMixer {
public:
    void onFrame(const Engine::TimelineFrame& frame) override {
        if (!character) character = frame.get<Char>();
        if (!character) return;
        const auto [previous, current] = ActiveClips<HeadTurnClipBehaviour>(frame);
        if (!current) return Release();
        character->headTurnTrack = this;
        Engine::Vector3 offset = current->headTurnOffset;
        // Only the offset is blended; the target is the current clip's from the start. Heights of
        // 1 now and 3 before, weighted 0.25 and 0.75, give 0.25 + 2.25 = 2.5.
        if (previous) offset = offset * current.weight + previous->headTurnOffset * previous.weight;
        character->SetTimelineHeadTurnOverride(current->headTurnTarget, offset, current.weight);
    }
    void onStop(const Engine::TimelineFrame&) override { Release(); }

private:
    /// Without a clip it leaves the head to other tracks.
    void Release() {
        // If another track has had a clip since, the head is following that one's target and must
        // keep it.
        if (!character || character->headTurnTrack != this) return;
        character->headTurnTrack = nullptr;
        character->ReleaseTimelineHeadTurnOverride();
    }

    Engine::Ref<Char> character;
};

}

std::unique_ptr<Engine::TimelineBehaviour> HeadTurnShot::makeBehaviour(Engine::TimelinePlayer& player) {
    // An empty name or a failed search still makes a behaviour, with a null target, for which
    // IsValid is false.
    Engine::SceneObject* target = headTurnTarget.empty() ? nullptr : player.find(headTurnTarget);
    return std::make_unique<HeadTurnClipBehaviour>(target ? &target->transform() : nullptr, localSpaceOffset);
}

std::unique_ptr<Engine::TimelineMixer> HeadTurnTrack::makeMixer(Engine::TimelinePlayer&) {
    return std::make_unique<HeadTurnMixer>();
}

}
