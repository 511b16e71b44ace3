/*
 * Runs action lists that change a scene or its systems and checks that saves keep these changes.
 * Each test describes a Change: the list's actions, a look that turns the state in question into
 * text, and the objects and settings they need. expectSaved builds a game from it, saves before
 * and after running the list, then loads both saves and compares the looks, the last time after a
 * restart. Looks are called again after loads, so they find their objects by name each time
 * instead of keeping pointers.
 */
#include <functional>

#include "SoundFiles.h"
#include "engine/core/Split.h"
#include "engine/motion/Animator.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/Texture.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/SaveGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/FootstepSounds.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/Variables.h"

using namespace Vek;

namespace {

/// The values, separated by blanks.
template <class... Values>
std::string textOf(const Values&... values) {
    // Each value is followed by a blank, the last one too, so that 1 and 23 can't read the same as
    // 12 and 3. Bools come out as 0 or 1, but scoped enums can't be streamed, which is why callers
    // cast them to int.
    std::ostringstream text;
    ((text << values << " "), ...);
    return text.str();
}

// Takes precedence over the template, but just for a lone vector. Several vectors, or a vector
// among other values, have to be turned into text one by one and then joined by an outer call.
std::string textOf(const Engine::Vector3& place) {
    // Rounding to tenths hides small float errors after a load: (5, 0, -10) reads as 50 0 -100. A
    // change from 0 to 0.04 would therefore not be seen.
    return textOf(std::lround(place.x * 10), std::lround(place.y * 10), std::lround(place.z * 10));
}

// Callers use the result without a check, so the room has to hold an object of that name. Looking
// it up afresh keeps a look valid after a load or restart has replaced the scene.
Engine::SceneObject* objectNamed(const char* name) {
    return Engine::Scenes::findObject(name);
}

// Works for pointers and for references to assets alike, as long as they can be tested and have a
// name. Null gives a text of its own, so that going from no object to some object also counts as a
// change.
template <class Named>
std::string nameOf(const Named& one) {
    return one ? std::string(one->name()) : "none";
}

using Look = std::function<std::string()>;

// Filled in by position. The strings are pieces of JSON without outer brackets, because roomOf and
// the game put them inside lists or objects that exist already. Fields left out at the end are
// empty.
struct Change {
    std::string actions;
    // expectSaved calls this five times, with loads and a restart in between. It has to read the
    // current state anew each time and must not hold on to anything from the scene.
    Look look;
    // The objects are placed beside the one that holds the list, and the settings are handed to
    // the game when it is built.
    std::string objects, scene, settings;  // `scene` has fields of SceneSettings
};

// Takes the content by value and adds the room to this copy, so the shared content stays the same
// for the next case.
SaveGame::Content roomOf(const Change& change, SaveGame::Content content) {
    // The list sits on an object called Change, the name by which expectSaved finds and starts it.
    // No object of a test may take that name.
    std::string room = VekGame::scene(listed({change.objects, filled(R"({"name": "Change", "components": [
            {"class": "Cutscene", "actionListType": "RunInBackground", "actions": [$1]}]})",
                                                                     change.actions)}));
    const std::string settings = R"("class": "SceneSettings")";
    // Adds the scene's fields right behind the class name. This needs the exact text, blank
    // included, in the generated scene: if it weren't found, replace would throw
    // std::out_of_range.
    room.replace(room.find(settings), settings.size(), listed({settings, change.scene}));
    content.emplace_back("scenes/Room.json", room);
    return content;
}

/// A list changes something. A save from before undoes it, and a later one restores it, also in a new process.
void expectSaved(const SaveGame::Content& content, const Change& change) {
    // Many cases share the same few checks, so a failure message has to show which list was
    // running.
    SCOPED_TRACE(change.actions);
    // Each call has a game of its own, so changes from one case don't reach the next.
    SaveGame game(change.settings, roomOf(change, content));
    const std::string before = change.look();
    EXPECT_EQ(game.save(1), "saved 1 ");
    objectNamed("Change")->get<Cutscene>()->Interact();
    // Gives the actions time to run and to take effect. The second save follows the next look
    // without a frame in between, so both see the same state, even of something that moves.
    game.frames(5);
    const std::string after = change.look();
    // Without this, a list that does nothing, or a look that misses its effect, would pass all of
    // the later comparisons and prove nothing.
    EXPECT_NE(after, before);
    EXPECT_EQ(game.save(2), "saved 2 ");
    // The scene still has the change at this point, so the load has to set the old state actively.
    // Leaving alone what the save doesn't mention wouldn't be enough.
    EXPECT_EQ(game.load(1), "loaded ");
    EXPECT_EQ(change.look(), before) << "a save from before";
    // The first load has just undone the change, so it can come back from the second save alone.
    EXPECT_EQ(game.load(2), "loaded ");
    EXPECT_EQ(change.look(), after) << "in the same scene";
    // Starts in another scene than the room, so nothing that the list did is left in memory.
    // References to objects and assets have to be found again from what the save says.
    game.restart("Hall");
    EXPECT_EQ(game.load(2), "loaded ");
    EXPECT_EQ(change.look(), after) << "in a new process";
    // A case also fails if its looks match but the game complained on the way.
    EXPECT_EQ(game.complaints, std::vector<std::string>());
}

/// A character with its own portrait and steps, on a sprite child.
std::string figure(const std::string& name, const std::string& kind, const std::string& more = "") {
    // The name is used for the path of the sprite child as well, so the two can't drift apart.
    // Portrait and sounds start as day and wood, and the lists switch to night and stone, which
    // makes each switch visible by name. Further components can be added through the last
    // argument.
    return filled(R"({"name": "$1", "components": [{"class": "$2", "spriteChild": "$1/Sprite",
        "portraitIcon": {"texture": "SaveableData/Textures/day"},
        "walkSound": "SaveableData/Audio/wood", "runSound": "SaveableData/Audio/wood"}, $3],
        "children": [{"name": "Sprite", "components": [{"class": "SpriteRenderer"}, {"class": "FollowSortingMap"}]}]})",
                  name, kind, more);
}

// The base for nearly all tests here. The two pictures have the same pixel and the sounds are
// silent, since looks compare assets by name and not by content. The files have endings, while the
// objects refer to them without. The layer Front exists for the change of sorting layer.
const SaveGame::Content figures{
    {"game.json", R"({"layers": ["Default", "Hotspot", "Untouchable"], "sortingLayers": ["Default", "Front"]})"},
    {"Mara.json", filled(R"({"class": "Template", "object": $1})", figure("Mara", "Player"))},
    {"SaveableData/Audio/stone.wav", silence(1)},
    {"SaveableData/Audio/wood.wav", silence(1)},
    {"SaveableData/Textures/day.png", Engine::Bitmap{1, 1, {0, 0, 0, 255}}.png()},
    {"SaveableData/Textures/night.png", Engine::Bitmap{1, 1, {0, 0, 0, 255}}.png()}};

// Ida with a few things that the lists can make her refer to. These have a ConstantID, and the ids
// differ within the room, because a pointer means nothing in a new process and a save needs
// something steadier to find them by.
const std::string street = filled(R"($1,
    {"name": "Moon", "position": [5, 5, 0], "components": [{"class": "ConstantID", "constantID": 2}]},
    {"name": "Bridge", "components": [{"class": "SortingMap", "affectScale": true, "originScale": 50,
        "sortingAreas": [{"z": 90, "order": 4}]}, {"class": "ConstantID", "constantID": 3}]},
    {"name": "Round", "components": [{"class": "Paths", "nodes": [[0, 0, 0], [50, 0, 0], [50, 50, 0]]},
        {"class": "ConstantID", "constantID": 4}]})",
                                  figure("Ida", "NPC", R"({"class": "RememberNPC", "constantID": 1})"));

}

// Each of the twelve changes runs once for Ida, who is part of the room, and once for the player,
// who comes from the template, which makes 24 games.
TEST(ChangesByLists, CharactersKeepThem) {
    using Looks = std::function<std::string(Char&)>;
    const struct {
        // The action classes differ in the name of the field that takes the character, so each row
        // brings its own. The placeholder in the change is where the character goes.
        const char *field, *change;
        Looks look;
    } changes[]{
        {"_char",
         R"({"class": "ActionCharRender", $1, "renderLock_sorting": "Set", "mapType": "OrderInLayer", "sortingOrder": 7})",
         [](Char& one) { return textOf(one.spriteChild->get<Engine::Renderer>()->sortingOrder); }},
        {"_char", R"({"class": "ActionCharRender", $1, "renderLock_sorting": "Set", "sortingLayer": "Front"})",
         [](Char& one) { return one.spriteChild->get<Engine::Renderer>()->sortingLayer.name(); }},
        {"_char", R"({"class": "ActionCharRender", $1, "renderLock_scale": "Set", "scale": 50})",
         [](Char& one) { return textOf(one.transform().localScale()); }},
        {"_char", R"({"class": "ActionCharRender", $1, "renderLock_direction": "Set", "direction": "Left"})",
         [](Char& one) { return one.GetSpriteDirection(); }},
        {"_char",
         R"({"class": "ActionCharRender", $1, "setNewDirections": true, "spriteDirectionData": {"directions": "Eight"}})",
         [](Char& one) { return one.spriteDirectionData().SaveData(); }},
        {"_char", R"({"class": "ActionCharRender", $1, "renderLock_sortingMap": "Set", "sortingMap": "Bridge"})",
         [](Char& one) {
             // Bridge has affectScale set, so following it concerns the scale as well as the
             // order, and the look reads both.
             return textOf(one.spriteChild->get<Engine::Renderer>()->sortingOrder,
                           textOf(one.transform().localScale()));
         }},
        {"_char", R"({"class": "ActionCharPortrait", $1, "newPortraitGraphic": "SaveableData/Textures/night"})",
         [](Char& one) { return nameOf(one.portraitIcon.texture); }},
        {"_char", R"({"class": "ActionCharRename", $1, "newName": "The night nurse"})",
         [](Char& one) { return one.GetName(); }},
        {"animChar",
         R"({"class": "ActionCharAnim", $1, "method": "SetStandard", "standard": "Walk", "clip2D": "limp",
             "changeSound": true, "newSound": "SaveableData/Audio/stone", "changeSpeed": true, "newSpeed": 0.5})",
         [](Char& one) { return textOf(one.walkAnimSprite, nameOf(one.walkSound), one.walkSpeedScale); }},
        {"animChar", R"({"class": "ActionCharAnim", $1, "method": "SetStandard", "standard": "Run", "clip2D": "hop",
             "changeSound": true, "newSound": "SaveableData/Audio/stone", "changeSpeed": true, "newSpeed": 9})",
         [](Char& one) { return textOf(one.runAnimSprite, nameOf(one.runSound), one.runSpeedScale); }},
        {"charToMove",
         R"({"class": "ActionCharFace", $1, "faceObject": "Moon", "faceType": "Head", "isInstant": true})",
         [](Char& one) {
             // The state is tested first, as there may be no target to ask for a name before the
             // list has run.
             return one.headFacing == HeadFacing::None ? "none" : nameOf(&one.GetHeadTurnTarget()->object());
         }},
        {"charToMove", R"({"class": "ActionCharMove", $1, "movePath": "Round"})", [](Char& one) {
             // The node counts too: a load that restored the path but sent the character back to
             // its beginning would fail.
             return textOf(one.GetPath() ? nameOf(&one.GetPath()->object()) : "none", one.GetTargetNode());
         }}};
    for (const bool isPlayer : {false, true})
        for (const auto& one : changes) {
            // Gives, for example, "animChar": "Ida" for the walking animation, or "isPlayer": true
            // in the same place.
            const std::string who = isPlayer ? R"("isPlayer": true)" : filled(R"("$1": "Ida")", one.field);
            const auto look = [&] {
                // Asks for the character at each call, since a load may put another object in its
                // place.
                return one.look(isPlayer ? *KickStarter::player() : *objectNamed("Ida")->get<Char>());
            };
            expectSaved(figures, {filled(one.change, who), look, street});
        }
}

// Here the character has two sprites with orders of their own and no single sprite child, so one
// number isn't enough to describe its sorting.
TEST(ChangesByLists, CharacterOfSeveralPartsKeepsThem) {
    const Look orders = [] {
        const auto* group = objectNamed("Ida")->get<Engine::SortingGroup>();
        // Reads both sprites and the group, if there is one, so the same look serves both ways of
        // sorting. Without a group its part stays 0 throughout and doesn't affect the comparison.
        return textOf(objectNamed("Body")->get<Engine::Renderer>()->sortingOrder,
                      objectNamed("Hat")->get<Engine::Renderer>()->sortingOrder, group ? group->sortingOrder : 0);
    };
    const std::string change = R"({"class": "ActionCharRender", "_char": "Ida", "renderLock_sorting": "Set",
        "mapType": "OrderInLayer", "sortingOrder": 7})";
    const std::string ida =
        R"({"name": "Ida", "components": [{"class": "NPC"}, {"class": "RememberNPC", "constantID": 1}, $1],
        "children": [{"name": "Body", "components": [{"class": "SpriteRenderer", "sortingOrder": 1}]},
                     {"name": "Hat", "components": [{"class": "SpriteRenderer", "sortingOrder": 2}]}]})";
    // The first variant passes the order on to the children and keeps their offsets, the second
    // has a group. It puts two components into one placeholder, which works because the text lands
    // inside a list.
    for (const char* sorting : {R"({"class": "FollowSortingMap", "affectChildren": true, "offsetOriginal": true})",
                                R"({"class": "FollowSortingMap"}, {"class": "SortingGroup"})"})
        expectSaved(figures, {change, orders, filled(ida, sorting)});
}

TEST(ChangesByLists, CharactersKeepTheirPose) {
    // Builds Mara and Ida alike, with an animated sprite child whose animator has a component to
    // remember it. They differ in name and in the components of the character itself.
    const auto sleeper = [](const char* name, const char* components) {
        return filled(R"({"name": "$1", "components": [$2], "children": [{"name": "Sprite", "components": [
            {"class": "SpriteRenderer"}, {"class": "Animator", "controller": "poses"},
            {"class": "RememberAnimator", "constantID": 9, "retainInPrefab": true}]}]})",
                      name, components);
    };
    SaveGame::Content content = figures;
    content.emplace_back("poses.json", R"({"class": "AnimationController", "layers": [{"states": [
        {"name": "idle"}, {"name": "sleep"}]}]})");
    // The copied content now has two entries for this file. The test relies on the later one
    // taking effect, because the figure from before has no Animator, and the look would have no
    // state to read.
    content.emplace_back(
        "Mara.json", filled(R"({"class": "Template", "object": $1})", sleeper("Mara", R"({"class": "Player"})")));
    const std::string ida = sleeper("Ida", R"({"class": "NPC"}, {"class": "RememberNPC", "constantID": 1})");
    const auto poseOf = [](const Char& one) {
        // Compares the state of the character as well as that of the animator on its first layer,
        // as a load could restore one of them without the other.
        return textOf(one.charState == CharState::Custom, one.GetAnimator()->present(0).name);
    };
    expectSaved(content, {R"({"class": "ActionCharAnim", "isPlayer": true, "clip2D": "sleep"})",
                          [&] { return poseOf(*KickStarter::player()); }});
    expectSaved(content, {R"({"class": "ActionCharAnim", "animChar": "Ida", "clip2D": "sleep"})",
                          [&] { return poseOf(*objectNamed("Ida")->get<Char>()); }, ida});
}

// Each row brings its own objects, with the component that saves them on the object that the list
// changes.
TEST(ChangesByLists, ObjectsKeepThem) {
    const struct {
        const char *object, *change;
        Look look;
    } changes[]{
        {R"({"name": "Tram", "components": [{"class": "RememberVisibility", "constantID": 5, "affectChildren": true}],
             "children": [{"name": "Lamp", "components": [{"class": "SpriteRenderer"}]}]})",
         R"({"class": "ActionVisible", "obToAffect": "Tram", "visState": "Invisible", "affectChildren": true})",
         [] { return textOf(objectNamed("Lamp")->get<Engine::Renderer>()->isEnabled()); }},
        {R"({"name": "Lamp", "components": [{"class": "SpriteRenderer"}, {"class": "FollowTintMap"},
             {"class": "RememberVisibility", "constantID": 5}]},
            {"name": "Night", "components": [{"class": "TintMap", "colour": [0, 0, 1, 1]}, {"class": "ConstantID", "constantID": 6}]})",
         R"({"class": "ActionTintMap", "followTintMap": "Lamp", "newTintMap": "Night"},
            {"class": "ActionTintMap", "followTintMap": "Lamp", "tintMapMethod": "ChangeIntensity", "newIntensity": 0.5})",
         [] {
             // The list first picks a map and then changes its intensity. The resulting colour
             // depends on both, so a save that lost either would give another colour.
             const Engine::Colour colour = objectNamed("Lamp")->get<Engine::SpriteRenderer>()->colour;
             return textOf(colour.r, colour.g, colour.b, colour.a);
         }},
        {R"({"name": "Door", "components": [{"class": "Moveable"}, {"class": "RememberMoveable", "constantID": 5}]})",
         R"({"class": "ActionTransform", "linkedProp": "Door", "transformType": "Rotate", "newVector": [0, 0, 30]},
            {"class": "ActionTransform", "linkedProp": "Door", "transformType": "Scale", "newVector": [2, 3, 4]})",
         [] {
             // Each vector is converted by itself, since the overload takes just one. A rotation
             // of 30 about z reads as 0 0 300, and a scale of 2, 3, 4 as 20 30 40.
             return textOf(textOf(objectNamed("Door")->transform().euler()),
                           textOf(objectNamed("Door")->transform().localScale()));
         }},
        {R"({"name": "Bell", "components": [{"class": "AudioSource", "clip": "SaveableData/Audio/stone"}, {"class": "Sound"},
             {"class": "RememberSound", "constantID": 5}]})",
         R"({"class": "ActionVolume", "soundObject": "Bell", "newRelativeVolume": 0.5},
            {"class": "ActionSound", "soundObject": "Bell", "loop": true})",
         [] {
             // One look for two actions: the first sets the volume, the second starts the sound in
             // a loop. The volume is rounded to tenths, so 0.5 reads as 5 even with a small float
             // error.
             auto* source = objectNamed("Bell")->get<Engine::AudioSource>();
             return textOf(source->isPlaying(), source->loops, std::lround(source->volume * 10));
         }}};
    for (const auto& one : changes) expectSaved(figures, {one.change, one.look, one.object});
}

namespace {

/// The same for an object "Thing" with this component, which the class `remember` saves.
void expectSaved(const std::string& component, const std::string& remember, const std::vector<std::string>& changes,
                 const Look& look) {
    // The component text may list several components, separated by commas, as some callers need a
    // shape or a renderer besides the one under test.
    const std::string thing =
        filled(R"({"name": "Thing", "components": [$1, {"class": "$2", "constantID": 5}]})", component, remember);
    // The changes don't add up: each one starts from a fresh Thing in a game of its own.
    for (const std::string& change : changes) expectSaved(figures, {change, look, thing});
}

// For looks only after the room with Thing is loaded; the component has to be there, as nothing
// checks for null.
template <class T>
T& thing() {
    return *objectNamed("Thing")->get<T>();
}

}

TEST(ChangesByLists, HotspotsAndConversationsKeepThem) {
    expectSaved(
        R"({"class": "BoxShape"}, {"class": "Hotspot", "hotspotName": "Door", "provideUseInteraction": true,
                    "useButtons": [{}, {}], "provideLookInteraction": true})",
        "RememberHotspot",
        {R"({"class": "ActionHotspotEnable", "hotspot": "Thing", "changeType": "Disable"})",
         R"({"class": "ActionRename", "hotspot": "Thing", "newName": "Gate"})",
         R"({"class": "ActionInteraction", "hotspot": "Thing", "changeType": "Disable", "number": 1})",
         R"({"class": "ActionInteraction", "hotspot": "Thing", "interactionType": "Examine", "changeType": "Disable"})"},
        [] {
            // All flags are read for each of the changes, and both use buttons, so a load that
            // disabled the wrong button would fail.
            const auto& door = thing<Hotspot>();
            return textOf(door.IsOn(), door.GetName(0), door.useButtons[0].isDisabled,
                          door.useButtons[1].isDisabled, door.lookButton.isDisabled);
        });
    // The lists name an option by its ID, here 7, and not by its place among the two.
    expectSaved(
        R"({"class": "Conversation", "options": [{"ID": 7, "label": "Why?"}, {"ID": 8, "label": "Who?"}]})",
        "RememberConversation",
        {R"({"class": "ActionDialogOption", "linkedConversation": "Thing", "optionNumber": 7, "switchType": "Off"})",
         R"({"class": "ActionDialogOption", "linkedConversation": "Thing", "optionNumber": 7, "switchType": "OffForever"})",
         R"({"class": "ActionDialogOptionRename", "linkedConversation": "Thing", "optionID": 7, "newLabel": "Where?"})"},
        [] {
            // Puts the fields of both options into one text, so option 8, which no list touches,
            // has to stay as it was too.
            return Engine::joined(thing<Conversation>().options, "", [](const ButtonDialog& option) {
                return textOf(option.isOn, option.isLocked, option.label);
            });
        });
}

TEST(ChangesByLists, ThingsKeepThem) {
    // The first list lowers the amount from 5 to 2. The second empties the container, so loading
    // the earlier save has to bring back an item that is no longer there.
    expectSaved(
        R"({"class": "Container", "items": [{"linkedID": 1, "count": 5}]})", "RememberContainer",
        {R"({"class": "ActionContainerSet", "container": "Thing", "invID": 1, "setAmount": true, "amount": 2})",
         R"({"class": "ActionContainerSet", "container": "Thing", "containerAction": "RemoveAll"})"},
        [] { return textOf(thing<Container>().Count()); });
    // The second list replaces one running sound by two, so the length of the list has to be kept
    // as well as its entries.
    expectSaved(
        R"({"class": "FootstepSounds", "footstepSounds": ["SaveableData/Audio/wood"], "runSounds": ["SaveableData/Audio/wood"]})",
        "RememberFootstepSounds",
        {R"({"class": "ActionFootstepSounds", "footstepSounds": "Thing", "newSounds": ["SaveableData/Audio/stone"]})",
         R"({"class": "ActionFootstepSounds", "footstepSounds": "Thing", "footstepSoundType": "Run",
                     "newSounds": ["SaveableData/Audio/stone", "SaveableData/Audio/wood"]})"},
        [] {
            const auto& steps = thing<FootstepSounds>();
            // The slash separates walking from running sounds, so a sound restored to the wrong
            // list changes the text. The template argument is spelled out because joined can't
            // deduce it from a bare function name.
            return Engine::joined(steps.footstepSounds, " ", nameOf<Engine::Ref<Engine::AudioClip>>) + "/" +
                   Engine::joined(steps.runSounds, " ", nameOf<Engine::Ref<Engine::AudioClip>>);
        });
    expectSaved(R"({"class": "SpriteRenderer"}, {"class": "SpriteFader"})", "RememberVisibility",
                {R"({"class": "ActionSpriteFade", "spriteFader": "Thing", "fadeType": "fadeOut"})",
                 R"({"class": "ActionVisible", "obToAffect": "Thing", "visState": "Invisible"})"},
                [] {
                    // The two lists hide the sprite in different ways, by its alpha or by
                    // switching it off, and the look covers both.
                    const auto& sprite = thing<Engine::SpriteRenderer>();
                    return textOf(sprite.isEnabled(), sprite.colour.a);
                });
    // The list addresses the variable by its id 3, while the look takes it by its place, which is
    // 0 as there is just one.
    expectSaved(
        R"({"class": "Variables", "vars": [{"id": 3, "type": "Integer", "val": 2}]})", "RememberVariables",
        {R"({"class": "ActionVarSet", "location": "Component", "variables": "Thing", "variableID": 3, "intValue": 9})"},
        [] { return textOf(thing<Variables>().vars[0].IntegerValue()); });
    // Thing is itself a list here, but it isn't started. The list on Change sets its parameter
    // from outside, and that value has to be kept.
    expectSaved(
        R"({"class": "Cutscene", "useParameters": true, "parameters": [{"ID": 4, "parameterType": "Integer"}]})",
        "RememberActionListParameters",
        {R"({"class": "ActionParamSet", "actionList": "Thing", "parameterID": 4, "intValue": 6})"},
        [] { return textOf(thing<Cutscene>().GetParameter(4)->intValue); });
}

TEST(ChangesByLists, ObjectsKeepTheirHolders) {
    // Cart has an id of its own, but the hands don't; just Ida, who owns them, has one. A save
    // therefore has to tell a hand in another way than the cart.
    const std::string crate = R"({"name": "Crate", "components": [
        {"class": "RememberTransform", "constantID": 5, "saveParent": true}]},
        {"name": "Cart", "position": [5, 0, 0], "components": [{"class": "ConstantID", "constantID": 6}]},
        {"name": "Ida", "components": [{"class": "NPC", "leftHandBone": "Ida/Left", "rightHandBone": "Ida/Right"},
            {"class": "RememberNPC", "constantID": 7}], "children": [{"name": "Left"}, {"name": "Right"}]})";
    // The crate has no parent at first, which nameOf turns into text. The two hands have different
    // names, so a load that gave the crate to Ida but in the wrong hand would fail.
    const Look holder = [] { return nameOf(objectNamed("Crate")->parent()); };
    for (const char* change :
         {R"({"class": "ActionParent", "obToAffect": "Crate", "parentTransform": "Cart"})",
          R"({"class": "ActionCharHold", "_char": "Ida", "objectToHold": "Crate", "hand": "Left"})",
          R"({"class": "ActionCharHold", "_char": "Ida", "objectToHold": "Crate", "hand": "Right"})"})
        expectSaved(figures, {change, holder, crate});
}

TEST(ChangesByLists, SystemsKeepThem) {
    // Reads most values through the code that writes saves. That can't hide a value it leaves out:
    // the look would then stay the same, and the check that the list changes something would fail.
    const Look systems = [] {
        MainData all;
        KickStarter::stateHandler().SaveMainData(all);  // some of them can't be read otherwise
        return textOf(all.cursorIsOff, all.inputIsOff, all.interactionIsOff, all.menuIsOff, all.movementIsOff,
                      all.cameraIsOff, all.triggerIsOff, all.playerIsOff,
                      KickStarter::playerInput()->CanKeyboardControlMenusDuringGameplay());
    };
    // Each name completes a field of the action, such as cursorLock, and each lock is tried alone.
    for (const char* system : {"cursor", "input", "interaction", "menu", "movement", "camera", "trigger", "player"})
        expectSaved(figures, {filled(R"({"class": "ActionSystemLock", "$1Lock": "Disabled"})", system), systems});
    // This one goes the other way and is switched on, so it has to be off when the game starts for
    // the change to show.
    expectSaved(figures, {R"({"class": "ActionSystemLock", "keyboardGameplayMenusLock": "Enabled"})", systems});
}

TEST(ChangesByLists, PlayerKeepsItsLimits) {
    // Reads all limits whichever one is changed, so a load that disturbs another limit fails too.
    // Without a path its name is empty.
    const Look limits = [] {
        const Player& mara = *KickStarter::player();
        return textOf(mara.upMovementLocked, mara.downMovementLocked, mara.leftMovementLocked,
                      mara.rightMovementLocked, mara.freeAimLocked, mara.ignoreGravity, mara.lockHotspotHeadTurning,
                      int(mara.runningLocked), mara.IsLockedToPath(),
                      mara.GetPath() ? nameOf(&mara.GetPath()->object()) : "", mara.GetTargetNode());
    };
    for (const char* limit :
         {"doUpLock", "doDownLock", "doLeftLock", "doRightLock", "doGravityLock", "doHotspotHeadTurnLock"})
        expectSaved(figures,
                    {filled(R"({"class": "ActionPlayerLock", "$1": "Disabled"})", limit), limits, "", "",
                     R"("movementMethod": "Direct", "cameraPerspective": "ThreeD", "playerFacesHotspots": true)"});
    expectSaved(figures, {R"({"class": "ActionPlayerLock", "doRunLock": "AlwaysRun"})", limits});
    expectSaved(figures, {R"({"class": "ActionPlayerLock", "freeAimLock": "Disabled"})", limits, "", "",
                          R"("movementMethod": "FirstPerson")"});
    // Needs the street for its path. Snapping to node 1 gives the player a definite place on it,
    // and the look compares the node it heads for.
    expectSaved(figures, {R"({"class": "ActionPlayerLockPath", "movePath": "Round", "lockedPathCanReverse": true,
                              "snapNodeIndex": 1, "pathSnapping": "SnapToNode"})",
                          limits, street, "", R"("movementMethod": "Direct")"});
}

TEST(ChangesByLists, SceneKeepsItsNewSettings) {
    // Two objects of the same kind, told apart by name and id. The scene starts with Old and the
    // list puts New in its place, so the name alone shows which of them is set.
    const auto pair = [](const std::string& component) {
        return filled(R"({"name": "Old", "components": [$1, {"class": "ConstantID", "constantID": 7}]},
                         {"name": "New", "components": [$1, {"class": "ConstantID", "constantID": 8}]})",
                      component);
    };
    // The scene field and the member pointer have to mean the same field of SceneSettings, once as
    // JSON and once for the look. The pointer's type differs from call to call, hence the auto.
    const auto change = [&](const std::string& setting, const std::string& field, const std::string& component,
                            const std::string& sceneField, const auto& reference) {
        expectSaved(figures,
                    {filled(R"({"class": "ActionNavMesh", "sceneSetting": "$1", "$2": "New"})", setting, field),
                     [&] { return (KickStarter::sceneSettings()->*reference)->object().name(); }, pair(component),
                     filled(R"("$1": "Old")", sceneField)});
    };
    change("DefaultNavMesh", "newNavMesh", R"({"class": "NavigationMesh"}, {"class": "PolygonShape"})", "navMesh",
           &SceneSettings::navMesh);
    change("DefaultPlayerStart", "playerStart", R"({"class": "PlayerStart"})", "defaultPlayerStart",
           &SceneSettings::defaultPlayerStart);
    change("SortingMap", "sortingMap", R"({"class": "SortingMap"})", "sortingMap", &SceneSettings::sortingMap);
    change("TintMap", "tintMap", R"({"class": "TintMap"})", "tintMap", &SceneSettings::tintMap);
    // This and the next call use the same field of the action. Just the scene setting tells them
    // apart, so a mix-up of the two would show.
    change("OnStartCutscene", "cutscene", R"({"class": "Cutscene"})", "cutsceneOnStart",
           &SceneSettings::cutsceneOnStart);
    change("OnLoadCutscene", "cutscene", R"({"class": "Cutscene"})", "cutsceneOnLoad",
           &SceneSettings::cutsceneOnLoad);
}

TEST(ChangesByLists, CamerasKeepThem) {
    // The id is also the x position, so each camera has a place of its own: Left stands at 11,
    // which reads as 110 in the look.
    const auto camera = [](const char* name, int id) {
        return filled(R"({"name": "$1", "position": [$2, 0, -10], "components": [{"class": "Camera"},
            {"class": "_Camera"}, {"class": "ConstantID", "constantID": $2}]})",
                      name, id);
    };
    // Start attaches Middle when the scene begins, so there is an attached camera to read before
    // any list has run.
    const std::string cameras =
        listed({camera("Middle", 10), camera("Left", 11), camera("Right", 12),
                R"({"name": "Start", "components": [{"class": "PlayerStart", "cameraOnStart": "Middle"}]})"});
    const Look view = [] {
        MainCamera& main = *KickStarter::mainCamera();
        const std::string attached = nameOf(&main.attachedCamera->object());
        // Without a split, the place of the main camera is compared; with one, the two parts of
        // the screen. The texts differ in form, so going from one to the other always counts as a
        // change.
        if (!main.IsSplitScreen()) return textOf(attached, textOf(main.transform().position()));
        const Engine::Rect part = main.GetSplitScreenRect(true), other = main.GetSplitScreenRect(false);
        // Braces can't be deduced by the template, so these calls pick the overload for vectors,
        // which rounds to tenths: 0.6 and 0.7 read as 6 and 7.
        return textOf(attached, textOf({part.x, part.y, 0}), textOf({part.width, part.height, 0}),
                      textOf({other.x, other.y, 0}), textOf({other.width, other.height, 0}));
    };
    for (const char* change :
         {R"({"class": "ActionCamera", "linkedCamera": "Left"})",
          R"({"class": "ActionCameraSplit", "cam1": "Left", "cam2": "Right", "orientation": "Vertical",
                                   "splitAmount1": 0.3, "splitAmount2": 0.6, "mainIsTopLeft": true})",
          R"({"class": "ActionCameraSplit", "cam1": "Left", "cam2": "Right", "splitAmount1": 0.3})",
          R"({"class": "ActionCameraSplit", "cam1": "Left", "cam2": "Right", "orientation": "Overlay",
                                   "overlayRect": [0.6, 0.7, 0.2, 0.4]})"})
        expectSaved(figures, {change, view, cameras, R"("defaultPlayerStart": "Start")"});
}

TEST(ChangesByLists, GameKeepsThem) {
    const std::string tracks =
        R"([{"ID": 0, "audioClip": "SaveableData/Audio/stone"}, {"ID": 1, "audioClip": "SaveableData/Audio/wood"}])";
    const Look music = [] {
        StateHandler& all = KickStarter::stateHandler();
        // Asks for the track only while something plays. The loop flag is part of the text, so a
        // track that comes back but would end after one round fails.
        const auto heard = [](Soundtrack& one) {
            return one.IsPlaying() ? textOf(one.GetCurrentTrackID(), one.audioSource()->loops) : "nothing";
        };
        return heard(*all.GetMusicEngine()) + heard(*all.GetAmbienceEngine());
    };
    // Music and ambience share the same two tracks. The lists play track 0 in one and track 1 in
    // the other.
    const std::string settings = filled(R"("musicStorages": $1, "ambienceStorages": $1)", tracks);
    expectSaved(figures, {R"({"class": "ActionMusic", "trackID": 0, "loop": true})", music, "", "", settings});
    expectSaved(figures, {R"({"class": "ActionAmbience", "trackID": 1, "loop": true})", music, "", "", settings});

    const Look inHand = [] {
        // Nothing may be selected, so the pointer is tested. The mode is included because both
        // rounds below select the same item.
        const InvInstance* selected = KickStarter::runtimeInventory().SelectedInstance();
        return selected ? textOf(selected->ItemID(), int(selected->SelectItemMode())) : "nothing";
    };
    for (const char* mode : {"Use", "Give"})
        expectSaved(figures,
                    {filled(R"({"class": "ActionInventorySelect", "invID": 1, "carryCondition": "AddIfNotCarrying",
                                         "selectItemMode": "$1"})",
                            mode),
                     inHand});

    // Looks at the text that the inputs themselves produce for a save. It covers both inputs, so
    // switching off the second must leave the first as it is.
    expectSaved(figures,
                {R"({"class": "ActionInputActive", "activeInputID": 2, "newState": false})",
                 [] { return ActiveInput::CreateSaveData(KickStarter::settingsManager().activeInputs); }, "", "",
                 R"("activeInputs": [{"ID": 1, "inputName": "Map"}, {"ID": 2, "inputName": "Bag"}])"});
    // The method belongs to the settings and not to an object of the room, so the earlier save has
    // to set it back although no object remembers it.
    expectSaved(figures,
                {R"({"class": "ActionSystemLock", "changeMovementMethod": true, "newMovementMethod": "Direct"})",
                 [] { return textOf(int(KickStarter::settingsManager().movementMethod)); }});
    // The interval and the two distances are 3, 4 and 5, all different, so a save that mixed them
    // up would be noticed.
    expectSaved(figures,
                {R"({"class": "ActionCharFollow", "npcToMove": "Ida", "followPlayer": true, "faceWhenIdle": true,
                              "randomDirection": true, "updateFrequency": 3, "followDistance": 4, "followDistanceMax": 5})",
                 [] {
                     const NPC& ida = *objectNamed("Ida")->get<NPC>();
                     // Ida follows nobody at first. The explicit string gives both returns of the
                     // lambda the same type, which its deduced return type needs.
                     if (!ida.GetFollowTarget()) return std::string("nobody");
                     return textOf(ida.followTargetIsPlayer, ida.followFaceWhenIdle, ida.followRandomDirection,
                                   ida.followFrequency, ida.followDistance, ida.followDistanceMax);
                 },
                 street});
}
