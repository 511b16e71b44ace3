#pragma once

namespace Vek {

class Hotspot;
class InvInstance;
enum class GameState : int;

/// The current state. If no game is running, the state is Normal and everything else is null.
namespace Present {

GameState state();
/// The selected item; null if none is left.
InvInstance* inHand();
/// The item under the pointer; null if none is left.
InvInstance* atPointer();
/// The hotspot that the player is pointing at.
Hotspot* hotspot();
/// False while dialogue options are shown, unless the settings allow using things meanwhile.
bool canReachThings();
/// True if the hotspot label includes the selected item.
bool isItemNamed();

}

}
