#pragma once
#include <functional>
#include <string>

namespace Engine {

struct Settings {
    std::string content = "content";
    std::string data;  // the folder for saved data; "" for the system's default
    int width = 1280, height = 720;
    bool headless = false;  // fixed steps of 1/60 s, run as fast as possible; a fixed seed; no window
};

/// The engine runs for as long as this exists; there can be only one at a time. Its frame() shows the order in which
/// everything happens.
class Loop {
public:
    explicit Loop(const Settings& settings);
    ~Loop();
    Loop(const Loop&) = delete;

    void frame();
    void frames(int count) {
        while (count-- > 0) frame();
    }

    static const std::string& version();  // of the game, from content/game.json
    static void quit();
    static bool isQuitting();  // then whoever calls frame() must stop doing so

    // ---- Ending from outside. A game in the background may be ended without further notice, so components get
    // onPaused() before that.

    static void end();                             // called by the system
    static void close();                           // called when the player closes the window or quits
    static inline std::function<bool()> mayClose;  // asked first
};

}
