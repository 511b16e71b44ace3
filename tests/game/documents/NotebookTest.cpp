/*
 * Plays the notebook as a player would, by keys, clicks and touches, and compares what is on its
 * tabs, boards, sheets and lists. Most tests take items first, open the notebook, let animations
 * pass with seconds() and then look up objects by their path. Items decide what can be seen: notes
 * fill the photos of the research board, people get photos of their own, and rumours and database
 * entries go to the library. The last part leaves the small test game and measures every text of
 * the real content in all languages.
 */
#include <unicode/uchar.h>

#include "OwnFolder.h"
#include "engine/picture/GraphicsDevice.h"
#include "game/NotebookGame.h"
#include "game/boot/Bootup.h"
#include "game/data/ItemProperty.h"
#include "game/data/Variables.h"
#include "game/documents/research/ResearchNotes.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/save/Autosave.h"

using namespace Engine;
using Vek::GlobalVariables;
using Vek::KickStarter;

namespace {

constexpr const char *nextTab = "e", *previousTab = "q";  // keys
const std::string board = "Doc/All/Inside/Research/Base/";
const std::string people = "Doc/All/Inside/People/Base/";

// Asks for the People tab at the next opening. The notebook clears the variable when it opens, so
// a test that wants the tab again has to ask again.
void wishForPeople(bool wish = true) {
    GlobalVariables::GetVariable("BrainDocDiagram")->setBooleanValue(wish);
}
bool isWished() {
    return GlobalVariables::GetVariable("BrainDocDiagram")->BooleanValue();
}

/// Each tab and its button; open ones are in capitals.
std::string tabs() {
    // "rP*ld" means that People is open and its button fully marked. Content and mark are read
    // separately, so a mark left at another tab shows as a star behind a small letter. A mark that
    // is still fading gets no star.
    std::string all;
    for (const auto& [name, letter] :
         {std::pair("Research", 'r'), {"People", 'p'}, {"Rumours", 'l'}, {"Database", 'd'}}) {
        const bool isOpen = Scenes::findObject("Doc/All/Inside/" + std::string(name));
        const auto* mark = Scenes::findObject("Doc/All/Tabs/" + std::string(name) + "/Open")->get<Image>();
        all += char(isOpen ? std::toupper(letter) : letter);
        if (mark->colour.a > 0.99f) all += '*';
    }
    return all;
}

}

TEST(Notebook, OpensOnTheRequestedOrLastTab) {
    constexpr const char* cutscene = R"({"name": "_Cutscenes", "children": [{"name": "20_DocOpen", "components": [
        {"class": "Cutscene", "actionListType": "RunInBackground", "actions": [{"class": "ActionComment", "commentText": "Mara shows it"}]}]}]})";
    // The request wins each time. Without one, the very first opening shows People and a later one
    // the tab that was last open; a player who already knows the notebook begins with Research in
    // a new game.
    struct Opening {
        const char* what;
        bool isWished, wasIntroduced;
        const char* first;  // the tabs after the first opening,
        const char* later;  // and after closing it on the database and opening it again with the same request
    };
    for (const Opening& one : {Opening{"wished", true, true, "rP*ld", "rP*ld"},
                               {"known", false, true, "R*pld", "rplD*"},
                               {"new", false, false, "rP*ld", "rplD*"},
                               {"wished and new", true, false, "rP*ld", "rP*ld"}}) {
        SCOPED_TRACE(one.what);
        NotebookGame game(cutscene);
        SetFlag(Variable::DocumentsIntroduced, one.wasIntroduced);
        wishForPeople(one.isWished);
        game.open();
        EXPECT_EQ(tabs(), one.first);
        EXPECT_FALSE(isWished());
        EXPECT_EQ(game.keymap(), "Default, Doc");
        // During the introduction an object blocks input and the notebook lies at order 8 instead
        // of 16. Neither may happen once the player knows it.
        EXPECT_EQ(game.isThere("Doc/NoInput"), !one.wasIntroduced);
        EXPECT_EQ(game.the<Canvas>("Doc").sortingOrder, one.wasIntroduced ? 16 : 8);
        EXPECT_FALSE(game.isThere("Doc/All/Reader/Cat"));

        // Three steps lead from Research to Database. From People two are enough, and the third
        // must stay there instead of starting over at Research.
        for (int step = 0; step < 3; ++step) game.press(nextTab);
        EXPECT_EQ(tabs(), "rplD*");
        // The cat belongs to the library and needs a moment to appear.
        game.seconds(0.5f);
        EXPECT_TRUE(game.isThere("Doc/All/Reader/Cat"));
        game.press("escape");
        EXPECT_TRUE(game.menu("Doc").IsOff());
        // The closing has to be over before the notebook is opened again.
        game.seconds(2);

        wishForPeople(one.isWished);
        game.open();
        EXPECT_EQ(tabs(), one.later);
        // The cat is back at once only if the notebook reopens on the database; with a request it
        // opens on People.
        EXPECT_EQ(game.isThere("Doc/All/Reader/Cat"), !one.isWished);
        EXPECT_EQ(game.keymap(), "Default, Doc");
        game.press(previousTab);
        EXPECT_EQ(tabs(), one.isWished ? "R*pld" : "rpL*d");
    }
}

/// The cutscene can't be seen there, so it must not block what follows.
TEST(Notebook, OpensWhenItsIntroCutsceneIsMissing) {
    NotebookGame game;
    // The game was made without the cutscene object, yet the player is still to be introduced.
    SetFlag(Variable::DocumentsIntroduced, false);
    game.open();
    EXPECT_FALSE(game.isThere("Doc/NoInput"));
    EXPECT_EQ(tabs(), "rP*ld");
    EXPECT_EQ(game.keymap(), "Default, Doc");
}

TEST(Notebook, OpensOnTheBoardIfNobodyCanBeMet) {
    NotebookGame game;
    // The people are removed from the list of all items, not just from the player's, so nobody
    // could ever appear on that tab. Neither the introduction nor a request may lead to it then.
    std::erase_if(KickStarter::inventoryManager().items, [](const Vek::InvItem& item) {
        return item.id == NotebookGame::porter || item.id == NotebookGame::girl;
    });
    SetFlag(Variable::DocumentsIntroduced, false);
    for (const bool wish : {false, true}) {
        wishForPeople(wish);
        game.open();
        EXPECT_EQ(game.notebook().ShowingTab(), DocTabType::Research);
        EXPECT_TRUE(game.isThere(board + "Board"));
        // The request is cleared even though it couldn't be fulfilled; otherwise it would wait for
        // a later opening.
        EXPECT_FALSE(game.isThere("Doc/All/Inside/People") || isWished());
        game.close();
    }
}

TEST(Notebook, AcceptsKeysAfterClosingDuringOpening) {
    NotebookGame game;
    SetFlag(Variable::DocumentsIntroduced, true);
    game.menu("Doc").TurnOn();
    // The notebook is still opening after a tenth of a second. Closing it now must not leave the
    // key map or a tab half changed for the next opening.
    game.seconds(0.1f);
    game.close();
    EXPECT_TRUE(game.menu("Doc").IsOff());
    game.open();
    EXPECT_EQ(game.keymap(), "Default, Doc");
    game.press(nextTab);
    EXPECT_EQ(tabs(), "rP*ld");
}

TEST(Notebook, RestoresItsKeyMapAfterOtherMenusClose) {
    NotebookGame game;
    game.open();
    for (const char* title : {"SubtitlesBG", "ItemGet", "Brain"}) {
        Vek::Menu& menu = game.menu(title);
        menu.TurnOn(false);
        // At 30 the menu lies above the notebook's 16 and may take over the keys. Its canvas is
        // passed along as the owner of the map, and when the menu goes, the notebook's map has to
        // come back.
        menu.RuntimeCanvas()->sortingOrder = 30;
        VekInputBridge::ChangeMap("Menu", menu.RuntimeCanvas());
        EXPECT_EQ(game.keymap(), "Default, Menu") << title;
        menu.TurnOff(false);
        EXPECT_EQ(game.keymap(), "Default, Doc") << title;
    }
}

/// The mark is where Return acts.
TEST(Notebook, KeysKeepTheirPlace) {
    NotebookGame game;
    game.take({game.plainNote, game.statement, game.porter, game.girl});
    // A line of speech opens and closes its own menu above the notebook, which must not lose the
    // selection.
    const auto say = [&] {
        game.menu("SubtitlesBG").TurnOn(false);
        game.menu("SubtitlesBG").TurnOff(false);
        game.seconds(0.5f);
    };
    game.open();
    // The first key only marks a photo, and return then opens its notes.
    game.press("left");
    game.press("return");
    const std::string note = game.selected();
    say();
    EXPECT_EQ(game.selected(), note);
    game.press("escape");
    game.press(nextTab);
    const std::string porter = people + "Photos/Porter/Paper";
    for (const char* key : {"return", "escape", "return"}) {  // faster than the photo can be opened again
        game.hold(key);
        game.hold(key, false);
        game.frames(8);
    }
    EXPECT_EQ(game.selected(), porter);
    game.seconds(1);
    game.press("down");
    EXPECT_NE(game.selected(), porter);
    say();
    EXPECT_EQ(game.selected(), porter);
    // Return opens the sheet of the selected photo, so the name on it has to be the porter's.
    game.press("return");
    EXPECT_EQ(game.the<Label>(people + "Place/Sheet/Name/Text").text, "Porter");
}

// ---- Research

TEST(ResearchNotes, KeepColonsInTheirText) {
    using ResearchNotes::KindOf, ResearchNotes::Behind;
    // A note's body is its kind, a colon and the rest. KindOf takes what is before the first
    // colon. Field takes one part, counted from 0, while Behind takes everything after that many
    // colons: from "img:pictures/a:b:c", field 1 is "pictures/a" and behind 2 is "b:c". A text
    // without colons is returned whole, but one with too few gives an empty text.
    EXPECT_EQ(KindOf("txt:a:b"), "txt");
    EXPECT_EQ(KindOf("plain"), "plain");
    EXPECT_EQ(Behind("txt:a:b", 1), "a:b");
    EXPECT_EQ(Behind("plain", 1), "plain");
    EXPECT_EQ(ResearchNotes::Field("sp:a:b", 1), "a");
    EXPECT_EQ(ResearchNotes::Field("plain", 1), "plain");
    EXPECT_EQ(ResearchNotes::Field("img:pictures/a:b:c", 1), "pictures/a");
    EXPECT_EQ(Behind("img:pictures/a:b:c", 2), "b:c");
    EXPECT_EQ(Behind("img:pictures/a", 2), "");
}

namespace {

/// Opens the notes of the first photo.
DocResearchScroller& openSheet(NotebookGame& game) {
    // The first photo needs a note before this is called, since a photo without notes is hidden.
    // The second lets the sheet finish opening, so that the list has its cells when the caller
    // asks for them.
    game.open();
    game.button(board + "Board/1/Paper").click();
    game.seconds(1);
    return game.the<DocResearchScroller>(board + "Place/Sheet/Page/List");
}

}

TEST(Research, APhotoWithoutPicturesInItsNotesShowsThatOfItsHeading) {
    NotebookGame game;
    game.take({game.plainNote});
    game.open();
    // The heading's picture is a star. With the rubbing in hand, the next test finds the moon of
    // that note instead.
    EXPECT_EQ(game.the<Image>(board + "Board/1/Paper/Picture").sprite,
              Assets::load<Sprite>("pictures/ui/largeStar"));
}

TEST(Research, ListsAPhotosNotesAndMarksNewOnes) {
    NotebookGame game;
    // The note of episode 2 is taken as well, but must not turn up: the list below has four rows,
    // a heading and three notes.
    game.take({game.rubbing, game.plainNote, game.statement, game.noteOfEpisode2});
    game.open();
    EXPECT_TRUE(game.isThere(board + "Board/1/Star"));
    EXPECT_EQ(game.the<CanvasGroup>(board + "Board/2").alpha, 0);
    EXPECT_EQ(game.the<Image>(board + "Board/1/Paper/Picture").sprite, Assets::load<Sprite>("pictures/ui/moon"));
    EXPECT_EQ(game.the<Label>(board + "Board/1/Paper/Label/Text").text, "A stop");

    auto& notes = game.the<DocResearchScroller>(board + "Place/Sheet/Page/List");
    const auto rows = [&] {
        std::string all;
        for (const DocResearchModel& row : notes.GetModels()) {
            // The models lie in one block, so a row's number is its distance from the first one. A
            // row out of sight has no cell and is written without a star.
            const ListCell* cell = notes.Scroller()->cell(int(&row - notes.GetModels().data()));
            all += row.tag +
                   (cell && cell->object().find("Star") && cell->object().find("Star")->isActive() ? "* " : " ");
        }
        return all;
    };
    game.button(board + "Board/1/Paper").click();
    // The second click comes while the sheet is opening and must not fill the list twice.
    game.button(board + "Board/1/Paper").click();
    EXPECT_EQ(notes.GetModels().size(), 4u);  // at once, as when opened with keys
    game.seconds(1);
    // The heading is never marked as new, unlike the three notes.
    EXPECT_EQ(rows(), "ti txt* sp* img* ");
    const auto text = [&](int row, const char* label) {
        return notes.Scroller()->cell(row)->object().find(label)->get<Label>()->text;
    };
    EXPECT_EQ(text(1, "Text"), "A note: with a colon");
    EXPECT_EQ(text(2, "Words/Text"), "Only 0427");
    EXPECT_EQ(text(3, "Text"), "One departure: rubbed out");
    EXPECT_EQ(notes.GetModels()[2].cellSize, 124);
    EXPECT_TRUE(Vek::Autosave::IsDue());  // what has been read stays read
    // Opening the sheet counts as reading all its notes, so the photo loses its star while the
    // sheet is still open.
    EXPECT_FALSE(game.isThere(board + "Board/1/Star"));

    // Close it and open it again.
    game.button(board + "Place/Sheet/Back").click();
    game.seconds(1);
    game.button(board + "Board/1/Paper").click();
    game.seconds(1);
    // The stars stay during the first reading and are gone at the next.
    EXPECT_EQ(rows(), "ti txt sp img ");

    // Closing the notebook also closes the sheet. Later notes are marked as new.
    game.close();
    game.take({game.longNote});
    game.open();
    // The notebook was closed with the sheet open. It must come back without it, showing the
    // board.
    EXPECT_EQ(game.the<CanvasGroup>(board + "Place/Sheet").alpha, 0);
    EXPECT_TRUE(game.isThere(board + "Board/1/Star"));
    game.button(board + "Board/1/Paper").click();
    game.seconds(1);
    // There are five rows now, and the sheet opens scrolled down until the last one, row 4, is in
    // sight. The player thus needn't look for the new note.
    ListView& list = *notes.Scroller();
    EXPECT_EQ(list.lastVisibleRow(), 4);
    EXPECT_GT(list.scroll(), 300);
}

TEST(Research, EnlargesAPictureOnlyOnceAtATime) {
    NotebookGame game;
    game.take({game.rubbing, game.plainNote, game.statement, game.noteOfEpisode2});
    const DocResearchScroller& notes = openSheet(game);
    // Row 3 is the rubbing, the one note here with a picture.
    auto& picture = *notes.Scroller()->cell(3)->get<Button>();
    picture.click();
    picture.click();
    game.seconds(0.5f);
    EXPECT_EQ(game.the<RectTransform>("Doc/Picture/Large").size(), Vector2(970, 540));
    // A single Back has to remove everything. If the second click had opened another picture,
    // something would remain.
    game.button("Doc/Picture/Back").click();
    game.seconds(0.5f);
    EXPECT_FALSE(game.isThere("Doc/Picture"));
}

TEST(Research, APictureThatStaysSmallDoesSoInEveryRow) {
    NotebookGame game(
        "",
        R"({"id": 15, "label": "small", "vars": {"kind": 1006, "episode": 1, "slot": 2, "body": "mg:pictures/ui/moon:"}},
               {"id": 16, "label": "other", "vars": {"kind": 1006, "episode": 1, "slot": 3, "body": "img:pictures/ui/moon:"}})");
    game.take({15, 16});
    game.open();
    // The two notes differ in their kind: "mg" stays small and "img" is enlarged. Photo 2 comes
    // again after photo 3, because its note may then get the cell that was just used for the other
    // kind and must not inherit its behaviour.
    for (const auto& [photo, isEnlarged] :
         {std::pair("2", false), {"3", true}, {"2", false}}) {  // rows are used again
        game.button(board + "Board/" + photo + "/Paper").click();
        game.seconds(1);
        // These photos have no heading, so the note itself is row 0.
        game.the<DocResearchScroller>(board + "Place/Sheet/Page/List").Scroller()->cell(0)->get<Button>()->click();
        game.seconds(0.5f);
        EXPECT_EQ(game.isThere("Doc/Picture"), isEnlarged);
        if (isEnlarged) game.button("Doc/Picture/Back").click();
        game.button(board + "Place/Sheet/Back").click();
        game.seconds(2);
    }
}

TEST(Research, RefusesToJumpToTheHeadingOrAMissingNote) {
    NotebookGame game;
    game.take({game.rubbing, game.plainNote, game.statement, game.noteOfEpisode2});
    DocResearchScroller& notes = openSheet(game);
    int jumps = 0;
    // Row 0 is the heading and 99 lies far behind the end of the list. Neither can be selected,
    // and the callback must not be called even later, hence the half second before the next try.
    for (const int row : {0, 99}) {
        notes.JumpToDataIndex(row, [&] { ++jumps; });
        game.seconds(0.5f);
        EXPECT_EQ(notes.PostSelecting(row), nullptr);
    }
    EXPECT_EQ(jumps, 0);
}

TEST(Research, UpdatesPicturesOfPhotosWithFixedLabels) {
    NotebookGame game;
    game.take({game.plainNote});
    game.open();
    const auto picture = [&] { return game.the<Image>(board + "Board/1/Paper/Picture").sprite.get(); };
    const Sprite* first = picture();
    // With this set the label belongs to the scene: reopening may change the picture but must
    // leave "Mine" in place.
    game.the<DocResearchPhoto>(board + "Board/1").textNoChange = true;
    game.the<Label>(board + "Board/1/Paper/Label/Text").text = "Mine";
    // The rubbing brings a picture of its own, which replaces that of the heading when the board
    // is filled again.
    game.take({game.rubbing});
    game.close();
    game.open();
    EXPECT_NE(picture(), first);
    EXPECT_EQ(picture(), Assets::load<Sprite>("pictures/ui/moon"));
    EXPECT_EQ(game.the<Label>(board + "Board/1/Paper/Label/Text").text, "Mine");
}

TEST(Research, CanBeNavigatedByKeys) {
    NotebookGame game;
    game.take({game.plainNote, game.statement, game.rubbing});
    game.open();
    // While the player uses touch, the photo is selected without showing a focus.
    game.button(board + "Board/1/Paper").select();  // a tap selects it too
    game.frames(2);
    EXPECT_FALSE(game.isThere(board + "Board/1/Focus"));
    // This key only makes the focus visible; it doesn't move the selection.
    game.press("left");  // changes from touch to keys
    EXPECT_EQ(game.selected(), board + "Board/1/Paper");
    EXPECT_TRUE(game.isThere(board + "Board/1/Focus"));
    game.press("right");  // there is nothing in that direction yet
    EXPECT_EQ(game.selected(), board + "Board/1/Paper");

    game.press("return");
    game.seconds(0.5f);
    EXPECT_EQ(game.keymap(), "Default, Doc");
    const auto row = [&] {
        auto& notes = game.the<DocResearchScroller>(board + "Place/Sheet/Page/List");
        // A row counts only if the notebook's own selection and that of the event system agree on
        // it. The result is -1 if they don't, or if the selected object isn't a row.
        for (int at = 0; at < 4; ++at)
            if (const ListCell* cell = notes.Scroller()->cell(at);
                cell && cell->object().path() == game.selected() &&
                EventSystem::current()->selected() == &cell->object())
                return at;
        return -1;
    };
    // The sheet opened by key begins at its last row. Rows 1 to 3 are the notes and row 0 is the
    // heading.
    EXPECT_EQ(row(), 3);
    // Up leads from row 3 to 2 and 1 and stops there, since the heading can't be selected.
    for (const int expected : {2, 1, 1}) {
        game.press("up");
        EXPECT_EQ(row(), expected);
    }
    // The third step has nowhere to go: 1, 2, 3, 3.
    for (int step = 0; step < 3; ++step) game.press("down");
    EXPECT_EQ(row(), 3);
    game.press("return");
    EXPECT_TRUE(game.isThere("Doc/Picture"));
    // Keys must not move the list under the enlarged picture; row 3 is still selected when the
    // picture has closed.
    game.press("up");
    game.press("escape");
    EXPECT_FALSE(game.isThere("Doc/Picture"));
    EXPECT_EQ(row(), 3);
    // Each escape closes one layer: first the picture, then the sheet and at last the notebook.
    game.press("escape");
    EXPECT_EQ(game.selected(), board + "Board/1/Paper");
    EXPECT_TRUE(game.menu("Doc").IsOn());
    game.press("escape");
    EXPECT_TRUE(game.menu("Doc").IsOff());
}

TEST(Research, KeysReachTheFirstNoteWithoutAHeading) {
    NotebookGame game("", R"(
        {"id": 40, "label": "first", "vars": {"kind": 1006, "episode": 1, "slot": 2, "order": 1, "body": "txt:One"}},
        {"id": 41, "label": "second", "vars": {"kind": 1006, "episode": 1, "slot": 2, "order": 2, "body": "txt:Two"}})");
    game.take({40, 41});
    game.open();
    game.press("left");
    game.press("return");
    game.press("up");
    const ListView& notes = *game.the<DocResearchScroller>(board + "Place/Sheet/Page/List").Scroller();
    // Without a heading row 0 is a note like the others. A rule that simply excluded row 0 would
    // make it unreachable.
    EXPECT_EQ(EventSystem::current()->selected(), &notes.cell(0)->object());
}

TEST(Research, KeysReadALongNote) {
    NotebookGame game;
    std::string& note =
        KickStarter::inventoryManager().GetItem(game.longNote)->GetProperty(ItemProperty::Body)->textVal;
    // The 23 additional lines make the note higher than the list, so that it can't be shown at
    // once.
    for (int line = 17; line < 40; ++line) note += "<br>" + std::to_string(line);
    game.take({game.longNote});
    game.open();
    game.press("left");
    game.press("return");
    game.seconds(0.5f);
    const ListView& notes = *game.the<DocResearchScroller>(board + "Place/Sheet/Page/List").Scroller();
    // Row 0 is the heading, so the long note is row 1. All positions below are measured from its
    // start.
    const float top = notes.start(1), height = notes.cell(1)->rectTransform().size().y;
    EXPECT_NEAR(notes.scroll(), top, 1) << "one begins at its first line";
    for (int press = 0; press < 4; ++press) game.press("down");
    // Down first moves through the note and ends when its last line is at the lower edge: its
    // start plus its height, less the height of the list.
    EXPECT_NEAR(notes.scroll(), top + height - rectOf(notes).size().y, 1);
    for (int press = 0; press < 4; ++press) game.press("up");
    // Going up again ends at the first line of the note and doesn't continue to the heading above
    // it.
    EXPECT_NEAR(notes.scroll(), top, 1);
}

/// It is in sight, and the player hasn't seen yet where keys would begin.
TEST(Research, TheFirstKeyAfterAFingerMarksTheNoteInTheMiddle) {
    NotebookGame game;
    game.take({game.plainNote, game.statement, game.rubbing});
    game.open();
    game.press("left");
    game.press("return");
    game.seconds(0.5f);
    ListView& notes = *game.the<DocResearchScroller>(board + "Place/Sheet/Page/List").Scroller();
    for (const char* key : {"up", "down"}) {
        // The tap changes back to touch, and the list is scrolled by hand, as a finger would do
        // it. The row to expect has to be determined before the key is pressed, since the key may
        // scroll.
        game.tap({1, 1});
        notes.setScroll(0);
        const int middle = notes.rowAt(rectOf(notes).size().y / 2);
        // Both directions have to mark the same row: the first key shows the place and doesn't
        // move from it.
        game.press(key);
        EXPECT_EQ(EventSystem::current()->selected(), &notes.cell(middle)->object()) << key << middle;
    }
}

/// The first photo has no notes yet; the way to the third leads over the second, which has none either.
TEST(Research, KeysPassOverHiddenPhotos) {
    NotebookGame game(
        "",
        R"({"id": 40, "label": "of the second", "vars": {"kind": 1006, "episode": 1, "slot": 2, "body": "txt:More"}},
        {"id": 41, "label": "of the third", "vars": {"kind": 1006, "episode": 1, "slot": 3, "body": "txt:More"}})");
    const auto photo = [](const char* number) { return board + "Board/" + number + "/Paper"; };
    game.take({41});
    game.open();
    game.press("left");
    // The third photo is the only one with a note, so the keys begin there.
    EXPECT_EQ(game.selected(), photo("3"));
    game.close();
    game.take({game.plainNote});
    game.open();
    EXPECT_EQ(game.selected(), photo("1"));
    Navigation& ways = game.button(photo("1")).navigation;
    // Only one way is left from the first photo, to the second and from there to the third. The
    // selection thus arrives at the third only by passing over the hidden one.
    ways.down = nullptr;
    ways.right = &game.button(photo("2"));
    game.button(photo("2")).navigation.right = &game.button(photo("3"));
    game.press("right");
    EXPECT_EQ(game.selected(), photo("3"));

    game.the<DocResearchPhoto>(board + "Board/2").no = 8;  // can be seen without notes, but not opened
    game.close();
    game.open();
    game.press("right");
    EXPECT_EQ(game.selected(), photo("3"));
}

TEST(Research, NotesOfTheTenthPhotoAreNoHeading) {
    NotebookGame game("", R"(
        {"id": 40, "label": "of the tenth", "vars": {"kind": 1006, "episode": 2, "slot": 10, "body": "txt:The porter did it."}},
        {"id": 41, "label": "heading", "vars": {"kind": 1006, "episode": 2, "slot": 10, "body": "ti:The stop"}})");
    GlobalVariables::SetIntegerValue(Variable::Episode, 2, true);
    // The first photo's heading has slot 10, the same slot as notes of the tenth photo. Item 40
    // comes first in the list and would be found if the slot alone decided; the kind "ti" has to
    // decide as well.
    ASSERT_TRUE(ResearchNotes::HeadingOf(1));
    EXPECT_EQ(ResearchNotes::HeadingOf(1)->label, "heading");
}

/// The notebook of the case has no board for that.
TEST(Research, TheSixthEpisodeUsesTheUsualBoard) {
    NotebookGame game(
        "", R"({"id": 40, "label": "late", "vars": {"kind": 1006, "episode": 6, "slot": 1, "body": "txt:Soon."}})");
    // The note belongs to episode 6, so the episode has to be set before the notebook fills its
    // board.
    GlobalVariables::SetIntegerValue(Variable::Episode, 6, true);
    game.take({40});
    game.open();
    game.press("left");
    EXPECT_EQ(game.selected(), board + "Board/1/Paper");
}

// ---- People

TEST(People, AppearAndBecomeSelectableWhileOpen) {
    NotebookGame game;
    game.take({game.porter});
    game.open();
    game.press(nextTab);
    EXPECT_EQ(game.the<CanvasGroup>(people + "Photos/Porter").alpha, 1);
    EXPECT_EQ(game.the<CanvasGroup>(people + "Photos/Girl").alpha, 0);
    // The porter is the only one there, so neither direction can lead away from him.
    game.press("right");
    game.press("down");
    EXPECT_EQ(game.selected(), people + "Photos/Porter/Paper");

    game.take({game.girl});
    game.seconds(0.5f);
    // Her photo fades in while the notebook is open. After half a second it has to be somewhere on
    // the way, neither hidden nor finished.
    const float alpha = game.the<CanvasGroup>(people + "Photos/Girl").alpha;
    EXPECT_GT(alpha, 0.3f);
    EXPECT_LT(alpha, 0.95f);
    game.button(people + "Photos/Girl/Paper").click();  // her animation hasn't finished
    game.seconds(0.7f);
    // The click came too early and must be dropped, not carried out once the photo is there.
    EXPECT_EQ(game.the<CanvasGroup>(people + "Place/Sheet").alpha, 0);
    game.press("down");
    EXPECT_EQ(game.selected(), people + "Photos/Girl/Paper");

    EXPECT_TRUE(game.isThere(people + "Photos/Girl/Star"));
    // Return opens her sheet and removes the star in the same step.
    game.press("return");
    EXPECT_FALSE(game.isThere(people + "Photos/Girl/Star"));
    EXPECT_EQ(game.the<CanvasGroup>(people + "Place/Sheet").alpha, 1);
    EXPECT_EQ(game.the<Label>(people + "Place/Sheet/Name/Text").text, "Girl");
    EXPECT_FALSE(game.the<Image>(people + "Place/Sheet/Photo/Wall/Portrait").isEnabled()) << "she has no picture";
    EXPECT_EQ(game.the<Label>(people + "Place/Sheet/Memo/Text").text, "Has a kite.");
    // With the sheet open, keys must not change to the porter behind it.
    game.press("up");
    EXPECT_EQ(game.the<Label>(people + "Place/Sheet/Name/Text").text, "Girl");
    game.press("escape");
    EXPECT_EQ(game.the<CanvasGroup>(people + "Place/Sheet").alpha, 0);
    // Escape returns to the photo from which the sheet was opened.
    EXPECT_EQ(game.selected(), people + "Photos/Girl/Paper");
}

TEST(People, AppearWhenTheNotebookIsReopened) {
    NotebookGame game;
    game.open();
    game.press(nextTab);
    game.close();
    // She is taken while the notebook is closed, so her photo has to be complete at the opening
    // instead of fading in.
    game.take({game.girl});
    Vek::Options::SetLanguage(int(LocalizeLanguage::Arabic));
    game.open();
    EXPECT_EQ(game.the<CanvasGroup>(people + "Photos/Girl").alpha, 1);
    game.button(people + "Photos/Girl/Paper").click();
    game.seconds(0.6f);
    // Arabic has a label of its own for the name, and the usual one has to be hidden, or both
    // would be seen at once.
    EXPECT_EQ(game.the<Label>(people + "Place/Sheet/Name/Arabic").text, "Girl");
    EXPECT_FALSE(game.isThere(people + "Place/Sheet/Name/Text"));
}

TEST(People, KeysGoTheirWayInEveryLanguage) {
    constexpr int conductor = 22;
    NotebookGame game("", R"({"id": 22, "label": "[人物]Conductor", "vars": {"kind": 998, "quest": 998}})");
    game.take({game.porter, conductor});
    // English comes again at the end to show that the mirrored order of Arabic is undone.
    for (const auto language : {LocalizeLanguage::English, LocalizeLanguage::Arabic, LocalizeLanguage::English}) {
        SCOPED_TRACE(language == LocalizeLanguage::Arabic);
        Vek::Options::SetLanguage(int(language));
        game.open();
        game.button("Doc/All/Tabs/People").click();
        game.seconds(1);
        const bool isMirrored = language == LocalizeLanguage::Arabic;
        const char *onwards = isMirrored ? "left" : "right", *back = isMirrored ? "right" : "left";
        // The first key only marks the first photo, whichever direction it has. From there
        // "onwards" is left in Arabic and right in English.
        game.press(back);  // the porter is the first one
        EXPECT_EQ(game.selected(), people + "Photos/Porter/Paper");
        game.press(onwards);
        EXPECT_EQ(game.selected(), people + "Photos/Conductor/Paper");
        game.press(back);
        EXPECT_EQ(game.selected(), people + "Photos/Porter/Paper");
        game.close();
    }
}

// ---- The library

TEST(Library, KeepsFoundAndReadEntriesAcrossGames) {
    NotebookGame game;
    game.take({game.firstRumour, game.secondRumour, game.databaseEntry});
    // The library doesn't depend on what the player carries: what was found once stays listed when
    // the inventory is empty.
    Vek::KickStarter::runtimeInventory().RemoveAll();  // as at the start of a new game
    game.open();
    const std::string index = "Doc/All/Inside/Rumours/Base/Index", page = "Doc/All/Inside/Rumours/Base/Page/";
    game.button("Doc/All/Tabs/Rumours").click();
    game.seconds(1);
    auto& rumours = game.the<DocZevIndexScroller>(index);
    const auto marks = [&] {
        std::string all;
        // Every row is expected to be in sight, since its cell is used without asking whether
        // there is one.
        for (int row = 0; row < rumours.GetNumberOfModels(); ++row)
            all += rumours.Models()[size_t(row)].title +
                   (rumours.listView->cell(row)->object().find("Star")->isActive() ? "* " : " ");
        return all;
    };
    // The rumour taken last stands first and is already open, but its star stays until the player
    // moves on.
    EXPECT_EQ(marks(), "Second* First* ");
    EXPECT_EQ(game.the<Label>(page + "Title/Text").text, "Second");
    EXPECT_FALSE(game.isThere(page + "View/Content/Picture"));  // picture 99 doesn't exist

    game.press("down");
    EXPECT_EQ(game.the<Label>(page + "View/Content/Text").text, "A <color=#ff8080>tram</color>.");
    EXPECT_EQ(marks(), "Second First ");
    EXPECT_TRUE(SettingManager::s_Instance()->IsItemRead(game.firstRumour));
    EXPECT_TRUE(SettingManager::s_Instance()->IsItemRead(game.secondRumour));  // it was open from the start
    game.press("return");
    EXPECT_TRUE(game.isThere("Doc/Rumour"));
    // While the large view is open the arrow scrolls or does nothing, but it must not turn to
    // another rumour. The title is still "First".
    game.press("down");
    EXPECT_EQ(game.the<Label>(page + "Title/Text").text, "First");
    game.press("return");
    EXPECT_FALSE(game.isThere("Doc/Rumour"));

    game.button("Doc/All/Tabs/Database").click();
    game.seconds(1);
    // The page's title drops the line break that the index keeps: "Line<br>25" becomes "Line25".
    EXPECT_EQ(game.the<Label>("Doc/All/Inside/Database/Base/Page/Title/Text").text, "Line25");
    EXPECT_EQ(game.the<DocDataBaseIndexScroller>("Doc/All/Inside/Database/Base/Index").Models().front().title,
              "Line<br>25");
    game.close();

    // This is a restart in small steps, and their order matters. The library is emptied, the
    // variables are read from their file, and the library is then filled from them. Both the
    // rumours and their having been read must survive.
    SettingManager::s_Instance()->ClearLibraryData();
    SettingManager::s_Instance()->RestoreAllGVarsFromCustomFile();
    SettingManager::s_Instance()->LoadLibraryDataFromGlobalVariables();
    game.open();
    game.button("Doc/All/Tabs/Rumours").click();
    game.seconds(1);
    EXPECT_EQ(marks(), "Second First ");
}

TEST(Library, KeysScrollLongEntries) {
    NotebookGame game;
    std::string lines;
    // Sixty lines are more than a page can show, so there is something to scroll in both tabs.
    for (int line = 0; line < 60; ++line) lines += "25<br>";
    for (const int entry : {game.firstRumour, game.databaseEntry})
        KickStarter::inventoryManager().GetItem(entry)->GetProperty(ItemProperty::Body)->textVal = lines;
    game.take({game.firstRumour, game.databaseEntry});
    game.open();
    for (const std::string tab : {"Rumours", "Database"}) {
        game.button("Doc/All/Tabs/" + tab).click();
        game.seconds(1);
        const auto& page = *Scenes::findObject("Doc/All/Inside/" + tab)->getBelow<DocLibraryDetail>();
        // 1 is the top of the page, and the value falls on the way down.
        EXPECT_EQ(page.bodyScroller->value, 1);
        game.press("s");
        EXPECT_LT(page.bodyScroller->value, 1) << tab;
    }
}

TEST(Library, CatFollowsItsLatestCommand) {
    NotebookGame game;
    game.open();
    auto& cat = game.the<HalvaneAnimation>("Doc/All/Reader");
    // All commands are raised at the same moment, and only then does time pass. An empty list just
    // waits.
    const auto tell = [&](std::initializer_list<const char*> commands, float time) {
        for (const char* command : commands) cat.AnimationObserver.raise(command);
        game.seconds(time);
        return cat.IsShown();
    };
    // Both commands arrive together, and the last one counts: the cat stays.
    EXPECT_TRUE(tell({"end", "entrance"}, 0.6f));
    // Leaving takes longer than 0.6 seconds, so the cat can still be seen. It is gone 1.6 seconds
    // after the command, as the steps further down show.
    EXPECT_TRUE(tell({"end"}, 0.6f));
    EXPECT_TRUE(tell({"entrance"}, 2));  // it is called back while leaving
    EXPECT_TRUE(tell({"end"}, 0.6f));
    EXPECT_FALSE(tell({}, 1));
    EXPECT_TRUE(tell({"entrance"}, 0.6f));
    // A second entrance while the cat is there must neither hide it nor keep it from leaving
    // later.
    EXPECT_TRUE(tell({"entrance"}, 0.6f));
    tell({"end"}, 0.5f);
    EXPECT_FALSE(tell({}, 1.2f));
}

namespace {

/// The case with its optional pages, and with everything Mara can carry.
struct FullNotebook {
    // The folder is declared before the loop, which gets its path and has to be destroyed first.
    const OwnFolder data;
    Loop loop{{.content = SOURCE_DIR "/content", .data = data.path, .width = 64, .height = 36, .headless = true}};

    FullNotebook() {
        // The classes have to be registered before the scene is opened, since its objects name
        // them.
        Vek::registerClasses();
        registerGame();
        Qarn::Bootup::Bootup::PassBy();
        // The tests measure texts and don't look at the picture. The setting is static, so the
        // destructor has to put it back.
        GraphicsDevice::fillsPixels = false;
        Scenes::open("pages");
        loop.frames(60);
        for (const Vek::InvItem& item : KickStarter::inventoryManager().items)
            KickStarter::runtimeInventory().Add(item.id);
    }
    ~FullNotebook() { GraphicsDevice::fillsPixels = true; }

    void click(const std::string& path) {
        Scenes::findObject(path)->get<Button>()->click();
        // The frames let the opening or closing end, so that texts are measured at their final
        // size.
        loop.frames(45);
    }
    void turn(const char* menu, bool isOn) {
        Vek::Menu* found = Vek::PlayerMenus::GetMenuWithName(menu);
        isOn ? found->TurnOn(false) : found->TurnOff(false);
        loop.frames(isOn ? 45 : 5);
    }
};

/// Every text below this object fits its place, and words aren't broken.
void expectFit(const char* root) {
    const int language = Vek::Options::GetLanguage();
    // In these languages a line may end between almost any two characters, so the search for
    // broken words at the end is left out.
    const bool isWrittenWithoutBlanks = language == int(LocalizeLanguage::Japanese) ||
                                        language == int(LocalizeLanguage::SimplifiedChinese) ||
                                        language == int(LocalizeLanguage::TraditionalChinese);
    for (const Label* label : Scenes::findObject(root)->getAllBelow<Label>()) {
        SCOPED_TRACE("language " + std::to_string(language) + ": " + label->object().path() + ": " + label->text);
        const Vector2 room = label->rectTransform().size();
        if (!label->text.empty()) {
            // Two units are allowed for rounding. The width is compared only for labels that don't
            // wrap, because wrapping texts may be wider than their place when written in one line.
            EXPECT_LE(label->preferredHeight(), room.y + 2);
            EXPECT_TRUE(label->wraps || label->preferredWidth() <= room.x + 2);
        }
        if (isWrittenWithoutBlanks) continue;
        const TextLayout& text = label->layout();
        const auto isLetter = [&](int at) {
            return at < text.count() && u_isalpha(text.markup().text[size_t(at)]);
        };
        // A word is broken if there are letters on both sides of a line's end, as in "depar" and
        // "ture". A blank or hyphen on either side is fine, and at the end of the text there is no
        // next letter.
        for (const TextLayout::Line& line : text.lines())
            EXPECT_FALSE(isLetter(line.end - 1) && isLetter(line.end)) << "a word is broken";
    }
}

}

TEST(Notebook, TextFitsInEveryLanguage) {
    FullNotebook game;
    for (int language = 0; language < 13; ++language) {
        // The language is set while the notebook and the inventory are closed, so they are opened
        // and filled in the new one.
        Vek::Options::SetLanguage(language);
        for (const char* page : {"To do", "Pictures", "Diary"})
            Scenes::findObject("Pages/All/" + std::string(page))->call("ShowTab", 0.0f);
        game.turn("Doc", true);
        expectFit("Pages");
        // Research comes last because the photos opened next are on its board.
        for (const char* tab : {"Database", "Rumours", "People", "Research"}) {
            game.click("Doc/All/Tabs/" + std::string(tab));
            expectFit("Doc");
        }
        for (const char* photo : {"1", "2", "3"}) {
            game.click(board + "Board/" + photo + "/Paper");
            expectFit("Doc");
            game.click(board + "Place/Sheet/Back");
        }
        game.turn("Doc", false);

        game.turn("Inventory", true);
        for (const Vek::InvItem& item : KickStarter::inventoryManager().items) {
            // Items of other bins are skipped.
            if (item.binID != 0) continue;
            KickStarter::runtimeInventory().SelectItemByID(item.id);
            // The description of the selected item needs a few frames to be laid out before it is
            // measured.
            game.loop.frames(2);
            expectFit("Inventory");
        }
        game.turn("Inventory", false);
    }
}
