/*
 * Checks two picture components: one mirrors a transform through the sign of its x scale,
 * following a character's sprite angle, and the other fades a sprite out over time. The flip is
 * driven by calling its frame method by hand, the fade by running game frames.
 */
#include "game/Classes.h"
#include "game/LanguageRoom.h"
#include "game/ui/Flips.h"
#include "game/ui/SpriteFadeOuter.h"
#include "vekworks/FiguresGame.h"

using namespace Engine;

TEST(Rym_FrameFlip, MirrorsOnlyForSidewaysCharacters) {
    registerGame();
    Vek::FiguresGame game;
    auto& flip = SceneObject::make("Bag").add<Rym_FrameFlip>();
    flip.character = &game.ida;
    flip.transformToFlip = &flip.transform();
    flip.topAngleFreedom = 10;
    using enum Vek::Vek_2DFrameFlipping;
    // Angles within 10 of 0 or 180 leave the scale as it was, whichever its sign: 5 keeps 2 and
    // 355 keeps -2. Further out the mode and the angle choose the sign, and the size of 2 stays.
    const struct {
        Vek::Vek_2DFrameFlipping flipping;
        float angle, before, after;
    } cases[] = {{LeftMirrorsRight, 90, 2, -2}, {LeftMirrorsRight, 270, -2, 2},  {RightMirrorsLeft, 270, 2, -2},
                 {RightMirrorsLeft, 90, -2, 2}, {LeftMirrorsRight, 5, 2, 2},     {LeftMirrorsRight, 355, -2, -2},
                 {LeftMirrorsRight, 175, 2, 2}, {LeftMirrorsRight, 185, -2, -2}, {None, 90, 2, 2}};
    for (const auto& one : cases) {
        flip.frameFlipping = one.flipping;
        game.ida.spriteAngle = one.angle;
        flip.transform().setLocalScale({one.before, 1, 1});
        flip.onFrame();
        EXPECT_EQ(flip.transform().localScale().x, one.after) << one.angle;
    }
}

TEST(SpriteFadeOuter, FadesOutAndStaysInvisible) {
    LanguageRoom game(
        R"({"name": "Ghost", "components": [{"class": "SpriteRenderer"}, {"class": "SpriteFadeOuter"}]})");
    const auto& ghost = game.the<SpriteRenderer>("Ghost");
    game.frames(58);
    EXPECT_NEAR(ghost.colour.a, 0.5f, 0.02f);
    game.frames(90);
    EXPECT_EQ(ghost.colour.a, 0);
}

TEST(SpriteFadeOuter, KeepsAnAlphaSetBeforeItsStart) {
    LanguageRoom game(
        R"({"name": "Ghost", "active": false, "components": [{"class": "SpriteRenderer"}, {"class": "SpriteFadeOuter"}]})");
    SceneObject& ghost = *Scenes::findObject("Page")->find("Ghost");
    ghost.setActive(true);
    // The alpha is set after the object is switched on but before a frame has run. The fade must
    // then not begin, so 0.5 stays exact.
    ghost.get<SpriteFadeOuter>()->SetAlphaLast(0.5f);
    game.frames(10);
    EXPECT_EQ(ghost.get<SpriteRenderer>()->colour.a, 0.5f);
}
