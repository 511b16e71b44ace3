#pragma once
#include <string>

/// The on-screen keyboard of phones. On machines with a real keyboard it shows nothing and takes the typed text.
namespace Engine::OnScreenKeyboard {

void open(std::string text);  // `text` is what is already there, to be edited
void close();
bool isOpen();  // until it is closed, also by the player with return or escape
const std::string& text();

void step();  // called by Input once it has taken the frame's sample

}
