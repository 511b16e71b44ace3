#include "engine/core/Split.h"
#include "game/Classes.h"
#include "game/data/Entity_SceneData.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/ItemsGame.h"

namespace {

/// The player has a coin and a key. An entry is named after its item; after the comma comes the item it needs.
struct Room : Vek::ItemsGame {
    Room()
        : ItemsGame(R"("items": [
        {"id": 1, "label": "coin", "count": 1, "carryOnStart": true}, {"id": 2, "label": "key", "count": 1, "carryOnStart": true},
        {"id": 3, "label": "lamp", "count": 1}, {"id": 4, "label": "[人物]coin", "count": 1, "carryOnStart": true}])",
                    {}, {}) {
        registerGame();
    }
    static void research(const char* path, std::initializer_list<std::pair<const char*, const char*>> entries) {
        Engine::SceneObject* object = nullptr;
        for (const std::string_view name : Engine::split(path, '/')) {
            Engine::SceneObject* found = object ? object->find(name) : Engine::Scenes::findObject(name);
            object = found ? found : &Engine::SceneObject::make(name, object);
        }
        auto& data = object->add<DocResearchItems>();
        for (const auto& [name, needed] : entries) {
            Engine::SceneObject::make(name, object);
            data.memoItemIDs.emplace_back(needed);
        }
    }
};

}

TEST(ZevCommonFunc, CountsAvailableNotebookEntries) {
    Room room;
    EXPECT_EQ(ZevCommonFunc::GetResearchBadgeCount(), 0);  // most scenes have no entries
    EXPECT_FALSE(ZevCommonFunc::IsCheckBadgeItem("lamp"));

    room.research(DocResearchItems::People,
                  {{"1: coin", "lamp"}, {"2:Girl:tall", "coin"}, {"3:Cat", "lamp"}, {"4:Porter", ""}});
    EXPECT_EQ(ZevCommonFunc::GetPeopleBadgeCount(), 1);     // the coin's is written, the cat's hides the porter's
    EXPECT_FALSE(ZevCommonFunc::IsCheckBadgeItem("lamp"));  // there is no research board

    room.research(DocResearchItems::Research, {{"1: coin ", ""}, {"2:Hour", "key"}, {"3:Stop", ""}});
    EXPECT_EQ(ZevCommonFunc::GetResearchBadgeCount(), 2);
    for (const char* label : {"key", "lamp"}) EXPECT_TRUE(ZevCommonFunc::IsCheckBadgeItem(label)) << label;
    EXPECT_FALSE(ZevCommonFunc::IsCheckBadgeItem("Hour"));
}

TEST(SceneTable, SortsScenesInStoryOrder) {
    registerGame();
    const TestGame game(
        TestGame::Content{{"Database/SceneData.json", R"({"class": "Entity_SceneData", "sheets": [{"list": [
        {"ID": 3, "filename": "ride", "order": 2}, {"ID": 1, "filename": "street", "order": 1},
        {"ID": 2, "filename": "room", "order": 1}]}]})"}});
    std::string story;
    for (const Entity_SceneData::Param* row : Entity_SceneData::Load()->InOrder()) story += row->filename + " ";
    EXPECT_EQ(story, "street room ride ");
    EXPECT_TRUE(Entity_SceneData().InOrder().empty());
}
