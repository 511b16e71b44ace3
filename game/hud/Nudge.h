#pragma once
#include "engine/motion/Tweens.h"
#include "game/sound/VekSoundSupporter.h"

/// The answer of a hint that is touched before it can be solved: it gives way a little.
inline Engine::Tween Nudge(Engine::Component& hint) {
    VekSoundSupporter::PlayCue("FusenNotYet");
    const Engine::Sequence nudge;
    nudge.append(moveLocalTo<0>(hint.transform(), 10, 0.08f).ease(Engine::Ease::OutSine))
        .append(moveLocalTo<0>(hint.transform(), 0, 0.14f).ease(Engine::Ease::InOutSine));
    return nudge.boundTo(&hint);
}
