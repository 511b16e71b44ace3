/*
 * Checks small parts of the display one by one, each in a minimal scene: the icons and animation
 * of an ObjectManager, the face of CarEmotion, the footer, the skip indicator and the menu lock.
 * These parts react to events or look at shared state such as flags and hotspots, so the tests
 * change that state, let a frame pass where the part needs one, and look at the outcome. Several
 * of them are about giving back what was changed.
 */
#include "engine/motion/Animator.h"
#include "game/Classes.h"
#include "game/HudGame.h"
#include "game/LanguageRoom.h"
#include "game/data/Variables.h"
#include "game/glasses/ObjectManager.h"
#include "game/hud/CarEmotion.h"
#include "game/hud/FooterControl.h"
#include "game/hud/SkipButton.h"
#include "game/hud/WithoutMenu.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/interaction/Hotspot.h"

using namespace Engine;

TEST(ObjectManager, PlaysMobAnimationWhileHotspotIsOff) {
    registerGame();
    Vek::FiguresGame game(
        "",
        R"({"name": "Porter", "components": [{"class": "Animator", "controller": "porter"}, {"class": "ObjectManager",
              "isChar": true, "hotspot": "Porter/Touch", "staging": "Porter/Icon", "unknown": "Porter/Mark"}],
            "children": [{"name": "Touch", "components": [{"class": "Hotspot"}]}, {"name": "Icon", "position": [3, 1, 5]}, {"name": "Mark"}]})",
        {{"porter.json", R"({"class": "AnimationController", "layers": [{"states": [
            {"name": "rest"}, {"name": "mob"}, {"name": "idle_L"}]}]})"},
         {"game.json", R"({"layers": ["Default", "Untouchable"]})"}});
    auto& porter = *Scenes::findObject("Porter")->get<ObjectManager>();
    auto& hotspot = *porter.hotspot->get<Vek::Hotspot>();
    const auto& animator = *porter.get<Animator>();
    EXPECT_FALSE(porter.staging->isActiveSelf());
    // The mark takes only x from the icon, which stands at (3, 1, 5); y is always 175 and z is 0.
    EXPECT_EQ(porter.unknown->transform().localPosition(), Vector3(3, 175, 0));
    EXPECT_EQ(animator.present().name, "idle_L");
    hotspot.TurnOff();
    // Starts the object once more with its hotspot already off, as in a scene that begins like
    // this. Turning the hotspot on below needs no restart, only a frame.
    porter.onStart();
    game.frames();
    EXPECT_EQ(animator.present().name, "mob");
    hotspot.TurnOn();
    game.frames();
    EXPECT_EQ(animator.present().name, "idle_L");
}

TEST(CarEmotion, UsesTheLastSpriteForADuplicateKey) {
    LanguageRoom game(
        R"({"name": "Face", "components": [{"class": "Image", "sprite": "c"}, {"class": "CarEmotion", "spriteList": [
        {"key": "smile", "value": "a"}, {"key": "smile", "value": "b"}]}]})",
        {{"a.json", R"({"class": "Sprite"})"},
         {"b.json", R"({"class": "Sprite"})"},
         {"c.json", R"({"class": "Sprite"})"}});
    auto& face = game.the<CarEmotion>("Face");
    const auto shown = [&] { return face.get<Image>()->sprite->name(); };
    // No entry has this key, so the sprite set on the Image stays.
    face.Change("angry");
    EXPECT_EQ(shown(), "c");
    face.Change("smile");
    EXPECT_EQ(shown(), "b");
}

TEST(FooterControl, HidesBehindTalksAndPopUps) {
    LanguageRoom game(
        R"({"name": "Foot", "components": [{"class": "FooterControl", "_footerBand": "Page/Foot/Keys"}], "children": [{"name": "Keys"}]})");
    const SceneObject& keys = *Scenes::findObject("Page/Foot/Keys");
    // The last relevant event decides; nothing is counted. SubtitlesBG is never turned off, yet
    // the end of the Conversation shows the keys again. Pause is not among the menus that matter,
    // so it changes nothing in either state.
    const struct {
        const char* menu;
        bool isOn, isShown;
    } steps[] = {{"SubtitlesBG", true, false},  {"Pause", false, false}, {"Conversation", true, false},
                 {"Conversation", false, true}, {"Pause", true, true},   {"ItemGet", true, false},
                 {"ItemGet", false, true}};
    for (const auto& one : steps) {
        // The title is all that is filled in, as the footer recognises menus by it.
        Vek::Menu menu;
        menu.title = one.menu;
        one.isOn ? Vek::EventManager::Call_OnMenuTurnOn(&menu, true)
                 : Vek::EventManager::Call_OnMenuTurnOff(&menu, true);
        EXPECT_EQ(keys.isActiveSelf(), one.isShown) << one.menu;
    }
}

TEST(SkipIndicator, AppearsOnlyForTextReadBefore) {
    for (const bool wasRead : {false, true}) {
        HudGame game;
        SetFlag(Variable::WasReadBefore, wasRead);
        auto& button = SceneObject::make("Skip").add<Button>();
        // The indicator is a separate object from its button, so it can be destroyed while the
        // button remains.
        auto& indicator = SceneObject::make("Indicator").add<SkipIndicator>();
        indicator._button = &button;
        game.frames();
        EXPECT_EQ(button.isActive(), wasRead);
        destroyNow(&indicator.object());
        // Destroying the indicator clears the flag, which matters in the second round, where it
        // was set. Otherwise the next text would pass for one already read.
        EXPECT_FALSE(IsSet(Variable::WasReadBefore));
    }
}

TEST(WithoutMenu, GivesBackOnlyWhatItLocked) {
    ScreenInputsGame game(R"({"class": "Menu", "title": "Pause"}, {"class": "Menu", "title": "Inventory"})");
    const auto locked = [&] {
        return std::string(game.menu("Pause").isLocked ? "Pause " : "") +
               (game.menu("Inventory").isLocked ? "Inventory" : "");
    };
    for (const bool isLoaded : {false, true}) {
        SCOPED_TRACE(isLoaded);
        game.menu("Inventory").isLocked = true;  // by the story
        SceneObject& scene = SceneObject::make("Map");
        scene.add<WithoutMenu>();
        // Raised before the first frame, so that the component knows of the load when it takes
        // note of the locks.
        if (isLoaded) Vek::EventManager::Call_OnLoad(Vek::FileAccessState::After, 0);
        game.frames(2);
        EXPECT_EQ(locked(), "Pause Inventory");
        // Normally only Pause is unlocked, since Inventory was locked beforehand. After a load
        // that difference can't be told any more, so both are unlocked.
        scene.setActive(false);
        EXPECT_EQ(locked(), isLoaded ? "" : "Inventory") << "in a save, all are locked";
    }
}
