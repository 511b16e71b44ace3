/*
 * Damages the newest of two saves in many ways and checks that continuing falls back on the older
 * one without reporting a failure on the way. The fixture writes both saves once and keeps the
 * text of the autosave. Each case writes a variant of that text over the autosave's file, loads,
 * and reads a variable whose value tells which save was used. One game serves many cases, so each
 * round gathers the files again and resets the variable and the list of events.
 */
#include "vekworks/SaveGame.h"
#include "vekworks/save/Serializer.h"

using namespace Vek;

namespace {

/// The variable is 5 in the autosave and 3 in the save before it.
struct TwoSaves : SaveGame {
    TwoSaves() : SaveGame("", {{"scenes/Ruin.json", "{\"objects\": ["}}) {
        // The autosave is written last, which makes it the newest and the first to be tried.
        for (const auto& [id, hour] : {std::pair{1, 3}, {0, 5}}) {
            variable().setIntegerValue(hour);
            save(id);
        }
        valid = *Engine::Files::read("Case_0.save");
    }
    /// The state after "Continue".
    int goesOnFrom(const std::string& text) {
        Engine::Files::write("Case_0.save", text);
        saves().GatherSaveFiles();
        // Neither save holds 0, so a result of 0 would mean that nothing was loaded.
        variable().setIntegerValue(0);
        EXPECT_TRUE(SaveSystem::LoadAutoSave());
        for (int i = 0; i < 60 && ended.empty(); ++i) frames(1);
        // A few frames more, so that a second event would show up behind the first.
        frames(3);
        EXPECT_EQ(std::exchange(ended, ""), "loaded ");
        return variable().IntegerValue();
    }
    std::string changed(const std::function<void(SaveData&)>& change) const {
        SaveData data = *SaveSystem::ExtractMainData(valid);
        change(data);
        // The divider is two characters long, and what follows it is kept unchanged.
        return SaveSystem::MergeData(Serializer::SerializeObject(data, true),
                                     valid.substr(SaveSystem::GetDivider(valid) + 2));
    }

    std::string valid;
};

}

TEST(Continue, LoadsTheNewestUsableSave) {
    expectWarning("Ruin.json");
    TwoSaves game;
    const auto inScene = [&](const char* name, int index) {
        return game.changed([&](SaveData& data) {
            data.playerData[0].currentSceneName = name;
            data.playerData[0].currentScene = index;
        });
    };
    // With 1000 characters and the divider at 400, the cuts below fall at 200, 400 and 702.
    const size_t half = SaveSystem::GetDivider(game.valid);
    const struct {
        const char* what;
        std::string text;
        int hour;
    } cases[] = {
        {"valid", game.valid, 5},
        {"empty", "", 3},
        {"cut off in the game's part", game.valid.substr(0, half / 2), 3},
        {"cut off behind it", game.valid.substr(0, half), 3},
        {"cut off in the scenes", game.valid.substr(0, half + 2 + (game.valid.size() - half) / 2), 3},
        {"other scenes", game.valid.substr(0, half + 2) + "rubbish", 3},
        {"no such scene", inScene("Moon", 0), 3},
        {"a scene that can't be read", inScene("Ruin", 0), 3},
        {"nobody", game.changed([](SaveData& data) { data.playerData.clear(); }), 3},
        {"somebody else", game.changed([](SaveData& data) { data.mainData.currentPlayerID = 77; }), 3},
        {"no scene", inScene("", -1), 3},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        EXPECT_EQ(game.goesOnFrom(one.text), one.hour);
    }

    // Without another save it fails, and goes on from there once the scene has been mended.
    for (const std::string& name : Engine::Files::list())
        if (name.ends_with(".save")) Engine::Files::remove(name);
    Engine::Files::write("Case_0.save", inScene("Ruin", 0));
    game.saves().GatherSaveFiles();
    // Loading begins, so this is true. The failure is only reported frames later.
    EXPECT_TRUE(SaveSystem::LoadAutoSave());
    game.frames(20);
    EXPECT_EQ(std::exchange(game.ended, ""), "unloaded 0 ");
    game.write("scenes/Ruin.json", TwoSaves::scene());
    EXPECT_EQ(game.load(0), "loaded ");
}

TEST(Continue, LeavesOtherPlayersAutosavesAlone) {
    SaveGame game(R"("useProfiles": true)");
    for (const int id : {1, 0}) game.save(id);
    const auto maras = Engine::Files::read("Case_0_0.save");
    Options::CreateProfile("Jun");
    game.variable().setIntegerValue(5);
    game.save(0);
    // The first profile still has two usable saves, but Jun must not go on from those.
    Engine::Files::write("Case_0_1.save", "rubbish");
    EXPECT_EQ(game.load(0), "unloaded 0 ");
    EXPECT_EQ(Engine::Files::read("Case_0_0.save"), maras);
}

TEST(Continue, SurvivesAnyFlippedByte) {
    TwoSaves game;
    // Tries at most 150 places: 3000 characters give a step of 21 and 143 places.
    const size_t step = game.valid.size() / 150 + 1;
    for (size_t at = 0; at < game.valid.size(); at += step) {
        SCOPED_TRACE("byte " + std::to_string(at));
        std::string text = game.valid;
        // Only the lower six bits are flipped, so ASCII stays ASCII. The hour is not compared, as
        // a changed digit can still make a usable save.
        text[at] = char(text[at] ^ (1 << at % 6));
        game.goesOnFrom(text);
    }
}
