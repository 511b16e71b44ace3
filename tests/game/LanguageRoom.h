#pragma once
#include "game/Classes.h"
#include "vekworks/VekGame.h"
#include "vekworks/options/Options.h"

/// A room with one page. The languages have their usual ids. After them comes one of the case's own, read from the right.
class LanguageRoom : public Vek::VekGame {
public:
    explicit LanguageRoom(const std::string& objects, Content content = {}) : Vek::VekGame(with(content, objects)) {
        open("Room");
        frames(2);
    }
    template <class T>
    T& the(const char* name) {
        return *Engine::Scenes::findObject(name)->get<T>();
    }

private:
    static Content with(Content content, const std::string& objects) {
        registerGame();
        content.push_back({"fonts/standard.json", fileOfTheCase("fonts/standard.json")});
        content.push_back({"managers/speech.json", R"({"class": "SpeechManager", "languages":
            [{}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {"isRightToLeft": true}]})"});
        content.push_back(
            {"scenes/Room.json", Vek::VekGame::scene(filled(R"({"name": "Page", "components": [{"class": "Canvas"}],
            "children": [$1]})",
                                                            objects))});
        return content;
    }
};
