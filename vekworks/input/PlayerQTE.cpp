#include "vekworks/input/PlayerQTE.h"

namespace Vek {

void PlayerQTE::UpdateQTE() {}
void PlayerQTE::Win() {}
void PlayerQTE::Lose() {}

}
