/*
 * Drives a headless game with random taps and directly started scenes, and turns its state into
 * lines of text that can be compared. A session starts with begin, which opens the first scene and
 * settles it; play then makes random steps, and settle brings the game to rest before state is
 * taken. Taking the state is not passive: it writes a save and ends by tapping the floor, so the
 * character may have moved afterwards. Choices are drawn from one seeded generator, so an extra
 * draw anywhere changes the rest of the session.
 */
#include "game/Stroll.h"

#include <algorithm>
#include <cmath>

#include "RecordLines.h"
#include "engine/core/Numbers.h"
#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Renderer.h"
#include "engine/play/Look.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/Classes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/remember/NPCData.h"
#include "vekworks/save/remember/RememberScenery.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/variables/GlobalVariables.h"

namespace {

Engine::Vector3 place() {
    return Vek::KickStarter::player()->transform().position();
}

/// Compares lines, allowing small differences in numbers at the end: a single one, or those of a path such as
/// 0.7:-1.4:0.
bool isNear(const std::string& one, const std::string& other) {
    // Without a space rfind gives npos, and npos + 1 is 0, so the whole line is then taken as the
    // number.
    size_t at = one.rfind(' ') + 1, otherAt = other.rfind(' ') + 1;
    if (one.substr(0, at) != other.substr(0, otherAt)) return false;
    while (true) {
        const size_t end = std::min(one.find(':', at), one.size());
        const size_t otherEnd = std::min(other.find(':', otherAt), other.size());
        const auto a = Engine::numberOfText<float>(one.substr(at, end - at));
        const auto b = Engine::numberOfText<float>(other.substr(otherAt, otherEnd - otherAt));
        // Text that is no number is never near, not even to itself; difference therefore counts
        // equal lines first. With numbers, 0.7:-1.4 is near 0.75:-1.4, as 0.05 is below 0.1.
        if (!a || !b || std::abs(*a - *b) >= 0.1f) return false;
        // Both paths must end at the same point: 1:2 is not near 1:2:3, although the shared
        // numbers agree.
        if (end == one.size() || otherEnd == other.size()) return end == one.size() && otherEnd == other.size();
        at = end + 1;
        otherAt = otherEnd + 1;
    }
}

}

Stroll::Stroll(std::string content) : content(std::move(content)) {
    Vek::registerClasses();
    registerGame();
    begin();
}

Stroll::~Stroll() {
    // The flag is static and begin turns it off, so it would stay off for whatever runs later in
    // this process.
    Engine::GraphicsDevice::fillsPixels = true;
}

void Stroll::begin() {
    // The old loop must be gone before the new one is built; the assignment alone would build the
    // new one first and have two alive at once.
    loop.reset();
    loop = std::make_unique<Engine::Loop>(
        Engine::Settings{.content = content, .data = data.path, .width = 640, .height = 360, .headless = true});
    Engine::GraphicsDevice::fillsPixels = false;
    // These options are static and outlive the loop. Without the reset the new start would go on
    // with those held in memory instead of starting afresh.
    Vek::Options::optionsData.reset();
    Qarn::Bootup::Bootup::PassBy();
    Engine::Scenes::open(Engine::Scenes::nameOf(0));
    settle();
}

// The finger stays down for three frames and the release gets two more, so the game sees both
// phases in separate frames.
void Stroll::tap(Engine::Vector2 place) {
    Engine::Input::feedTouch(0, Engine::Touch::Phase::Began, place);
    frames(3);
    Engine::Input::feedTouch(0, Engine::Touch::Phase::Ended, place);
    frames(2);
}

void Stroll::play(int steps) {
    while (steps-- > 0) {
        // A free game starts something directly in one of three steps. While it is busy, no number
        // is drawn here and the step is always a tap.
        if (isFree() && !below(3))
            beginSomething();
        else
            tapSomething();
        if (below(2))
            for (int i = 0; i < 400 && isFree(); ++i) frames(1);  // until she has arrived
        // Three steps in four are followed by up to 89 frames, the fourth by up to 399, so that
        // taps come both in quick succession and after long pauses.
        frames(below(4) ? below(90) : below(400));
    }
}

bool Stroll::isFree() {
    return Vek::KickStarter::stateHandler().gameState() == Vek::GameState::Normal &&
           !Vek::KickStarter::sceneChanger().IsLoading();
}

// The game counts as under way while it loads, while it is not free, or while some character is
// not idle. The wait is limited to 1199 frames, so a scene that never comes to rest cannot hang
// the test.
void Stroll::settle() {
    const auto isUnderWay = [] {
        return Vek::KickStarter::saveSystem().loadingGame() != Vek::LoadingGame::No || !isFree() ||
               std::ranges::any_of(Engine::Scenes::findAll<Vek::Char>(), [](const Vek::Char* character) {
                   return character->charState != Vek::CharState::Idle;
               });
    };
    frames(30);
    for (int i = 1; i < 1200 && isUnderWay(); ++i) {
        frames(1);
        // A cutscene gets 120 frames to end by itself before it is ended, and again after each
        // further 120, since another may have followed. The manager may be null.
        if (Vek::ActionListManager* lists = Vek::KickStarter::actionListManager(); lists && i % 120 == 0)
            lists->EndCutscene();
    }
    frames(60);
}

void Stroll::save(int id) {
    Vek::SaveSystem::SaveGame(id);
    frames(1);
    // FinishSaving has to come before the return, because state reads the file right after this
    // call.
    Vek::KickStarter::saveSystem().FinishSaving();
}

Stroll::Lines Stroll::state(bool looksIntoScenes) {
    // Slot 19 is overwritten each time, so a session must not keep a save of its own there.
    save(19);
    const std::string text =
        Engine::Files::read(Vek::KickStarter::settingsManager().SavePrefix() + "_19.save").value();
    Lines lines = recordLines(Vek::SaveSystem::ExtractMainData(text).value());
    std::vector<Vek::SingleLevelData> scenes = Vek::SaveSystem::ExtractSceneData(text).value();
    for (Vek::SingleLevelData& scene : scenes) {
        const std::string name = scene.sceneName.text();
        for (Vek::ScriptData& script : scene.allScriptData) {
            const std::string place = name + "." + std::to_string(script.objectID);
            // The kind of a script's data is found by trying to read it as one type after the
            // other. What fits neither stays as raw text and is compared as such with its scene.
            if (const auto person = Vek::Serializer::LoadScriptData<Vek::NPCData>(script.data))
                addRecordLines(lines, place, *person);
            else if (const auto steam = Vek::Serializer::LoadScriptData<Vek::ParticleSystemData>(script.data))
                addRecordLines(lines, place, *steam);
            else
                continue;
            // The data is already in the list as separate lines. Left in place, it would appear
            // again as one long text, in which the smallest difference in a position would count.
            script.data = "";
        }
        addRecordLines(lines, name, scene);
    }
    // The music's position depends on when its file was loaded, and some variables belong to the player.
    std::erase_if(lines, [](const std::string& line) {
        return line.find("TimeSamples") != line.npos || line.find("currentTime") != line.npos;
    });
    for (const Vek::GVar& variable : Vek::GlobalVariables::GetAllVars())
        if (variable.link == Vek::VarLink::CustomScript)
            std::erase_if(lines, [&](const std::string& line) {
                // The colon ends the id, so variable 6 does not remove the line of variable 63.
                return line.starts_with("mainData.runtimeVariablesData " + std::to_string(variable.id) + ":");
            });

    lines.push_back("state " + std::to_string(int(Vek::KickStarter::stateHandler().gameState())));
    lines.push_back("covered " + std::to_string(Vek::KickStarter::mainCamera()->GetFadeAlpha()));
    lines.push_back("time " + std::to_string(Engine::Time::scale()));
    lines.push_back("keys " + VekInputBridge::GetNowEnabledMapName());
    for (const auto& scene : Engine::Scenes::loaded()) lines.push_back("scene " + scene->name());
    const auto look = [&](const auto& all) {
        for (const auto* one : all)
            if (looksIntoScenes || &one->object().scene() == &Engine::Scenes::persistent())
                lines.push_back("seen " + one->object().path());
    };
    look(Engine::Scenes::findAll<Engine::Renderer>());
    look(Engine::Scenes::findAll<Engine::Graphic>());
    // This must come last, as it taps the floor and may set her walking; what is gathered after it
    // would describe another moment.
    lines.push_back(answersToTouch() ? "walks" : "stands");
    return lines;
}

std::string Stroll::difference(const Lines& expected, const Lines& seen) {
    std::string text;
    // Both directions share this limit, so thirty missing lines leave no room for added ones.
    int left = 30;
    // Counting shows a line that occurs less often on the other side. If "seen Hall/Lamp" is there
    // twice in one and once in the other, it is reported for both of its occurrences.
    const auto compare = [&](const Lines& from, const Lines& to, const char* mark) {
        for (const std::string& line : from)
            if (std::ranges::count(to, line) < std::ranges::count(from, line) &&
                std::ranges::none_of(to, [&](const std::string& other) { return isNear(line, other); }) &&
                left-- > 0)
                text += mark + line.substr(0, 200) + "\n";
    };
    compare(expected, seen, "- ");
    compare(seen, expected, "+ ");
    return text;
}

bool Stroll::answersToTouch() {
    const Engine::Vector3 from = place();
    // The goal lies 1.5 units towards the middle of the camera's view, so that it is unlikely to
    // be off the screen when she stands near an edge.
    const float way = from.x > Vek::KickStarter::CameraMainTransform()->position().x ? -1.5f : 1.5f;
    const auto floor = Engine::Look::placeOnScreen(from + Engine::Vector3(way, 0, 0));
    if (!floor) return false;  // a page without the character
    tap(*floor);
    // The first change of position is enough; she need not arrive. After 60 frames without one she
    // counts as standing.
    for (int i = 0; i < 60 && place() == from; ++i) frames(1);
    return place() != from;
}

void Stroll::beginSomething() {
    std::vector<std::string> scenes{"talk", "asked"};  // scenes that consist of talks and questions
    for (int i = 0; i < Engine::Scenes::count(); ++i) scenes.push_back(Engine::Scenes::nameOf(i));
    std::vector<Vek::ActionList*> lists = Engine::Scenes::findAll<Vek::ActionList>();
    std::erase_if(lists, [](const Vek::ActionList* list) { return list->actions.size() < 4; });
    // Lists are chosen in two of three cases. The check for an empty vector also keeps below from
    // dividing by zero.
    if (below(3) && !lists.empty())
        lists[size_t(below(int(lists.size())))]->Interact();
    else if (const std::string& scene = scenes[size_t(below(int(scenes.size())))]; Engine::Scenes::exists(scene))
        Vek::KickStarter::sceneChanger().ChangeScene(scene, true);
}

void Stroll::tapSomething() {
    // This one random place is always there, so the choice at the end never draws from nothing.
    // The ranges are the screen size set in begin.
    std::vector<Engine::Vector2> places{{below(640), below(360)}};
    // An object is entered as often as its weight says, and not at all if it has no place on the
    // screen. With one hotspot and one "Close" button there are 1 + 2 + 9 = 12 entries, so "Close"
    // is tapped in nine of twelve cases.
    const auto add = [&](const Engine::SceneObject& object, int weight) {
        if (const auto place = Engine::Look::placeOnScreen(object))
            places.insert(places.end(), size_t(weight), *place);
    };
    for (const Vek::Hotspot* hotspot : Engine::Scenes::findAll<Vek::Hotspot>()) add(hotspot->object(), 2);
    for (const Engine::Button* button : Engine::Scenes::findAll<Engine::Button>()) {
        const std::string& name = button->object().name();
        if (name == "Options" || name == "SaveButton" || name == "Load") continue;  // affect other games
        add(button->object(), name == "Close" || name == "Go on" ? 9 : 2);
    }
    tap(places[size_t(below(int(places.size())))]);
}
