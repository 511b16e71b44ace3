/*
 * Adds the animation and timeline classes to the given registry. Animator and TimelinePlayer also
 * get operations under fixed names. Data calls an operation by its string, so renaming the string
 * breaks such data, while the method behind it can change its name freely.
 */
#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/motion/Animator.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/motion/Tracks.h"

namespace Engine {

void registerMotion(Classes& classes) {
    classes.add<AnimationClip>();
    classes.add<AnimationController>();
    classes.add<Animator>().operation("Play", &Animator::playState).operation("SetTrigger", &Animator::trigger);

    classes.add<Timeline>();
    classes.add<TimelineTrack>();
    classes.add<TimelineShot>();
    classes.add<AnimationTrack>();
    classes.add<AnimationShot>();
    classes.add<SoundTrack>();
    classes.add<SoundShot>();
    classes.add<SignalTrack>();
    classes.add<SignalShot>();
    classes.add<TimelinePlayer>()
        .operation("Play", &TimelinePlayer::play)
        .operation("Pause", &TimelinePlayer::pause)
        .operation("Stop", &TimelinePlayer::stop)
        .operation("SetTime", &TimelinePlayer::setTime);
}

}
