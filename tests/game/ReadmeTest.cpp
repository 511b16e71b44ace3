/*
 * Cuts the first JSON block out of the README, opens it as a scene in a test game and expects an
 * object named Mara and an empty log.
 */
#include "TestGame.h"
#include "game/Classes.h"
#include "vekworks/Classes.h"

/// The README's example must work when pasted.
TEST(Readme, ExampleSceneOpensWithoutWarnings) {
    std::ifstream file(SOURCE_DIR "/README.md");
    const std::string text(std::istreambuf_iterator<char>(file), {});
    // The opening mark and its line break are 8 characters long, so the block's text starts right
    // after them.
    const size_t begin = text.find("```json\n") + 8;
    Vek::registerClasses();
    registerGame();
    TestGame game;
    std::filesystem::copy(SOURCE_DIR "/content/pictures", game.contentFolder() + "/pictures",
                          std::filesystem::copy_options::recursive);
    game.write("scenes/Moon.json", text.substr(begin, text.find("```", begin) - begin));
    game.begin();
    game.open("Moon");
    game.frames(10);
    EXPECT_NE(Engine::Scenes::findObject("Mara"), nullptr);
    EXPECT_EQ(game.log, std::vector<std::string>());
}
