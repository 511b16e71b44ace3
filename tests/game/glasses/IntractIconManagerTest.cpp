/*
 * Checks the IntractIconManager, a single shared object that places the walk mark, shows an icon
 * on the current target and decides which hotspots can be used on the normal and on the virtual
 * side. Small scenes are built from JSON, and the manager is then driven either directly or
 * through EventManager calls, as the game would drive it. Because icons, marks and the chosen side
 * live in that one object, the order of calls within a test matters: each showing replaces what
 * the one before has left. The last test covers PlayerSense, which puts on the glasses and their
 * overlay.
 */
#include "engine/picture/Material.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneReader.h"
#include "game/Classes.h"
#include "game/HudGame.h"
#include "game/data/Variables.h"
#include "game/glasses/ObjectManager.h"
#include "game/glasses/PlayerSense.h"
#include "game/player/NearbyGuide.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/LocalVariables.h"

using Engine::SceneObject;
namespace Scenes = Engine::Scenes;
using Vek::EventManager;
using Vek::Hotspot;
using Vek::KickStarter;
using Spot = IntractIconManager::InteractionSpot;

namespace {

// The template for the walk mark. Its object is called Mark, the name by which the first test
// counts the copies in the scene.
const TestGame::Content mark{{"frag.json", R"({"class": "Template", "object": {"name": "Mark", "components": [
    {"class": "SpriteRenderer", "sprite": "curtain"}]}})"}};

// Both sides of a room. Ring and Key lie one level deeper, under Desk, so a search of the direct
// children alone would miss them, and Nothing has no hotspot at all. The virtual side starts
// inactive, as a scene may be stored that way.
constexpr const char* things = R"({"name": "_SetGeometry", "children": [
        {"name": "Lamp", "components": [{"class": "SpriteRenderer", "material": "Char"}, {"class": "BoxShape"}, {"class": "Hotspot"}],
         "children": [{"name": "Icon", "active": false}]},
        {"name": "Clock", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]},
        {"name": "Nothing"}]},
    {"name": "_VirtualGeometry", "active": false, "children": [
        {"name": "Tag", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}], "children": [
            {"name": "Picture", "components": [{"class": "SpriteRenderer"}]}]},
        {"name": "Desk", "children": [
            {"name": "Ring", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]},
            {"name": "Key", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]}]}]})";

// To be used together with things, whose Lamp names the material Char.
TestGame::Content withGrey() {
    TestGame::Content content = mark;
    content.emplace_back("Char.json", R"({"class": "Material", "shader": "Grey"})");
    return content;
}

}

TEST(IntractIconManager, SnapsTheWalkMarkAndRemovesItOnArrival) {
    HudGame game("", "", "", mark);
    auto& icons = IntractIconManager::Instance();
    // The mark goes to the middle of a cell two units wide, floor(x / 2) * 2 + 1. So 4.1 gives 2 *
    // 2 + 1 = 5, and the edge 8 belongs to the cell on its right, with middle 9. For -0.5, floor
    // gives -1 and the middle is -1; cutting off towards zero would give 1. The height is kept as
    // it is.
    for (const auto& [x, middle] :
         {std::pair(7.0f, 7.0f), {8, 9}, {0, 1}, {-1, -1}, {3.4f, 3}, {4.1f, 5}, {-0.5f, -1}}) {
        icons.InteractionShow(Spot::Walk, nullptr, {x, 2});
        EXPECT_EQ(icons.bufferObjectWalk->transform().position(), Engine::Vector3(middle, 2, 0)) << x;
    }
    game.frames(2);
    // Seven marks were asked for in a row, and one may be left, as each new one replaces the last.
    int marks = 0;
    for (const SceneObject* root : Scenes::active().roots()) marks += root->name() == "Mark";
    EXPECT_EQ(marks, 1);
    game.seconds(0.3f);
    EXPECT_EQ(icons.bufferObjectWalk->get<Engine::SpriteRenderer>()->colour.a, 1);
    // The arrival of the player's figure must both remove the mark and clear the pointer to it.
    EventManager::Call_OnCharacterEndPath(&game.mara(), nullptr);
    game.frames(2);
    EXPECT_FALSE(icons.bufferObjectWalk);
}

TEST(IntractIconManager, ShowsOnlyTheIconOfTheCurrentTarget) {
    // Three ways to look for an icon: Lamp has a child called Icon, Girl names hers in an
    // ObjectManager above the touched object, and Bare has only a Picture, which must not be taken
    // for one.
    HudGame game(
        R"({"name": "Lamp", "components": [{"class": "Hotspot"}], "children": [{"name": "Icon", "active": false}]},
        {"name": "Bare", "components": [{"class": "Hotspot"}], "children": [{"name": "Picture"}]},
        {"name": "Girl", "components": [{"class": "ObjectManager", "unknown": "Girl/New", "staging": "Girl/Talk"}], "children": [
            {"name": "New"}, {"name": "Talk"},
            {"name": "Body", "children": [{"name": "Touch", "components": [{"class": "Hotspot"}]}]}]})",
        "", "", mark);
    auto& icons = IntractIconManager::Instance();
    SceneObject& icon = *Scenes::findObject("Lamp")->find("Icon");
    SceneObject& talk = *Scenes::findObject("Girl")->find("Talk");
    const auto hotspot = [](const char* path) { return Scenes::findObject(path)->get<Hotspot>(); };

    EventManager::Call_OnInteractHotspot(hotspot("Lamp"), nullptr);
    EXPECT_TRUE(icon.isActive());
    // The hotspot sits two levels below Girl, so the search has to climb up to her ObjectManager,
    // whose staging object Talk serves as the icon.
    EventManager::Call_OnInteractHotspot(hotspot("Girl/Body/Touch"), nullptr);
    EXPECT_FALSE(icon.isActive());
    EXPECT_TRUE(talk.isActive());
    icons.InteractionShow(Spot::Walk, nullptr, {1, 0});
    EXPECT_FALSE(talk.isActive());
    // Only the icon is hidden, not the figure it belongs to.
    EXPECT_TRUE(Scenes::findObject("Girl")->isActive());
    EventManager::Call_OnInteractHotspot(hotspot("Bare"), nullptr);  // has no icon
    EXPECT_FALSE(icons.bufferObject);
    EXPECT_TRUE(Scenes::findObject("Bare")->find("Picture")->isActive());
    // A hotspot that is turned off gets no icon, even if the event names it.
    hotspot("Lamp")->TurnOff();
    EventManager::Call_OnInteractHotspot(hotspot("Lamp"), nullptr);
    EXPECT_FALSE(icon.isActive());
}

TEST(IntractIconManager, FadesTheIconOfWhatWasTappedButNotOfWhatIsWithinReach) {
    HudGame game(R"({"name": "Lamp", "components": [{"class": "Hotspot"}], "children": [
        {"name": "Icon", "active": false, "components": [{"class": "SpriteRenderer", "sprite": "curtain"}]}]})",
                 "", "", mark);
    auto& icons = IntractIconManager::Instance();
    SceneObject& lamp = *Scenes::findObject("Lamp");
    const auto& picture = *lamp.find("Icon")->get<Engine::SpriteRenderer>();
    // A tap shows the icon at full strength and lets it fade to 0 within a second.
    EventManager::Call_OnInteractHotspot(lamp.get<Hotspot>(), nullptr);
    EXPECT_EQ(picture.colour.a, 1);
    game.seconds(1);
    EXPECT_EQ(picture.colour.a, 0);
    // The same icon, faded a moment ago, must become opaque again and stay so, as Lamp is now
    // shown as a target within reach and has not been tapped.
    icons.InteractionShow(Spot::Talk, &lamp, {0, 0});
    game.seconds(1);
    EXPECT_EQ(picture.colour.a, 1);
}

TEST(IntractIconManager, ShowsWhatTheButtonDoesOnAnIconWithoutAPicture) {
    HudGame game(
        R"({"name": "Lamp", "components": [{"class": "Hotspot", "provideUseInteraction": true, "useButtons": [{"iconID": 4}, {"iconID": 5}]}],
        "children": [{"name": "Icon", "active": false, "components": [{"class": "SpriteRenderer"}]}]})",
        "", "", mark);
    auto& signs = KickStarter::cursorManager().cursorIcons;
    // The ids 4 and 5 match the iconID values of Lamp's two buttons; that is how a button finds
    // its sign.
    signs.resize(2);
    for (int i = 0; i < 2; ++i) {
        signs[size_t(i)].id = 4 + i;
        signs[size_t(i)].texture = Engine::Assets::load<Engine::Texture>("curtain");
    }
    auto& icons = IntractIconManager::Instance();
    SceneObject& lamp = *Scenes::findObject("Lamp");
    const auto& picture = *lamp.find("Icon")->get<Engine::SpriteRenderer>();
    for (Vek::CursorIcon& sign : signs) {
        icons.InteractionShow(Spot::Talk, &lamp, {0, 0});
        EXPECT_EQ(picture.sprite, sign.GetSprite(0));
        // Hiding takes the borrowed sprite off again. If it stayed, the icon would look like one
        // with a picture of its own at the next showing.
        icons.HideBufferObjectIfExist();
        EXPECT_FALSE(picture.sprite);
        // With the first button disabled, the second becomes the first usable one, so the next
        // round expects the sign with id 5.
        lamp.get<Hotspot>()->GetFirstUseButton()->isDisabled = true;
    }
}

/// In the frame in which the player becomes somebody who detects none, the last one is still selected.
TEST(IntractIconManager, ShowsNoKeysToWhoDetectsNothing) {
    HudGame game(
        R"({"name": "Lamp", "components": [{"class": "Hotspot"}], "children": [{"name": "Icon", "active": false}]},
        {"name": "Guide", "components": [{"class": "NearbyGuide", "signs": "Guide/Signs", "signsOfOthers": ["Guide/Signs/Next"]}],
         "children": [{"name": "Signs", "children": [{"name": "Next"}]}]})",
        "", "", mark);
    SceneObject& lamp = *Scenes::findObject("Lamp");
    const SceneObject& guide = *Scenes::findObject("Guide");
    auto& icons = IntractIconManager::Instance();
    icons.InteractionShow(Spot::Talk, &lamp, {0, 0});
    // Set by hand to stand for the selection left over from the player before.
    icons.nearestHotspot = lamp.get<Hotspot>();
    game.changeMap("InGame");
    // Called directly, without a frame in between, since a whole frame would give the manager a
    // chance to drop the old selection.
    guide.get<NearbyGuide>()->onAfterFrame();
    EXPECT_FALSE(guide.find("Signs")->isActive());
}

TEST(IntractIconManager, KeepsHotspotStatesWhenSwitchingSides) {
    HudGame game(things, "", "", withGrey());
    auto& icons = IntractIconManager::Instance();
    const auto hotspot = [](const char* path) { return Scenes::findObject(path)->get<Hotspot>(); };
    Hotspot &lamp = *hotspot("_SetGeometry/Lamp"), &clock = *hotspot("_SetGeometry/Clock"),
            &tag = *hotspot("_VirtualGeometry/Tag"), &key = *hotspot("_VirtualGeometry/Desk/Key");
    Engine::Camera& camera = *KickStarter::CameraMain();
    const Engine::Material& paint = *lamp.get<Engine::SpriteRenderer>()->material;
    // Lists the usable hotspots in a fixed order. IsDeactivated is true for two reasons, being
    // turned off and belonging to the side not shown, so a name appears only if neither holds.
    const auto found = [&] {
        std::string names;
        for (const Hotspot* one : {&lamp, &clock, &tag, &key})
            names += one->IsDeactivated() ? "" : one->object().name() + " ";
        return names;
    };
    EXPECT_EQ(found(), "Lamp Clock ");
    // The pictures of the virtual side are moved to a layer of their own, and the camera hides
    // them by leaving that layer out.
    const int pictures = Scenes::findObject("_VirtualGeometry/Tag/Picture")->layer();
    EXPECT_EQ(Engine::Layers::name(pictures), "VirtualGeometry");
    EXPECT_FALSE(camera.sees(pictures));
    clock.TurnOff();  // switched by the story, before, during and after
    icons.ShowSide(true);
    EXPECT_EQ(found(), "Tag Key ");
    EXPECT_EQ(paint.number("_GreyscaleBlend"), 1);
    EXPECT_TRUE(camera.sees(pictures));
    // Hiding a side must not touch IsOn. If it did, a game saved with the glasses on would load
    // with these hotspots turned off.
    EXPECT_TRUE(lamp.IsOn());  // this state is saved
    // Changes made to the hidden side have no visible effect until it returns: the list is the
    // same now, but after ShowSide(false) Lamp is missing and Clock is back.
    lamp.TurnOff();
    clock.TurnOn();
    EXPECT_EQ(found(), "Tag Key ");
    tag.TurnOff();
    icons.ShowSide(false);
    EXPECT_EQ(found(), "Clock ");
    EXPECT_EQ(paint.number("_GreyscaleBlend"), 0);
    // Tag was turned off while its side was shown, so showing that side once more must not revive
    // it.
    icons.ShowSide(true);
    EXPECT_EQ(found(), "Key ");
    // A change of scene goes back to the normal side, whatever the flag said before.
    icons.IsSenseVirtualOn = true;
    EventManager::Call_OnAfterChangeScene(Vek::LoadingGame::No);
    EXPECT_FALSE(icons.IsSenseVirtualOn);
    EXPECT_EQ(found(), "Clock ");
}

TEST(IntractIconManager, RemembersChoicesLabelledBounce) {
    HudGame game(R"({"name": "Conversation: Door", "components": [{"class": "Conversation", "options": [
        {"ID": 1, "label": "Knock"}, {"ID": 2, "label": "Knock, bounce"}]}]})");
    auto& locals = KickStarter::localVariables()->localVars;
    // Labels are built from the conversation's name after the colon and a number. The option
    // clicked below has the ID 2, but Choice is 3, so the variable to be set is Door_3 and Door_2
    // must stay false.
    for (const char* label : {"Door_2", "Door_3"}) {
        locals.emplace_back().label = label;
        locals.back().id = int(locals.size());
    }
    Vek::GlobalVariables::SetIntegerValue(Variable::Choice, 3);
    auto* conversation = Scenes::findObject("Conversation: Door")->get<Vek::Conversation>();
    // None of these may set anything: option 1 has no "bounce" in its label, and 0 and 3 are not
    // in the conversation.
    for (const int option : {0, 1, 3}) {
        EventManager::Call_OnClickConversation(conversation, option);
        EXPECT_FALSE(locals[1].BooleanValue()) << option;
    }
    EventManager::Call_OnClickConversation(conversation, 2);
    EXPECT_TRUE(locals[1].BooleanValue());
    EXPECT_FALSE(locals[0].BooleanValue());
}

TEST(IntractIconManager, EnablesAFollowersHotspotOnArrival) {
    registerGame();
    for (const bool isVirtual : {false, true}) {
        Vek::FiguresGame game(R"("partnerMarkerTransform": "Spots")",
                              R"({"name": "Mara", "components": [{"class": "Player"}]},
                              {"name": "Spots", "children": [{"name": "Near", "position": [3, 0, 0]}]})",
                              {{"game.json", R"({"layers": ["Default", "Untouchable"]})"}});
        auto& hotspot = SceneObject::make("Touch", &game.ida.object()).add<Vek::Hotspot>();
        // Called for its effect alone: the manager has to exist before Ida arrives, or nobody
        // would handle her arrival.
        IntractIconManager::Instance();
        game.seconds(0.1f);
        IntractIconManager::Instance().IsSenseVirtualOn = isVirtual;
        Vek::KickStarter::player()->Teleport({5, 0, 0});
        game.ida.FollowAssign(nullptr, true, 0.1f, 1, 9, false);
        game.seconds(0.5f);
        // While she walks to the player her hotspot is off, so that she cannot be touched on the
        // way.
        EXPECT_TRUE(game.ida.isWalkingTarget());
        EXPECT_FALSE(hotspot.IsOn());
        game.seconds(3);
        EXPECT_FALSE(game.ida.isWalkingTarget());
        // Arriving turns the hotspot on, but on the virtual side it stays unusable, like
        // everything else of the normal side, until ShowSide(false) releases it.
        EXPECT_EQ(hotspot.IsDeactivated(), isVirtual);
        IntractIconManager::Instance().ShowSide(false);
        EXPECT_FALSE(hotspot.IsDeactivated());
    }
}

TEST(PlayerSense, AddsTheGlassesOverlayWhenPutOn) {
    HudGame game(R"({"name": "_UI"})", "", "",
                 {{"glass.json", R"({"class": "Template", "object": {"name": "Glass"}})"}});
    auto& sense = game.mara().object().add<PlayerSense>();
    sense.glass = Engine::Assets::load<Engine::Template>("glass");
    game.frames();
    // The argument works the other way round than one might expect: false puts the glasses on and
    // true takes them off.
    sense.Sense(false);
    EXPECT_TRUE(sense.nowSense && sense.IsPlaying());
    EXPECT_TRUE(Scenes::findObject("_UI/Glass"));
    // The overlay is destroyed beforehand, so taking the glasses off has to cope with its being
    // gone already.
    Engine::destroyNow(sense._glass_on);
    sense.Sense(true);
    EXPECT_FALSE(sense.nowSense || sense.IsPlaying());
}
