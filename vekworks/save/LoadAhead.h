#pragma once

namespace Vek {

/// True if a list that a save would go on with can lead to loading the last save, as after a fall. A game that is saved
/// now would never get past that.
bool isLoadAhead();

}
