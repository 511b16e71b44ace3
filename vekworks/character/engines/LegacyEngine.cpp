/*
 * Plays the character's clips directly on its animator. Standard clips loop on layer 0, and the
 * standard field remembers the last one so that calls in every frame don't restart it. The head is
 * posed on the neck layer and the one after it, by showing a clip at a point that matches the
 * angle. Saves hold asset IDs of the clips, which Load turns back into clips.
 */
#include "engine/motion/Animator.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/engines/Engines.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/AssetLoader.h"

namespace Vek {

void AnimEngine_Legacy::PlayStandardAnim(Engine::AnimationClip* clip) {
    Engine::Animator* animator = this->animator();
    // Being the standard clip isn't enough to skip it: if something else has stopped it, it must
    // be started again.
    if (!animator || !clip || (standard == clip && animator->isPlaying(*clip))) return;
    standard = clip;
    AdvGame::PlayAnimClip(animator, 0, clip, AnimPlayMode::Loop, character->animCrossfadeSpeed);
}

void AnimEngine_Legacy::PlayJump() {
    // Only a Player has a jump clip. For other characters the cast gives null, and PlayOrStand
    // falls back to the idle clip.
    const auto* player = dynamic_cast<const Player*>(character.get());
    PlayOrStand(player ? player->jumpAnim.get() : nullptr);
}

// ---- Head

void AnimEngine_Legacy::TurnHead(Engine::Vector2 angles) {
    const int neck = AdvGame::GetAnimLayerInt(AnimLayer::Neck);
    ShowHead(angles.x, Char::farthestHeadAngles.x, character->headLookLeftAnim, character->headLookRightAnim, neck);
    ShowHead(angles.y, Char::farthestHeadAngles.y, character->headLookDownAnim, character->headLookUpAnim,
             neck + 1);  // a layer of its own, so that both directions add up
}

void AnimEngine_Legacy::ShowHead(float angle, float farthest, Engine::AnimationClip* below,
                                 Engine::AnimationClip* above, int layer) {
    Engine::Animator* animator = this->animator();
    // An angle of 0 counts as above. Both clips end up stopped then: the other one just below,
    // this one because it isn't turned far enough.
    Engine::AnimationClip* const clip = angle < 0 ? below : above;
    Engine::AnimationClip* const other = angle < 0 ? above : below;
    if (!animator) return;
    // The opposite clip must go first, or a head that swings from left to right would keep both
    // poses on the same layer. This also happens if there is no clip for the new side.
    if (other) animator->stop(*other);
    if (!clip) return;
    // The share of the farthest angle, used as the position in the clip. With a farthest angle of
    // 0.8, an angle of -0.4 shows the below clip at 0.5, and anything up to 0.016 either way
    // counts as straight ahead.
    const float turned = std::abs(angle) / farthest;
    if (turned > 0.02f)
        AdvGame::PlayAnimClipFrame(animator, layer, clip, turned);
    else
        animator->stop(*clip);  // releases the neck
}

// ---- Saves

void AnimEngine_Legacy::Save(SavedAnimations& saved) const {
    saved.idle = AssetLoader::GetAssetInstanceID(character->idleAnim);
    saved.walk = AssetLoader::GetAssetInstanceID(character->walkAnim);
    saved.run = AssetLoader::GetAssetInstanceID(character->runAnim);
    saved.talk = AssetLoader::GetAssetInstanceID(character->talkAnim);
}

void AnimEngine_Legacy::Load(const SavedAnimations& saved) {
    // The clip in use is passed along with the saved ID, and the result replaces it.
    character->idleAnim = AssetLoader::Restore(character->idleAnim, saved.idle);
    character->walkAnim = AssetLoader::Restore(character->walkAnim, saved.walk);
    character->runAnim = AssetLoader::Restore(character->runAnim, saved.run);
    character->talkAnim = AssetLoader::Restore(character->talkAnim, saved.talk);
}

}
