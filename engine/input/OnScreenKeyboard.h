#pragma once
#include <string>

/// The on-screen keyboard of phones. On machines with a real keyboard it shows nothing.
namespace Engine::OnScreenKeyboard {

void open();
void close();
bool isOpen();  // until it is closed, also by the player with return or escape
/// The text with what the player has typed and removed in this frame.
std::string edited(std::string text);

void step();  // called by Input once it has taken the frame's sample

}
