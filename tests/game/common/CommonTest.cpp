/*
 * Checks persistent singletons, the lookup of objects by name or path, and the paging of a range.
 * The singleton and lookup tests build a small game from scenes written as JSON, open them by
 * name, and look at what is left or found; the paging test needs no game. Clock has to be
 * registered with Classes before a scene that names it is opened.
 */
#include <gtest/gtest.h>

#include "TestGame.h"
#include "engine/core/ClassOf.h"
#include "engine/ui/Label.h"
#include "game/common/EngineUtils.h"
#include "game/common/SceneObjectUtil.h"
#include "game/common/Singleton.h"

using namespace Engine;

namespace {

class Clock : public PersistentSingleton<Clock> {
public:
    COMPONENT(Clock)
};

TEST(Common, KeepsTheFirstPersistentSingleton) {
    Classes::all().add<Clock>();
    const std::string scene = R"({"objects": [{"name": "Clock", "components": [{"class": "Clock"}]}]})";
    TestGame game(TestGame::Content{{"scenes/A.json", scene}, {"scenes/B.json", scene}});
    game.open("A");
    const Ref<Clock> first = Clock::s_Instance();
    game.open("B");
    EXPECT_TRUE(first);
    EXPECT_EQ(Clock::s_Instance(), first);
    EXPECT_EQ(Scenes::findAll<Clock>().size(), 1u);
    destroyNow(&first->object());
    EXPECT_FALSE(Clock::s_InstanceExists());
}

// Here Clock is a child, so each duplicate brings a parent along. After A, B, A, B the persistent
// scene must hold a single root, not one more for each scene opened.
TEST(Common, DuplicateSingletonsLeaveNoExtraRoots) {
    Classes::all().add<Clock>();
    const std::string scene = R"({"objects": [{"name": "Services", "children": [
        {"name": "Clock", "components": [{"class": "Clock"}]}]}]})";
    TestGame game(TestGame::Content{{"scenes/A.json", scene}, {"scenes/B.json", scene}});
    game.open("A");
    for (const char* next : {"B", "A", "B"}) game.open(next);
    EXPECT_EQ(Scenes::persistent().roots().size(), 1u);
}

TEST(Common, FindsInactiveObjectsByNameAndPath) {
    TestGame game(TestGame::Content{
        {"scenes/A.json", R"({"objects": [{"name": "Menu", "children": [{"name": "Page", "active": false,
        "children": [{"name": "Row", "children": [{"name": "Text"}]}]}]}, {"name": "Text"}]})"}});
    game.open("A");
    EXPECT_EQ(SceneObjectUtil::Find<SceneObject>("Text")->path(), "Text");
    // A slash matches descendants at any depth, so Menu/Text reaches over Page and Row, and the
    // inactive Page doesn't stop the search.
    EXPECT_EQ(SceneObjectUtil::Find<SceneObject>("Menu/Text")->path(), "Menu/Page/Row/Text");
    EXPECT_EQ(SceneObjectUtil::Find<SceneObject>("Menu//Row/Text")->path(), "Menu/Page/Row/Text");
    EXPECT_EQ(SceneObjectUtil::Find<SceneObject>("Row")->path(), "Menu/Page/Row");
    EXPECT_EQ(SceneObjectUtil::Find<Label>("Row"), nullptr);
    Transform& menu = Scenes::findObject("Menu")->transform();
    EXPECT_EQ(SceneObjectUtil::FindChildRe("Row", menu, true), nullptr);
    try {
        SceneObjectUtil::Find<SceneObject>("Menu/Row", false, nullptr, true);
        ADD_FAILURE();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "Object(Menu/Row)が見つかりません");
    }
}

TEST(Common, PagingStartsAtPageZero) {
    const auto numbers = std::views::iota(0, 25);
    std::vector<int> page;
    // Page 2 with 10 numbers to a page skips 20 and yields the 5 that are left.
    for (const int number : IEnumerableExtensions::Paging(numbers, 2, 10)) page.push_back(number);
    EXPECT_EQ(page, (std::vector{20, 21, 22, 23, 24}));
}

}
