// What a save names by address and isn't loaded yet comes some frames later than the rest of the room.
#include "engine/picture/Material.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/SaveGame.h"
#include "vekworks/save/remember/RememberTransform.h"

using namespace Vek;
using Engine::SceneObject;

namespace {

// A piece of the settings that SaveGame takes. The tests that loop over this and an empty string
// expect the same result from both.
constexpr const char* namedByAddress = R"("saveAssetReferencesByAddress": true)";

// Also takes a path: "Chest/Cup" finds the cup only as a child of the chest. The tests take null
// to mean that there is no such object.
SceneObject* inRoom(const char* name) {
    return Engine::Scenes::findObject(name);
}

/// A template that lists add to a room. `more` are further fields of its RememberTransform, and its children.
std::pair<std::string, std::string> templateFile(const std::string& name, const std::string& fields,
                                                 const std::string& children = "") {
    return {"SaveableData/" + name + ".json",
            filled(R"({"class": "Template", "object": {"name": "$1", "components": [{"class": "RememberTransform",
                "constantID": 900, "linkedPrefabID": 900, "saveScenePresence": true, $2}], "children": [$3]}})",
                   name, fields, children)};
}
std::string addressed(const std::string& address) {
    return filled(R"("assetAddress": "$1")", address);
}

// The name is that of a templateFile, without folder or ending. Its object needs a
// RememberTransform, as the pointer isn't checked before OnSpawn is called on it.
SceneObject& addToRoom(const char* name) {
    SceneObject& added = Engine::Assets::load<Engine::Template>("SaveableData/" + std::string(name))->make();
    added.get<RememberTransform>()->OnSpawn();
    return added;
}

/// Save 1 has a chest in the room, whose lid is gone, with a cup on it; and a golden lamp.
struct Changed : SaveGame {
    // When this is done, save 1 exists and the game has begun again in Hall, so loading has to
    // open Room by itself.
    explicit Changed(const std::string& settings)
        : SaveGame(settings,
                   {{"SaveableData/Materials/gold.json", R"({"class": "Material"})"},
                    templateFile("Chest", addressed("SaveableData/Chest"), R"({"name": "Lid", "components": [
                        {"class": "SpriteRenderer"}, {"class": "RememberVisibility", "constantID": 901}]})"),
                    {"scenes/Room.json", scene(R"(
                        {"name": "Lamp", "components": [{"class": "SpriteRenderer"}, {"class": "RememberMaterial", "constantID": 5}]},
                        {"name": "Cup", "components": [{"class": "RememberTransform", "constantID": 6, "saveParent": true}]})")}}) {
        SceneObject& chest = addToRoom("Chest");
        inRoom("Chest/Lid")->get<Engine::SpriteRenderer>()->setEnabled(false);
        // The new parent isn't in Room.json. After loading, the cup can be put back only once the
        // chest is there.
        inRoom("Cup")->setParent(&chest);
        lamp()->material = Engine::Assets::load<Engine::Material>("SaveableData/Materials/gold");
        frames(3);
        save(1);
        restart("Hall");
    }
    // Looked up anew by each caller, because a restart or a change of scene builds another lamp.
    static Engine::SpriteRenderer* lamp() { return inRoom("Lamp")->get<Engine::SpriteRenderer>(); }
    /// Loads save 1 and does this as soon as the room is open.
    void loadAnd(const std::function<void()>& act) {
        // Holds act by reference, so it must be removed before this method returns.
        const int listener = EventManager::OnAfterChangeScene.add([&](LoadingGame) { act(); });
        load(1);
        // Removed before the frames below, so that scenes opened during them don't call act any
        // more.
        EventManager::OnAfterChangeScene.remove(listener);
        frames(20);
    }
    // Room.json knows neither the chest nor a material for the lamp, so both can only come from a
    // save.
    void expectAll() {
        frames(20);
        ASSERT_EQ(SceneChanger::CurrentSceneName(), "Room");
        ASSERT_TRUE(inRoom("Chest"));
        EXPECT_FALSE(inRoom("Chest/Lid")->get<Engine::SpriteRenderer>()->isEnabled());
        EXPECT_TRUE(inRoom("Chest/Cup"));
        EXPECT_TRUE(lamp()->material);
        // The chest and the cup. A third one would mean that the chest has been added twice.
        EXPECT_EQ(Engine::Scenes::findAll<RememberTransform>().size(), 2u);
    }
};

}

TEST(Arrivals, AreThereWhateverHappensFirst) {
    for (const std::string settings : {"", namedByAddress})
        for (const char* first : {"nothing", "a save", "a door", "another load"}) {
            SCOPED_TRACE(settings + " " + first);
            Changed game(settings);
            // A load begun by the listener can open the room again while it still listens. Without
            // this it would start one load after another.
            bool isFirst = true;
            game.loadAnd([&] {
                if (!std::exchange(isFirst, false)) return;
                // Made while things may still be on their way. Loading save 2 below shows whether
                // it has kept them all the same.
                if (first == std::string("a save")) SaveSystem::SaveGame(2);
                if (first == std::string("a door")) KickStarter::sceneChanger().ChangeScene("Hall", true);
                if (first == std::string("another load")) SaveSystem::LoadGame(1);
            });
            if (first == std::string("a save")) {
                game.restart("Hall");
                game.load(2);
            } else if (first == std::string("a door")) {
                // The door was taken before everything had to be there, and coming back must still
                // show all of it.
                ASSERT_EQ(SceneChanger::CurrentSceneName(), "Hall");
                KickStarter::sceneChanger().ChangeScene("Room", true);
            }
            game.expectAll();
        }
}

TEST(Arrivals, BelongToNoNewGame) {
    Changed game(namedByAddress);
    // The new game opens the same room that save 1 was waiting to fill, so a late chest would have
    // a place to appear in.
    game.loadAnd([] { KickStarter::RestartGame(true, "Room", true); });
    game.frames(20);
    EXPECT_FALSE(inRoom("Chest"));
    EXPECT_FALSE(game.lamp()->material);
}

/// By address, or else by its number, among the templates only: other files needn't be read for that.
TEST(Arrivals, ComeFromTheirTemplate) {
    for (const std::string settings : {"", namedByAddress}) {
        SCOPED_TRACE(settings);
        // No address is given, so in both runs only the numbers can lead to the template.
        auto [file, crate] = templateFile("Crate", "");
        SaveGame game(settings, {{file, crate}});
        addToRoom("Crate");
        game.frames(3);
        for (const char* scene : {"Hall", "Room"}) {
            // Cleared before each change, so the check at the end concerns only the return to
            // Room.
            game.log.clear();
            ASSERT_TRUE(KickStarter::sceneChanger().ChangeScene(scene, true));
            game.frames(20);
        }
        EXPECT_TRUE(inRoom("Crate"));
        EXPECT_EQ(game.log, std::vector<std::string>());
    }
}
