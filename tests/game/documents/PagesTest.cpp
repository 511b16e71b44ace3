#include "game/NotebookGame.h"
#include "game/data/ItemProperty.h"
#include "game/documents/pages/DocPeople.h"
#include "game/documents/pages/DocTodo.h"
#include "game/documents/pages/DocUIManager.h"
#include "game/documents/research/DocResearchJampButton.h"

using namespace Engine;

namespace {

std::string part(const std::string& name, const std::string& components, const std::string& children = "") {
    return filled(R"({"name": "$1", "components": [{"class": "RectTransform", "sizeDelta": [300, 60]}, $2], $3})",
                  name, components, children.empty() ? "" : filled(R"("children": [$1])", children));
}
std::string control(const std::string& name) {
    return part(name, R"({"class": "Image"}, {"class": "Button"})");
}
std::string panel(const std::string& name, const std::string& children = "") {
    return part(name, R"({"class": "CanvasGroup"})", children);
}
std::string words(const std::string& name) {
    return part(name, R"({"class": "Label"})");
}

/// The older notebook with all its parts, but without graphics.
struct OlderNotebook : NotebookGame {
    explicit OlderNotebook(const std::string& items)
        : NotebookGame(
              filled(R"({"name": "Old", "components": [{"class": "Canvas"}, {"class": "DocUIManager",
                "btnDoc": "Old/Doc", "btnPeople": "Old/People", "btnZev": "Old/Zev", "btnPageBack": "Old/Back", "btnPageNext": "Old/Next",
                "btnDetailClose": "Old/Close", "panelDoc": "Old/Documents", "panelPeople": "Old/Persons", "panelZEV": "Old/Third",
                "panelParapara": "Old/Cover", "panelDocDetail": "Old/Detail", "people_list_container": "Old/Persons/Frames",
                "people_memo_container": ["Old/Persons/1", "Old/Persons/2", "Old/Persons/3"], "people_name": "Old/Persons/Name", "people_age": "Old/Persons/Age",
                "doc_detail_title": "Old/Detail/Title", "doc_detail_detail": "Old/Detail/Words", "template_memos": ["line"],
                "doc_pages": ["Old/Documents/Left", "Old/Documents/Right"], "template_photo_base": "frame"}],
                "children": [$1]})",
                     listed({control("Doc"), control("People"), control("Zev"), control("Back"), control("Next"),
                             control("Close"), panel("Documents", listed({part("Left", ""), part("Right", "")})),
                             panel("Persons", listed({part("Frames", ""), words("1"), words("2"), words("3"),
                                                      words("Name"), words("Age")})),
                             panel("Third"), panel("Detail", listed({words("Title"), words("Words")})),
                             panel("Cover")})),
              items,
              {{"line.json", filled(R"({"class": "Template", "object": $1})",
                                    part("Line", R"({"class": "Image"}, {"class": "Button"})", words("Words")))},
               {"frame.json", filled(R"({"class": "Template", "object": $1})",
                                     part("Frame", R"({"class": "RawImage"}, {"class": "Button"})"))}}) {}

    void click(const std::string& name) { ScreenInputsGame::click("Old/" + name, 72); }
    std::string lines(const std::string& page) {
        std::string all;
        for (const SceneObject* line : the<RectTransform>("Old/Documents/" + page).object().children())
            all += line->getBelow<Label>()->text + " ";
        return all;
    }
    std::string shown() {
        std::string all;
        for (const char* name : {"Documents", "Persons", "Third", "Detail", "Cover"})
            if (the<CanvasGroup>("Old/" + std::string(name)).alpha > 0) all += std::string(name) + " ";
        return all;
    }
};

}

TEST(OlderNotebook, ShowsPagedDocumentsAndPeople) {
    constexpr int firstDocument = 41, lastDocument = 49, note = 50, post = 51;
    std::string items;
    for (int id = firstDocument; id <= lastDocument; ++id)
        items = listed({items, filled(R"({"id": $1, "label": "d$1",
            "vars": {"quest": 1, "isDocument": true, "text": "Body"}})",
                                      id)});
    OlderNotebook game(listed(
        {items,
         R"({"id": 50, "label": "no document", "vars": {"quest": 1, "person": "[人物]Night porter", "personLine": "Puts the clock back."}},
        {"id": 51, "label": "a post", "vars": {"quest": 952, "isDocument": true, "person": "[人物]Night porter", "personLine": "Never said."}},
        {"id": 52, "label": "[人物]Cat", "vars": {"quest": 998, "kind": 998}})"}));
    for (int id = firstDocument; id <= lastDocument; ++id) game.take({id});
    game.take({note, post, game.porter});
    EXPECT_EQ(game.shown(), "");
    game.open();
    EXPECT_EQ(game.shown(), "Documents ");
    EXPECT_EQ(game.lines("Left") + "| " + game.lines("Right"), "d41 d42 d43 d44 | d45 d46 d47 d48 ");
    game.click("Back");
    EXPECT_EQ(game.lines("Left"), "d41 d42 d43 d44 ");
    game.click("Next");
    game.click("Next");
    EXPECT_EQ(game.lines("Left") + "| " + game.lines("Right"), "d49 | ");
    game.the<RectTransform>("Old/Documents/Left").object().children()[0]->getBelow<Button>()->click();
    game.seconds(0.5f);
    EXPECT_EQ(game.shown(), "Documents Detail ");
    EXPECT_EQ(game.the<Label>("Old/Detail/Title").text, "d49");
    game.click("Close");

    // The player has one of three people: one frame has a picture, another has none.
    game.click("People");
    EXPECT_EQ(game.shown(), "Persons ");
    EXPECT_EQ(game.the<RectTransform>("Old/Persons/Frames").object().children().size(), 2u);
    EXPECT_EQ(game.the<Label>("Old/Persons/Name").text, "Porter");
    EXPECT_EQ(game.the<Label>("Old/Persons/1").text, "Waits.");
    EXPECT_EQ(game.the<Label>("Old/Persons/2").text, "Puts the clock back.");
    EXPECT_EQ(game.the<Label>("Old/Persons/3").text, "");
    game.menu("Doc").TurnOff(false);
    EXPECT_EQ(game.shown(), "");
    game.menu("Doc").TurnOn();
    game.seconds(0.1f);
    game.menu("Doc").TurnOff(false);  // while its first page is still coming
    game.seconds(1);
    EXPECT_EQ(game.shown(), "");
}

/// A heading gets a free button, which leads to the note that quotes it.
TEST(OlderBoard, ButtonsAndKeysLeadToItsNotes) {
    constexpr int chapter = 41, quote = 42;
    NotebookGame game(
        filled(R"({"name": "Old", "components": [{"class": "Canvas"}, {"class": "DocResearchInput_Old"},
                {"class": "DocResearchJampButton", "docResearchInputOld": "Old", "_jumpButtons": ["Old/Taken", "Old/Free"], "_newButton": "Old/New"}],
                "children": [$1]})",
               listed({control("Taken"), part("Free", R"({"class": "Image"}, {"class": "Button"})", words("Words")),
                       control("New")})),
        R"({"id": 41, "label": "chapter", "vars": {"kind": 1006, "episode": 1, "slot": 2, "order": 20, "body": "ti:The bell"}},
            {"id": 42, "label": "quote", "vars": {"kind": 1006, "episode": 1, "slot": 1, "order": 4, "body": "txt:It rang.|ti:The bell"}})");
    auto& buttons = game.the<DocResearchJampButton>("Old");
    auto& keys = game.the<DocResearchInput_Old>("Old");
    Button& free = game.button("Old/Free");
    free.object().setActive(false);
    game.take({game.plainNote, quote, game.longNote});
    game.open();
    game.button("Doc/All/Inside/Research/Base/Board/1/Paper").click();
    game.seconds(1);
    auto& notes = game.the<DocResearchScroller>("Doc/All/Inside/Research/Base/Place/Sheet/Page/List");
    buttons._researchScroller = keys._docResearchScroller = &notes;
    game.take({chapter});
    EXPECT_TRUE(free.object().isActive());
    EXPECT_EQ(free.object().getBelow<Label>()->text, "The bell");

    const auto place = [&](const std::function<void()>& act) {
        act();
        game.seconds(0.5f);
        return notes.Scroller()->scroll();
    };
    const float last = place([&] { game.click("Old/New"); }), quoted = place([&] { free.click(); });
    EXPECT_LT(quoted, last);
    EXPECT_EQ(place([&] { keys.VerticalDown(); }), last);
    EXPECT_EQ(place([&] { keys.VerticalUp(); }), quoted);
}

TEST(PeoplePage, ShowsTheSelectedPerson) {
    NotebookGame game(filled(
        R"({"name": "Page", "components": [{"class": "Canvas"}, {"class": "CanvasGroup"},
            {"class": "DocPeople", "group": "Page", "detail": "Page/Who",
            "detailGroup": "Page/Who", "indexScroller": "Page/List"}], "children": [$1, {"name": "List",
            "components": [{"class": "RectTransform", "sizeDelta": [300, 600]}, {"class": "ListView"},
                            {"class": "DocPeopleIndexScroller", "listView": "Page/List",
                            "cellTemplate": "Page/Row"}]}, $2]})",
        part(
            "Who",
            R"({"class": "CanvasGroup"}, {"class": "DocPeopleDetail", "nameText": "Page/Who/Name", "memoText": "Page/Who/Memo"})",
            listed({words("Name"), words("Memo")})),
        part(
            "Row",
            R"({"class": "DocPeopleIndexCellView", "cellButton": "Page/Row/Name", "buttonLabel": "Page/Row/Name/Words", "line_upper": "Page/Row/Line"})",
            listed({part("Name", R"({"class": "Image"}, {"class": "Button"})", words("Words")),
                    part("Line", R"({"class": "Image"})")}))));
    auto& page = game.the<DocPeople>("Page");
    page.Init();
    page.ShowTab();
    EXPECT_EQ(game.the<CanvasGroup>("Page/Who").alpha, 0);
    game.take({game.porter, game.girl});
    page.ShowTab();
    const auto& list = *page.indexScroller;
    const auto looks = [&] {
        std::string all;
        for (int row = 0; row < 2; ++row) {
            const auto& cell = static_cast<DocPeopleIndexCellView&>(*list.listView->cell(row));
            all += (cell.line_upper->isActive() ? "-" : "") + cell.buttonLabel->text +
                   (cell.buttonLabel->bold ? "* " : " ");
        }
        return all + game.the<Label>("Page/Who/Name").text;
    };
    EXPECT_EQ(looks(), "-Girl* Porter Girl");
    list.GetCellViewButton(1)->click();
    EXPECT_EQ(looks(), "-Girl Porter* Porter");
    Vek::Options::SetLanguage(1);
    EXPECT_EQ(looks(), "-Girl Porter* Porter") << "another language changes only the texts";
    EXPECT_EQ(game.the<CanvasGroup>("Page/Who").alpha, 1);
}

TEST(TaskPage, IsTranslatedWhileItIsOpen) {
    constexpr int task = 61;
    NotebookGame game(R"({"name": "Tasks", "components": [{"class": "DocTodoScroller"}]})",
                      R"({"id": 61, "label": "task", "vars": {"body": "左、右", "kind": 1001}})");
    auto& list = game.the<DocTodoScroller>("Tasks");
    game.take({task});
    Vek::Options::SetLanguage(0);
    list.SetView();
    EXPECT_EQ(list.Models().front().label, "左 右");  // only in Japanese
    Vek::Options::SetLanguage(1);
    EXPECT_EQ(list.Models().front().label, "左、右");
}

TEST(TaskPage, ReplacesATaskWithItsCompletedEntry) {
    constexpr int early = 61, late = 62, lateDone = 63, anyDone = 64;  // all have the same text
    const auto task = [](int id, int kind, int order) {
        return filled(R"({"id": $1, "label": "t$1", "vars": {"body": "Ask again.", "kind": $2, "order": $3}})", id,
                      kind, order);
    };
    NotebookGame game(
        R"({"name": "Tasks", "components": [{"class": "DocTodoScroller"}]})",
        listed({task(early, DocumentKind::OpenTask, 1), task(late, DocumentKind::OpenTask, 5),
                task(lateDone, DocumentKind::DoneTask, 5), task(anyDone, DocumentKind::DoneTask, 9)}));
    auto& list = game.the<DocTodoScroller>("Tasks");
    const auto rows = [&] {
        list.SetView();
        std::string all;
        for (const DocTodoModel& row : list.Models())
            all += std::to_string(row.order) + (row.isChecked ? "* " : " ");
        return all;
    };
    game.take({late, early, lateDone});
    EXPECT_EQ(rows(), "1 5* ");
    game.take({anyDone});  // no task has its order, so it replaces the one that is left
    EXPECT_EQ(rows(), "5* 9* ");
}
