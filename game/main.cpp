/*
 * Starts the program: reads the options, opens the engine's loop and the first scene, and runs
 * frames until something ends them. main() either prints one of the reference pages or hands the
 * options to run(), which fills in defaults, sets up the framework and the player's folder, and
 * then steers the loop and an optional play. The options travel as one Words value that run() may
 * still change. Exceptions end in main(), which turns them into exit code 2; run() itself returns
 * 1 for a failed play or a case that can't start.
 */
#include <SDL2/SDL_main.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/Classes.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "engine/loop/Loop.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/play/Look.h"
#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Audio.h"
#include "engine/sound/Recording.h"
#include "engine/text/Utf.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/boot/FolderNotice.h"
#include "game/debug/Placing.h"
#include "game/debug/Ready.h"
#include "game/debug/Told.h"
#include "game/debug/WayBack.h"
#include "game/input/GameReset.h"
#include "game/mistakes/Mistakes.h"
#include "game/online/SocialService.h"
#include "game/settings/SettingManager.h"
#include "vekworks/Classes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/play/ActionsPage.h"
#include "vekworks/play/ComponentsPage.h"
#include "vekworks/play/PlaySteps.h"
#include "vekworks/scene/MultiSceneChecker.h"

using namespace Engine;
using Qarn::Bootup::FolderNotice;

namespace {

constexpr const char* help = R"(The Twenty-Fifth Hour, a small case to investigate.

./play [options]

  --scene NAME     start in this scene (content/scenes/NAME.json)
  --content DIR    play the content of another folder
  --data DIR       folder for saves and preferences; without it, plays and
                   headless runs begin as a new player and leave yours alone
  --size WxH       the window's size, by default 1280x720
  --cloud DIR      folder for sharing saves and achievements between installations
  --cloud-delay N  its response time in seconds, by default 0.3
  --offline        start without a network
  --place          print a thing to paste for each frame that is drawn round a part
                   of a room
  --log            show the log
  --actions        print the page of all actions that lists can use
  --components     print the page of all components that objects can have

To run without a player:
  --headless       no window; time runs as fast as the machine allows
  --play FILE      run a play (see tests/plays/)
  --film DIR       show the play on sheets of small pictures (see tools/film)
  --seconds N      quit after N seconds of game time
  --shot FILE      save the last picture as a PNG file
  --sound FILE     record the sound as a WAV file

Without a display it runs headless, by default for 4 seconds.
Exit codes: 0 for success, 1 if a play failed or was not over in time,
2 for invalid options.
)";

struct Words {
    Settings settings;
    Qarn::PlayerServices::Setup services;
    std::string scene, play, film, shot, sound;
    // With 0 the run ends after its first frame. Left unset, run() may fill in a default;
    // otherwise the play or the player ends it.
    std::optional<float> seconds;
    bool log = false, place = false, help = false, actions = false, components = false;
    bool isForAuthors = false;  // the content was named
};

// Takes 0 and above; a negative number or text that numberOfText() can't read throws, and main()
// then exits with 2.
float secondsOf(const std::string& option, const std::string& text) {
    const auto seconds = numberOfText<float>(text);
    if (!seconds || *seconds < 0) throw std::invalid_argument(option + " needs a number");
    return *seconds;
}

void readSize(const std::string& text, Settings& settings) {
    constexpr int most = 8192;
    // For 1280x720 this is 4, which gives 1280 and 720. Without an x the width is read from the
    // whole text, and the missing height leads to the exception.
    const size_t x = text.find('x');
    const auto width = numberOfText<int>(text.substr(0, x));
    const auto height = x == text.npos ? std::nullopt : numberOfText<int>(text.substr(x + 1));
    if (!width || !height || *width < 1 || *height < 1 || *width > most || *height > most)
        throw std::invalid_argument("--size needs something like 1280x720");
    settings.width = *width;
    settings.height = *height;
}

Words understand(int count, char** words) {
    Words result;
    // Both maps point into `result`, so an option writes straight to its field, and `result` must
    // stay in place until the loop is over.
    const std::map<std::string, bool*> switches{
        {"--help", &result.help},       {"-h", &result.help},
        {"--actions", &result.actions}, {"--components", &result.components},
        {"--log", &result.log},         {"--headless", &result.settings.headless},
        {"--place", &result.place}};
    const std::map<std::string, std::string*> texts{{"--content", &result.settings.content},
                                                    {"--data", &result.settings.data},
                                                    {"--cloud", &result.services.folder},
                                                    {"--scene", &result.scene},
                                                    {"--play", &result.play},
                                                    {"--film", &result.film},
                                                    {"--shot", &result.shot},
                                                    {"--sound", &result.sound}};
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        // Moves i on to the value, so the loop doesn't take it for an option: in --scene --log the
        // scene is called --log. An option that lacks its value as the last word throws.
        const auto next = [&]() -> std::string {
            if (++i == count) throw std::invalid_argument(word + " needs a value");
            return words[i];
        };
        result.isForAuthors |= word == "--content";
        if (switches.contains(word))
            *switches.at(word) = true;
        else if (texts.contains(word))
            *texts.at(word) = next();
        else if (word == "--offline")
            result.services.network = Qarn::PlayerServices::Network::None;
        else if (word == "--cloud-delay")
            result.services.delay = secondsOf(word, next());
        else if (word == "--seconds")
            result.seconds = secondsOf(word, next());
        else if (word == "--size")
            readSize(next(), result.settings);
        else
            throw std::invalid_argument("\"" + word + "\" is unknown");
    }
    return result;
}

// A variable that is set but empty counts as unset. SDL_VIDEODRIVER alone is enough, so a chosen
// SDL driver gets the windowed path without a display server.
bool hasDisplay() {
    const auto isSet = [](const char* name) {
        const char* value = std::getenv(name);
        return value && *value;
    };
    return isSet("DISPLAY") || isSet("WAYLAND_DISPLAY") || isSet("SDL_VIDEODRIVER");
}

bool showsWholeLog = false;  // overrides the settings of the case

/// The framework's log only informs its listeners. This passes messages on to the engine's log.
std::string passOn(const std::string& message, Vek::DebugLogType type, Object* context, bool isDisplayed) {
    if (!isDisplayed && !showsWholeLog) return message;
    constexpr int mostCharacters = 500;  // some messages contain a whole saved game
    // A message of 600 characters is logged as its first 500 with an ellipsis. Only this copy is
    // cut; the caller gets the message back whole.
    std::string text = Utf::part(message, 0, mostCharacters);
    if (text.size() < message.size()) text += " …";
    if (type == Vek::DebugLogType::Info) {
        Log::info(text);
        return message;
    }
    const std::string place = Vek::VekDebug::PlaceOf(context);
    if (!place.empty()) text += " (" + place + ")";
    type == Vek::DebugLogType::Warning ? Log::warnOnce(text) : Log::error(text);
    return message;
}

/// The folder of a player who has never played, removed at the end.
struct NewPlayer {
    const std::string folder = make();

    NewPlayer() = default;
    // The error code keeps a failed removal from throwing out of the destructor; a folder that
    // can't be removed is left behind.
    ~NewPlayer() {
        std::error_code error;
        std::filesystem::remove_all(folder, error);
    }
    // With two copies, the first to go would remove the folder of the other.
    NewPlayer(const NewPlayer&) = delete;

private:
    /// No process that was killed has left anything in it. Only a play that restarts goes on in the same one.
    static std::string make() {
        constexpr const char* variable = "NEW_PLAYER_FOLDER";
        if (const char* present = std::getenv(variable)) return present;
        std::string made = std::filesystem::temp_directory_path() / "new-player-XXXXXX";
        // mkdtemp() writes the final name over the six X in `made` itself, so from here on it
        // names the real folder.
        if (!mkdtemp(made.data())) throw std::runtime_error("There is no room for a new player in " + made);
        setenv(variable, made.c_str(), 1);
        return made;
    }
};

/// Shows a window, for players who didn't start the game in a terminal.
void tellOfTakenFolder(Settings settings) {
    // The player's own folder is in use, so this loop gets a temporary one. It is declared before
    // the loop, hence removed after the loop has closed.
    const NewPlayer player;
    settings.data = player.folder;
    Loop loop(settings);
    FolderNotice::Show(loop, FolderNotice::Reason::Taken);
}

void showWholeLog() {
    showsWholeLog = true;
    Log::setEnabled(false);  // the message has been shown already, and must appear only once
    Log::listen([](Log::Level level, std::string_view text) {
        // A string_view needn't end with a null character, so the length is passed, as the int
        // that %.*s demands.
        std::fprintf(stderr, "%8.2f  %s%.*s\n", Time::now(), Log::markOf(level), int(text.size()), text.data());
    });
}

/// Goes on showing warnings and errors after the boot scene has switched the log off.
void showMistakes() {
    Log::listen([](Log::Level level, std::string_view text) {
        // While the log is on it shows these itself, so they would appear twice.
        if (level != Log::Level::Info && !Log::isEnabled())
            std::fprintf(stderr, "%s%.*s\n", Log::markOf(level), int(text.size()), text.data());
    });
}

/// Opens the requested scene, or else the first scene of the game or of the play.
void openFirstScene(std::string scene, bool isPlay) {
    const char* bootup = "Bootup";
    const bool isBooting = !isPlay && scene.empty();
    if (scene.empty()) scene = isBooting && Scenes::exists(bootup) ? bootup : Scenes::nameOf(0);
    if (scene.empty()) throw std::invalid_argument("There are no \"scenes\" in " + Assets::folder() + "/game.json");
    // True only where a normal start finds no Bootup scene and opens the first scene of the game
    // instead. Plays and --scene leave it false.
    Vek::MultiSceneChecker::goesOnFromAutosave = isBooting && scene != bootup;
    if (scene != bootup) Qarn::Bootup::Bootup::PassBy();
    if (Scenes::open(scene)) return;
    // Tells a scene that exists but can't be read from a wrong name, by trying the name both as
    // given and under scenes/.
    const bool isThere = Assets::contains(scene) || Assets::contains("scenes/" + scene);
    throw std::invalid_argument(isThere ? "The scene \"" + scene + "\" can't be read"
                                        : "There is no scene \"" + scene + "\"");
}

void setUp() {
    // Added first, so messages that the steps below may raise already reach the log.
    Vek::EventManager::OnDebugLog.add(passOn);
    Vek::addPlaySteps();
    AddReady();
    AddTold();
    AddWayBack();
    WatchForMistakes();
    Vek::registerClasses();
    registerGame();
}

std::unique_ptr<Loop> openLoop(const Settings& settings) {
    std::unique_ptr<Loop> loop;
    try {
        loop = std::make_unique<Loop>(settings);
    } catch (const Files::Taken&) {
        if (!settings.headless) tellOfTakenFolder(settings);
        // Thrown on after the notice, since there is no loop to return.
        throw;
    }
    // This doesn't end the start: after the notice the same loop goes on to the game.
    if (!settings.headless && !Files::isFolderUsable()) FolderNotice::Show(*loop, FolderNotice::Reason::Unusable);
    return loop;
}

/// Runs until the player quits, the play is over or the time is up.
void runFrames(Loop& loop, const Words& words, const Play* play) {
    std::optional<Recording> heard;
    if (!words.sound.empty()) heard.emplace(words.sound);
    // False only for a headless play that doesn't look at pictures and has no --shot. Then just
    // frames 0, 600, 1200 and so on are filled.
    const bool isSeen = !words.settings.headless || !words.shot.empty() || !play || play->looks();
    while (!Loop::isQuitting()) {
        GraphicsDevice::fillsPixels = isSeen || Time::frame() % 600 == 0;
        loop.frame();
        if (heard) heard->add(Audio::lastFrame());
        // A time limit decides alone, so with --seconds 10 a play that is over after 3 still runs
        // on to 10. Without a limit the play's end counts, and with neither only quitting.
        if (words.seconds ? Time::unscaled() >= *words.seconds : play && play->isOver()) break;
    }
}

int run(Words& words) {
    if (!words.settings.headless && !hasDisplay()) {
        std::fputs("There is no display: running without a window.\n", stderr);
        // Set before the lines below, which choose the folder and the time limit by it.
        words.settings.headless = true;
    }
    // Declared before the play and the loop, so it is destroyed after them and the folder outlives
    // both.
    std::optional<NewPlayer> player;
    if (words.settings.data.empty() && (words.settings.headless || !words.play.empty()))
        words.settings.data = player.emplace().folder;
    if (words.log)
        showWholeLog();
    else if (words.isForAuthors)
        showMistakes();
    setUp();
    std::optional<Play> play;
    if (!words.play.empty()) play.emplace(words.play);
    // Nobody could close a run that has no window, play or limit.
    if (!play && !words.seconds && words.settings.headless) words.seconds = 4;

    const std::unique_ptr<Loop> loop = openLoop(words.settings);
    Loop::mayClose = &GameReset::MayClose;
    Qarn::PlayerServices::setup = words.services;
    Qarn::SocialService::setup();
    SettingManager::followsDeviceLanguage = !play;  // plays always use the same language
    if (!Assets::contains("References"))
        throw std::invalid_argument("There is no case in the folder \"" + Assets::folder() + "\"");
    if (!Vek::MultiSceneChecker::TestManagerPresence()) {
        std::fputs("The game can't start before the first of these messages is mended.\n", stderr);
        return 1;
    }
    openFirstScene(words.scene, play.has_value());
    if (words.place) TellPlacesOfFrames();
    if (play) play->start();
    if (play && !words.film.empty()) play->film(words.film);
    runFrames(*loop, words, play ? &*play : nullptr);

    if (play) play->endGame();
    // The last picture is saved before the play's failure is looked at, so one that can't be
    // written gives exit code 2 even if the play failed.
    if (!words.shot.empty() && !Look::save(words.shot))
        throw std::invalid_argument("The picture " + words.shot + " cannot be written");
    if (play && !play->failure().empty()) {
        std::fprintf(stderr, "%s\n", play->failure().c_str());
        return 1;
    }
    return 0;
}

}

int main(int count, char** words) {
    try {
        Words understood = understand(count, words);
        const bool writes = understood.help || understood.actions || understood.components;
        if (!writes) return run(understood);
        // The pages need the registered classes but no loop, so they print without a display or a
        // player's folder.
        Vek::registerClasses();
        registerGame();
        registerEngine(Classes::all());
        // If several were asked for, the help wins, then the actions.
        const std::string page = understood.help      ? help
                                 : understood.actions ? Vek::actionsPage()
                                                      : Vek::componentsPage();
        std::fputs(page.c_str(), stdout);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\nSee ./play --help.\n", error.what());
        return 2;
    }
}
