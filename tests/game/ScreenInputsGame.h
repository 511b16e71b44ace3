/*
 * Gives tests the sample case's real controls and feeds keys and touches into them. The base class
 * builds the game from the test's content plus the input files added here, and the constructor
 * then adds the cursor. The input helpers feed an event and run frames themselves, so a test can
 * check the effect right away. A separate recorder can listen to the buttons meanwhile and note
 * which were clicked.
 */
#pragma once
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "game/Classes.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/MenusGame.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"

/// A game with the sample case's key and pad maps, and with menus and screens from the test.
class ScreenInputsGame : public Vek::MenusGame {
public:
    // The comma expression calls registerGame before the base constructor starts, so the classes
    // are registered by the time the game is built.
    explicit ScreenInputsGame(const std::string& menus = "", const std::string& objects = "", Content more = {})
        : MenusGame((registerGame(), menus), "", with(std::move(more)),
                    listed({R"({"name": "Input", "template": "GameInputTemplate"},
                       {"name": "EventSystem", "components": [{"class": "EventSystem"}, {"class": "InputModule"}]})",
                            objects})) {
        Vek::KickStarter::playerInput()->object().add<Vek::PlayerCursor>();
        frames();
    }

    void hold(std::string_view key, bool isDown = true) {
        Engine::Input::feedKey(key, isDown);
        frames();
    }
    // Down for one frame and up for the next, so a press takes two frames.
    void press(std::string_view key) {
        hold(key);
        hold(key, false);
    }
    // All keys go down before the first frame runs, so the game meets them together.
    void press(std::initializer_list<std::string_view> keys) {  // in the same frame
        for (const std::string_view key : keys) Engine::Input::feedKey(key, true);
        frames();
        for (const std::string_view key : keys) Engine::Input::feedKey(key, false);
        frames();
    }
    void tap(Engine::Vector2 point) {
        Engine::Input::feedTouch(1, Engine::Touch::Phase::Began, point);
        frames();
        Engine::Input::feedTouch(1, Engine::Touch::Phase::Ended, point);
        frames();
    }
    void click(std::string_view button, int after = 1) {
        the<Engine::Button>(button).click();
        frames(after);
    }
    // Throws with the path in the message instead of following a null pointer, both for a missing
    // object and for a missing component.
    template <class T>
    T& the(std::string_view path) {
        Engine::SceneObject* object = Engine::Scenes::findObject(path);
        if (!object || !object->get<T>()) throw std::runtime_error("there is no such " + std::string(path));
        return *object->get<T>();
    }
    /// Sets the category of the screen that contains the object, or of one behind all others.
    void changeMap(std::string_view category, std::string_view screen = "") {
        // The bridge itself stands in when no screen is named.
        const Engine::Component* behind = VekInputBridge::instance;
        VekInputBridge::ChangeMap(category, screen.empty() ? behind : &the<Engine::Transform>(screen));
    }
    static std::string keymap() { return VekInputBridge::GetNowEnabledMapName(); }

    /// All files directly in one of the case's folders.
    static Content folderOfTheCase(const std::string& folder) {
        // Subfolders are skipped, and the order of the files is unspecified. Names are relative to
        // the content folder.
        Content files;
        for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/content/" + folder)) {
            const std::string name = folder + "/" + file.path().filename().string();
            if (file.is_regular_file()) files.emplace_back(name, fileOfTheCase(name));
        }
        return files;
    }

private:
    static Content with(Content more) {
        for (const char* name : {"GameInputTemplate.json", "input/player.json", "input/buttons.json"})
            more.emplace_back(name, fileOfTheCase(name));
        return more;
    }
};

/// Records the names of pressed buttons.
struct Pressed {
    // The handlers keep this object's address, so it has to stay in place as long as buttons can
    // be clicked. Buttons created later aren't recorded.
    Pressed() {
        for (Engine::Button* button : Engine::Scenes::findAll<Engine::Button>(true))
            button->onClick.add([this, button] { names.push_back(button->object().name()); });
    }
    std::vector<std::string> take() { return std::exchange(names, {}); }
    std::vector<std::string> names;
};
