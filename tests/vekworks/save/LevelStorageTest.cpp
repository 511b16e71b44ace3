/*
 * Checks that rooms, the things in them and what the players hold come back as they were left,
 * through a change of scene as well as through a save. The usual path is to build a game from
 * files given as text, change objects found by name, save or leave, return, and look the objects
 * up again, since the old ones went with their scene. A restart in the hall before loading drops
 * what the running game still knows, so the result has to come from the save. Texts such as "saved
 * 3 " list the events of a step in order, so an event too many fails too.
 */
#include <map>
#include <random>

#include "SoundFiles.h"
#include "engine/motion/Animator.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/picture/Material.h"
#include "engine/picture/ParticleSystem.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneReader.h"
#include "engine/shapes/Shapes.h"
#include "engine/video/VideoPlayer.h"
#include "vekworks/SaveGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/Colliders.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/Vek_Trigger.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/save/remember/RememberTransform.h"
#include "vekworks/scene/SubScene.h"
#include "vekworks/scenery/SpriteFader.h"
#include "vekworks/sound/FootstepSounds.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/speech/Conversation.h"

using namespace Vek;

namespace {

// Only the objects, without brackets around them, as VekGame::scene takes them. Note and Hidden
// both save their presence, but one will be destroyed and the other merely switched off, and only
// the destroyed one may be missing afterwards.
const std::string things = R"(
    {"name": "Crate", "components": [{"class": "RememberTransform", "constantID": 10, "saveParent": true}]},
    {"name": "Cart", "position": [5, 0, 0], "components": [{"class": "ConstantID", "constantID": 11}]},
    {"name": "Note", "components": [{"class": "RememberTransform", "constantID": 12, "saveScenePresence": true}]},
    {"name": "Chest", "components": [{"class": "Container", "items": [{"linkedID": 1, "count": 5}]},
        {"class": "RememberContainer", "constantID": 13}]},
    {"name": "Guard", "components": [{"class": "BoxShape"}, {"class": "Hotspot", "hotspotName": "Guard",
        "provideUseInteraction": true, "useButtons": [{}, {}]}, {"class": "RememberHotspot", "constantID": 14}]},
    {"name": "Door", "components": [{"class": "Animator", "controller": "door"},
        {"class": "RememberAnimator", "constantID": 15}]},
    {"name": "Hidden", "components": [{"class": "RememberTransform", "constantID": 16, "saveScenePresence": true}]})";

// The order counts, as a test below takes Mara's file from here as content[2]. This has to stand
// behind things, because globals of one file are initialised from top to bottom. The clip lasts 4
// seconds, which the time expected of the door depends on.
const SaveGame::Content content{
    {"game.json", R"({"layers": ["Default", "Hotspot", "Untouchable"]})"},
    {"scenes/Room.json", VekGame::scene(things)},
    {"Mara.json", R"({"class": "Template", "object": {"name": "Mara", "children": [{"name": "Hand"}],
        "components": [{"class": "Player", "rightHandBone": "Mara/Hand"}]}})"},
    {"SaveableData/Apple.json",
     R"({"//": "From the market", "class":"Template", "object": {"name": "Apple", "components": [
        {"class": "RememberTransform", "constantID": 900, "linkedPrefabID": 900, "saveScenePresence": true,
         "saveParent": true, "assetAddress": "SaveableData/Apple"},
        {"class": "RememberName", "constantID": 900}]}})"},
    {"turn.json",
     R"({"class": "AnimationClip", "curves": [{"property": "Transform.scale.x", "keys": [[0, 1], [4, 2]]}]})"},
    {"door.json", R"({"class": "AnimationController", "parameters": [{"name": "Open", "kind": "Bool"}],
        "layers": [{"states": [{"name": "shut", "clip": "turn"}, {"name": "turning", "clip": "turn"}]}]})"}};

// Passes over inactive objects, including those under an inactive parent, so something hidden
// counts as absent here. Serializer::FindEvenInactive reaches those.
Engine::SceneObject* find(const char* name) {
    return Engine::Scenes::findObject(name);
}

struct Rooms : SaveGame {
    explicit Rooms(bool byAddress)
        : SaveGame(byAddress ? R"("saveAssetReferencesByAddress": true)" : "", content) {}
    // The scene is not yet there when ChangeScene returns. The frames let it open before its name
    // is checked and before the caller looks for objects in it.
    void go(const char* scene) {
        EXPECT_TRUE(KickStarter::sceneChanger().ChangeScene(scene, true));
        frames(6);
        EXPECT_EQ(SceneChanger::CurrentSceneName(), scene);
    }
    // Every copy starts with the template's constantID of 900. OnSpawn is called by hand after
    // making one, and later the two apples must have different numbers, or their records could not
    // be told apart.
    Engine::SceneObject& spawnApple() {
        Engine::SceneObject& apple = Engine::Assets::load<Engine::Template>("SaveableData/Apple")->make();
        apple.get<RememberTransform>()->OnSpawn();
        return apple;
    }
};

}

// Leaves the room in the state that expectChangedRoom looks for, so the two have to be changed
// together. The objects must be those of a fresh Rooms game.
void changeRoom(Rooms& game) {
    find("Crate")->setParent(find("Cart"));
    // The position is that in the world and is set after the parent. With the cart at 5, the crate
    // ends up 2 beside it and still reports 7.
    find("Crate")->transform().setPosition({7, 1, 0});
    Engine::destroy(find("Note"));
    // Being switched off is not the same as being gone: the object must not be recorded as
    // removed, and is found again later.
    find("Hidden")->setActive(false);
    find("Chest")->get<Container>()->Remove(1, 3);
    auto* guard = find("Guard")->get<Hotspot>();
    // Only the second button is changed, so that a state restored to the wrong button would be
    // noticed.
    guard->useButtons[1].isDisabled = true;
    guard->SetName("Friend", -1);
    guard->TurnOff();
    auto* door = find("Door")->get<Engine::Animator>();
    door->setBool("Open", true);
    door->play("turning");
    // One is on the floor, the other in her right hand.
    game.spawnApple().transform().setPosition({2, 0, 0});
    // The new name lets find tell the two copies apart. It comes back because the template also
    // has a RememberName.
    game.spawnApple().setName("Half an apple");
    find("Half an apple")->setParent(find("Hand"));
    // At 60 frames a second these are 2 seconds, half of the 4-second clip, hence the 0.5 expected
    // of the door.
    game.frames(120);
}

// A failed ASSERT leaves only this function, not the test that called it. The objects are looked
// up anew, since those that changeRoom touched no longer exist.
void expectChangedRoom() {
    EXPECT_EQ(find("Crate")->parent(), find("Cart"));
    EXPECT_EQ(find("Crate")->transform().position().x, 7);
    EXPECT_FALSE(find("Note"));
    EXPECT_TRUE(find("Hidden"));
    // Of 5 items 3 were removed.
    EXPECT_EQ(find("Chest")->get<Container>()->Count(), 2);
    const auto* guard = find("Guard")->get<Hotspot>();
    EXPECT_FALSE(guard->IsOn());
    EXPECT_FALSE(guard->useButtons[0].isDisabled);
    EXPECT_TRUE(guard->useButtons[1].isDisabled);
    EXPECT_EQ(guard->GetName(0), "Friend");
    const auto* door = find("Door")->get<Engine::Animator>();
    EXPECT_TRUE(door->boolOf("Open"));
    EXPECT_EQ(door->present().name, "turning");
    // The time is a share of the clip. The tolerance of 0.1 stands for 0.4 seconds, or 24 frames,
    // which covers the frames that pass after the return.
    EXPECT_NEAR(door->present().time, 0.5, 0.1);

    std::vector<RememberTransform*> apples;
    // The number of the template marks the copies. The crate and the other objects of the room
    // also have a RememberTransform, but no such link.
    for (auto* one : Engine::Scenes::findAll<RememberTransform>())
        if (one->linkedPrefabID == 900) apples.push_back(one);
    ASSERT_EQ(apples.size(), 2u);
    EXPECT_NE(apples[0]->constantID, apples[1]->constantID);
    ASSERT_TRUE(find("Apple") && find("Half an apple"));
    EXPECT_EQ(find("Apple")->transform().position().x, 2);
    EXPECT_EQ(find("Half an apple")->parent(), find("Hand"));
}

// Runs four games, one for each way of referring to assets and each way back to the room. Without
// a save the record is kept in the running game; with one it has to pass through the file.
TEST(LevelStorage, SceneIsRestoredAsLeft) {
    for (const bool byAddress : {false, true})
        for (const bool isSaved : {false, true}) {
            SCOPED_TRACE(std::string(byAddress ? "by address" : "by name") + (isSaved ? ", from a save" : ""));
            Rooms game(byAddress);
            changeRoom(game);
            if (isSaved) {
                EXPECT_EQ(game.save(3), "saved 3 ");
                game.restart("Hall");
                EXPECT_EQ(game.load(3), "loaded ");
            } else {
                game.go("Hall");
                // Shows that the room was really left, as otherwise the checks at the end would
                // look at objects that had never gone away.
                EXPECT_FALSE(find("Crate"));
                game.go("Room");
            }
            game.frames(5);
            expectChangedRoom();
        }
}

// What was picked up after the save must neither stay in her hand nor come along into other
// scenes. The crate belongs to the room's file and goes back there; the apple was made later and
// has to vanish.
TEST(LevelStorage, LoadingReturnsObjectsPickedUpAfterTheSave) {
    for (const bool byAddress : {false, true}) {
        Rooms game(byAddress);
        EXPECT_EQ(game.save(3), "saved 3 ");
        game.spawnApple().setParent(find("Hand"));
        find("Crate")->setParent(find("Hand"));
        // Saves at the very moment loading is finished. If the apple were still around then, the
        // autosave would keep it, which the load of slot 0 further down would show.
        const int listener = EventManager::OnFinishLoading.add([] { SaveSystem::SaveAutoSave(); });
        EXPECT_EQ(game.load(3), "loaded saved 0 ");
        // The next load expects "loaded " alone, and the listener would add an autosave to it.
        EventManager::OnFinishLoading.remove(listener);
        EXPECT_FALSE(find("Apple"));
        EXPECT_FALSE(find("Crate")->parent());
        game.go("Hall");
        EXPECT_FALSE(find("Crate"));
        EXPECT_EQ(game.load(0), "loaded ");
        EXPECT_FALSE(find("Apple"));

        // The room opens with a crate of its own.
        for (const bool wasHeld : {false, true}) {
            SCOPED_TRACE(wasHeld);
            if (wasHeld) find("Crate")->setParent(find("Hand"));
            game.save(3);
            // She carries the crate into the hall, while the room that is loaded brings one from
            // its file. One of the two has to give way, whichever state was saved.
            find("Crate")->setParent(find("Hand"));
            game.go("Hall");
            EXPECT_EQ(game.load(3), "loaded ");
            const auto all = Engine::Scenes::findAll<RememberTransform>();
            EXPECT_EQ(std::ranges::count(all, 10, &RememberTransform::constantID), 1);
            EXPECT_EQ(find("Crate")->parent(), wasHeld ? find("Hand") : nullptr);
        }
    }
}

/// Whatever is saved of it. In the hall, it only returns to her hand if it can be made anew.
TEST(LevelStorage, ThereIsOneOfWhatSheHolds) {
    // Tells how many are held and how many there are in all, such as "1 of 1". The count takes in
    // each RememberTransform, which works because Mara has none herself.
    const auto crates = [] {
        const auto all = Engine::Scenes::findAll<RememberTransform>(true);
        const auto isHeld = [](const RememberTransform* one) { return one->object().parent() == find("Hand"); };
        return std::to_string(std::ranges::count_if(all, isHeld)) + " of " + std::to_string(all.size());
    };
    // The texts begin with a comma because they are put directly behind the number 10 in the
    // crate's component.
    for (const std::string flags : {"", R"(, "saveParent": true)", R"(, "saveScenePresence": true)"})
        for (const bool reloads : {false, true}) {
            SCOPED_TRACE(flags + (reloads ? " reloads" : ""));
            const std::string crate = filled(R"({"name": "Crate", "components": [
                {"class": "RememberTransform", "constantID": 10$1}]})",
                                             flags);
            // The same crate is given twice, as an object of the room and as a template. The
            // template allows it to be made in the hall, whose file has no crate.
            SaveGame game(reloads ? R"("reloadSceneWhenLoading": true)" : "",
                          {content[2],
                           {"scenes/Room.json", VekGame::scene(crate)},
                           {"SaveableData/Crate.json", filled(R"({"class": "Template", "object": $1})", crate)}});
            const auto go = [&](const char* scene) {
                KickStarter::sceneChanger().ChangeScene(scene, true);
                game.frames(6);
                return crates();
            };
            // Slot 1 has the crate on the floor of the room, slot 2 in her hand in the room, and
            // slot 3 in her hand in the hall.
            game.save(1);
            find("Crate")->setParent(find("Hand"));
            game.save(2);
            EXPECT_EQ(go("Hall"), "1 of 1");
            game.save(3);
            EXPECT_EQ(go("Room"), "1 of 1");
            // The order of the slots matters. Without a restart, slot 2 has just been loaded and
            // the crate carried into the hall when slot 3 follows, so it is still at hand there
            // and need not be made anew.
            for (const bool isKilled : {false, true})
                for (const int slot : {1, 2, 3}) {
                    SCOPED_TRACE(slot);
                    if (isKilled) game.restart("Hall");
                    game.load(slot);
                    // True just for the last of the three flags, the one that saves the presence.
                    const bool isMadeAnew = flags.ends_with(R"(Presence": true)");
                    // Slots 1 and 2 lead into the room, whose file always supplies a crate. In the
                    // hall after a restart nothing is expected of a crate that can't be made anew.
                    if (slot < 3) {
                        EXPECT_EQ(crates(), slot == 1 ? "0 of 1" : "1 of 1");
                    } else if (!isKilled || isMadeAnew) {
                        EXPECT_EQ(crates(), "1 of 1");
                    }
                    // From slot 1 the crate stays behind, so the hall has none. From slot 3 the
                    // way leads back to the room, where there must be exactly one, held or not:
                    // both "0 of 1" and "1 of 1" end in "of 1".
                    EXPECT_TRUE(go(slot == 3 ? "Room" : "Hall").ends_with(slot == 1 ? "0 of 0" : "of 1"));
                }
        }
}

namespace {

/// Two players go through two rooms by turns. What should be seen is worked out beside the game.
struct Turns : SaveGame {
    struct Player {
        const char* name;
        int id;
        std::string room;
    };
    // The model of the game, copied as a whole for each save. present and holder are indices into
    // players, not IDs: Jun is 1 here and has the ID 4. A holder of -1 means that the crate lies
    // on the floor, and only then does crateIn count.
    struct State {
        Player players[2] = {{"Mara", 0, "Room"}, {"Jun", 4, "Hall"}};
        int present = 0, holder = -1;
        std::string crateIn = "Room";  // on the floor
        Player& player() { return players[present]; }
    };
    State state;
    // By slot. An entry means that the slot holds a save that has not been loaded since.
    std::map<int, State> saved;
    std::string log;

    // The settings are put in front of others, so they must be empty or end with a comma. IDs and
    // starting rooms have to agree with those in State.
    explicit Turns(const std::string& settings)
        : SaveGame(settings +
                       R"("playerSwitching": "Allow", "players": [{"playerOb": "Mara", "ID": 0, "isDefault": true},
                       {"playerOb": "Jun", "ID": 4, "startingSceneName": "Hall", "chooseSceneBy": "Name"}])",
                   {{"Mara.json", playerNamed("Mara")},
                    {"Jun.json", playerNamed("Jun")},
                    {"scenes/Room.json", VekGame::scene(crate)},
                    {"SaveableData/Crate.json", filled(R"({"class": "Template", "object": $1})", crate)}}) {}
    // Its presence is saved, so it can be made from its template in a room whose file has none.
    static constexpr const char* crate = R"({"name": "Crate", "components": [
        {"class": "RememberTransform", "constantID": 10, "saveScenePresence": true}]})";
    static std::string playerNamed(const char* name) {
        return filled(R"({"class": "Template", "object": {"name": "$1", "children": [{"name": "Hand"}],
            "components": [{"class": "Player", "rightHandBone": "$1/Hand"}]}})",
                      name);
    }

    // Only the room of the present player changes. If she holds the crate, it goes along without a
    // change to the model, because the holder stays the same.
    void goThroughDoor() {
        std::string& room = state.player().room;
        room = room == "Room" ? "Hall" : "Room";
        log += " door";
        KickStarter::sceneChanger().ChangeScene(room, true);
    }
    // Does nothing if both are in the same room, as the switch used here is the one between
    // scenes. The model moves on first, so that state.player() already names the one to switch to;
    // the data saved in between is that of the player the game still has.
    void playTheOther() {
        const int other = 1 - state.present;
        if (state.players[other].room == state.player().room) return;
        state.present = other;
        log += " switch";
        saves().SaveCurrentPlayerData();
        saves().SwitchToPlayerInDifferentScene(state.player().id, state.player().room, false);
    }
    // Nothing happens if the other player holds the crate or it lies in another room; then the log
    // gets no entry either.
    void takeOrDrop() {
        if (state.holder == state.present) {
            log += " drop";
            find("Crate")->setParent(nullptr);
            // Taking it off the hand changes only its parent. The move makes it part of the room
            // that crateIn names from now on.
            Engine::Scenes::move(*find("Crate"), SceneChanger::CurrentScene());
            state.holder = -1;
            state.crateIn = state.player().room;
        } else if (state.holder < 0 && state.crateIn == state.player().room) {
            log += " take";
            KickStarter::player()->HoldObject(find("Crate"), Hand::Right);
            state.holder = state.present;
        }
    }
    // A free slot is saved to, whatever isKilled says, and a used one is loaded. Loading takes the
    // state out of the map, so the next visit to the slot saves again and later loads are compared
    // with fresh states.
    void saveOrLoad(int slot, bool isKilled) {
        if (!saved.contains(slot)) {
            log += " save";
            save(slot);
            saved[slot] = state;
            return;
        }
        log += isKilled ? " kill" : " load";
        // Starts in the hall whatever the save says, so the right room can only come from loading.
        if (isKilled) restart("Hall");
        load(slot);
        state = saved.extract(slot).mapped();
    }

    // Names the scene, the player and then, for each crate, the root it hangs on. "Room Mara Jun"
    // means that Jun stands in Mara's room and holds it. A doubled crate adds a word and so can't
    // go unnoticed.
    std::string seen() const {
        std::string text = SceneChanger::CurrentSceneName() + " " + KickStarter::player()->object().name();
        for (const auto* one : Engine::Scenes::findAll<RememberTransform>(true))
            text += " " + (one->object().parent() ? one->object().root().name() : "floor");
        return text;
    }
    // A crate on the floor of another room, or held by someone in another room, is not seen. If
    // Mara is played in the room and Jun has the crate in the hall, this gives "Room Mara".
    std::string expected() {
        const std::string room = state.player().room, text = room + " " + state.player().name;
        if (state.holder < 0) return text + (state.crateIn == room ? " floor" : "");
        const Player& holder = state.players[state.holder];
        return text + (holder.room == room ? " " + std::string(holder.name) : "");
    }
};

}

// Plays at random and compares the game with the model after each step. Of seven choices two go
// through the door, one switches players, two take or drop, and two save or load. It stops at the
// first failure, since all later steps would differ as well.
TEST(LevelStorage, PlayersKeepTheirThingsWhoeverIsPlayed) {
    for (const char* settings : {"", R"("reloadSceneWhenLoading": true, )"})
        for (unsigned seed = 0; seed < 5; ++seed) {
            Turns game(settings);
            std::mt19937 random(seed);
            for (int step = 0; step < 50 && !HasFailure(); ++step) {
                const int choice = int(random() % 7);
                if (choice < 2) game.goThroughDoor();
                if (choice == 2) game.playTheOther();
                if (choice == 3 || choice == 4) game.takeOrDrop();
                if (choice > 4) game.saveOrLoad(int(random() % 3) + 1, random() % 2);
                game.frames(8);
                // The log names the steps so far, which is what is needed to follow a failure.
                EXPECT_EQ(game.seen(), game.expected()) << settings << game.log;
            }
        }
}

/// The lamp in her hand was blown out, the key lies in a chest that is hidden, and the pearl's box is gone.
TEST(LevelStorage, ThingsStayWhereTheyWerePut) {
    SaveGame game("", {{"Mara.json", Turns::playerNamed("Mara")}, {"scenes/Room.json", VekGame::scene(R"(
        {"name": "Lamp", "components": [{"class": "RememberTransform", "constantID": 10, "saveParent": true}],
         "children": [{"name": "Flame", "components": [{"class": "RememberName", "constantID": 11}]}]},
        {"name": "Chest", "active": false, "components": [{"class": "ConstantID", "constantID": 12}]},
        {"name": "Key", "components": [{"class": "RememberTransform", "constantID": 13, "saveParent": true}]},
        {"name": "Box", "components": [{"class": "RememberTransform", "constantID": 14, "saveScenePresence": true}],
         "children": [{"name": "Pearl", "components": [{"class": "RememberTransform", "constantID": 15}]}]})")}});
    find("Lamp")->setParent(find("Hand"));
    find("Flame")->setName("Smoke");
    // The chest is inactive from the start, so find would not see it.
    find("Key")->setParent(&Serializer::FindEvenInactive(12)->object());
    // The pearl has to leave the box before that is destroyed, or it would go with it as its
    // child.
    find("Pearl")->setParent(nullptr);
    Engine::destroy(find("Box"));
    // Lets the removal take effect. Complaints up to here are dropped, so that the check below
    // concerns saving alone.
    game.frames();
    game.complaints.clear();
    EXPECT_EQ(game.save(1), "saved 1 ");
    EXPECT_EQ(game.complaints, std::vector<std::string>());
    for (const bool isKilled : {false, true}) {
        if (isKilled) game.restart("Hall");
        EXPECT_EQ(game.load(1), "loaded ");
        EXPECT_TRUE(find("Smoke"));
        // The key is back in the hidden chest, where find doesn't see it. Had it stayed on the
        // floor as in the scene's file, it would be found.
        EXPECT_FALSE(find("Key"));
        // In the room's file the pearl lies inside the box. It must be taken out before the box is
        // removed again.
        EXPECT_TRUE(find("Pearl"));
        EXPECT_FALSE(find("Box"));
    }
}

// Both flames have the number 901 from the template, so the number alone can't say whose name is
// whose. If the two records were mixed up, both parts would end up with the same name.
TEST(LevelStorage, CopiesKeepTheirOwnParts) {
    SaveGame game("",
                  {{"SaveableData/Lamp.json", R"({"class": "Template", "object": {"name": "Lamp", "components": [
        {"class": "RememberTransform", "constantID": 900, "linkedPrefabID": 900, "saveScenePresence": true}],
        "children": [{"name": "Flame", "components": [{"class": "RememberName", "constantID": 901}]}]}})"}});
    for (const char* part : {"Flame", "Smoke"}) {
        Engine::SceneObject& lamp = Engine::Assets::load<Engine::Template>("SaveableData/Lamp")->make();
        lamp.get<RememberTransform>()->OnSpawn();
        lamp.children()[0]->setName(part);
    }
    EXPECT_EQ(game.save(1), "saved 1 ");
    // After this neither copy exists, and both lamps have to be made anew along with their parts.
    game.restart("Hall");
    EXPECT_EQ(game.load(1), "loaded ");
    EXPECT_TRUE(find("Flame") && find("Smoke"));
}

/// Also if the game is saved, or the scene removed, in the frame in which a list or the scene's record removes it.
TEST(LevelStorage, RemovedObjectsStayAway) {
    SaveGame game("", {{"scenes/Room.json", SaveGame::scene(R"(
        {"name": "Crate", "components": [{"class": "RememberTransform", "constantID": 10, "saveScenePresence": true}]},
        {"name": "Remove", "components": [{"class": "Cutscene", "autosaveAfter": true, "actions": [
            {"class": "ActionInstantiate", "invAction": "Remove", "sceneObject": "Crate"}]}]})")}});
    // Goes by the autosave alone. The scene is checked too, because the crate would also be
    // missing if the game had stayed in the hall.
    const auto isCrateHere = [&] {
        game.restart("Hall");
        EXPECT_EQ(game.load(0), "loaded ");
        EXPECT_EQ(SceneChanger::CurrentSceneName(), "Room");
        return Engine::Scenes::findObject("Crate") != nullptr;
    };
    // The crate is there in this save, which shows that its absence later is due to the removal.
    game.save(0);
    EXPECT_TRUE(isCrateHere());
    Engine::Scenes::findObject("Remove")->get<ActionList>()->Interact();
    game.frames(5);
    EXPECT_FALSE(isCrateHere());

    // Now the crate is missing only because of the room's record: the file still has it, and it is
    // removed on entering. The listener saves right at that point.
    game.open("Hall");
    game.frames(3);
    const int listener = EventManager::OnAfterChangeScene.add([](LoadingGame) { SaveSystem::SaveAutoSave(); });
    KickStarter::sceneChanger().ChangeScene("Room", true);
    game.frames(8);
    // isCrateHere changes scenes as well and expects "loaded " alone, so the listener has to be
    // gone by then.
    EventManager::OnAfterChangeScene.remove(listener);
    EXPECT_FALSE(isCrateHere());
}

TEST(LevelStorage, RestoresAdditionalScenes) {
    Rooms game(true);
    game.go("Hall");
    ASSERT_TRUE(KickStarter::sceneChanger().AddSubScene("Room"));
    game.frames(6);
    // Searches by number and gives null if there is none. The pointer lasts no longer than the
    // scene, so it is asked for again after each change.
    const auto crate = [] {
        const auto all = Engine::Scenes::findAll<RememberTransform>();
        const auto found = std::ranges::find(all, 10, &RememberTransform::constantID);
        return found == all.end() ? nullptr : &(*found)->transform();
    };
    ASSERT_TRUE(crate());
    crate()->setPosition({3, 3, 0});
    ASSERT_TRUE(KickStarter::sceneChanger().RemoveScene("Room"));
    game.frames(6);
    EXPECT_FALSE(crate());
    ASSERT_TRUE(KickStarter::sceneChanger().AddSubScene("Room"));
    game.frames(6);
    ASSERT_TRUE(crate());
    EXPECT_EQ(crate()->position().x, 3);
    // The room was left twice, first as the main scene and then as an additional one, and both
    // times must share one record. The hall has not been left at all.
    EXPECT_EQ(KickStarter::levelStorage().allLevelData.size(), 1u);
}

/// As in a scene that began as a copy.
TEST(LevelStorage, ScenesCanHaveTheSameNumbers) {
    const std::string room =
        SaveGame::scene(R"({"name": "Cart", "components": [{"class": "ConstantID", "constantID": 11}],
        "children": [{"name": "Crate", "components": [
            {"class": "RememberTransform", "constantID": 10, "saveParent": true}]}]})");
    SaveGame game("", {{"scenes/Room.json", room}, {"scenes/Cellar.json", room}});
    // Now two carts have the number 11 and two crates the number 10, all open at once.
    ASSERT_TRUE(KickStarter::sceneChanger().AddSubScene("Cellar"));
    game.frames(4);
    game.save(1);
    EXPECT_EQ(game.load(1), "loaded ");
    const auto crates = Engine::Scenes::findAll<RememberTransform>();
    ASSERT_EQ(crates.size(), 2u);
    // Each crate has to find the cart of its own scene. A search across both scenes could hang
    // them on the same one.
    EXPECT_NE(crates[0]->object().parent(), crates[1]->object().parent());
}

// The scene brings its own SubScene object rather than leaving that to AddSubScene. It must still
// be known by its name, be opened again by a load, and leave nothing behind once removed.
TEST(LevelStorage, AdditionalSceneCanAnnounceItself) {
    SaveGame game("", {{"scenes/Annex.json", R"({"objects": [
        {"name": "Scene", "components": [{"class": "SubScene", "selfInitialise": true}]},
        {"name": "Box", "components": [{"class": "RememberTransform", "constantID": 10}]}]})"}});
    SceneChanger& scenes = KickStarter::sceneChanger();
    ASSERT_TRUE(scenes.AddSubScene("Annex"));
    game.frames(6);
    ASSERT_TRUE(scenes.GetSubScene("Annex"));
    find("Box")->transform().setPosition({3, 0, 0});
    EXPECT_EQ(game.save(1), "saved 1 ");
    game.restart("Hall");
    EXPECT_EQ(game.load(1), "loaded ");
    ASSERT_TRUE(find("Box"));
    EXPECT_EQ(find("Box")->transform().position().x, 3);
    // The changer is asked for again, as the reference above dates from before the restart.
    ASSERT_TRUE(KickStarter::sceneChanger().RemoveScene("Annex"));
    game.frames(6);
    EXPECT_FALSE(find("Box"));
    EXPECT_FALSE(KickStarter::sceneChanger().SubScenesAreOpen());
}

TEST(LevelStorage, ResetSceneReturnsToItsInitialState) {
    Rooms game(false);
    find("Crate")->transform().setPosition({7, 1, 0});
    game.go("Hall");
    game.go("Room");
    // Makes sure that there is a record to be forgotten; without it the reset would have nothing
    // to prove.
    EXPECT_EQ(find("Crate")->transform().position().x, 7);
    // The autosave has the crate at 7 too, so a 0 at the end can only come from the scene's own
    // file.
    game.save(0);
    KickStarter::runtimeInventory().Add(1);  // an autosave is due
    KickStarter::sceneChanger().ResetCurrentScene();
    game.frames(6);
    EXPECT_EQ(find("Crate")->transform().position().x, 0);
}

TEST(LevelStorage, RestoresVisibilityAndConversations) {
    SaveGame game("", {{"game.json", R"({"layers": ["Default", "Hotspot", "Untouchable"]})"},
                       {"scenes/Room.json", VekGame::scene(R"(
        {"name": "Curtain", "components": [{"class": "SpriteRenderer"},
            {"class": "RememberVisibility", "constantID": 1, "startState": "Off"}]},
        {"name": "Lamp", "components": [{"class": "SpriteRenderer"},
            {"class": "RememberVisibility", "constantID": 2, "saveColour": true}]},
        {"name": "Ghost", "components": [{"class": "SpriteRenderer"}, {"class": "SpriteFader"},
            {"class": "RememberVisibility", "constantID": 3}]},
        {"name": "Lift", "components": [{"class": "Moveable"}, {"class": "RememberMoveable", "constantID": 4}]},
        {"name": "Steam", "components": [{"class": "ParticleSystem"},
            {"class": "RememberParticleSystem", "constantID": 5}]},
        {"name": "Rain", "components": [{"class": "ParticleSystem"},
            {"class": "RememberParticleSystem", "constantID": 6}]},
        {"name": "Porter", "components": [{"class": "Conversation", "options": [
            {"ID": 7, "label": "Why: so late?"}, {"ID": 8, "label": "Who|what?"}]},
            {"class": "RememberConversation", "constantID": 7}]})")}});
    const auto spriteOf = [](const char* name) { return find(name)->get<Engine::SpriteRenderer>(); };
    // The startState has switched it off. Switched on now, it must stay on after the return, where
    // the saved state has to win over the startState.
    EXPECT_FALSE(spriteOf("Curtain")->isEnabled());
    spriteOf("Curtain")->setEnabled(true);
    spriteOf("Lamp")->colour = {1, 0.5f, 0.25f, 1};
    spriteOf("Lamp")->setEnabled(false);
    // Of 4 seconds one passes before the room is left, which takes the alpha from 1 to 0.75. Six
    // more frames would make it 0.725, and the range allowed below covers both.
    find("Ghost")->get<SpriteFader>()->Fade(FadeType::fadeOut, 4);
    // At this speed the lift is at about 0.06 after a second. Leaving the room completes the way,
    // so it is expected at 6 and at rest afterwards.
    find("Lift")->get<Moveable>()->Move({0, 6, 0}, MoveMethod::Linear, true, 100, TransformType::Translate);
    find("Rain")->get<Engine::ParticleSystem>()->stop();
    auto* talk = find("Porter")->get<Conversation>();
    talk->options[0].isOn = false;
    // Colons and bars have to come back unchanged in a label, and must not be taken for the end of
    // it.
    talk->options[0].label = "Why: so | late?";
    talk->options[1].hasBeenChosen = talk->options[1].isLocked = true;
    talk->lastOption = 1;
    game.frames(60);
    EXPECT_LT(find("Lift")->transform().position().y, 1);

    for (const char* scene : {"Hall", "Room"}) {
        ASSERT_TRUE(KickStarter::sceneChanger().ChangeScene(scene, true));
        game.frames(6);
    }
    EXPECT_TRUE(spriteOf("Curtain")->isEnabled());
    EXPECT_FALSE(spriteOf("Lamp")->isEnabled());
    EXPECT_EQ(spriteOf("Lamp")->colour.g, 0.5f);
    EXPECT_TRUE(find("Ghost")->get<SpriteFader>()->isFading);
    EXPECT_NEAR(spriteOf("Ghost")->colour.a, 0.74, 0.05);
    EXPECT_EQ(find("Lift")->transform().position().y, 6) << "where it would have ended";
    EXPECT_FALSE(find("Lift")->get<Moveable>()->IsMoving(TransformType::Translate));
    EXPECT_TRUE(find("Steam")->get<Engine::ParticleSystem>()->isPlaying());
    // 60 frames before leaving and 6 after the return make 1.1 seconds.
    EXPECT_NEAR(find("Steam")->get<Engine::ParticleSystem>()->time(), 1.1, 0.15);
    EXPECT_FALSE(find("Rain")->get<Engine::ParticleSystem>()->isPlaying());
    // The earlier pointer belonged to the room that has been closed.
    talk = find("Porter")->get<Conversation>();
    EXPECT_FALSE(talk->options[0].isOn);
    EXPECT_EQ(talk->options[0].label, "Why: so | late?");
    EXPECT_TRUE(talk->options[1].isOn && talk->options[1].hasBeenChosen && talk->options[1].isLocked);
    EXPECT_EQ(talk->lastOption, 1);
    // Less than 3 seconds of the fade were left, and these are more than 3.
    game.frames(200);
    EXPECT_EQ(spriteOf("Ghost")->colour.a, 0) << "it fades on";
}

/// A room with one object for each kind of component that is remembered.
SaveGame::Content roomOfDevices() {
    // Both materials are alike, and so are both sounds. Only their addresses tell them apart,
    // which is why expectChangedDevices compares addresses.
    const std::string material = R"({"class": "Material", "shader": "Plain"})";
    return {{"game.json", R"({"layers": ["Default", "Hotspot", "Untouchable"]})"},
            {"SaveableData/Materials/cold.json", material},
            {"SaveableData/Materials/warm.json", material},
            {"SaveableData/Audio/stone.wav", silence(9)},
            {"SaveableData/Audio/wood.wav", silence(9)},
            {"SaveableData/VideoClips/greys.webm",
             Engine::Files::readPath(SOURCE_DIR "/tests/data/greys.webm").value()},
            {"SaveableData/Timelines/day.json", R"({"class": "Timeline", "length": 9})"},
            {"SaveableData/Timelines/night.json",
             R"({"class": "Timeline", "length": 9, "tracks": [{"class": "SignalTrack", "name": "Moon"}]})"},
            {"scenes/Room.json", VekGame::scene(R"(
        {"name": "Lamp", "components": [{"class": "SpriteRenderer", "material": "SaveableData/Materials/cold"},
            {"class": "RememberMaterial", "constantID": 1}]},
        {"name": "Steps", "components": [{"class": "FootstepSounds", "footstepSounds": ["SaveableData/Audio/stone"],
            "runSounds": ["SaveableData/Audio/stone"]}, {"class": "RememberFootstepSounds", "constantID": 2}]},
        {"name": "Radio", "components": [{"class": "AudioSource", "playsOnCreation": false}, {"class": "Sound"},
            {"class": "RememberSound", "constantID": 3}]},
        {"name": "Bell", "components": [{"class": "AudioSource", "clip": "SaveableData/Audio/stone"}, {"class": "Sound"},
            {"class": "RememberSound", "constantID": 4}]},
        {"name": "Stage", "components": [{"class": "TimelinePlayer", "timeline": "SaveableData/Timelines/day"},
            {"class": "RememberTimeline", "constantID": 5, "saveTimelineAsset": true, "saveBindings": true}]},
        {"name": "Clock", "components": [{"class": "TimelinePlayer", "timeline": "SaveableData/Timelines/day"},
            {"class": "RememberTimeline", "constantID": 6}]},
        {"name": "Screen", "components": [{"class": "VideoPlayer", "playsOnCreation": false},
            {"class": "RememberVideoPlayer", "constantID": 7, "saveClipAsset": true}]},
        {"name": "Door", "components": [{"class": "BoxShape"}, {"class": "RememberCollider", "constantID": 8}]},
        {"name": "Mat", "components": [{"class": "BoxShape"}, {"class": "Vek_Trigger"},
            {"class": "RememberTrigger", "constantID": 9}]},
        {"name": "List", "components": [{"class": "Cutscene", "useParameters": true,
            "parameters": [{"ID": 0, "parameterType": "Integer", "intValue": 1}]},
            {"class": "RememberActionListParameters", "constantID": 10}]},
        {"name": "Floor", "components": [{"class": "NavigationMesh"}, {"class": "PolygonShape"},
            {"class": "RememberNavMesh2D", "constantID": 11}]},
        {"name": "Moon", "components": [{"class": "PolygonShape"}, {"class": "ConstantID", "constantID": 12}]})")}};
}

// Gives each device a state that differs from the one in the scene's file, so that a device which
// is not restored is noticed. Some are started and others stopped for that reason.
void changeDevices() {
    auto* wood = Engine::Assets::load<Engine::AudioClip>("SaveableData/Audio/wood");
    auto* warm = Engine::Assets::load<Engine::Material>("SaveableData/Materials/warm");
    auto* night = Engine::Assets::load<Engine::Timeline>("SaveableData/Timelines/night");
    auto* greys = Engine::Assets::load<Engine::VideoClip>("SaveableData/VideoClips/greys");
    find("Lamp")->get<Engine::SpriteRenderer>()->material = warm;
    // Only the steps are changed. The sounds for running keep the stone, which shows that the two
    // lists are saved separately.
    find("Steps")->get<FootstepSounds>()->footstepSounds = {wood};
    find("Radio")->get<Sound>()->Play(wood, true, 8000);
    find("Bell")->get<Sound>()->Stop();
    auto* stage = find("Stage")->get<Engine::TimelinePlayer>();
    // The timeline comes first, because the track to bind belongs to it and the time is meant for
    // it.
    stage->setTimeline(night);
    stage->bind(*night->tracks[0], find("Moon"));
    stage->setTime(4);
    stage->play();
    find("Clock")->get<Engine::TimelinePlayer>()->stop();
    auto* screen = find("Screen")->get<Engine::VideoPlayer>();
    screen->clip = greys;
    screen->setTime(0.5);
    // Paused, so the time stays where it was set, and can be checked more closely than that of the
    // stage.
    screen->pause();
    Colliders::turn(*find("Door")->get<RememberCollider>(), false);
    find("Mat")->get<Vek_Trigger>()->TurnOff();
    find("List")->get<Cutscene>()->GetParameter(0)->SetValue(25);
    find("Floor")->get<NavigationMesh>()->AddHole(find("Moon")->get<Engine::PolygonShape>());
}

void expectChangedDevices() {
    // An asset that is missing gives an empty text, so the comparison fails with a readable
    // message instead of a crash.
    const auto addressOf = [](const auto& asset) { return asset ? std::string(asset->address()) : ""; };
    EXPECT_EQ(addressOf(find("Lamp")->get<Engine::SpriteRenderer>()->material), "SaveableData/Materials/warm");
    const auto* steps = find("Steps")->get<FootstepSounds>();
    ASSERT_EQ(steps->footstepSounds.size(), 1u);
    EXPECT_EQ(addressOf(steps->footstepSounds[0]), "SaveableData/Audio/wood");
    EXPECT_EQ(addressOf(steps->runSounds.at(0)), "SaveableData/Audio/stone");
    auto* radio = find("Radio")->get<Sound>();
    EXPECT_TRUE(radio->IsPlaying());
    EXPECT_EQ(addressOf(radio->audioSource()->clip), "SaveableData/Audio/wood");
    EXPECT_TRUE(radio->audioSource()->loops);
    // The sound plays on while the frames pass, hence a range from 4000 to 12000.
    EXPECT_NEAR(radio->audioSource()->position(), 8000, 4000);
    EXPECT_FALSE(find("Bell")->get<Sound>()->IsPlaying());
    const auto* stage = find("Stage")->get<Engine::TimelinePlayer>();
    EXPECT_EQ(addressOf(stage->timeline()), "SaveableData/Timelines/night");
    EXPECT_TRUE(stage->isPlaying());
    // From 4 it has gone on for 2 frames before the save and 10 after loading, together 0.2
    // seconds.
    EXPECT_NEAR(stage->time(), 4.2, 0.3);
    EXPECT_EQ(stage->boundTo(*stage->timeline()->tracks.at(0)), find("Moon"));
    EXPECT_FALSE(find("Clock")->get<Engine::TimelinePlayer>()->isPlaying());
    const auto* screen = find("Screen")->get<Engine::VideoPlayer>();
    EXPECT_EQ(addressOf(screen->clip), "SaveableData/VideoClips/greys");
    EXPECT_FALSE(screen->isPlaying());
    EXPECT_NEAR(screen->time(), 0.5, 0.05);
    EXPECT_FALSE(Colliders::areOn(*find("Door")->get<RememberCollider>()));
    EXPECT_FALSE(find("Mat")->get<Vek_Trigger>()->IsOn());
    EXPECT_EQ(find("List")->get<Cutscene>()->GetParameter(0)->intValue, 25);
    const auto& holes = find("Floor")->get<NavigationMesh>()->polygonColliderHoles;
    ASSERT_EQ(holes.size(), 1u);
    // The hole has to be the moon of the loaded scene, found again by its number.
    EXPECT_EQ(&holes[0]->object(), find("Moon"));
}

TEST(LevelStorage, RestoresPlaybackMaterialsAndTriggers) {
    for (const bool byAddress : {false, true}) {
        SCOPED_TRACE(byAddress ? "by address" : "by name");
        SaveGame game(byAddress ? R"("saveAssetReferencesByAddress": true)" : "", roomOfDevices());
        changeDevices();
        game.frames(2);
        EXPECT_EQ(game.save(3), "saved 3 ");
        game.restart("Hall");
        EXPECT_EQ(game.load(3), "loaded ");
        game.frames(10);
        expectChangedDevices();
    }
}

namespace {

/// Something that remembers itself as its fields say, and what the player does to it.
struct Remembering {
    // The object has a $1 where the fields go. The functions are plain pointers, so lambdas given
    // for them can't capture anything. first is what look tells before the change, and loaded what
    // it tells after loading.
    std::string object, fields;
    void (*change)();
    std::string (*look)();
    const char *first, *loaded;
};

// The files are copied, because each case adds a room of its own. The first look makes sure that
// the case starts as described, so that a wrong beginning isn't taken for a fault in loading.
void expectLoaded(const SaveGame::Content& files, const Remembering& one) {
    SCOPED_TRACE(one.object + one.fields);
    SaveGame::Content content = files;
    content.emplace_back("scenes/Room.json", VekGame::scene(filled(one.object, one.fields)));
    SaveGame game("", content);
    EXPECT_EQ(one.look(), one.first);
    one.change();
    EXPECT_EQ(game.save(3), "saved 3 ");
    game.restart("Hall");
    EXPECT_EQ(game.load(3), "loaded ");
    EXPECT_EQ(one.look(), one.loaded);
}

// The object must exist and have such a component, as neither is checked.
template <class T>
T& of(const char* name) {
    return *find(name)->get<T>();
}

}

TEST(LevelStorage, AnimatorRemembersItsControllerOnlyIfAsked) {
    // Both controllers have the same content and differ in name only, so the parameters of one fit
    // the other.
    const std::string controller =
        R"({"class": "AnimationController", "parameters": [{"name": "Open", "kind": "Bool"},
        {"name": "Width"}, {"name": "Knocks", "kind": "Int"}], "layers": [{"states": [{"name": "shut"}]}]})";
    const SaveGame::Content files{{"SaveableData/Animators/day.json", controller},
                                  {"SaveableData/Animators/night.json", controller}};
    const std::string door = R"({"name": "Door", "components": [
        {"class": "Animator", "controller": "SaveableData/Animators/day"}, {"class": "RememberAnimator", "constantID": 5, $1}]})";
    const auto change = [] {
        auto& animator = of<Engine::Animator>("Door");
        animator.setController(Engine::Assets::load<Engine::AnimationController>("SaveableData/Animators/night"));
        animator.setInt("Knocks", 2);
    };
    const auto look = [] {
        const auto& animator = of<Engine::Animator>("Door");
        // The width is told in tenths to avoid fractions: 0.5 becomes 5.
        return filled("$1 $2 $3 $4", animator.controller()->name(), animator.boolOf("Open"),
                      int(animator.floatOf("Width") * 10), animator.intOf("Knocks"));
    };
    expectLoaded(files, {door, "", change, look, "day 0 0 0", "day 0 0 2"});
    expectLoaded(files, {door, R"("saveController": true)", change, look, "day 0 0 0", "night 0 0 2"});
    // The defaults give 1, 0.5 and 7 at the start. With the new controller the first two are back
    // at 0, and the knocks are set to 2. These saved values have to win over the defaults, which
    // apply again when the room opens.
    expectLoaded(files, {door, R"("setDefaultParameterValues": true, "defaultAnimParameters": [
                                  {"intValue": 1}, {"floatValue": 0.5}, {"intValue": 7}])",
                         change, look, "day 1 5 7", "day 0 0 2"});
}

TEST(LevelStorage, PlacesAreRememberedAsAuthorsWish) {
    const SaveGame::Content files{
        {"move.json",
         R"({"class": "AnimationClip", "curves": [{"property": "Transform.position.x", "keys": [[0, 0], [4, 8]]}]})"},
        {"ride.json", R"({"class": "Timeline", "length": 4, "tracks": [
            {"class": "AnimationTrack", "name": "Tram", "clips": [{"class": "AnimationShot", "clip": "move"}]}]})"}};
    const std::string ride = R"({"name": "Tram", "children": [{"name": "Seat"}]}, {"name": "Ride", "components": [
        {"class": "TimelinePlayer", "timeline": "ride", "playsOnStart": false, "bindings": [{"name": "Tram", "object": "Tram"}]},
        {"class": "RememberTimeline", "constantID": 5, $1}]})";
    const std::string seat = R"({"name": "Tram", "children": [{"name": "Seat", "components": [
        {"class": "RememberTransform", "constantID": 5, $1}]}]})";
    // The clip goes from 0 to 8 in 4 seconds, so at 2 the tram and its seat are at 4. The timeline
    // isn't playing, so the place only changes through evaluate.
    const auto stopHalfway = [] {
        of<Engine::TimelinePlayer>("Ride").setTime(2);
        of<Engine::TimelinePlayer>("Ride").evaluate();
    };
    const auto move = [] { find("Tram")->transform().setPosition({5, 0, 0}); };
    // Rounded to a whole number, so that small errors don't alter the text.
    const auto place = [] { return std::to_string(std::lround(find("Seat")->transform().position().x)); };
    // The stopped timeline remembers its time, but the tram moves to 4 only if the timeline is
    // evaluated after loading.
    expectLoaded(files, {ride, "", stopHalfway, place, "0", "0"});
    expectLoaded(files, {ride, R"("evaluateWhenStopped": true)", stopHalfway, place, "0", "4"});
    // Only the seat is remembered, not the tram that was moved to 5. Its place in the world is
    // restored as 5; its place within the tram was 0 all along, so it stays at 0 with the tram.
    expectLoaded(files, {seat, "", move, place, "0", "5"});
    expectLoaded(files, {seat, R"("transformSpace": "Local")", move, place, "0", "0"});
}

TEST(LevelStorage, TimelineThatPausedItselfGoesOnInALoadedGame) {
    SaveGame game("", {{"show.json", R"({"class": "Timeline", "length": 30, "tracks": [
                           {"class": "SignalTrack", "clips": [{"class": "SignalShot", "start": 1, "operation": "Pause"}]}]})"},
                       {"scenes/Room.json", VekGame::scene(R"({"name": "Show", "components": [
                           {"class": "TimelinePlayer", "timeline": "show"}, {"class": "RememberTimeline", "constantID": 5}]})")}});
    // The signal at 1 second pauses the timeline, so it is saved standing at 1 and not at 1.5.
    game.seconds(1.5f);
    EXPECT_FALSE(of<Engine::TimelinePlayer>("Show").isPlaying());
    EXPECT_EQ(game.save(3), "saved 3 ");
    game.restart("Hall");
    EXPECT_EQ(game.load(3), "loaded ");
    of<Engine::TimelinePlayer>("Show").play();
    game.seconds(1);
    // One more second takes it from 1 to 2. If the signal worked a second time on the way, it
    // would still stand at 1.
    EXPECT_NEAR(of<Engine::TimelinePlayer>("Show").time(), 2, 0.1);
}

TEST(LevelStorage, LoadingStopsRunningMovements) {
    SaveGame game;
    EXPECT_EQ(game.save(3), "saved 3 ");
    // Made after the save, so the save knows nothing of it and can't say how it should stand.
    auto& lift = Engine::SceneObject::make("Lift").add<Moveable>();
    lift.Move({0, 6, 0}, MoveMethod::Linear, true, 100, TransformType::Translate);
    EXPECT_EQ(game.load(3), "loaded ");
    // As the scene isn't opened again, the lift outlives the load. The reference used below
    // depends on that.
    ASSERT_TRUE(find("Lift")) << "the scene is the same";
    EXPECT_FALSE(lift.IsMoving(TransformType::Translate));
}

/// Such things are on a layer of their own. Whoever comes nearer can use them again.
TEST(LevelStorage, WhatIsOutOfReachIsNotOff) {
    SaveGame game(R"("hotspotDetection": "PlayerVicinity")",
                  {{"game.json", R"({"layers": ["Default", "Untouchable", "Hotspot", "DistantHotspot"]})"},
                   {"Mara.json", R"({"class": "Template", "object": {"name": "Mara", "components": [
            {"class": "Player", "hotspotDetector": "Mara/Reach"}, {"class": "Body", "kinematic": true}], "children": [
            {"name": "Reach", "components": [{"class": "CircleShape", "radius": 3, "trigger": true}, {"class": "DetectHotspots"}]}]}})"},
                   {"scenes/Room.json", VekGame::scene(R"({"name": "Boat", "position": [9, 0, 0], "components": [
            {"class": "BoxShape"}, {"class": "Hotspot", "provideUseInteraction": true, "useButtons": [{}]},
            {"class": "Moveable"}, {"class": "RememberMoveable", "constantID": 5}]})")}});
    // The detector needs some frames to notice a change. Its radius is 3 and the boat is at 9, so
    // it is reached from 8, at a distance of 1, but not from 0.
    const auto isReachedFrom = [&](float x) {
        KickStarter::player()->Teleport({x, 0, 0});
        game.frames(10);
        return KickStarter::player()->hotspotDetector->GetSelected() != nullptr;
    };
    EXPECT_TRUE(isReachedFrom(8));
    EXPECT_FALSE(isReachedFrom(0));
    // Saved while the boat is out of reach. If its layer at this moment were taken to mean that it
    // was switched off, she could no longer use it after loading, however near she came.
    game.save(1);
    game.load(1);
    EXPECT_TRUE(isReachedFrom(8));
}
