#include "game/loading/ImageAssetManager.h"

#include "TestGame.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/Sprite.h"

using namespace Engine;

namespace {

struct ImageAssetManagerTest : testing::Test {
    TestGame game{{{"moon.png", Bitmap{2, 2, std::vector<uint8_t>(16, 255)}.png()}}};
    std::vector<Sprite*> pictures;

    Routine show(std::string address) {
        pictures.push_back(co_await ImageAssetManager::s_Instance()->LoadImage(address));
    }
};

}

TEST_F(ImageAssetManagerTest, ReturnsCachedImagesAtOnce) {
    expectWarning("\"sun\"");
    ImageAssetManager::OnAfterSceneLoadRuntimeMethod();
    ImageAssetManager::OnAfterSceneLoadRuntimeMethod();  // the first instance stays
    game.frames();
    Tasks::start(show("moon"));
    Tasks::start(show("moon"));
    EXPECT_TRUE(pictures.empty());
    game.frames(4);
    ASSERT_EQ(pictures.size(), 2u);
    ASSERT_TRUE(pictures[0]);
    Tasks::start(show("moon"));
    ASSERT_EQ(pictures.size(), 3u);
    EXPECT_EQ(pictures[2], pictures[0]);
    const RoutineHandle missing = Tasks::start(show("sun"), Tasks::Failure::Ignored);
    game.frames(4);
    EXPECT_EQ(missing.outcome(), Outcome::Failed);
    EXPECT_EQ(ImageAssetManager::s_Instance()->image_map.size(), 1u);
}
