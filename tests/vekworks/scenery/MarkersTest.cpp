/*
 * Checks two kinds of marker in a running game: one that hides its sprite and gives a direction
 * from its rotation, and one that shrinks for a while and then removes itself.
 */
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/VekGame.h"
#include "vekworks/scenery/ClickMarker.h"
#include "vekworks/scenery/Marker.h"

using namespace Vek;

// A turn of -90 degrees about z takes up, (0, 1), to right, (1, 0), so x is 1.
TEST(Marker, GivesADirectionAndIsInvisible) {
    VekGame game({{"scenes/Room.json", VekGame::scene(R"({"name": "There", "rotation": [0, 0, -90], "components":
                        [{"class": "SpriteRenderer"}, {"class": "Marker"}]})")}},
                 R"("movingTurning": "Engine2D")");
    game.open("Room");
    const auto& marker = *Engine::Scenes::findObject("There")->get<Marker>();
    EXPECT_FALSE(marker.get<Engine::SpriteRenderer>()->isEnabled());
    EXPECT_NEAR(marker.ForwardDirection().x, 1, 0.001f) << "to the right";
}

TEST(ClickMarker, ShrinksAndIsRemovedEvenWhenInactive) {
    VekGame game;
    game.open("Room");
    for (const char* name : {"Seen", "Hidden"})
        Engine::SceneObject::make(name).add<ClickMarker>().transform().setLocalScale({2, 2, 2});
    game.frames(15);
    Engine::SceneObject* hidden = Engine::Scenes::findObject("Hidden");
    const float scale = hidden->transform().localScale().x;
    EXPECT_GT(scale, 1) << "slowly at first";
    EXPECT_LT(scale, 2);
    // Switched off half way, it must still be gone later; findAll with true counts inactive
    // objects too.
    hidden->setActive(false);
    game.frames(20);
    EXPECT_EQ(Engine::Scenes::findAll<ClickMarker>(true).size(), 0u);
}
