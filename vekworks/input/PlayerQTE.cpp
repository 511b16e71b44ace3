#include "vekworks/input/PlayerQTE.h"

namespace Vek {

void PlayerQTE::UpdateQTE() {}
float PlayerQTE::GetProgress() {
    return progress;
}
float PlayerQTE::GetRemainingTimeFactor() const {
    return 0;
}
void PlayerQTE::Win() {}
void PlayerQTE::Lose() {}

}
