/*
 * Picks up items in a PopUpsGame and checks what the player gets to see of it: the ItemGet window,
 * the DocGet strip that slides in and leaves by itself, and the counter of finds. Most tests go
 * through game.take, which leads from the item to inventory, objective and pop-up; others call a
 * manager directly to look at a single step. Behaviour over time is pinned down by frame counts,
 * so changing a fade, a delay or a display time shifts the moments at which the clicks and checks
 * here hold.
 */
#include "engine/ui/CanvasGroup.h"
#include "game/PopUpsGame.h"
#include "game/data/Variables.h"
#include "game/finds/DocGetUIManager.h"
#include "game/finds/InGameCountUpManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

TEST(ActionInventoryCheckAdd, AnnouncesItemsByTheirProperties) {
    // The rows separate the properties from each other: the rubbing uses the strip instead of the
    // window, the token begins a quest without being announced, and the porter does neither. A
    // dash is expected both for the ticket, whose window opens, and for items that open no window.
    const struct {
        int item;
        bool popsUp, hasBanner, beginsQuest;
        const char* details;
    } cases[] = {{PopUpsGame::lamp, true, false, true, "Out."},
                 {PopUpsGame::ticket, true, false, true, "-"},
                 {PopUpsGame::rubbing, false, true, true, "-"},
                 {PopUpsGame::porter, false, false, false, "-"},
                 {PopUpsGame::token, false, false, true, "-"}};
    // Each row gets a game of its own, so that no inventory, objective or pop-up is left over from
    // the item before.
    for (const auto& one : cases) {
        SCOPED_TRACE(one.item);
        PopUpsGame game;
        game.take(one.item);
        EXPECT_EQ(game.isOn("ItemGet"), one.popsUp);
        EXPECT_EQ(game.words(), one.details);
        EXPECT_EQ(Vek::KickStarter::runtimeInventory().GetCount(one.item), 1);
        EXPECT_EQ(Vek::KickStarter::runtimeObjectives().GetObjective(1) != nullptr, one.beginsQuest);
        // The strip comes with a delay: it must still be off after 25 frames and, for the rubbing,
        // be on after 35.
        game.frames(25);
        EXPECT_FALSE(game.isOn("DocGet"));
        game.frames(10);
        EXPECT_EQ(game.isOn("DocGet"), one.hasBanner);

        // Clears away all that the first pick-up caused: the window, the strip, which has run out
        // after 200 frames, and the objective. Otherwise the checks below could not tell old
        // effects from new ones.
        game.menu("ItemGet").TurnOff(false);
        game.frames(200);
        Vek::KickStarter::runtimeObjectives().CancelObjective(1);
        game.take(one.item);  // the player already has it, so nothing happens
        game.frames(40);
        EXPECT_FALSE(game.isOn("ItemGet") || game.isOn("DocGet"));
        EXPECT_FALSE(Vek::KickStarter::runtimeObjectives().GetObjective(1));
        EXPECT_EQ(Vek::KickStarter::runtimeInventory().GetCount(one.item), 1);
        // The message after << is evaluated only when the check fails, so front() is not called on
        // an empty list.
        EXPECT_TRUE(game.complaints.empty()) << game.complaints.front();
    }
}

TEST(ItemGetUIManage, ClosesOnlyAfterItHasAppeared) {
    PopUpsGame game;
    game.take(game.lamp);
    const auto alpha = [&](const char* form) { return game.the<CanvasGroup>(std::string("Canvas/") + form).alpha; };
    const auto close = [&] { game.the<Button>("Canvas/Edge").click(); };
    // Clicks after 20 and 50 frames leave the window open, though the form is already partly
    // visible at the first of them; the click after 80 frames closes it.
    game.frames(20);
    close();
    EXPECT_GT(alpha("Full"), 0);
    EXPECT_EQ(game.the<Label>("Canvas/Full").text, "");
    game.frames(30);
    close();
    EXPECT_EQ(game.the<Label>("Canvas/Full").text, "from the menu");
    EXPECT_TRUE(game.isOn("ItemGet"));
    game.frames(30);
    close();
    game.frames(10);
    EXPECT_FALSE(game.isOn("ItemGet"));
}

TEST(ItemGetUIManage, ShowsTheNextItemWhileTheFirstAppears) {
    PopUpsGame game;
    const auto alpha = [&](const char* form) { return game.the<CanvasGroup>(std::string("Canvas/") + form).alpha; };
    const auto close = [&] { game.the<Button>("Canvas/Edge").click(); };
    game.take(game.lamp);
    game.frames(10);
    // The lamp uses the Full form and the ticket the Short one, so the second item has to hide one
    // form in mid-fade and bring up the other.
    game.take(game.ticket);
    // This list is held up by the open window, so it shows whether replacing the first item counts
    // as closing.
    const auto& wait =
        runAction<Vek::ActionInventoryMenuWait>([](auto& action) { action.stringValue = "ItemGet"; });
    game.frames(40);
    EXPECT_EQ(alpha("Full"), 0);
    EXPECT_EQ(alpha("Short"), 1);
    EXPECT_EQ(game.the<Label>("Canvas/Short").text, "Half.");
    // The click comes 40 frames after the ticket and is too early; the one after 70 frames is
    // accepted.
    close();
    EXPECT_TRUE(game.isOn("ItemGet"));
    game.frames(30);
    EXPECT_TRUE(wait.IsRunning());
    close();
    game.frames(10);
    EXPECT_FALSE(game.isOn("ItemGet"));
    EXPECT_FALSE(wait.IsRunning());
}

/// They would show nothing, and nothing could close them.
TEST(ItemGetUIManage, StaysClosedAfterLoadingASaveLikeTheStrip) {
    PopUpsGame game;
    const std::pair<int, const char*> finds[]{{game.lamp, "ItemGet"}, {game.rubbing, "DocGet"}};
    for (const auto& [item, menu] : finds) {
        game.take(item);
        game.frames(60);
        ASSERT_TRUE(game.isOn(menu));
        // The save is made while the menu is on, and the menu is then turned off, so if it is on
        // at the end, loading has brought it back.
        Vek::MainData saved;
        Vek::KickStarter::playerMenus().SaveMainData(saved);
        game.menu(menu).TurnOff(false);
        game.frames(2);
        Vek::KickStarter::playerMenus().LoadMainData(saved);
        // Only the menus are loaded here, so the event that ends a complete load has to be raised
        // by hand.
        Vek::EventManager::OnFinishLoading.raise();
        EXPECT_FALSE(game.isOn(menu));
    }
}

TEST(ItemGetUIManage, ClosesIfItLacksTheForm) {
    PopUpsGame game;
    game.menu("ItemGet").TurnOn();
    // The menu is turned on first, as there must be a manager whose form can be taken away.
    // Without a form the window has to close by itself.
    Scenes::findFirst<ItemGetUIManage>()->canvasInfo = nullptr;
    game.take(game.lamp);
    game.frames(30);
    EXPECT_FALSE(game.isOn("ItemGet"));
}

TEST(ItemGetUIManage, ShowsTheItemsPicture) {
    PopUpsGame game;
    const auto picture = [&]() -> Image& { return game.the<Image>("Canvas/Picture"); };
    game.take(game.lamp);
    // An assertion that ends the test, since the next line dereferences the sprite.
    ASSERT_TRUE(picture().stateSprite);
    EXPECT_TRUE(picture().stateSprite->texture);
    game.take(game.ticket);  // has none of its own
    // The lamp's picture must be cleared, or it would be shown with the ticket's words.
    EXPECT_FALSE(picture().stateSprite);
}

TEST(DocGetUIManager, RestartsItsBannerForEachItem) {
    PopUpsGame game;
    game.menu("DocGet").TurnOn();
    auto& banner = *Scenes::findFirst<DocGetUIManager>();
    // The height tells the state of the strip: -14 is its resting place and 200 the place where it
    // is out of the way.
    const auto place = [&] { return banner._panel->anchoredPosition().y; };
    banner.SetCanvas(nullptr, ItemGetUIManage::UIType::Info);
    game.frames(60);
    EXPECT_EQ(place(), -14);
    // The second call starts everything anew: the strip is back above 150 within 2 frames, and its
    // time counts from here. It is still on 172 frames after this call and gone after 187.
    banner.SetCanvas(nullptr, ItemGetUIManage::UIType::Info);
    game.frames(2);
    EXPECT_GT(place(), 150);
    game.frames(170);
    EXPECT_TRUE(game.isOn("DocGet"));
    game.frames(15);
    EXPECT_FALSE(game.isOn("DocGet"));
    EXPECT_EQ(place(), 200);
}

TEST(DocGetUIManager, LeavesOnceSomebodySpeaks) {
    PopUpsGame game;
    const auto show = [&] {
        game.menu("DocGet").TurnOn();
        Scenes::findFirst<DocGetUIManager>()->SetCanvas(nullptr, ItemGetUIManage::UIType::Info);
    };
    // A strip that has been up for 60 frames leaves when speech begins, but one that is only 10
    // frames old stays. The last round starts while the strip of the second is still up, so the
    // early speech must not affect the new showing.
    for (const bool hasBeenRead : {true, false, true}) {
        show();
        game.frames(hasBeenRead ? 60 : 10);
        Vek::EventManager::Call_OnStartSpeech(nullptr, nullptr, "Have you been waiting here long?", -1);
        game.frames(60);
        EXPECT_EQ(game.isOn("DocGet"), !hasBeenRead);
    }
}

TEST(DocGetUIManager, ShowsTwoItemsOneAfterTheOther) {
    PopUpsGame game;
    game.take(game.rubbing);
    GlobalVariables::SetFloatValue(4, 2);  // its words have the number of the moment when it was found
    game.take(game.clock);
    game.frames(100);
    // The words keep the 0.5 from the moment of the find, although the variable has been set to 2
    // before they are shown.
    EXPECT_EQ(game.the<Label>("Canvas/Strip").text, "At 0.5.");
    // The second item waits for the first instead of replacing it: the strip shows the rubbing at
    // frame 100, the clock at 300, and is gone at 400.
    game.frames(200);
    EXPECT_EQ(game.the<Label>("Canvas/Strip").text, "It goes back.");
    EXPECT_TRUE(game.isOn("DocGet"));
    game.frames(100);
    EXPECT_FALSE(game.isOn("DocGet"));
}

TEST(InGameCountUpManager, AnimatesWhenTheCountGrows) {
    PopUpsGame game;
    game.take(game.ticket);
    auto& counter = SceneObject::make("Counter").add<InGameCountUpManager>();
    // The counter stays inactive until its labels and sizes are in place, because activating it is
    // what makes it show the count.
    counter.object().setActive(false);
    for (const char* name : {"total_count", "current_count"})
        SceneObject::make(name, &counter.object()).add<Label>();
    counter.targetSize = 60;
    counter.originalSize = 40;
    counter.duration = 0.5f;
    const auto& total = *counter.object().find("total_count")->get<Label>();
    const auto& current = *counter.object().find("current_count")->get<Label>();
    const auto shown = [&] { return current.text + total.text; };
    counter.object().setActive(true);
    EXPECT_EQ(shown(), "");  // the number has grown, so there is a short delay
    // After the delay the number appears enlarged, between originalSize and targetSize, and then
    // shrinks back to 40.
    game.frames(14);
    EXPECT_EQ(shown(), "1/3");
    EXPECT_GT(current.size, 50);
    game.frames(40);
    EXPECT_EQ(current.size, 40);

    // The last count is set to the value about to be shown, 2 for ticket and rubbing. Nothing has
    // grown then, so the text must be there at once, without the delay seen above.
    GlobalVariables::SetIntegerValue(game.lastQuestCount, 2);
    counter.object().setActive(false);
    game.take(game.rubbing);
    game.take(game.token);  // doesn't count
    counter.object().setActive(true);
    EXPECT_EQ(shown(), "2/3");
    EXPECT_TRUE(total.isActive());
    GlobalVariables::SetIntegerValue(Variable::QuestID, 7);  // a quest that was never started
    counter.object().setActive(false);
    counter.object().setActive(true);
    EXPECT_EQ(shown(), "0/0");
    EXPECT_FALSE(total.isActive()) << "nobody wants to read that";
}
