// Two devices play the sample case and share a cloud. At random, each is online or offline, files are damaged
// between sessions, and the game is killed; the clocks differ by a day. The game must always start and get past the
// title, the latest progress must not be lost, and damaged files must be kept.
//
//   two_devices_fuzz [rounds] [seed]     the tests run a few rounds; 500 take some minutes
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <random>

#include "OwnFolder.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Button.h"
#include "game/Classes.h"
#include "game/online/SocialService.h"
#include "game/settings/SettingManager.h"
#include "vekworks/Classes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/GlobalVariables.h"

namespace fs = std::filesystem;
using namespace Vek;
using Qarn::PlayerServices::Network;

namespace {

long clockAhead = 0;      // of this process, in seconds
constexpr int notes = 8;  // a text variable that lists everything gained so far

}

/// Overrides the function for all libraries of this program.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
    const int result = int(syscall(SYS_clock_gettime, clock, time));
    if (clock == CLOCK_REALTIME) time->tv_sec += clockAhead;
    return result;
}

namespace {

struct Device {
    std::string folder;
    long clockAhead = 0;
    std::string lastGain;              // reported as saved by the game
    std::string lastEntry;             // in the library
    std::vector<std::string> damaged;  // texts that no game can read
};

struct Session {
    pid_t process = 0;
    int reports = 0;
    bool isKilled = false;
};

std::string textOf(const fs::path& file) {
    return Engine::Files::readPath(file).value_or("");
}

// ---- One session, in a separate process

/// From the start through the title into the game. False if it takes too long.
bool passTitle(Engine::Loop& loop) {
    const auto isWaiting = [] {
        const std::string& scene = Engine::Scenes::active().name();
        return scene.empty() || scene == "Bootup" || scene.starts_with("0_");
    };
    for (int frame = 0; frame < 1800 && isWaiting(); ++frame) {
        loop.frame();
        if (frame % 70) continue;  // the title accepts one click per second
        if (Engine::SceneObject* logo = Engine::Scenes::findObject("GoOn")) logo->call("Interact");
        for (const char* entry : {"Title/Entries/Button_load", "Title/Entries/New"})
            if (Engine::SceneObject* found = Engine::Scenes::findObject(entry)) {
                found->get<Engine::Button>()->click();
                break;
            }
    }
    return !isWaiting();
}

[[noreturn]] void play(const Device& device, const std::string& cloud, unsigned seed, int firstGain, int reports) {
    std::mt19937 random(seed);
    const auto tell = [&](const std::string& text) {
        if (::write(reports, text.data(), text.size()) < 0) _exit(3);
    };
    if (!std::freopen((device.folder + ".log").c_str(), "w", stderr)) _exit(3);
    clockAhead = device.clockAhead;
    Engine::Loop loop(
        {.content = SOURCE_DIR "/content", .data = device.folder, .width = 64, .height = 36, .headless = true});
    const auto network = [&] { return random() % 2 ? Network::Local : Network::None; };
    Qarn::PlayerServices::setup = {.folder = cloud, .delay = 0.05f, .network = network()};
    Qarn::SocialService::setup();
    Engine::Scenes::open("Bootup");
    if (!passTitle(loop)) _exit(1);
    tell("past\n");
    loop.frames(60);

    std::string gained;
    EventManager::OnFinishSaving.add([&](SaveFile* file) {
        if (file->IsAutoSave() && !gained.empty()) tell("saved " + gained + "\n");
    });
    for (int step = 0, steps = int(random() % 4); step < steps; ++step) {
        const std::string gain = std::to_string(firstGain + step);
        if (SettingManager* settings = SettingManager::s_Instance(); settings && random() % 2) {
            settings->AddDatabaseId(firstGain + step);
            settings->Flush();
            Engine::Files::finishWriting();  // the game itself doesn't wait for the disk, and may be killed here
            tell("entry " + gain + "\n");
        }
        GVar* text = GlobalVariables::GetVariable(notes);
        text->setTextValue(text->TextValue() + " " + gain);
        SaveSystem::SaveAutoSave();
        gained = gain;
        if (random() % 4 == 0) Qarn::PlayerServices::setup.network = network();
        loop.frames(int(10 + random() % 200));
    }
    tell("end\n");
    loop.frames(60);
    Qarn::SocialService::clear();
    _exit(0);
}

Session begin(const Device& device, const std::string& cloud, std::mt19937& random, int firstGain) {
    int ends[2];
    if (::pipe(ends) != 0) std::abort();
    Session session{0, ends[0], random() % 3 == 0};
    const unsigned seed = unsigned(random()), milliseconds = 50 + unsigned(random() % 500);
    session.process = ::fork();
    if (session.process == 0) {
        if (session.isKilled) {  // after a fixed amount of work, so that the load of the machine doesn't matter
            const itimerval timer{{0, 0}, {0, int(milliseconds * 1000 - 1)}};
            ::setitimer(ITIMER_PROF, &timer, nullptr);
        }
        play(device, cloud, seed, firstGain, ends[1]);
    }
    ::close(ends[1]);
    return session;
}

// ---- Checking what was saved

/// The entries of the library in a settings file, separated by blanks.
std::string entriesIn(const fs::path& file) {
    std::string all;
    const auto settings = Serializer::DeserializeObject<SettingManager::GVarSaveWrapper>(textOf(file));
    for (const auto& [key, value] : settings ? settings->data : std::vector<SettingManager::GVarKeyValue>())
        if (key == "LibraryData") all = LibraryData::Parse(value).text();
    for (char& c : all)
        if (c == ',' || c == '=' || c == ';') c = ' ';
    return all;
}

/// Everything gained in a saved game, separated by blanks; "" if the save isn't valid.
std::string gainsIn(const fs::path& file) {
    const std::string text = textOf(file);
    const auto data = SaveSystem::ExtractMainData(text);
    if (!data || !SaveSystem::ExtractSceneData(text)) return "";
    for (const std::string_view variable : Engine::split(data->mainData.runtimeVariablesData.text(), '|'))
        if (variable.starts_with(std::to_string(notes) + ":")) return std::string(Engine::split(variable, ':')[1]);
    return "";
}

/// Whether a valid save in the folder contains this gain, or this library entry.
bool holds(const fs::path& folder, const std::string& number, bool isEntry) {
    std::error_code error;
    for (const auto& file : fs::directory_iterator(folder, error)) {
        const std::string name = file.path().filename();
        if (name.ends_with(".damaged") || name.ends_with(".unfinished")) continue;
        const bool isSettings = name.starts_with("gamesystem_0") || name == "option_0.text";
        if (isSettings != isEntry || !(isSettings || name.starts_with("TwentyFifthHour") || name == "save_0.text"))
            continue;
        const std::string all = isEntry ? entriesIn(file) : gainsIn(file);
        const auto words = Engine::split(all, ' ');
        if (std::ranges::find(words, std::string_view(number)) != words.end()) return true;
    }
    return false;
}

bool isReadable(const std::string& name, const std::string& text) {
    if (name == "preferences.json") return Engine::Json::accept(text);
    if (name == "gamesystem_0.save")
        return Serializer::DeserializeObject<SettingManager::GVarSaveWrapper>(text).has_value();
    return SaveSystem::ExtractMainData(text) && SaveSystem::ExtractSceneData(text);
}

bool isThere(const std::string& text, const std::string& folder) {
    return std::ranges::any_of(fs::directory_iterator(folder),
                               [&](const auto& file) { return textOf(file) == text; });
}

/// Damages a file and returns whether there was one.
bool damage(Device& device, std::mt19937& random) {
    const char* names[] = {"TwentyFifthHour_0.save", "gamesystem_0.save", "preferences.json",
                           "TwentyFifthHour_1.save"};
    const std::string name = names[random() % std::size(names)], file = device.folder + "/" + name;
    std::string text = textOf(file);
    if (text.empty()) return false;
    std::erase(device.damaged, text);
    switch (random() % 4) {
        case 0:
            fs::remove(file);
            return true;
        case 1:
            text.resize(random() % text.size());
            break;
        case 2:
            text[random() % text.size()] = char(random());
            break;
        case 3:
            text = "";
            break;
    }
    std::ofstream(file, std::ios::binary) << text;
    if (!isReadable(name, text)) device.damaged.push_back(text);
    return true;
}

class Trial {
public:
    explicit Trial(unsigned seed) : random(seed) {
        for (const Device& device : devices) fs::create_directories(device.folder);
        fs::create_directories(cloud);
    }

    int failures = 0, kills = 0, damages = 0;

    /// One device plays, or both at the same time.
    void playRound() {
        ++round;
        damageFiles();
        std::vector<std::pair<Device*, Session>> sessions;
        const size_t first = random() % 2;
        for (size_t i = 0; i < (random() % 3 ? 1u : 2u); ++i) {
            Device& device = devices[(first + i) % 2];
            sessions.emplace_back(&device, begin(device, cloud, random, nextGain));
            nextGain += 10;
        }
        for (auto& [device, session] : sessions) finish(*device, session);
        for (const Device& device : devices) {
            if (!device.lastGain.empty() && !isSomewhere(device.lastGain, false))
                fail(device.folder + " has lost " + device.lastGain);
            if (!device.lastEntry.empty() && !isSomewhere(device.lastEntry, true))
                fail(device.folder + " has lost the entry " + device.lastEntry);
        }
    }

private:
    void damageFiles() {
        for (Device& device : devices) damages += random() % 5 == 0 && damage(device, random);
        for (Device& device : devices) {  // if no file has it any more, that isn't the game's fault
            if (!isSomewhere(device.lastGain, false)) device.lastGain.clear();
            if (!isSomewhere(device.lastEntry, true)) device.lastEntry.clear();
        }
    }

    /// Waits for the end of the session, and notes what it reported as saved.
    void finish(Device& device, const Session& session) {
        std::string told;
        char buffer[4096];
        for (ssize_t got; (got = ::read(session.reports, buffer, sizeof buffer)) > 0;)
            told.append(buffer, size_t(got));
        ::close(session.reports);
        int status = 0;
        ::waitpid(session.process, &status, 0);
        const bool wasKilled = WIFSIGNALED(status) && WTERMSIG(status) == SIGPROF;
        kills += wasKilled;
        if (!wasKilled && (!WIFEXITED(status) || WEXITSTATUS(status) != 0))
            fail(device.folder + (told.empty() ? " stays before the title" : " ends") + ", status " +
                 std::to_string(status));
        for (const std::string& text : device.damaged)
            if (!isThere(text, device.folder))
                fail(device.folder + " has lost a damaged file: " + text.substr(0, 60));
        for (const std::string_view line : Engine::split(told, '\n')) {
            if (line.starts_with("saved ")) device.lastGain = line.substr(6);
            if (line.starts_with("entry ")) device.lastEntry = line.substr(6);
        }
    }

    bool isSomewhere(const std::string& number, bool isEntry) const {
        return holds(devices[0].folder, number, isEntry) || holds(devices[1].folder, number, isEntry) ||
               holds(cloud, number, isEntry);
    }
    void fail(const std::string& what) {
        std::printf("round %d: %s\n", round, what.c_str());
        ++failures;
    }

    std::mt19937 random;
    const OwnFolder own;
    const std::string cloud = own.path + "/cloud";
    Device devices[2] = {{own.path + "/phone", 0}, {own.path + "/tablet", 24 * 60 * 60}};
    int nextGain = 1000, round = 0;
};

}

int main(int count, char** words) {
    const int rounds = count > 1 ? std::atoi(words[1]) : 500;
    const auto seed = count > 2 ? unsigned(std::atol(words[2])) : std::random_device()();
    std::printf("seed %u\n", seed);
    std::fflush(stdout);
    registerClasses();
    registerGame();
    Trial trial(seed);
    int round = 0;
    for (; round < rounds && trial.failures < 5; ++round) trial.playRound();
    std::printf("%d rounds, %d kills, %d damaged files, %d failures\n", round, trial.kills, trial.damages,
                trial.failures);
    return trial.failures ? 1 : 0;
}
