/*
 * Starts the parts of the engine in the constructor, moves them all on by one frame in frame() and
 * ends them in the destructor. The order of the calls matters in all three, as later ones build on
 * what earlier ones have set up. The flags belong to the whole process, not to a Loop, so the
 * constructor sets both anew. quit() only sets a flag: frame() doesn't look at it and runs to its
 * end, and whoever calls frame() has to ask isQuitting().
 */
#include "engine/frame/Loop.h"

#include <SDL2/SDL_events.h>

#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/Classes.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/files/AssetStore.h"
#include "engine/files/Files.h"
#include "engine/frame/Clocks.h"
#include "engine/frame/Routine.h"
#include "engine/frame/Stream.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Sorting.h"
#include "engine/platform/Window.h"
#include "engine/scene/LifeCycle.h"
#include "engine/scene/SceneKeeper.h"
#include "engine/shapes/Touches.h"
#include "engine/sound/Audio.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/text/GlyphAtlas.h"

namespace Engine {

namespace {

bool headless = true;
bool quitting = false;

std::string ownDataFolder() {
    // An empty variable counts as unset. Without HOME too, the folder is below the current
    // directory.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/twenty-fifth-hour";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/twenty-fifth-hour";
}

/// content/game.json says what belongs to no scene: {"scenes": [the build table], "layers": [names],
/// "sortingLayers": [names from the back to the front]}.
std::vector<std::string> readGame(const std::string& content) {
    const auto text = Files::readPath(content + "/game.json");
    if (!text) return {};
    // Comments are allowed in the file, and malformed text doesn't throw here. It gives a
    // discarded value, for which contains() is false and value() throws, so it ends in the warning
    // below.
    const Json game = Json::parse(*text, nullptr, false, true);
    try {
        if (game.contains("layers")) Layers::setNames(game.at("layers").get<std::vector<std::string>>());
        if (game.contains("sortingLayers"))
            SortingLayer::setNames(game.at("sortingLayers").get<std::vector<std::string>>());
        // If this or the sorting layers fail, layer names set before remain in force, but no
        // scenes are returned.
        return game.value("scenes", std::vector<std::string>());
    } catch (const std::exception& error) {
        Log::warning("game.json: " + std::string(error.what()));
        return {};
    }
}

void hear(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: Loop::quit(); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) LifeCycle::focus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) LifeCycle::focus(false);
            break;
        case SDL_APP_WILLENTERBACKGROUND: LifeCycle::paused(true); break;
        case SDL_APP_DIDENTERFOREGROUND: LifeCycle::paused(false); break;
        default: Input::feed(event);
    }
}

}

Loop::Loop(const Settings& settings) {
    headless = settings.headless;
    quitting = false;
    registerEngine(Classes::all());
    Random::seed(headless ? 1 : unsigned(Time::utcTicks()));
    // Has to precede Preferences::load(), which reads from this folder.
    Files::setFolder(settings.data.empty() ? ownDataFolder() : settings.data);
    Preferences::load();
    Clocks::begin();
    Window::open(settings.title, settings.width, settings.height, headless);
    Window::listen(hear);
    Picture::begin();
    Input::open(!headless);
    Audio::open(!headless);
    AssetStore::begin(settings.content);
    // readGame() runs before begin(), so the layer names are set when the scenes begin.
    SceneKeeper::begin(readGame(settings.content));
}

Loop::~Loop() {
    SceneKeeper::end();
    Audio::close();
    // Destroys the coroutines' frames and with them their local variables, whose destructors run
    // while assets, picture and window still exist.
    Detail::endAllRoutines();
    Tweens::end();
    everyFrame().clear();
    AssetStore::end();
    GlyphAtlas::end();
    Picture::end();
    Input::close();
    Window::close();
    // Comes last, so that preferences changed while the other parts end are included.
    Preferences::save();
}

void Loop::frame() {
    using Detail::Stage;
    // Comes first, because the waits checked below compare their due time or frame with the
    // clocks.
    Clocks::frame();
    Window::collectEvents();
    Input::step();
    AssetStore::step();
    SceneKeeper::step();
    EventSystem::step();
    LifeCycle::start();
    // Runs as often as steps are due, perhaps not at all. Don't leave this loop early:
    // Time::delta() is the length of a step until takePhysicsStep() has returned false.
    while (Clocks::takePhysicsStep()) {
        LifeCycle::physicsStep();
        Touches::step();
        Detail::resumeDue(Stage::PhysicsStep);
    }
    LifeCycle::frame();
    everyFrame().raise();
    Tweens::step();
    // A wait for this stage that began earlier in the same frame, say in a listener of
    // everyFrame(), is passed over and first checked in the next frame.
    Detail::resumeDue(Stage::Frame);
    LifeCycle::afterFrame();
    LifeCycle::start();
    // Unlike in Stage::Frame, a wait that began earlier in this frame can end here already. What
    // the routine changes still gets into the picture drawn below.
    Detail::resumeDue(Stage::BeforePicture);
    LifeCycle::carryOutDestruction();
    Audio::step();
    Canvas::updateAll();
    Picture::draw();
    // The picture is drawn but not yet presented, so changes made here show in the next one.
    // Destruction is carried out again afterwards for what these routines have destroyed.
    Detail::resumeDue(Stage::EndOfFrame);
    LifeCycle::carryOutDestruction();
    LifeCycle::bury();
    Window::present();
}

bool Loop::isHeadless() { return headless; }
void Loop::quit() { quitting = true; }
bool Loop::isQuitting() { return quitting; }

}
