#pragma once
#include <vector>

#include "engine/picture/Sprite.h"
#include "engine/scene/Component.h"
#include "vekworks/character/Steps.h"

namespace Engine {
class Animator;
class SpriteRenderer;
}

namespace Vek {

class Char;

/// Keeps a character's feet from sliding on the ground. It belongs on the same object as the character's Animator.
/// The walk and run clips advance with the distance covered, not with time, and both start at the moment when one
/// foot passes the other. The character also sets off and arrives in that pose.
class Gait : public Engine::Component {
public:
    COMPONENT(Gait)
    static constexpr int order = 2;  // after the character has moved

    FIELD(float, walkStride, 2);  // distance covered by one cycle of the clip (two steps), in local units
    FIELD(float, runStride, 4);
    FIELD(int, pictures, 16);  // sprites in each of the two clips
    FIELD(float, soles, 2);    // distance from the pivot down to the soles

    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, starts);     // replace the first sprites of the walk
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, runStarts);  // the same for running
    /// All sprites of a walk with half the stride, for shorter steps.
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, shortSteps);
    /// Replace the last sprites of the last step: first when the near foot stands, then as many for the far foot.
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, ends);
    /// From a wide step to standing: first with the near foot in front, then as many for the far foot.
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, stops);
    // Shown briefly when it turns to the other side: standing or walking, and running. Meanwhile the picture stays
    // in place, and then it catches up with the character.
    FIELD(Engine::Ref<Engine::Sprite>, turn);
    FIELD(Engine::Ref<Engine::Sprite>, runTurn);

    void onEnabled() override;
    void onAfterFrame() override;

private:
    static constexpr float pictureTime = 0.07f;  // seconds that a sprite for turning or stopping is shown

    bool IsTurning() const { return turning && sinceTurn < pictureTime; }
    float PlacePicture(const Char* figure, bool runs);
    void CatchUp(const Char& figure, float way);
    void Step(Engine::SpriteRenderer& picture, Char* figure, bool runs, float way);
    void LeadClip(Engine::Animator& animator, float phase) const;
    void ShowStep(Engine::SpriteRenderer& picture, bool runs, int number, float drawn) const;
    void Stand(Engine::SpriteRenderer& picture);
    void SetFeet(Engine::SpriteRenderer& picture, float ahead, float width = 1) const;
    Engine::Sprite* SpecialStep(bool runs, bool isShort, int number) const;

    bool isNew = true;
    Engine::Vector3 place{0};  // of the picture
    Engine::Vector3 lag{0};    // from the character to the picture
    Steps steps;
    int aimed = 0;  // how often it has aimed at a foot to stop above
    Engine::Ref<Engine::Sprite> turning;
    bool isMirrored = false;
    int doing = 0;                       // hash of the walk or run state; 0 when standing
    bool hasStarts = true;               // after a turn in a run there are no first steps
    size_t firstStop = 0;                // index of the first sprite for stopping
    float sinceTurn = 1, sinceStop = 1;  // seconds
};

}
