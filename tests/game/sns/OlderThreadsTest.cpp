#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "game/NightBoard.h"
#include "game/sns/SNSManager.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/FlowActions.h"

using namespace Engine;

namespace {

/// The scene "threads". Its search needs the lamp and the sister, whom the player has.
struct Threads : NightBoard {
    static constexpr int lamp = 134, anotherWord = 83;
    Threads() {
        Scenes::open("threads");
        seconds(2);
    }
    static SNSManager& threads() { return the<SNSManager>("Page"); }
    static Toggle& word(size_t place) { return *threads().search_tags->object().children()[place]->get<Toggle>(); }
};

}

TEST(OlderThreads, KeepThePageInViewWhenAKeyComesWhileOneOpens) {
    Threads game;
    SNSManager& threads = game.threads();
    threads.SearchOn();
    game.seconds(1);
    for (const size_t place : {0, 1}) game.word(place).change(true);
    threads.SearchProc();
    game.seconds(1.45f);  // the panel has gone, and the strip still moves
    Input::feedKey("left", true);
    game.loop.frames(2);
    Input::feedKey("left", false);
    game.seconds(2);
    const auto isInView = [&] {
        const SceneObject& page =
            *threads.horizontalScroller->object().children()[size_t(threads.horizontalPage) - 1];
        return std::abs(page.transform().position().x - threads.transform().position().x) < 1;
    };
    EXPECT_EQ(threads.ThreadCount(), 3);
    EXPECT_EQ(threads.horizontalPage, 2);
    EXPECT_TRUE(isInView());
    Input::feedKey("left", true);
    game.seconds(1);
    EXPECT_EQ(threads.horizontalPage, 1);
    EXPECT_TRUE(isInView());
}

TEST(OlderThreads, StartWithoutAnyThread) {
    Threads game;
    game.threads().scroller.clear();
    game.threads().PanelStart();
}

TEST(OlderThreads, SearchPanelDoesWhatWasWantedLast) {
    Threads game;
    SNSManager& threads = game.threads();
    const auto change = [&](void (SNSManager::*first)(), void (SNSManager::*second)()) {
        (threads.*first)();
        game.seconds(0.1f);
        (threads.*second)();
        game.seconds(1);
    };
    change(&SNSManager::SearchOn, &SNSManager::SearchOff);
    EXPECT_FALSE(threads.isSearchWindow || threads.searchPanel->blocksPointer || threads.searchPanel->alpha > 0);
    threads.SearchOn();
    game.seconds(1);
    change(&SNSManager::SearchOff, &SNSManager::SearchOn);
    EXPECT_TRUE(threads.isSearchWindow && threads.searchPanel->blocksPointer && threads.searchPanel->alpha == 1);
}

TEST(OlderThreads, ChosenWordsStayChosenOnAnotherToggle) {
    Threads game;
    game.word(1).change(true);
    Vek::KickStarter::runtimeInventory().Remove(game.lamp);
    game.take(game.anotherWord);
    EXPECT_TRUE(game.word(0).isOn);  // it is the sister's now
    EXPECT_FALSE(game.word(1).isOn);
    game.word(0).change(false);
    EXPECT_TRUE(game.threads().search_tag_ids.empty());
}

/// Taps also lead on through what is being said.
TEST(OlderThreads, ATalkIsNotBegunAnewByTaps) {
    Threads game;
    SNSManager& threads = game.threads();
    auto& talk = *Scenes::findObject("SNSRandom")->get<Vek::Interaction>();
    const auto pause = std::make_shared<Vek::ActionPause>();
    pause->timeToPause = 1;
    talk.source = Vek::ActionListSource::InScene;
    talk.actions = {pause};
    threads._data[0][0].isTalk = true;
    for (int tap = 0; tap < 3; ++tap) {
        static_cast<SNSCellView&>(*threads.scroller[0]->cell(0)).btn->click();
        game.seconds(0.4f);
        EXPECT_EQ(talk.IsRunning(), tap < 2);
    }
}

TEST(OlderThreads, LongPostsFitTheirText) {
    NightBoard board;
    const Ref<Vek::InventoryManager> items = Assets::load<Vek::InventoryManager>("managers/inventory");
    for (Vek::InvItem* post : PostsOf(4)) {
        std::string& text = post->GetProperty(ItemProperty::Text)->textVal;
        for (int i = 0; i < 12; ++i) text += " and the lamps go out one by one";
    }
    Scenes::open("threads");
    board.loop.frames(2);
    NightBoard::the<RectTransform>("First/Posts").setWidth(600);
    board.seconds(2);
    const auto cells = NightBoard::the<ListView>("First/Posts").cells();
    ASSERT_FALSE(cells.empty());
    for (const auto& cell : cells) {
        const auto& post = static_cast<const SNSCellView&>(*cell);
        EXPECT_GE(post.tweet->rectTransform().worldCorners()[0].y, post.rectTransform().worldCorners()[0].y);
        EXPECT_GE(post.tweet->rectTransform().size().y + 1, post.tweet->preferredHeight());
    }
}
