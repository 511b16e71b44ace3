/*
 * Checks that text is carried from one label to another, and that the game's word tags turn into
 * colours. The relay tests describe two labels as JSON, open them in a LanguageRoom, let frames
 * pass where timing matters, and read the target label back. The relay component sits on the
 * target's object and finds its source by the path Page/From. The last test calls the tag
 * conversion directly, with no relay involved.
 */
#include "game/speech/TextRelays.h"

#include "engine/text/Typewriter.h"
#include "game/LanguageRoom.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/variables/GVar.h"

namespace {

std::string label(const std::string& name, const std::string& text, const std::string& more = "") {
    // Extra components go after the Label in the same object, so the separating comma is added
    // only when there are some.
    return R"({"name": ")" + name + R"(", "components": [{"class": "Label", "text": ")" + text + "\"}" +
           (more.empty() ? "" : ", " + more) + "]}";
}

}

TEST(SpeechTextRelay, CopiesAnotherLabel) {
    // Each "how" is pasted inside the relay's JSON object after its last field, which is why the
    // non-empty ones begin with a comma. The two delay cases differ only in frames: after 3 the
    // old text is already cleared, after 40 the copy has arrived.
    const struct {
        const char* how;
        int frames;
        const char* text;
    } cases[] = {{"", 3, "<color=#ffc926>Tram</color>"},
                 {R"(, "delay": 0.5)", 3, ""},
                 {R"(, "delay": 0.5)", 40, "<color=#ffc926>Tram</color>"},
                 {R"(, "onenabletime": true)", 3, "<word1>Tram</word1>"},
                 {R"(, "onenabletime": true, "isConversionTagReplace": true)", 3, "Tram"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.how);
        LanguageRoom room(label("From", "<word1>Tram</word1>") + ", " +
                          label("To", "old",
                                R"({"class": "SpeechTextRelay", "speechSet": false, "textToCopyFrom": "Page/From",
                                    "textMeshToCopyTo": "Page/To")" +
                                    std::string(one.how) + "}"));
        room.frames(one.frames);
        EXPECT_EQ(room.the<Engine::Label>("To").text, one.text);
    }
}

TEST(SpeechTextRelay, FollowsAnotherLabel) {
    LanguageRoom room(label("From", "One") + ", " +
                      label("To", "", R"({"class": "SpeechTextRelay", "speechSet": false, "updateCheck": true,
                                          "textToCopyFrom": "Page/From", "textMeshToCopyTo": "Page/To"})"));
    room.frames(3);
    // The source changes after the first copy, so only a relay that keeps checking can pass.
    room.the<Engine::Label>("From").text = "Two";
    room.frames(2);
    EXPECT_EQ(room.the<Engine::Label>("To").text, "Two");
}

TEST(SpeechTextRelay, NothingIsSeenBeforeItIsTyped) {
    LanguageRoom room(label("From", "One") + ", " +
                      label("To", "", R"({"class": "Typewriter"}, {"class": "SpeechTextRelay", "speechSet": false,
                                          "textToCopyFrom": "Page/From", "textMeshToCopyTo": "Page/To"})"));
    room.the<Engine::Label>("From").text = "Two";
    // Called directly with no frame in between: the text must be in place while zero characters
    // are shown, or the full line would flash up before typing starts.
    room.the<SpeechTextRelay>("To").onStart();
    EXPECT_EQ(room.the<Engine::Label>("To").text, "Two");
    EXPECT_EQ(room.the<Engine::Label>("To").shown, 0);
}

TEST(TypewriterTextRelay, ShowsAnotherLabelWheneverItIsSwitchedOn) {
    LanguageRoom room(label("From", "One") + ", " +
                      label("To", "", R"({"class": "Typewriter"}, {"class": "TypewriterTextRelay", "delay": 0.5,
                                          "onenabletime": true, "textToCopyFrom": "Page/From"})"));
    auto& to = room.the<Engine::Label>("To");
    EXPECT_EQ(to.text, "");
    room.frames(32);
    EXPECT_EQ(to.text, "One");
    EXPECT_EQ(to.shown, -1) << "all at once";
    room.the<Engine::Label>("From").text = "Two";
    // Switching off and on must start the delayed copy again, so the changed source is picked up.
    to.object().setActive(false);
    to.object().setActive(true);
    room.frames(32);
    EXPECT_EQ(to.text, "Two");
}

TEST(ZevCommonFunc, TagsOfTheGameBecomeColours) {
    const LanguageRoom room(label("Any", ""));
    // The language matters to the result: "、" is kept under 1 but becomes a space under 0.
    Vek::Options::SetLanguage(1);
    // An opening tag without its own closing tag stays as written. With two word1 openings and one
    // closing, the first opening takes the closing and the inner one remains as text.
    const std::pair<const char*, const char*> cases[] = {
        {"<word1>A</word1><word1>B</word1>", "<color=#ffc926>A</color><color=#ffc926>B</color>"},
        {"<word2>x</word2>、", "x、"},
        {"<word1>A <word3>B</word3>", "<word1>A <color=#7AE9FF>B</color>"},
        {"<word1>A <word1>B</word1>", "<color=#ffc926>A <word1>B</color>"},
        {"<b>x</b>", "<color=#ff8080>x</color>"}};
    for (const auto& [text, shown] : cases) EXPECT_EQ(ZevCommonFunc::CustomTagReplace(text), shown);
    Vek::Options::SetLanguage(0);
    EXPECT_EQ(ZevCommonFunc::CustomTagReplace("一、二"), "一 二");
}
