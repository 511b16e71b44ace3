#pragma once
#include <functional>
#include <string>

union SDL_Event;

/// The one window, its graphics context and its events. Without a display, or when asked to, there is a context
/// alone.
namespace Engine::Window {

/// Throws std::runtime_error when there is no way to draw.
void open(const std::string& title, int width, int height, bool headless);
void close();
bool isOpen();
bool isHeadless();
/// False while it is minimised: then nothing needs to be drawn.
bool isSeen();
/// Puts it aside; the player finds it where the system keeps such windows.
void minimise();

/// Tells every event that has come since the last call, in order.
void collectEvents(const std::function<void(const SDL_Event&)>& hear);

/// Shows what has been drawn into the window, and waits as the screen's settings say.
void present();

}
