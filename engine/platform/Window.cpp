#include "engine/platform/Window.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>

#include "engine/core/Log.h"
#include "engine/platform/Screen.h"

namespace Engine {

namespace {

using Clock = std::chrono::steady_clock;

struct {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool open = false;
    bool headless = true;
    bool fullScreen = false;
    int width = 1280, height = 720;
    Screen::Size beforeFullScreen{1280, 720};
    Rect safeArea;
    int frameRate = -1;
    int verticalSync = 1;
    bool maySleep = true;
    unsigned unseenFrames = 0;
    Clock::time_point frameDue;
} here;

bool begin(const std::string& title, int width, int height, bool headless) {
    for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"})
        SDL_setenv(name, title.c_str(), 0);  // or task bars would name the program's file
    // The environment variable overrides the hint, so set it during the call.
    const char* asked = SDL_getenv("SDL_VIDEODRIVER");
    const std::string before = asked ? asked : "";
    if (headless) SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (headless && asked) SDL_setenv("SDL_VIDEODRIVER", before.c_str(), 1);
    if (headless && !asked) unsetenv("SDL_VIDEODRIVER");
    if (!started) return false;
    if (!headless && !asked && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_SetError("there is no display");  // and nobody would see the game
        return false;
    }

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // Everything is drawn into our own targets, so the window needs no depth or stencil buffer.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const int place = SDL_WINDOWPOS_CENTERED;
    const Uint32 flags = SDL_WINDOW_OPENGL | (headless ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE);
    if (headless) width = height = 16;  // it is never seen, and its pixels would take memory
    here.window = SDL_CreateWindow(title.c_str(), place, place, width, height, flags);
    here.context = here.window ? SDL_GL_CreateContext(here.window) : nullptr;
    if (here.context) return true;
    if (here.window) SDL_DestroyWindow(here.window);
    here.window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
}

void end() {
    SDL_GL_DeleteContext(here.context);
    SDL_DestroyWindow(here.window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    here.window = nullptr;
    here.context = nullptr;
}

void readSize() {
    int width = 0, height = 0;
    if (!here.headless) SDL_GL_GetDrawableSize(here.window, &width, &height);
    if (width < 1 || height < 1) return;  // a minimised window keeps its size
    here.width = width;
    here.height = height;
}

}

void Window::open(const std::string& title, int width, int height, bool headless) {
    if (here.open) close();
    if (here.window && !headless) end();
    here.headless = headless;
    here.fullScreen = false;
    if (!here.window && !begin(title, width, height, headless))
        throw std::runtime_error("The game can't be shown: " + std::string(SDL_GetError()));
    here.open = true;
    here.width = width;
    here.height = height;
    readSize();
    Screen::setVerticalSync(here.verticalSync);
    Screen::setMaySleep(true);  // SDL disables the screen saver by default
}

void Window::close() {
    if (!here.open) return;
    here.open = false;
    here.safeArea = {};
    if (!here.headless) end();  // creating a headless context is slow, so the next open() reuses it
}

void Window::setIcon(SDL_Surface* picture) {
    if (!here.headless) SDL_SetWindowIcon(here.window, picture);
}

bool Window::isOpen() {
    return here.open;
}
bool Window::isHeadless() {
    return here.headless;
}

bool Window::isSeen() {
    return here.headless || !(SDL_GetWindowFlags(here.window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void Window::minimise() {
    if (!here.headless) SDL_MinimizeWindow(here.window);
}

void Window::collectEvents(const std::function<void(const SDL_Event&)>& hear) {
    SDL_Event event;
    while (here.open && SDL_PollEvent(&event)) {
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) readSize();
        hear(event);
    }
}

void Window::present() {
    if (here.headless) {  // without a swap, the driver would queue the commands of all frames
        constexpr int fewFrames = 8;
        if (++here.unseenFrames % fewFrames == 0) glFlush();
        return;
    }
    if (isSeen()) SDL_GL_SwapWindow(here.window);
    double rate = Screen::refreshRate().value();
    if (here.verticalSync > 0)
        rate *= 1.25 / here.verticalSync;  // vsync has already waited; this is for displays without it
    else if (here.frameRate > 0)
        rate = here.frameRate;
    here.frameDue += std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1 / rate));
    const auto now = Clock::now();
    if (here.frameDue < now)
        here.frameDue = now;  // too late: don't rush the next frames to catch up
    else
        std::this_thread::sleep_until(here.frameDue);
}

int Screen::width() {
    return here.width;
}
int Screen::height() {
    return here.height;
}

void Screen::setSize(int width, int height) {
    if (width < 1 || height < 1) return;
    if (here.fullScreen) here.beforeFullScreen = {width, height};
    here.width = width;
    here.height = height;
    if (here.window && !here.headless) {
        SDL_SetWindowSize(here.window, width, height);
        readSize();
    }
}

Rect Screen::safeArea() {
    if (here.safeArea.width > 0 && here.safeArea.height > 0) return here.safeArea;
    return {0, 0, static_cast<float>(here.width), static_cast<float>(here.height)};
}
void Screen::setSafeArea(Rect area) {
    here.safeArea = area;
}

Screen::Ratio Screen::refreshRate() {
    SDL_DisplayMode mode;
    if (here.window && !here.headless && SDL_GetWindowDisplayMode(here.window, &mode) == 0 && mode.refresh_rate > 0)
        return {mode.refresh_rate, 1};
    return {60, 1};
}

Screen::Size Screen::displaySize() {
    SDL_DisplayMode mode;
    if (here.window && !here.headless &&
        SDL_GetDesktopDisplayMode(std::max(SDL_GetWindowDisplayIndex(here.window), 0), &mode) == 0)
        return {mode.w, mode.h};
    return {here.width, here.height};
}

int Screen::frameRate() {
    return here.frameRate;
}
void Screen::setFrameRate(int rate) {
    here.frameRate = rate;
}
int Screen::verticalSync() {
    return here.verticalSync;
}
void Screen::setVerticalSync(int refreshes) {
    here.verticalSync = refreshes;
    if (here.window && !here.headless) SDL_GL_SetSwapInterval(refreshes);
}

bool Screen::isFullScreen() {
    return here.fullScreen;
}
void Screen::setFullScreen(bool on) {
    if (here.window && !here.headless &&
        SDL_SetWindowFullscreen(here.window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) != 0)
        return Log::warning(std::string("The window stays as it is: ") + SDL_GetError());
    if (on && !here.fullScreen) here.beforeFullScreen = {here.width, here.height};
    if (!on && here.fullScreen) {  // the system tells it only later
        here.width = here.beforeFullScreen.width;
        here.height = here.beforeFullScreen.height;
    }
    here.fullScreen = on;
    if (on) readSize();
}

bool Screen::maySleep() {
    return here.maySleep;
}
void Screen::setMaySleep(bool may) {
    here.maySleep = may;
    if (!here.window) return;
    if (may)
        SDL_EnableScreenSaver();
    else
        SDL_DisableScreenSaver();
}

}
