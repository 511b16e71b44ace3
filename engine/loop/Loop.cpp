#include "engine/loop/Loop.h"

#include <SDL2/SDL_events.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/Classes.h"
#include "engine/bodies/Contacts.h"
#include "engine/core/ClassOf.h"
#include "engine/core/Graveyard.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Reader.h"
#include "engine/files/AssetStore.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/frame/Clocks.h"
#include "engine/frame/Job.h"
#include "engine/frame/Routine.h"
#include "engine/frame/Stream.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Sorting.h"
#include "engine/picture/Surface.h"
#include "engine/platform/Device.h"
#include "engine/platform/Memory.h"
#include "engine/platform/Screen.h"
#include "engine/platform/Window.h"
#include "engine/scene/LifeCycle.h"
#include "engine/scene/SceneKeeper.h"
#include "engine/scene/Template.h"
#include "engine/shapes/Touches.h"
#include "engine/sound/Audio.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/ImmediateText.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"

namespace Engine {

namespace {

bool headless = true;
bool quitting = false;
bool isAway = false;  // in the background
std::string gameVersion;

/// The settings of the game in content/game.json; all are optional.
struct Game {
    FIELD(std::string, title, "Game");
    FIELD(std::string, version);
    FIELD(std::string, icon);                 // the window's, a square picture
    FIELD(std::string, data, "game");         // name of the folder for saved data
    FIELD(std::vector<std::string>, scenes);  // the build table
    FIELD(std::vector<std::string>, layers, "Default");
    FIELD(std::vector<std::string>, sortingLayers, "Default");  // from back to front

    void read(const std::string& content) {
        const auto text = Files::readPath(content + "/game.json");
        if (!text) return;
        Reader reader(content + "/game.json");
        try {
            reader.read(this, *typeOf<Game>(), reader.parse(*text));
        } catch (const std::exception& error) {
            reader.warn(error.what());
        }
        if (data.empty() || data[0] == '.' || data.find('/') != data.npos) {
            reader.warn("\"data\": \"" + data + "\" is not the name of a folder, so saves go to \"game\"");
            data = "game";
        }
        if (layers.size() <= 32) return;  // as many as a mask has bits
        reader.warn("there are more than 32 layers; \"" + layers[32] + "\" and those after it are left out");
        layers.resize(32);
    }

    std::string dataFolder() const {
        if (const char* own = std::getenv("XDG_DATA_HOME"); own && *own) return std::string(own) + "/" + data;
        const char* home = std::getenv("HOME");
        return std::string(home ? home : ".") + "/.local/share/" + data;
    }
};

constexpr const char* fullScreenKey = "FullScreen";

void showIcon(const std::string& file) {
    try {
        Window::setIcon(surfaceOf(Bitmap::read(file)).get());
    } catch (const std::exception& error) {
        Log::warning("The window has no icon: " + std::string(error.what()));
    }
}

volatile std::sig_atomic_t isToEnd = 0;

/// The first signal ends the game properly, a second one at once.
void hearSignals() {
    struct sigaction action {};
    action.sa_handler = [](int) { isToEnd = 1; };
    action.sa_flags = SA_RESETHAND;
    for (const int signal : {SIGTERM, SIGHUP, SIGINT}) ::sigaction(signal, &action, nullptr);
    std::signal(SIGPIPE, SIG_IGN);  // whoever reads the game's messages may stop doing so
}

/// In the background the game stands still and is silent. It comes back where it was.
void setAway(bool away) {
    if (away == isAway) return;
    isAway = away;
    Clocks::setStopped(away);
    Audio::setStopped(away);
    LifeCycle::paused(away);
}

void hearFocus(bool focused) {
    if (!focused) Input::letGo();
    LifeCycle::focus(focused);
    setAway(!focused);
}

/// As in most programs
bool isForFullScreen(const SDL_KeyboardEvent& key) {
    return key.keysym.sym == SDLK_F11 || (key.keysym.sym == SDLK_RETURN && (key.keysym.mod & KMOD_ALT));
}

void hear(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            setAway(false);  // for it may ask first
            Loop::close();
            break;
        case SDL_APP_TERMINATING:
            Loop::end();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) hearFocus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) hearFocus(false);
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            setAway(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            setAway(false);
            break;
        case SDL_APP_LOWMEMORY:
            Device::onLowMemory.raise();
            break;
        case SDL_MOUSEMOTION:
        case SDL_MOUSEWHEEL:
        case SDL_FINGERMOTION:
            if (!isAway) Input::feed(event);  // else it is meant for another window
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_FINGERDOWN:
        case SDL_KEYDOWN:
            setAway(false);  // not every system tells when the window has the focus again
            if (event.type == SDL_KEYDOWN && isForFullScreen(event.key)) {
                if (!event.key.repeat) Screen::setFullScreen(!Screen::isFullScreen());
                break;
            }
            [[fallthrough]];
        default:
            Input::feed(event);
    }
}

void hearTheEnd() {
    if (!isToEnd) return;
    isToEnd = 0;
    Loop::end();
}

/// The window can still be uncovered and resized.
void stay() {
    constexpr int longestWait = 100;  // milliseconds
    if (!headless) SDL_WaitEventTimeout(nullptr, longestWait);
    hearTheEnd();
    Window::collectEvents(hear);
    Audio::step();
    Canvas::updateAll();
    if (Window::isSeen()) Picture::draw();
    Window::present();
}

}

Loop::Loop(const Settings& settings) {
    Memory::begin();
    headless = settings.headless;
    quitting = isAway = false;
    isToEnd = 0;
    hearSignals();  // before the window opens, or SDL would install its own handlers
    Log::forgetSaid();
    TextLanguage::set(TextLanguage::standard);
    registerEngine(Classes::all());
    Random::seed(headless ? 1 : unsigned(Time::utcTicks()));
    Game game;
    game.read(settings.content);
    gameVersion = game.version;
    Layers::setNames(std::move(game.layers));
    SortingLayer::setNames(std::move(game.sortingLayers));
    Files::setFolder(settings.data.empty() ? game.dataFolder() : settings.data);
    Preferences::load();
    Clocks::begin(headless);
    Window::open(game.title, settings.width, settings.height, headless);
    if (!headless) {
        if (!game.icon.empty()) showIcon(settings.content + "/" + game.icon + ".png");
        if (Preferences::number(fullScreenKey)) Screen::setFullScreen(true);
    }
    Picture::begin();
    Input::open(!headless);
    Audio::open(!headless);
    AssetStore::begin(settings.content);
    SceneKeeper::begin(std::move(game.scenes));
}

Loop::~Loop() {
    SceneKeeper::end();
    Audio::close();
    Tweens::end();
    everyFrame().clear();
    Device::onLowMemory.clear();
    if (!headless) Preferences::set(fullScreenKey, int(Screen::isFullScreen()));
    Preferences::save();
    Jobs::finishAll();
    AssetStore::end();
    Immediate::endTexts();
    GlyphAtlas::end();
    Picture::end();
    Input::close();
    Window::close();
    Log::tellLate();
}

void Loop::frame() {
    using Detail::Stage;
    if (isAway) return stay();
    Clocks::frame();
    Log::tellLate();
    hearTheEnd();
    // Until the next frame, time and input now stay the same for everything.
    Window::collectEvents(hear);
    Input::step();

    // New scenes come before the UI's events, so that a tap meets what is drawn next.
    Template::step();
    AssetStore::step();
    SceneKeeper::step();
    EventSystem::step();
    LifeCycle::start();
    while (Clocks::takePhysicsStep()) {
        LifeCycle::physicsStep();
        Touches::step();
        Contacts::step();
        Detail::resumeDue(Stage::PhysicsStep);
    }

    // First everything moves. What follows others, such as a camera, does so in afterFrame().
    LifeCycle::frame();
    everyFrame().raise();
    Tweens::step();
    Detail::resumeDue(Stage::Frame);
    LifeCycle::afterFrame();

    // Nothing is drawn before its start or after its end.
    LifeCycle::start();
    Detail::resumeDue(Stage::BeforePicture);
    LifeCycle::carryOutDestruction();
    LifeCycle::start();  // of what the last two have made
    Audio::step();
    Canvas::updateAll();
    if (Window::isSeen()) Picture::draw();

    // Routines that wait for the end of the frame can read its picture.
    Detail::resumeDue(Stage::EndOfFrame);
    LifeCycle::carryOutDestruction();
    Graveyard::clear();
    Window::present();
}

const std::string& Loop::version() {
    return gameVersion;
}
void Loop::quit() {
    quitting = true;
}
void Loop::end() {
    quit();
    LifeCycle::paused(true);
}
void Loop::close() {
    if (!mayClose || mayClose()) end();
}
bool Loop::isQuitting() {
    return quitting;
}

}
