/*
 * Picks a walking, running, talking or idle animation for a character by comparing its position
 * with that of the previous frame. The shot creates a behaviour that finds the character on its
 * first frame, checks that its engine is suitable and then animates it. While the character moves,
 * the shot is registered with it as the active one, which makes Char work out its speed without
 * charState and leave the moving to the timeline. Standing still or pausing withdraws it.
 */
#include "vekworks/character/CharacterAnimation2DTrack.h"

#include <optional>

#include "engine/frame/Time.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

namespace {

class CharacterAnimation2DBehaviour : public Engine::TimelineBehaviour {
public:
    // Holds the shot by reference, so the shot must outlive the behaviour.
    explicit CharacterAnimation2DBehaviour(CharacterAnimation2DShot& shot) : activeShot(shot) {}

    void onPlay(const Engine::TimelineFrame&) override { hasComplained = false; }

    void onFrame(const Engine::TimelineFrame& frame, const Engine::TimelineInput&) override {
        if (!character) character = frame.get<Char>();
        if (!character || !CanAnimate()) return;
        if (activeShot.forceDirection)
            character->SetLookDirection(AdvGame::GetCharLookVector(activeShot.charDirection),
                                        activeShot.turnInstantly);
        const Engine::Vector3 position = character->transform().position();
        // The first frame has nothing to compare with, so it only stores the position.
        if (lastFramePosition) Animate((position - *lastFramePosition) * Engine::Time::delta() * 1000.0f);
        lastFramePosition = position;
    }

    void onPause(const Engine::TimelineFrame&) override {
        SetOverrideState(false);
        // Otherwise the first frame after a pause would take a change of place in the meantime for
        // walking.
        lastFramePosition.reset();
    }

private:
    // Must succeed before Animate, which uses the animation engine without checking it for null.
    bool CanAnimate() {
        const std::string start = "The 2D character animation track requires that ",
                          name = character->object().name();
        const AnimEngine* engine = character->GetAnimEngine();
        if (!engine) return Complain(start + name + "'s has an animation engine.");
        if (!engine->isSpriteBased) return Complain(start + name + "'s animation is sprite-based.");
        if (character->turn2DCharactersIn3DSpace)
            return Complain("For the 2D character animation track to work, " + name +
                            "'s 'Turn root object in 3D?' must be unchecked.");
        return true;
    }

    /// Warns once per clip, not every frame.
    bool Complain(const std::string& message) {
        if (!std::exchange(hasComplained, true)) VekDebug::LogWarning(message, character);
        return false;
    }

    /// Of the movement, only the direction counts, and whether there is any.
    void Animate(Engine::Vector3 moved) {
        AnimEngine& engine = *character->GetAnimEngine();
        if (!Engine::isNear(glm::dot(moved, moved), 0)) {
            SetOverrideState(true);
            if (activeShot.moveSpeed == PathSpeed::Run)
                engine.PlayRun();
            else
                engine.PlayWalk();
            if (!activeShot.forceDirection)
                character->SetLookDirection({moved.x, 0, moved.y}, activeShot.turnInstantly);
            return;
        }
        if (character->ShowsTalking())
            engine.PlayTalk();
        else
            engine.PlayIdle();
        SetOverrideState(false);
    }

    void SetOverrideState(bool enable) {
        if (!character) return;
        // Clears the shot only if it is still this one, so that a clip ending late does not switch
        // off another that has taken over.
        if (enable)
            character->setActiveCharacterAnimation2DShot(&activeShot);
        else if (character->ActiveCharacterAnimation2DShot() == &activeShot)
            character->setActiveCharacterAnimation2DShot(nullptr);
    }

    CharacterAnimation2DShot& activeShot;
    Engine::Ref<Char> character;
    std::optional<Engine::Vector3> lastFramePosition;
    bool hasComplained = false;
};

}

std::unique_ptr<Engine::TimelineBehaviour> CharacterAnimation2DShot::makeBehaviour(Engine::TimelinePlayer&) {
    return std::make_unique<CharacterAnimation2DBehaviour>(*this);
}

}
