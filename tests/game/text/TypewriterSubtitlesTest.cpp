/*
 * Types texts on a page and measures the objects named "bg" that come up beside the text object.
 * The number of boxes changes with the text, so boxes() is asked again after a step, except where
 * a test watches one box grow. Three setups are covered: a box for each line, a line read from
 * right to left, and one box around the whole text with a cursor inside it.
 */
#include "game/text/TypewriterSubtitles.h"

#include "engine/ui/Label.h"
#include "game/LanguageRoom.h"

using Engine::RectTransform;

namespace {

// Looks at direct children of Page only, so the boxes have to be siblings of the text object.
std::vector<RectTransform*> boxes() {
    std::vector<RectTransform*> found;
    for (Engine::SceneObject* child : Engine::Scenes::findObject("Page")->children())
        if (child->name() == "bg") found.push_back(child->get<RectTransform>());
    return found;
}

const std::string page = R"({"name": "Text", "components": [
    {"class": "RectTransform", "anchoredPosition": [30, 60], "sizeDelta": [900, 400]},
    {"class": "Label", "size": 40, "verticalAlignment": "Middle"},
    {"class": "Typewriter"}, {"class": "TypewriterSubtitles"}]})";

}

TEST(TypewriterSubtitles, ABoxGrowsBehindEachLine) {
    LanguageRoom game(page);
    auto& typewriter = game.the<Engine::Typewriter>("Text");
    const auto& label = game.the<Engine::Label>("Text");
    typewriter.type("The last tram<br>has left<br>long ago");  // the second and third lines are centred
    game.frames(2);
    ASSERT_EQ(boxes().size(), 3u);
    float widest = 0;
    // The lines have 13, 8 and 8 characters, so a stop at about 16 leaves the second line begun
    // and the third one untouched.
    while (typewriter.latest() < 16) {
        game.frames();
        float sum = 0;
        for (const RectTransform* box : boxes()) sum += box->sizeDelta().x;
        EXPECT_GE(sum, widest);
        widest = sum;
    }
    // Finds the box whose middle, measured from the label's position, lies between the descender
    // and the ascender of the line, and gives its width as a share of the line's. A line that
    // hasn't begun has a box of width 0, while -1 means that there is no box at that height.
    const auto whole = [&](int line) {
        const auto& written = label.layout().lines()[size_t(line)];
        for (const RectTransform* box : boxes()) {  // the height on the page
            const float middle = box->position().y + box->sizeDelta().y / 2 - label.transform().position().y;
            if (middle > written.descender && middle < written.ascender) return box->sizeDelta().x / written.width;
        }
        return -1.0f;
    };
    EXPECT_NEAR(whole(0), 1, 0.1f);
    EXPECT_LT(whole(1), 0.8f);
    EXPECT_EQ(whole(2), 0);
    typewriter.skip();
    game.frames();
    EXPECT_GT(whole(2), 1);
    typewriter.type("Another");
    game.frames(2);
    EXPECT_EQ(boxes().size(), 1u);
    typewriter.show("");
    game.frames(2);
    EXPECT_EQ(boxes().size(), 0u);
}

TEST(TypewriterSubtitles, BoxesOfArabicLinesGrowToTheLeft) {
    std::string arabic = page;
    arabic.replace(arabic.find("\"Label"), 6, "\"RightToLeftLabel");
    LanguageRoom game(arabic);
    auto& typewriter = game.the<Engine::Typewriter>("Text");
    typewriter.type("بعد منتصف الليل");
    game.frames(2);
    ASSERT_EQ(boxes().size(), 1u);
    const RectTransform& box = *boxes()[0];
    const float right = box.position().x;
    const auto width = [&] { return box.sizeDelta().x; };
    const float begun = width();
    game.frames(20);
    const float half = width();
    EXPECT_GT(half, begun);
    typewriter.skip();
    // No frame passes after skip(), so the box has to be resized within that call.
    EXPECT_GT(width(), half);
    EXPECT_EQ(box.position().x, right);
    EXPECT_EQ(box.pivot().x, 1);
}

TEST(TypewriterSubtitles, CanDrawOneBoxBehindTheWholeText) {
    LanguageRoom game(R"(
        {"name": "Line", "components": [
            {"class": "RectTransform", "pivot": [0.5, 0], "anchoredPosition": [30, 60], "sizeDelta": [900, 400]},
            {"class": "Typewriter", "leftToRight": "Page/Line/Text"},
            {"class": "TypewriterSubtitles", "isCharacterShownVisible": false, "nextCursor": "Page/Next"}],
         "children": [{"name": "Text", "components": [
            {"class": "RectTransform", "sizeDelta": [900, 400]}, {"class": "Label", "size": 40}]}]},
        {"name": "Next", "components": [{"class": "RectTransform"}, {"class": "CanvasGroup", "alpha": 0}]})");
    auto& typewriter = game.the<Engine::Typewriter>("Line");
    const auto& label = game.the<Engine::Label>("Text");
    for (const char* text : {"Wait here", "Wait here<br>until it comes"}) {
        typewriter.type(text);
        game.frames(3);
        ASSERT_EQ(boxes().size(), 1u);
        const Engine::Rect bounds = label.layout().bounds();
        // The box has a margin of 5 on each side, so a text 200 wide gets a box of 210.
        EXPECT_NEAR(boxes()[0]->sizeDelta().x, bounds.width + 10, 0.01f);
        const Engine::Vector3 corner = label.transform().toWorld({bounds.x - 5, bounds.y - 5, 0});
        EXPECT_NEAR(boxes()[0]->position().x, corner.x, 0.01f);
        EXPECT_NEAR(boxes()[0]->position().y, corner.y, 0.01f);
        const auto& next = game.the<RectTransform>("Next");
        EXPECT_EQ(next.parent(), boxes()[0]);
        EXPECT_EQ(next.anchoredPosition().x, 60);
        EXPECT_EQ(game.the<Engine::CanvasGroup>("Next").alpha, 1);
    }
    // The cursor is a child of the box by now and would vanish with it if it weren't moved out
    // first.
    destroy(&typewriter.object());
    game.frames();
    EXPECT_TRUE(Engine::Scenes::findObject("Page/Next")) << "it belongs to others";
    EXPECT_TRUE(boxes().empty());
}
