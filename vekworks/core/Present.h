#pragma once

namespace Vek {

class Hotspot;
class InvInstance;
enum class GameState : int;

/// What is so at this moment. Where no game is on its state is Normal, and there is none of the others.
namespace Present {

GameState state();
/// The selected item, unless it has run out.
InvInstance* inHand();
/// The item below the pointer, unless it has run out.
InvInstance* atPointer();
/// The one that the player points at.
Hotspot* hotspot();
/// A choice of answers keeps things out of reach, unless the settings say otherwise.
bool canReachThings();
/// The words beside the pointer say what would be done with the selected item.
bool isItemNamed();

}

}
