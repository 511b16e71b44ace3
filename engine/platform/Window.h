#pragma once
#include <functional>
#include <string>

struct SDL_Surface;
union SDL_Event;

/// The game's only window, with its graphics context and events. Headless, there is only the context.
namespace Engine::Window {

/// Throws std::runtime_error if there is no display, or no graphics context can be created.
void open(const std::string& title, int width, int height, bool headless);
void close();
void setIcon(SDL_Surface* picture);
bool isOpen();
bool isHeadless();
/// False while it is minimised, when nothing needs to be drawn.
bool isSeen();
/// Minimises it; the player can restore it through the system.
void minimise();

/// Passes on all events since the last call, in order.
void collectEvents(const std::function<void(const SDL_Event&)>& hear);

/// Shows the frame and waits according to the screen's settings.
void present();

}
