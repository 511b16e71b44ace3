#include "engine/Classes.h"

#include "engine/motion/Animator.h"

namespace Engine {

void registerMotion(Classes& classes) {
    classes.add<AnimationClip>();
    classes.add<AnimationController>();
    classes.add<Animator>().operation("Play", &Animator::playState).operation("SetTrigger", &Animator::trigger);
}

}
