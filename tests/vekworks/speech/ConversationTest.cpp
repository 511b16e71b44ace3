/*
 * Plays scripted conversations in a small room and checks the exact order of what is said and
 * which events fire. A test writes its room as JSON text, starts a conversation directly or
 * through an action list, picks options and compares the log with an expected string such as "a #1
 * +Porter". In that log a plus marks a start, a minus an end, a number sign the ID of a chosen
 * option, and plain words are debug output. Reading the log empties it, so the order of the reads
 * is part of a test. Time passes just through counted frames, which is why the frame numbers have
 * to fit the delays and pauses.
 */
#include "vekworks/speech/Conversation.h"

#include "engine/input/Input.h"
#include "vekworks/ListGame.h"
#include "vekworks/SaveGame.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/speech/Dialog.h"

using namespace Vek;
using namespace std::string_literals;

namespace {

/// A room with a conversation "Porter", whose options "a", "b", "c" … say their names. `more` adds fields to what is
/// written, and `components` adds components.
class TalkGame : public VekGame, public Written {
public:
    // The answer serves twice, as the label that is shown and as the name of the object whose list
    // is run. The ID is independent of the option's position, and several tests rely on the two
    // being different.
    static std::string option(int ID, const std::string& answer, const std::string& more = "") {
        return filled(R"({"ID": $1, "label": "$2", "dialogueOption": "$2", $3})", ID, answer, more);
    }
    static std::string conversation(const std::string& name, std::initializer_list<std::string_view> options,
                                    const std::string& more = "", const std::string& components = "") {
        return filled(R"({"name": "$1", "components": [{"class": "Conversation", "options": [$2], $3}, $4]})", name,
                      listed(options), more, components);
    }
    // The default type makes a list that an option can run as its answer. Tests pass "Cutscene"
    // for the lists that start conversations themselves.
    static std::string list(const std::string& name, std::initializer_list<std::string_view> actions,
                            const char* type = "DialogueOption") {
        return filled(R"({"name": "$1", "components": [{"class": "$2", "actions": [$3]}]})", name, type,
                      listed(actions));
    }
    static std::string talkTo(const std::string& name, const std::string& more = "") {
        return filled(R"({"class": "ActionConversation", "conversation": "$1", $2})", name, more);
    }

    // The base has to be built from the finished content first, then the members below register
    // their listeners, and the room opens after that. Whatever the room logs in its first three
    // frames is dropped, so a test begins with an empty log.
    explicit TalkGame(std::initializer_list<std::string_view> objects, const Content& more = {})
        : VekGame(with(more, listed(objects))) {
        open("Room");
        frames(3);
        happened = "";
    }
    // The events are static and outlive this game, while the listeners hold a pointer to it.
    // Without the removal, the next test's events would write into a destroyed log.
    ~TalkGame() {
        EventManager::OnStartConversation.remove(begins);
        EventManager::OnClickConversation.remove(clicks);
        EventManager::OnEndConversation.remove(ends);
        EventManager::OnDebugLog.remove(says);
    }

    // Looks the object up by name at each call and dereferences it unchecked, so the object must
    // exist. Tests that destroy the object keep away from this afterwards.
    static Conversation& talk(const char* name = "Porter") {
        return *Engine::Scenes::findObject(name)->get<Conversation>();
    }
    // Asks for the base type ActionList, so the same call starts a Cutscene such as "Arrival" and
    // an answer such as "deeper".
    static void run(const char* name) { Engine::Scenes::findObject(name)->get<ActionList>()->Interact(); }
    static PlayerInput& input() { return *KickStarter::playerInput(); }
    /// The active conversation; "" if there is none.
    static std::string active() {
        const Conversation* present = input().activeConversation;
        return present ? present->object().name() : "";
    }
    /// Picks an option and waits until its list is over.
    std::string pick(int slot) {
        // A conversation must be active here. The slot counts the options that are switched on,
        // not all of them: with option 1 off and option 2 on, slot 0 is option 2. The 24 frames
        // cover the delay before an answer and a list that takes no time; longer lists are still
        // running when this returns.
        input().activeConversation->RunOption(slot);
        frames(24);
        return heard();
    }
    /// Lines and events since the last call.
    std::string heard() { return std::exchange(happened, ""); }

private:
    static Content with(Content more, const std::string& objects) {
        std::string everything = objects;
        // Adds a list that says its own name for each of the three letters, unless the test has
        // written an object of that name. The search compares text, so a test's own object must be
        // written with exactly one space after the colon to replace the default.
        for (const char* name : {"a", "b", "c"})
            if (objects.find(filled(R"("name": "$1")", name)) == objects.npos)
                everything = listed({everything, list(name, {say(name)})});
        more.emplace_back("scenes/Room.json", scene(everything, R"({"class": "Dialog"})"));
        return more;
    }
    void note(const std::string& what) { happened += (happened.empty() ? "" : " ") + what; }

    // Must stay above the listeners, because members are initialised in the order of their
    // declaration and the listeners write into this one.
    std::string happened;
    int begins =
        EventManager::OnStartConversation.add([this](Conversation* one) { note("+" + one->object().name()); });
    // Fires once the answer has been started, not when it is over. A list that speaks at once
    // gives "a #1", but one that begins with a pause gives "#1" first and its words later.
    int clicks =
        EventManager::OnClickConversation.add([this](Conversation*, int ID) { note("#" + std::to_string(ID)); });
    int ends = EventManager::OnEndConversation.add([this](Conversation* one) { note("-" + one->object().name()); });
    // This event expects a text back, so the message is returned unchanged after it has been
    // noted.
    int says =
        EventManager::OnDebugLog.add([this](const std::string& message, DebugLogType, Engine::Object*, bool) {
            note(message);
            return message;
        });
};

// A field for the options' `more`: the conversation ends after this answer. Options without it go
// back to the conversation, which shows up as another start in the log.
constexpr const char* stop = R"("conversationAction": "Stop")";

}

TEST(Conversation, OptionRunsAfterADelayAndSelectsWhatFollows) {
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "a"), TalkGame::option(2, "b", stop),
                                           TalkGame::option(3, "c", R"("conversationAction": "RunOtherConversation",
                                                           "newConversation": "Girl", "afterChoosen": true)")}),
         TalkGame::conversation("Girl", {TalkGame::option(7, "a", R"("autoTurnOff": true)")})});
    Conversation& porter = game.talk();
    porter.TurnOn();
    EXPECT_EQ(game.heard(), "+Porter");
    game.frames();
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::DialogOptions);

    // The second call arrives while the first choice is still waiting for its delay and must be
    // ignored. Otherwise "b" would be heard too, and its Stop would end the conversation.
    porter.RunOption(0);
    porter.RunOption(1);  // with another finger
    EXPECT_FALSE(game.input().IsInConversation(false));
    // Nothing is said after 15 frames, and after 8 more the answer is complete, so the delay ends
    // somewhere between. In the meantime the conversation counts as active, although it no longer
    // counts as being asked.
    game.frames(15);
    EXPECT_EQ(game.heard(), "");
    EXPECT_TRUE(porter.IsActive());
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::DialogOptions) << "so nothing is saved meanwhile";
    game.frames(8);
    EXPECT_EQ(game.heard(), "a #1 +Porter");
    EXPECT_EQ(game.active(), "Porter");

    // The next conversation starts before the old one reports its end, so a listener can't rely on
    // ends coming first.
    EXPECT_EQ(game.pick(2), "c #3 +Girl -Porter");
    EXPECT_TRUE(porter.OptionWithIDHasBeenChosen(1));
    EXPECT_FALSE(porter.OptionWithIDHasBeenChosen(3));
    EXPECT_EQ(game.active(), "Girl");
    // The option switches itself off when it is used. Girl therefore returns to herself, finds no
    // option left and ends at once, which gives a start directly followed by an end.
    EXPECT_EQ(game.pick(0), "a #7 +Girl -Girl") << "nothing is left to say";
    EXPECT_EQ(game.active(), "");

    porter.TurnOn();
    EXPECT_EQ(game.pick(1), "+Porter b #2 -Porter");
    game.frames(3);
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
}

// Option 2 is switched off, so the visible options are "a" and "c", and the key "2" means the
// second of these. With the setting off, the same key does nothing.
TEST(Conversation, NumberKeysChooseVisibleOptions) {
    for (const bool isAllowed : {false, true}) {
        TalkGame game({TalkGame::conversation(
            "Porter",
            {TalkGame::option(1, "a"), TalkGame::option(2, "b", R"("isOn": false)"), TalkGame::option(3, "c")})});
        KickStarter::settingsManager().runConversationsWithKeys = isAllowed;
        game.talk().Interact();
        game.frames(2);
        game.heard();
        Engine::Input::feedKey("2", true);
        game.frames(24);
        Engine::Input::feedKey("2", false);
        EXPECT_EQ(game.heard().find("c") != std::string::npos, isAllowed);
    }
}

TEST(Conversation, OptionWithoutActionListDoesNotBlock) {
    TalkGame game({TalkGame::conversation("Porter", {R"({"ID": 1, "label": "?"})",
                                                     R"({"ID": 2, "label": "!", "conversationAction": "Stop"})",
                                                     TalkGame::option(3, "empty")}),
                   TalkGame::list("empty", {}), TalkGame::conversation("Nobody", {})});
    game.talk().TurnOn();
    // Without a list the conversation ends and begins again at once, and the click is reported
    // last. With a list the click comes before the new start, so the two orders must not be mixed
    // up.
    EXPECT_EQ(game.pick(0), "+Porter No DialogueOption object found on Conversation 'Porter' -Porter +Porter #1");
    EXPECT_EQ(game.pick(2), "+Porter #3");
    EXPECT_EQ(game.pick(1), "No DialogueOption object found on Conversation 'Porter' -Porter #2");
    EXPECT_EQ(game.active(), "");

    // A conversation without options ends within the call that starts it. Its getters must still
    // answer for any slot, with an empty name, no icon and not chosen.
    Conversation& nobody = game.talk("Nobody");
    nobody.TurnOn();
    EXPECT_EQ(game.heard(), "+Nobody -Nobody");
    EXPECT_EQ(nobody.GetOptionName(0) + nobody.GetOptionNameWithID(4), "");
    EXPECT_EQ(nobody.GetOptionIcon(0), nullptr);
    EXPECT_FALSE(nobody.OptionHasBeenChosen(0));
    // A duration of zero must give zero, since the remaining time is a share of the duration and
    // would otherwise be divided by it.
    nobody.timer = 0;
    EXPECT_EQ(nobody.GetTimeRemaining(), 0);
}

TEST(Conversation, ChosenOptionSelectsTheListsEnding) {
    // The endings were written for options 1, 2 and 3. Since then they were reordered, and another was added.
    const std::string ask =
        TalkGame::talkTo("Porter", R"("overrideOptions": true, "overrideOptionSocketIDs": [1, 2, 3], "endings": [
        {"resultAction": "Skip", "skipAction": 1}, {"resultAction": "Skip", "skipAction": 2},
        {"resultAction": "Skip", "skipAction": 0}])");
    // Endings are found by option ID, not by position. The slots hold the IDs 3, 1, 9 and 2. Slot
    // 1 is ID 1, the first ending, which jumps to action 1 and says "one". Slot 3 is ID 2, the
    // second ending, which jumps to action 2 and says "two". ID 9 has no ending.
    TalkGame game({TalkGame::conversation("Porter", {TalkGame::option(3, "c"), TalkGame::option(1, "a"),
                                                     TalkGame::option(9, "b"), TalkGame::option(2, "b")}),
                   TalkGame::list("Arrival",
                                  {ask, TalkGame::say("one", R"("endings": [{"resultAction": "Stop"}])"),
                                   TalkGame::say("two")},
                                  "Cutscene")});
    const auto ask1 = [&](int slot) {
        game.run("Arrival");
        game.frames(2);
        EXPECT_TRUE(game.talk().HasActionListOverride());
        game.heard();
        return game.pick(slot);
    };
    // The option's own list "a" isn't heard, because the list that asked takes over the answer. It
    // also takes over the end: no end event appears, although no conversation is active
    // afterwards.
    EXPECT_EQ(ask1(1), "one #1");
    EXPECT_EQ(ask1(3), "two #2");
    EXPECT_EQ(ask1(2), "#9") << "a new option stops the list";
    // ID 3 is the third ending and jumps to action 0, the question itself, so the conversation
    // opens again with the override in place.
    EXPECT_EQ(ask1(0), "#3 +Porter") << "it asks again";
    EXPECT_TRUE(game.talk().HasActionListOverride());
    // Reversing gives the IDs 2, 9, 1 and 3. Slot 0 is now ID 2 and still leads to "two", which
    // would fail if positions had been remembered when the question was asked.
    std::ranges::reverse(game.talk().options);
    EXPECT_EQ(game.pick(0), "two #2");
    EXPECT_FALSE(game.talk().HasActionListOverride());
    EXPECT_EQ(game.active(), "");

    // A custom view that picks options by itself.
    game.run("Arrival");
    game.frames(2);
    game.heard();
    EXPECT_TRUE(game.talk().RunListOf(*game.talk().GetOptionWithID(1)));
    game.frames(24);
    EXPECT_EQ(game.heard(), "one #1");

    // The conversation is switched off before the answer begins.
    game.run("Arrival");
    game.frames(2);
    Conversation& porter = game.talk();
    porter.RunOption(1);
    game.frames(3);
    // The choice has been made but its delay isn't over, so there is still one thing to follow.
    // Switching the object off in this gap has to drop it.
    EXPECT_EQ(porter.WhatFollows().size(), 1u);
    porter.object().setActive(false);
    EXPECT_TRUE(porter.WhatFollows().empty());
}

TEST(Conversation, ListContinuesAfterTheConversation) {
    // In "Twice" the same conversation is waited for two times in a row, so one end must release
    // just the wait that belongs to it.
    TalkGame game({TalkGame::conversation("Porter", {TalkGame::option(1, "a"), TalkGame::option(2, "b", stop)}),
                   TalkGame::conversation("Girl", {TalkGame::option(1, "c", stop)}),
                   TalkGame::list("Arrival",
                                  {TalkGame::talkTo("Porter", R"("willWait": true)"),
                                   TalkGame::talkTo("Girl", R"("willWait": true)"), TalkGame::say("over")},
                                  "Cutscene"),
                   TalkGame::list("Twice",
                                  {TalkGame::talkTo("Porter", R"("willWait": true)"),
                                   TalkGame::talkTo("Porter", R"("willWait": true)"), TalkGame::say("over")},
                                  "Cutscene")});
    game.run("Arrival");
    game.frames(2);
    // The first option returns, so the conversation isn't over and the list must not go on to
    // Girl.
    EXPECT_EQ(game.pick(0), "+Porter a #1 +Porter") << "not yet";
    EXPECT_EQ(game.pick(1), "b #2 -Porter +Girl");
    EXPECT_EQ(game.pick(0), "c #1 -Girl over");

    game.run("Arrival");
    game.frames(2);
    game.input().EndConversation();  // as a close button does
    // No frame passes between the end and this check, so the waiting list goes on within the call
    // that ends the conversation.
    EXPECT_EQ(game.heard(), "+Porter -Porter +Girl");
    EXPECT_EQ(game.active(), "Girl");
    game.talk("Girl").TurnOff();
    game.frames(3);
    EXPECT_EQ(game.heard(), "-Girl over");

    game.run("Twice");
    game.frames(2);
    // The first end releases the first action, which opens Porter again right away. If that end
    // also released the second wait, "over" would already be heard in the first pass.
    for (const char* heard : {"+Porter -Porter +Porter", "-Porter over"}) {
        game.talk().TurnOff();
        game.frames(3);
        EXPECT_EQ(game.heard(), heard);
    }
}

TEST(Conversation, ListContinuesAfterAFunction) {
    // Here an option calls the function Interact on the object "a" instead of naming a list to
    // run. The object's own list says the word.
    TalkGame game(
        {TalkGame::conversation(
             "Porter",
             {TalkGame::option(1, "a", R"("customScriptObject": "a", "customScriptFunction": "Interact")")},
             R"("interactionSource": "CustomScript")"),
         TalkGame::list("Arrival", {TalkGame::talkTo("Porter", R"("willWait": true)"), TalkGame::say("over")},
                        "Cutscene")});
    game.run("Arrival");
    game.frames(2);
    game.heard();
    // Neither an end nor a new start is logged after the function, yet the waiting list has to go
    // on.
    EXPECT_EQ(game.pick(0), "a #1 over");
}

/// While a list waits for a conversation, another one replaces it: from outside, through an option that leads
/// there, through one that ends there, or through one that returns from there.
TEST(Conversation, ListContinuesAfterAReplacingConversation) {
    const std::string toGirl = R"("conversationAction": "RunOtherConversation", "newConversation": "Girl")";
    // Option 1 leads to Girl by its own action. Options 2 and 3 run the list "ask", which opens
    // Girl while the answer is still being given; option 2 ends Porter there, whereas option 3
    // means to come back.
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "a", toGirl), TalkGame::option(2, "ask", stop),
                                           TalkGame::option(3, "ask"), TalkGame::option(4, "b", stop)}),
         TalkGame::conversation("Girl", {TalkGame::option(1, "c", stop)}),
         TalkGame::list("ask", {TalkGame::talkTo("Girl")}),
         TalkGame::list("Arrival", {TalkGame::talkTo("Porter", R"("willWait": true)"), TalkGame::say("over")},
                        "Cutscene")});
    const auto begin = [&](int slot) {
        game.run("Arrival");
        game.frames(2);
        if (slot < 0)
            game.talk("Girl").TurnOn();
        else
            game.pick(slot);
        EXPECT_EQ(game.active(), "Girl");
        EXPECT_EQ(game.heard().find("over"), std::string::npos) << "while they still talk";
    };
    // A negative slot stands for Girl being started from outside. In these three cases Porter
    // doesn't come back, so the end of Girl is what the list has waited for.
    for (const int slot : {-1, 0, 1}) {
        SCOPED_TRACE(slot);
        begin(slot);
        EXPECT_EQ(game.pick(0), "c #1 -Girl over");
        EXPECT_EQ(game.active(), "");
    }
    // Option 3 returns, so after Girl's last word Porter is active again and the list must keep
    // waiting until Porter ends as well.
    begin(2);
    game.pick(0);
    EXPECT_EQ(game.active(), "Porter");
    EXPECT_EQ(game.pick(3), "b #4 -Porter over");
}

TEST(Conversation, ListContinuesOnceTheLastWordIsSaid) {
    const auto waitFor = [](const char* name) {
        return TalkGame::list("Wait for "s + name,
                              {TalkGame::talkTo(name, R"("willWait": true)"), TalkGame::say("over")}, "Cutscene");
    };
    const std::string end = R"({"class": "ActionDialogueEndConversation"})";
    // Porter's options come in pairs with the same answer, one that returns and one that stops.
    // The list "bye" ends the conversation in its first action but speaks later, so the end of the
    // conversation and the end of the answer fall apart.
    TalkGame game({TalkGame::conversation("Porter", {R"({"ID": 1, "label": "?"})", TalkGame::option(2, "a"),
                                                     TalkGame::option(3, "a", stop), TalkGame::option(4, "again"),
                                                     TalkGame::option(5, "again", stop), TalkGame::option(6, "bye"),
                                                     TalkGame::option(7, "bye", stop)}),
                   TalkGame::conversation(
                       "Girl", {TalkGame::option(1, "a", R"("autoTurnOff": true)"), TalkGame::option(2, "b", stop)},
                       R"("autoPlay": true)"),
                   TalkGame::list("again", {TalkGame::talkTo("Porter")}),
                   TalkGame::list("bye", {end, TalkGame::pause("0.1"), TalkGame::say("bye")}), waitFor("Porter"),
                   waitFor("Girl")});
    const auto begin = [&](const char* name = "Porter") {
        game.run(("Wait for "s + name).c_str());
        game.frames(2);
        game.heard();
    };
    begin();
    // An end event alone must not release the list: Porter reports an end here and starts again at
    // once, and "over" stays unsaid.
    EXPECT_EQ(game.pick(0), "No DialogueOption object found on Conversation 'Porter' -Porter +Porter #1");
    EXPECT_EQ(game.pick(1), "a #2 +Porter");
    EXPECT_EQ(game.pick(2), "a #3 -Porter over") << "the same list as before";
    // The answer opens Porter anew while Porter's own answer is running. Whether the option
    // returns or stops, the new round stays open, and the list goes on when that round is closed.
    for (const int slot : {3, 4}) {
        begin();
        EXPECT_EQ(game.pick(slot), filled("+Porter #$1", slot + 1));
        game.talk().TurnOff();
        game.frames(3);
        EXPECT_EQ(game.heard(), "-Porter over") << "although its answer has asked again";
    }
    for (const int slot : {5, 6}) {
        begin();
        // What comes before "bye" is cut off, since the conversation has already ended by then.
        // Slot 6 has the Stop action and reports one more end after its answer; slot 5 doesn't.
        const std::string heard = game.pick(slot) + game.heard();
        EXPECT_EQ(heard.substr(heard.find("bye")), slot == 5 ? "bye over" : "bye -Porter over")
            << "not before the last word";
        EXPECT_EQ(game.active(), "");
    }
    begin("Girl");
    // Option 1 switches itself off, which leaves option 2 alone. With autoPlay it is then chosen
    // as soon as Girl returns, so one pick produces both answers.
    EXPECT_EQ(game.pick(0), "a #1 +Girl b #2 -Girl over") << "the last option is chosen by itself";
}

/// The last answer is paused, or the talk goes with whoever had it.
TEST(Conversation, ListContinuesAfterAnInterruptedAnswer) {
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "slow", stop)}),
         TalkGame::list("slow", {TalkGame::pause("0.5"), TalkGame::say("slow")}),
         TalkGame::list("Arrival", {TalkGame::talkTo("Porter", R"("willWait": true)"), TalkGame::say("over")},
                        "Cutscene")});
    enum { Paused, Off, Destroyed };
    Engine::SceneObject& porter = game.talk().object();
    // The order matters: switching off can be undone at the start of the next pass, but after the
    // destruction the reference must not be used again.
    for (const auto how : {Paused, Off, Destroyed}) {
        porter.setActive(true);
        game.run("Arrival");
        game.frames(2);
        // After 24 frames the answer is still in its pause of half a second, so the click is
        // logged and the word isn't.
        EXPECT_EQ(game.pick(0), "+Porter #1");
        auto& answer = *Engine::Scenes::findObject("slow")->get<ActionList>();
        if (how == Paused) {
            answer.Pause();
            // These 60 frames are longer than the pause in the answer. Silence shows that a paused
            // answer stands still and that the waiting list doesn't take it for finished.
            game.frames(60);
            EXPECT_EQ(game.heard(), "");
            KickStarter::actionListManager()->Resume(&answer);
        } else if (how == Off) {
            porter.setActive(false);
        } else {
            Engine::destroy(&porter);
        }
        game.frames(40);
        // A conversation that is switched off or destroyed no longer reports its end, but its
        // answer is still spoken to the end, and the list waits for that.
        EXPECT_EQ(game.heard(), how == Paused ? "slow -Porter over" : "slow over");
    }
}

/// A view runs its list a little later, and the player can leave before.
TEST(Conversation, ListWaitsForAnAnswerThatIsOnlyDecided) {
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "a", stop)}),
         TalkGame::list("Arrival", {TalkGame::talkTo("Porter", R"("willWait": true)"), TalkGame::say("over")},
                        "Cutscene")});
    game.run("Arrival");
    game.frames(2);
    Conversation& porter = game.talk();
    // Deciding marks the choice without running its list. From here on the waiting list depends on
    // the answer, so closing the conversation doesn't release it until RunListOf has been called
    // and the answer is over.
    porter.Decide(*porter.GetOption(0));
    porter.TurnOff();
    game.frames(9);
    EXPECT_EQ(game.heard(), "+Porter -Porter");
    porter.RunListOf(*porter.GetOption(0));
    game.frames(9);
    EXPECT_EQ(game.heard(), "a -Porter over");
}

TEST(Conversation, CanBeginAgainAtItsEnd) {
    TalkGame game({TalkGame::conversation("Porter", {TalkGame::option(1, "a")})});
    for (const bool isPlayerFree : {false, true}) {
        KickStarter::settingsManager().allowGameplayDuringConversations = isPlayerFree;
        game.talk().TurnOn();
        game.frames(2);
        // Starts the same conversation from within its own end event. Whatever TurnOff still does
        // after the event must not clear the conversation that has just begun.
        const int again = EventManager::OnEndConversation.add([](Conversation* one) {
            // The option also serves as a marker that lets this happen once. It has to be switched
            // off after the start, since a conversation with no option left would end immediately.
            if (one->GetOptionWithID(1)->isOn) one->TurnOn();
            one->TurnOptionOff(1);
        });
        game.talk().TurnOff();
        EventManager::OnEndConversation.remove(again);
        EXPECT_EQ(game.active(), "Porter") << isPlayerFree;
        // The listener is gone now, so this really closes the conversation. The option is then
        // switched on again for the next pass.
        game.talk().TurnOff();
        game.talk().TurnOptionOn(1);
    }
}

TEST(Conversation, OptionCanRunAnotherConversationAndReturn) {
    // Porter has to come back however the inner list asks Girl: waiting for her, taking over her
    // options, or neither.
    for (const char* how : {R"("willWait": true)", R"("overrideOptions": true)", ""}) {
        SCOPED_TRACE(how);
        TalkGame game({TalkGame::conversation("Porter", {TalkGame::option(1, "deeper")}),
                       TalkGame::conversation("Girl", {TalkGame::option(1, "a", stop)}),
                       TalkGame::list("deeper", {TalkGame::talkTo("Girl", how)})});
        game.talk().TurnOn();
        game.pick(0);
        EXPECT_EQ(game.active(), "Girl");
        game.pick(0);
        EXPECT_EQ(game.active(), "Porter");
        game.pick(0);
        game.input().EndConversation();
        game.frames(3);
        EXPECT_EQ(game.active(), "Porter") << "nor does it matter whether she gets an answer";
        game.talk().TurnOff();
        // Run directly, the same list has no option of Porter behind it, so nothing returns when
        // Girl is finished.
        game.run("deeper");
        game.frames(2);
        game.pick(0);
        EXPECT_EQ(game.active(), "") << "the list itself leads nowhere";
    }
}

TEST(Conversation, TimerPicksTheDefaultOption) {
    // The default option is an index into all options, including those that are off. Index 1 is
    // therefore option 2, although on screen that one is in slot 0.
    TalkGame game({TalkGame::conversation(
                       "Porter", {TalkGame::option(1, "a", R"("isOn": false)"), TalkGame::option(2, "b", stop)},
                       R"("isTimed": true, "timer": 2, "defaultOption": 1)"),
                   TalkGame::conversation("Girl", {TalkGame::option(1, "c")})});
    Conversation& porter = game.talk();
    porter.TurnOn();
    // A slot without an option must neither count as a choice nor stop the clock.
    porter.RunOption(8);  // the key of an option that doesn't exist
    game.frames(30);
    for (const bool isOn : {false, true}) porter.object().setActive(isOn);  // meanwhile its options stay
    game.frames(30);
    // The value is a share of the whole time, not seconds. At sixty frames a second, the two waits
    // of 30 frames make 1 of 2 seconds, which leaves 0.5. Switching the object off and on in
    // between hasn't started the clock again.
    EXPECT_NEAR(porter.GetTimeRemaining(), 0.5, 0.02);
    game.heard();
    game.frames(90);
    EXPECT_EQ(game.heard(), "b #2 -Porter");

    porter.TurnOn();
    EXPECT_EQ(game.pick(0), "+Porter b #2 -Porter");
    porter.TurnOn();
    game.input().EndConversation();
    // 150 frames are longer than Porter's 2 seconds. An old clock that was still running would
    // choose an option in Girl, who isn't timed.
    game.talk("Girl").TurnOn();
    game.frames(150);
    EXPECT_EQ(game.heard(), "+Porter -Porter +Girl") << "neither after a choice nor in the next conversation";

    // One past the last of the two options. When the time is over, the conversation ends without a
    // choice. Girl was still active and is replaced without an end event of her own.
    porter.defaultOption = 2;
    porter.TurnOn();
    game.frames(150);
    EXPECT_EQ(game.heard(), "+Porter -Porter");
}

TEST(Conversation, SingleOptionRunsAutomatically) {
    TalkGame game({TalkGame::conversation(
                       "Porter", {TalkGame::option(1, "a", stop), TalkGame::option(2, "slow", R"("isOn": false)")},
                       R"("autoPlay": true, "isTimed": true, "timer": 0.1)"),
                   TalkGame::list("slow", {TalkGame::say("slow"), TalkGame::pause("1")})});
    Conversation& porter = game.talk();
    porter.TurnOn();
    // The single option is chosen within TurnOn itself, so no conversation is waiting for the
    // player even before the first frame.
    EXPECT_EQ(game.active(), "");
    game.frames(30);
    EXPECT_EQ(game.heard(), "+Porter a #1 -Porter");

    // For an option that returns: with a duration its line is said again, otherwise only once.
    porter.options[0].isOn = false;
    porter.options[1].isOn = true;
    porter.TurnOn();
    // One round lasts about 60 frames because of the pause, so 100 frames hold two starts and not
    // yet a third.
    game.frames(100);
    EXPECT_EQ(game.heard(), "+Porter slow #2 +Porter slow #2");
    porter.options[1].isOn = false;
    // Lets the second round run out. With both options off, the conversation then ends by itself
    // and leaves nothing behind for the next part.
    game.frames(60);
    porter.options[0].isOn = true;
    porter.options[0].conversationAction = ConversationAction::ReturnToConversation;
    // An answer that takes no time and returns would choose itself again forever within one call.
    // The conversation must notice this and end with a message, both with a list that only speaks
    // and with no list at all.
    for (const bool hasList : {true, false}) {
        if (!hasList) porter.options[0].dialogueOption = nullptr;
        game.heard();
        porter.TurnOn();
        game.frames(30);
        const std::string heard = game.heard();
        EXPECT_NE(heard.find("would be played without end. -Porter"), heard.npos) << heard;
        EXPECT_EQ(game.active(), "");
    }
}

TEST(Conversation, RunningAnOptionInCodeKeepsItOpen) {
    TalkGame game({TalkGame::conversation("Porter", {TalkGame::option(1, "slow"), TalkGame::option(2, "bye", stop)},
                                          R"("isTimed": true, "timer": 1)"),
                   TalkGame::list("slow", {TalkGame::pause("2"), TalkGame::say("slow")}),
                   TalkGame::list("bye", {TalkGame::say("bye")})});
    Conversation& porter = game.talk();
    porter.TurnOn();
    game.frames(30);
    EXPECT_TRUE(porter.RunListOf(*porter.GetOption(0)));
    // The answer pauses for 2 seconds, or 120 frames, twice as long as the timer. The 6 frames
    // left over are about a tenth of the new second, hence more than 0.8 remaining. Unlike a
    // picked option, this answer logs no click.
    game.frames(126);
    EXPECT_EQ(game.heard(), "+Porter slow") << "the timer has stopped";
    EXPECT_EQ(game.active(), "Porter");
    EXPECT_GT(porter.GetTimeRemaining(), 0.8) << "and begins anew";
    EXPECT_TRUE(porter.RunListOf(*porter.GetOption(1)));
    game.frames(3);
    EXPECT_EQ(game.heard(), "bye -Porter") << "unless its answer ends it";
    EXPECT_EQ(game.active(), "");

    porter.GetOption(1)->dialogueOption = nullptr;
    porter.TurnOn();
    EXPECT_TRUE(porter.RunListOf(*porter.GetOption(1)));
    EXPECT_EQ(game.heard(), "+Porter -Porter") << "which needs no list";
    EXPECT_EQ(game.active(), "");

    porter.interactionSource = InteractionSource::CustomScript;
    porter.TurnOn();
    // With functions as the source, an option without one has nothing to run, so the call reports
    // failure and the conversation stays open.
    EXPECT_FALSE(porter.RunListOf(*porter.GetOption(0))) << "the list that it still has isn't meant";
    for (ButtonDialog& option : porter.options) {
        option.customScriptObject = Engine::Scenes::findObject("bye");
        option.customScriptFunction = "Interact";
    }
    game.heard();
    EXPECT_TRUE(porter.RunListOf(*porter.GetOption(0)));
    // The function has run within the call, without the delay of a picked option. The first option
    // returns, so the conversation just stays open and logs no new start.
    EXPECT_EQ(game.heard(), "bye");
    game.frames(30);
    EXPECT_NEAR(porter.GetTimeRemaining(), 0.5f, 0.05f);
    EXPECT_EQ(game.active(), "Porter");
    EXPECT_TRUE(porter.RunListOf(*porter.GetOption(1)));
    EXPECT_EQ(game.heard(), "bye -Porter") << "nor does a function";
}

/// Otherwise the options would lie over what is said. The list itself still is one for the background.
TEST(Conversation, AnswerHoldsTheGameWhileItStaysOpen) {
    const std::string fields =
        filled(R"("actionListType": "RunInBackground", "actions": [$1])", Written::pause("0.5"));
    // The same background list is given once as an object in the scene and once as an asset, since
    // both ways must hold the game. The object is named "a" and so replaces the default list of
    // that name.
    TalkGame game({TalkGame::conversation("Scene", {TalkGame::option(1, "a")}),
                   TalkGame::conversation("File", {R"({"ID": 1, "assetFile": "answer"})"},
                                          R"("interactionSource": "AssetFile")"),
                   filled(R"({"name": "a", "components": [{"class": "DialogueOption", $1}]})", fields)},
                  {{"answer.json", filled(R"({"class": "ActionListAsset", $1})", fields)}});
    const auto isHeld = [] { return KickStarter::actionListManager()->IsGameplayBlocked(); };
    for (const char* name : {"Scene", "File"})
        for (const bool isAllowed : {false, true}) {
            SCOPED_TRACE(name);
            KickStarter::settingsManager().allowGameplayDuringConversations = isAllowed;
            Conversation& talk = game.talk(name);
            talk.TurnOn();
            talk.RunListOf(*talk.GetOption(0));
            // Five frames lie well inside the answer's pause of half a second. The game is held
            // exactly when the setting doesn't allow play during conversations, whatever type the
            // list itself has.
            game.frames(5);
            ASSERT_TRUE(talk.IsAnswering());
            EXPECT_EQ(isHeld(), !isAllowed);
            game.frames(40);
            talk.TurnOff();
        }
    game.run("a");
    game.frames(5);
    EXPECT_FALSE(isHeld());
}

TEST(Conversation, AnAnswerGivenByTimeCanEndIt) {
    TalkGame game({TalkGame::conversation("Porter", {TalkGame::option(1, "a"), TalkGame::option(2, "bye")},
                                          R"("isTimed": true, "timer": 1, "defaultOption": 1)"),
                   TalkGame::list("bye", {R"({"class": "ActionDialogueEndConversation"})"})});
    game.talk().TurnOn();
    game.frames(150);
    // The list closes the conversation while it runs, so the end is logged before the click. The
    // option would normally return, but an answer that has ended its own conversation must not
    // open it again.
    EXPECT_EQ(game.heard(), "+Porter -Porter #2");
    EXPECT_EQ(game.active(), "");
}

/// An answer that runs in the background leaves the player free, also for lists that end another conversation.
TEST(Conversation, ReturnsFromAnAnswerInTheBackground) {
    constexpr const char* end = R"({"class": "ActionDialogueEndConversation"})";
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "a"), TalkGame::option(2, "b")}),
         filled(R"({"name": "a", "components": [{"class": "DialogueOption", "actionListType": "RunInBackground",
                        "actions": [$1]}]})",
                TalkGame::pause("1")),
         filled(R"({"name": "b", "components": [{"class": "DialogueOption", "actionListType": "RunInBackground",
                        "actions": [$1, $2]}]})",
                TalkGame::pause("1"), end),
         TalkGame::list("Other", {end}, "Cutscene")});
    // While the answer pauses for a second, another list ends the conversation. The answer "a"
    // still returns to Porter, since the foreign list has no say in that. The answer "b" ends the
    // conversation itself after its pause, so nothing comes back.
    for (const auto& [option, active] : {std::pair{0, "Porter"}, {1, ""}}) {
        game.talk().TurnOn();
        game.input().activeConversation->RunOption(option);
        game.frames(30);
        game.run("Other");
        game.frames(90);
        EXPECT_EQ(game.active(), active);
    }
}

TEST(Conversation, ActionsSwitchLockAndRenameOptions) {
    // The action's number is the ID less one, not a position. Option 2 is stored first here, and
    // number 1 still has to reach it.
    const auto change = [](int ID, const std::string& type) {
        return filled(
            R"({"class": "ActionDialogOption", "linkedConversation": "Porter", "optionNumber": $1,
                "switchType": "$2"})",
            ID - 1, type);
    };
    // The second change to each option comes after a lock and must have no effect. The new label
    // holds a backslash and an n as two characters, which become a line break when the name is
    // read.
    TalkGame game({TalkGame::conversation("Porter", {TalkGame::option(2, "b"), TalkGame::option(1, "a")}),
                   TalkGame::list("Change",
                                  {change(2, "OffForever"), change(2, "On"), change(1, "OnForever"),
                                   change(1, "Off"), R"({"class": "ActionDialogOptionRename",
                                                   "linkedConversation": "Porter", "optionID": 1, "newLabel": "One\\nTwo"})"},
                                  "Cutscene")});
    Conversation& porter = game.talk();
    game.run("Change");
    game.frames(2);
    game.heard();
    EXPECT_FALSE(porter.OptionWithIDIsActive(2));
    EXPECT_EQ(porter.GetCount(), 1);
    // These getters count visible options: slot 0 is option 1, as option 2 is off, and slot 1 is
    // empty and gives -1. The name is the exception, because a slot that doesn't exist falls back
    // to the first stored option.
    EXPECT_EQ(porter.GetOptionID(0), 1);
    EXPECT_EQ(porter.GetOptionID(1), -1);
    EXPECT_EQ(porter.GetOptionName(0), "One\nTwo");
    EXPECT_EQ(porter.GetOptionName(5), "b") << "the first of all";
    EXPECT_EQ(porter.GetIDArray(), (std::vector<int>{1, 2}));
    porter.TurnOptionOn(2);
    EXPECT_EQ(game.heard(), "Porter's option 'b' cannot be turned on as it is locked.");
    porter.TurnOptionOff(1);
    // The message shows the label as it is stored, with the backslash, not the line break that
    // GetOptionName returns.
    EXPECT_EQ(game.complaints.back(), "Porter's option 'One\\nTwo' cannot be turned off as it is locked.");
    porter.GetOptionWithID(1)->hasBeenChosen = true;
    // With true, options that are off don't count, so the chosen option 1 is enough. With false,
    // option 2 counts as well and hasn't been chosen.
    EXPECT_TRUE(porter.AllOptionsBeenChosen(true));
    EXPECT_FALSE(porter.AllOptionsBeenChosen(false));
    // The argument says whether locked options are included. Option 2 is locked, so the count
    // stays at 1 until true is passed.
    porter.TurnAllOptionsOn(false);
    EXPECT_EQ(porter.GetCount(), 1);
    porter.TurnAllOptionsOn(true);
    EXPECT_EQ(porter.GetCount(), 2);
}

TEST(Conversation, SkippedListContinuesAfterTheChoice) {
    const std::string ask = TalkGame::talkTo("Porter", R"("overrideOptions": true, "endings": [{}])");
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "a")}),
         TalkGame::list("Arrival", {ask, TalkGame::say("one"), TalkGame::pause("5"), TalkGame::say("two")},
                        "Cutscene")});
    for (const bool picksItself : {false, true}) {
        game.talk().autoPlay = picksItself;
        game.run("Arrival");
        game.frames(2);
        EXPECT_EQ(picksItself ? game.heard() : game.pick(0), "+Porter one #1");
        // The list is in its pause of 5 seconds. Skipping must go on from there: it neither asks
        // again nor repeats "one", and says what is left.
        KickStarter::actionListManager()->EndCutscene();
        game.frames(2);
        EXPECT_EQ(game.heard(), "two");
        EXPECT_EQ(game.active(), "");
    }
}

TEST(Conversation, ListAssetKeepsItsParameters) {
    // Parameter 2 is 1 by default and set to 7 for this run, and the asset returns to its defaults
    // after running. While the question is open the list isn't running, so the 7 must be kept with
    // it; otherwise the line after the choice would be "1".
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "a"), TalkGame::option(2, "b")}, "",
                                R"({"class": "ConstantID", "constantID": 5})")},
        {{"ask.json",
          R"({"class": "ActionListAsset", "useParameters": true, "revertToDefaultParametersAfterRunning": true,
                      "parameters": [{"ID": 1, "parameterType": "SceneObject"}, {"ID": 2, "parameterType": "Integer", "intValue": 1}], "actions": [
                      {"class": "ActionConversation", "parameterID": 1, "overrideOptions": true, "endings": [{"resultAction": "Stop"}, {}]},
                      {"class": "ActionComment", "commentText": "[param:2]"}]})"}});
    auto& asset = *Engine::Assets::load<ActionListAsset>("ask");
    asset.GetParameter(1)->SetValue(&game.talk().object());
    asset.GetParameter(2)->intValue = 7;
    AdvGame::RunActionListAsset(&asset);
    game.frames(3);
    ASSERT_EQ(game.active(), "Porter");
    // Slot 1 takes the second ending, which goes on to the comment. The first ending would stop
    // the list without a word.
    EXPECT_EQ(game.pick(1), "+Porter 7 #2");
}

TEST(Conversation, StillAsksWhenAllListsAreStopped) {
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "a"), TalkGame::option(2, "b", stop)},
                                R"("isTimed": true, "timer": 1, "defaultOption": 1)"),
         TalkGame::list("Arrival", {TalkGame::talkTo("Porter", R"("overrideOptions": true)")}, "Cutscene")});
    const auto isAsked = [&] { return game.active() == "Porter" && game.talk().WhatFollows().size() == 1; };
    for (const bool isPartOfAList : {false, true}) {
        isPartOfAList ? game.run("Arrival") : game.talk().TurnOn();
        game.frames(2);
        // Stopping all lists removes the list that asked, but the open question stays, together
        // with its timer.
        KickStarter::actionListManager()->KillAllLists();
        EXPECT_TRUE(isAsked()) << "a save must contain the question";
        game.frames(90);
        // After 60 frames the timer picks index 1, which is option 2. In both passes its own list
        // answers, since the list that had taken over the options is gone.
        EXPECT_EQ(game.heard(), "+Porter b #2 -Porter");
    }
}

/// The talk's object is switched off or destroyed before the list can go on.
TEST(Conversation, ListThatHasWaitedCanBeSavedAndStopped) {
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "slow", stop)}),
         TalkGame::list("slow", {TalkGame::pause("0.5")}),
         TalkGame::list("Arrival", {TalkGame::talkTo("Porter", R"("willWait": true)"), TalkGame::say("over")},
                        "Cutscene")});
    Engine::SceneObject& porter = game.talk().object();
    // Destroying comes second, because the reference can't be used after it.
    for (const bool isDestroyed : {false, true}) {
        porter.setActive(true);
        game.run("Arrival");
        game.frames(2);
        game.pick(0);
        isDestroyed ? Engine::destroy(&porter) : porter.setActive(false);
        game.frames(2);
        ActionListManager& lists = *KickStarter::actionListManager();
        // The conversation is gone but its answer isn't over, so the list still has to go on later
        // and must be found in the save data.
        EXPECT_NE(lists.GetSaveData(nullptr).find("/Arrival::1:"), std::string::npos);
        game.heard();
        lists.KillAllLists();
        // Longer than the half second that the answer would have needed. A list that was stopped
        // while waiting must not say "over" any more.
        game.frames(60);
        EXPECT_EQ(game.heard(), "");
    }
}

TEST(Conversation, LoadingEndsTheConversation) {
    // Play during conversations is allowed so that saving is possible while Porter is talking.
    // This game isn't a TalkGame and adds no default lists, so "a" is written out here.
    SaveGame game(
        R"("allowGameplayDuringConversations": true)",
        {{"scenes/Room.json",
          VekGame::scene(listed({TalkGame::list("a", {R"({"class": "ActionComment"})"}),
                                 TalkGame::conversation(
                                     "Porter", {TalkGame::option(1, "a"), TalkGame::option(2, "a")}, "",
                                     R"({"class": "ConstantID", "constantID": 4}, {"class": "RememberConversation",
                           "constantID": 4})")}),
                         R"({"class": "Dialog"})")}});
    Conversation* porter = &TalkGame::talk();
    porter->TurnOn();
    porter->options[1].hasBeenChosen = true;
    ASSERT_EQ(game.save(1), "saved 1 ");
    // Changes the state after saving, so that the check at the end can tell a restored value from
    // one that was merely left alone.
    porter->options[1].hasBeenChosen = false;
    // This choice is still in its delay when the game is loaded. If it survived, option 1 would be
    // marked as chosen within the next 30 frames.
    porter->RunOption(0);
    ASSERT_EQ(game.load(1), "loaded ");
    game.frames(30);
    EXPECT_FALSE(TalkGame::input().IsInConversation(true));
    // The conversation is looked up anew, since the pointer from before loading may no longer be
    // valid.
    EXPECT_FALSE(TalkGame::talk().OptionWithIDHasBeenChosen(1)) << "what was picked before comes no more";
    EXPECT_TRUE(TalkGame::talk().OptionWithIDHasBeenChosen(2));
}

TEST(Conversation, ANewGameForgetsWhatWasToFollow) {
    TalkGame game(
        {TalkGame::conversation("Porter", {TalkGame::option(1, "a", stop), TalkGame::option(2, "b")}),
         TalkGame::list("Arrival", {TalkGame::talkTo("Porter", R"("willWait": true)"), TalkGame::say("over")},
                        "Cutscene")});
    game.run("Arrival");
    game.frames(2);
    KickStarter::RestartGame(false, "", true);
    game.heard();
    // "Arrival" was waiting for this end before the restart. Afterwards the end is still reported,
    // but no list may go on from it.
    game.talk().TurnOff();
    game.frames(9);
    EXPECT_EQ(game.heard(), "-Porter");

    game.run("Arrival");
    game.frames(2);
    game.talk().RunOption(0);
    game.frames(2);
    // The choice is made but its answer hasn't begun. Unlike an open question, which survives this
    // call, a pending answer is dropped and the conversation is over without an end event.
    KickStarter::actionListManager()->KillAllLists();
    game.frames(40);
    EXPECT_EQ(game.heard(), "+Porter");
    EXPECT_FALSE(game.input().IsInConversation(true));
}
