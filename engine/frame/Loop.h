#pragma once
#include <functional>
#include <string>

namespace Engine {

struct Settings {
    std::string content = "content";
    std::string data;  // the persistent folder; "" for the system's own place for it
    int width = 1280, height = 720;
    bool headless = false;  // fixed steps of 1/60 s as fast as they go, a fixed seed, no window
};

/// The engine from its start to its end, one at a time. Its frame is the order in which everything happens.
class Loop {
public:
    explicit Loop(const Settings& settings);
    ~Loop();
    Loop(const Loop&) = delete;

    void frame();
    void frames(int count) {
        while (count-- > 0) frame();
    }

    static bool isHeadless();
    static const std::string& version();  // of the game, as content/game.json says
    static void quit();
    static bool isQuitting();

    // ---- The end comes from outside. As it may come without a word once the game is in the background, it is told
    // as that: Component::onPaused.

    static void end();                             // by the system
    static void close();                           // by the player, with the window
    static inline std::function<bool()> mayClose;  // asked first
};

}
