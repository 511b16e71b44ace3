#pragma once

namespace Vek {

class Hotspot;
class InvInstance;
class Speech;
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
/// The line that began last; null if nobody speaks.
Speech* speech();
/// False while dialogue options are shown, unless the settings allow using things meanwhile.
bool canReachThings();
/// True if the hotspot label includes the selected item.
bool isItemNamed();

}

}
