#include "vekworks/input/PlayerMovement.h"

namespace Vek {

void PlayerMovement::UpdatePlayerMovement() {}
bool PlayerMovement::IsClickOnUI() const {
    return false;
}

}
