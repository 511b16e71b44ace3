#pragma once
#include <string>

/// What phones slide in for typing. On machines with keys it takes what they write, and shows nothing.
namespace Engine::OnScreenKeyboard {

void open(std::string text);  // what is there already, to go on with
void close();
bool isOpen();  // until closed, by the player too: return or escape
const std::string& text();

void step();  // by Input, once the frame's sample is taken

}
