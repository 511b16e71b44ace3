#include <gtest/gtest.h>

#include <map>

#include "HeardLog.h"
#include "OwnFolder.h"
#include "engine/files/Assets.h"
#include "engine/loop/Loop.h"
#include "game/Classes.h"
#include "game/data/ItemProperty.h"
#include "vekworks/Classes.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Vek;
using enum VariableType;

/// Checks data that the screens need and that no other test covers.
TEST(ItemsOfTheCase, HaveThePropertiesThatScreensRead) {
    registerClasses();
    registerGame();  // items name lists with actions of the game
    const OwnFolder data;
    const Engine::Loop loop(
        Engine::Settings{.content = SOURCE_DIR "/content", .data = data.path, .headless = true});
    HeardLog warnings;
    auto* manager = Engine::Assets::load<InventoryManager>("managers/inventory");
    ASSERT_TRUE(manager);
    EXPECT_EQ(warnings.lines, std::vector<std::string>());

    namespace P = ItemProperty;
    const std::map<int, VariableType> numbered{
        {P::Text, String},        {P::Job, String},           {P::Quest, Integer},      {P::Kind, Integer},
        {P::Scene, String},       {P::Episode, Integer},      {P::Slot, Integer},       {P::Counts, Boolean},
        {P::Reply, Integer},      {P::Order, Integer},        {P::Timeline, Integer},   {P::Photo, SceneObject},
        {P::Person, String},      {P::PersonLine, String},    {P::Title, String},       {P::Body, String},
        {P::PopUp, Boolean},      {P::IsSearchWord, Boolean}, {P::ShortPopUp, Boolean}, {P::Banner, Boolean},
        {P::IsDocument, Boolean}, {P::IsRepost, Boolean}};
    const std::map<std::string, VariableType> labelled{
        {P::ObjectiveID, Integer}, {P::Hint, String},    {P::ViewBadge, Boolean},
        {P::MemoID, Integer},      {P::Details, String}, {P::SearchWord, String},
        {P::Who, String},          {P::Line3, String},   {P::Line4, String}};
    ASSERT_FALSE(manager->items.empty());
    for (InvItem& item : manager->items) {
        for (const auto& [id, type] : numbered)
            EXPECT_TRUE(item.GetProperty(id) && item.GetProperty(id)->type == type) << item.label << " " << id;
        for (const auto& [label, type] : labelled)
            EXPECT_TRUE(item.GetProperty(label) && item.GetProperty(label)->type == type)
                << item.label << " " << label;
        EXPECT_TRUE(item.tex) << item.label;
        EXPECT_EQ(manager->GetItem(item.id), &item) << "a second " << item.id;
    }
    for (const Recipe& recipe : manager->recipes) {
        EXPECT_TRUE(manager->GetItem(recipe.resultID)) << recipe.label;
        for (const Ingredient& one : recipe.ingredients) EXPECT_TRUE(manager->GetItem(one.itemID)) << recipe.label;
    }
}
