#include "vekworks/character/Gait.h"

#include <cmath>

#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/FiguresGame.h"

using namespace Vek;

namespace {

constexpr int pictures = 8;  // in a cycle of 2 units

/// Ben has eight walking pictures, "0" to "7".
class GaitGame : public FiguresGame {
public:
    GaitGame() : FiguresGame("", ben(), content(), R"("destinationAccuracy": 1)") { frames(2); }

    NPC& walker = the("Ben");
    Engine::SceneObject& picture = *Engine::Scenes::findObject("Ben/Picture");
    Engine::SpriteRenderer& renderer = *picture.get<Engine::SpriteRenderer>();
    Engine::Animator& animator = *picture.get<Engine::Animator>();

    std::string shown() const { return renderer.sprite ? renderer.sprite->address() : ""; }
    bool isWalking() const { return animator.present().name == "walk_R"; }
    /// The position of the foot that was below him when he set off. In its picture, it is at the centre halfway
    /// through.
    float foot() const {
        const float number = std::stof(shown());
        const float behind = (number + 0.5f) / pictures * 2 * renderer.lowerWidth - renderer.lowerEdge.x;
        return picture.transform().position().x - behind * (picture.transform().localScale().x < 0 ? -1.0f : 1.0f);
    }

    /// The position of the foot that is closest to his middle.
    float nearestFoot() const {
        const float steps = (std::stof(shown()) + 0.5f) / pictures * 2;
        return picture.transform().position().x - (steps - std::round(steps)) * renderer.lowerWidth +
               renderer.lowerEdge.x;
    }

private:
    static std::string ben() {
        return R"({"name": "Ben", "components": [{"class": "NPC", "turn2DCharactersIn3DSpace": false, "spriteChild": "Ben/Picture",
                "frameFlipping": "LeftMirrorsRight", "turnSpeed": -1, "walkSpeedScale": 2.4, "runAnimSprite": "",
                "spriteDirectionData": {"directions": "Custom", "up": false, "down": false}}],
            "children": [{"name": "Picture", "components": [{"class": "SpriteRenderer", "sprite": "stand"},
                {"class": "Animator", "controller": "figure"},
                {"class": "Gait", "walkStride": 2, "pictures": 8, "soles": 2, "turn": "turn", "stops": ["near", "nearly", "far", "farther"]}]}]})";
    }
    static Content content() {
        Content all{{"figure.json", R"({"class": "AnimationController", "layers": [{"states": [
                        {"name": "idle_R", "clip": "idle"}, {"name": "walk_R", "clip": "walk"}]}]})"},
                    {"idle.json", R"({"class": "AnimationClip", "sprites": [{"frames": ["stand"]}]})"},
                    {"walk.json", R"({"class": "AnimationClip", "loops": true, "sprites": [{"rate": 8,
                        "frames": ["0", "1", "2", "3", "4", "5", "6", "7"]}]})"}};
        for (const char* name :
             {"stand", "turn", "near", "nearly", "far", "farther", "0", "1", "2", "3", "4", "5", "6", "7"})
            all.emplace_back(std::string(name) + ".json", R"({"class": "Sprite", "area": [0, 0, 100, 400]})");
        return all;
    }
};

}

TEST(GaitTest, PlantedFootDoesNotSlide) {
    GaitGame game;
    for (const float to : {40.0f, -40.0f}) {
        game.walker.MoveToPoint({to, 0, 0});
        game.frames();
        EXPECT_EQ(game.shown(), "turn");
        game.seconds(0.2f);
        const float stands = game.foot();
        for (int i = 0; i < 30; ++i, game.frames()) EXPECT_NEAR(game.foot(), stands, 0.02f) << game.shown();
        game.seconds(0.5f);
    }
}

TEST(GaitTest, PictureStaysDuringATurnThenCatchesUp) {
    GaitGame game;
    const auto seen = [&] { return game.picture.transform().position().x; };
    game.walker.MoveToPoint({40, 0, 0});
    game.seconds(1);
    const float place = seen();
    game.walker.MoveToPoint({place - 2, 0, 0});
    game.frames();
    for (int i = 0; i < 3; ++i, game.frames()) {
        EXPECT_EQ(game.shown(), "turn");
        EXPECT_NEAR(seen(), place, 1e-4f);
    }
    EXPECT_LT(game.place(game.walker).x, place - 0.1f);  // the character itself doesn't wait
    game.seconds(0.5f);
    EXPECT_NEAR(seen(), game.place(game.walker).x, 1e-4f);
}

TEST(GaitTest, StaysInPlaceWhenDetachedDuringATurn) {
    GaitGame game;
    game.walker.MoveToPoint({40, 0, 0});
    game.seconds(1);
    game.walker.MoveToPoint({0, 0, 0});
    game.frames(3);
    ASSERT_EQ(game.shown(), "turn");
    game.picture.setParent(nullptr);
    const float place = game.picture.transform().position().x;
    game.seconds(0.5f);
    EXPECT_NEAR(game.picture.transform().position().x, place, 1e-4f);
}

TEST(GaitTest, ArrivesWithItsFeetTogether) {
    GaitGame game;
    for (const float way : {3.1f, 3.4f, 3.8f, 4.3f, 4.6f}) {
        const float place = game.place(game.walker).x;
        game.walker.MoveToPoint({place + way, 0, 0});
        double steps = 0;
        for (game.frames(2); game.isWalking(); game.frames()) steps = 2 * game.animator.present().time;
        EXPECT_NEAR(steps, std::round(steps), 0.2) << way;
        EXPECT_TRUE(game.shown() == "nearly" || game.shown() == "farther") << game.shown();
        const float end = place + way;
        for (; game.shown() != "stand"; game.frames())  // stops with his feet where they will stand
            EXPECT_NEAR(game.place(game.walker).x + game.renderer.lowerEdge.x, end, 0.001f) << way;
        EXPECT_NEAR(game.place(game.walker).x, end, 1e-4f);
    }
}

TEST(GaitTest, SlowsDownOverFeetThatStand) {
    GaitGame game;
    game.walker.deceleration = 1;
    for (const float seconds : {1.0f, 1.1f, 1.2f, 1.3f, 1.4f}) {
        game.walker.MoveToPoint({game.place(game.walker).x + 40, 0, 0});
        game.seconds(seconds);
        game.walker.EndPath();
        int frames = 0;
        float last = 0;
        for (; game.walker.charState == CharState::Decelerate; game.frames(), ++frames)
            if (game.isWalking()) last = game.nearestFoot();
        EXPECT_GT(frames, 15);
        EXPECT_NEAR(last, game.place(game.walker).x, 0.1f) << seconds;  // he ends above one of them
        game.seconds(0.5f);
    }
}

TEST(GaitTest, FinishesItsStepWhenHalted) {
    GaitGame game;
    game.walker.MoveToPoint({40, 0, 0});
    while (!game.isWalking() || game.animator.present().time < 0.25) game.frames();
    game.walker.Halt();
    std::string seen;
    for (int i = 0; i < 20; ++i) {
        game.frames();
        if (!seen.ends_with(game.shown())) seen += " " + game.shown();
    }
    EXPECT_EQ(seen, " far farther stand");
}
