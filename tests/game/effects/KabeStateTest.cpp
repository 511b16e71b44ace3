#include "game/effects/KabeState.h"

#include "engine/picture/SpriteRenderer.h"
#include "game/LanguageRoom.h"

using namespace Engine;

TEST(KabeState, DissolvesItsPicture) {
    LanguageRoom game("");
    auto& wall = SceneObject::make("Wall").add<KabeState>();
    auto& picture = SceneObject::make("Sprite", &wall.object()).add<SpriteRenderer>();
    wall.SetDead();
    ASSERT_EQ(game.complaints.size(), 1) << "it has no material that could do that";
    game.complaints.clear();
    Material crumbling(Shader::find("Dissolve"));
    picture.material = &crumbling;
    wall.SetDead();
    game.seconds(1.6f);
    for (const char* value : {"Desintegration_Value", "_Amount"}) {
        EXPECT_EQ(picture.ownMaterial().number(value), 1);
        EXPECT_EQ(crumbling.number(value), 0) << "other walls stay";
    }
}
