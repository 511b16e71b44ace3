/*
 * Puts the moved bones and hands back after the frame.
 */
#include "vekworks/character/MovedBones.h"

namespace Vek {

void MovedBones::onAfterFrame() {
    for (Engine::TurnedBone* bone : {&upperBody, &neck, &eyes}) bone->restore();
    leftHand.restore();
    rightHand.restore();
}

}
