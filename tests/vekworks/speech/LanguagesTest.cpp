#include "engine/text/TextLayout.h"
#include "vekworks/VekGame.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/save/records/PlayerData.h"
#include "vekworks/speech/CustomTranslatableExample.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Vek;

namespace {

struct Game : VekGame {
    Game()
        : VekGame(Content{
              {"managers/speech.json", R"({"class": "SpeechManager", "translatableTextTypes": 2049, "languages": [
                       {"name": "en"}, {"name": "de", "code": "de"}, {"name": "ar", "isRightToLeft": true, "fallbackLanguageIndex": 1},
                       {"name": "fr", "isDisabled": true}, {"name": "it"}], "lines": [
                       {"lineID": 1, "text": "yes", "translationText": ["ja", "", "oui", ""]},
                       {"lineID": 2, "text": "no", "translationText": ["nein"], "onlyPlaySpeechOnce": true},
                       {"lineID": 3, "text": "key", "textType": "InventoryItem", "translationText": ["Schluessel"]},
                       {"lineID": 4, "text": "Letter", "textType": "Document", "translationText": ["Brief"]}]})"},
              {"managers/inventory.json", R"({"class": "InventoryManager", "documents": [
                       {"ID": 3, "title": "Letter", "titleLineID": 4, "binID": 1, "pages": [{"text": "Dear"}]},
                       {"ID": 7, "rememberLastOpenPage": true, "carryOnStart": true}]})"}}) {
        open("Room");
        frames();
    }
    RuntimeLanguages& languages() { return KickStarter::runtimeLanguages(); }
};

}

TEST(Languages, MissingTranslationFallsBack) {
    Game game;
    SpeechLine& added = KickStarter::speechManager().lines.emplace_back();  // added at run time
    added.lineID = 5;
    added.translationText = {"neu"};
    game.languages().LoadAssetBundle(0);
    const struct {
        const char* text;
        int lineID, language;
        const char *shown, *said;
    } cases[] = {
        {"yes", 99, 0, "yes", "The speech manager has no line 99, which \"yes\" names"},
        {"", 1, 1, "", ""},
        {"yes", 1, 1, "ja", ""},
        {"yes", 1, 2, "ja", ""},   // by the language's own fallback
        {"yes", 1, 4, "yes", ""},  // whose fallback is the original
        {"no", 2, 2, "no", ""},    // its file has no other text, so the original is used
        {"fresh", 5, 2, "", "A translation is being requested that does not exist!"},
        {"no", -1, 1, "no",
         "Cannot find translation for 'no' because the text has not been added to the Speech Manager."},
        {"key", 3, 1, "key", "Cannot find translation for 'key' (line ID = 3)"},
        {"new", 99, 1, "new",
         "Cannot find translation for 'new' because it's Line ID (99) was not found in the Speech Manager."},
    };
    for (const auto& one : cases) {
        game.messages.clear();
        EXPECT_EQ(game.languages().GetTranslation(one.text, one.lineID, one.language), one.shown);
        EXPECT_EQ(game.messages, *one.said ? std::vector<std::string>{one.said} : std::vector<std::string>{});
    }
    EXPECT_EQ(game.languages().GetTranslation("key", 3, 1, Vek_TextType::InventoryItem), "key");

    auto& example = Engine::SceneObject::make("Example").add<CustomTranslatableExample>();
    example.myCustomLineID = 1;
    Options::SetLanguage(1);
    EXPECT_EQ(Engine::TextLanguage::current(), "de");
    EXPECT_EQ(example.myCustomText, "ja");
    EXPECT_EQ(game.languages().GetTranslation(1), "ja");
    EXPECT_EQ(game.languages().GetCurrentLanguageText(2), "nein");
    Options::SetLanguage(0);
}

TEST(Languages, ReportDuplicateIdsAndExcessTranslations) {
    VekGame game(
        VekGame::Content{{"managers/speech.json",
                          R"({"class": "SpeechManager", "languages": [{"name": "en"}, {"name": "de"}], "lines": [
            {"lineID": 1, "text": "yes"}, {"lineID": 1, "text": "no"}, {"lineID": 2, "translationText": ["ja", "oui"]}]})"}});
    game.open("Room");
    game.frames();
    std::string all;
    for (const std::string& line : game.log) all += line.substr(line.rfind('/') + 1) + "\n";
    EXPECT_EQ(all,
              "speech.json: two texts have the number 1\n"
              "speech.json: the text 2 has more translations than there are languages\n");
}

TEST(Languages, ConvertIndicesWithAndWithoutDisabledOnes) {
    Game game;
    RuntimeLanguages& languages = game.languages();
    EXPECT_EQ(languages.GetNumEnabledLanguages(), 4);
    EXPECT_EQ(languages.GetLanguageIndex("it"), 4);
    EXPECT_EQ(languages.GetLanguageIndex("xx"), -1);
    EXPECT_TRUE(languages.LanguageReadsRightToLeft("ar"));
    EXPECT_FALSE(languages.LanguageReadsRightToLeft(9));
    EXPECT_EQ(languages.TrueLanguageIndexToEnabledIndex(4), 3);
    EXPECT_EQ(languages.EnabledLanguageToTrueIndex(3), 4);
    EXPECT_EQ(languages.EnabledLanguageToTrueIndex(4), 0);
    EXPECT_NE(game.said("Could not convert enabled language index 4 to true index"), "");
    EXPECT_EQ(languages.GetEnabledLanguageIndex(3), 0);
    EXPECT_EQ(languages.GetEnabledLanguageIndex(9), 0);
}

TEST(Languages, CanBeImportedFromATable) {
    Game game;
    game.languages().ImportRuntimeTranslation("pl", "ID,text,pl\n1,yes,tak[break]!\nx,?,?\n2,no,nie\n", "pl", 2);
    EXPECT_NE(game.said("Error importing translation (ID:x) on row #2."), "");
    Options::SetLanguage(5);
    EXPECT_EQ(game.languages().GetTranslation(1), "tak\n!");
    EXPECT_EQ(game.languages().GetTranslation(2), "nie");  // one of four languages has a translation
    Options::SetLanguage(4);
    EXPECT_EQ(game.languages().GetTranslation(2), "no");
    Options::SetLanguage(0);
}

TEST(Languages, SavesRememberLinesSpokenOnlyOnce) {
    Game game;
    MainData data;
    EXPECT_TRUE(game.languages().MarkLineAsSpoken(1) && game.languages().MarkLineAsSpoken(1));
    EXPECT_TRUE(game.languages().MarkLineAsSpoken(2));
    EXPECT_FALSE(game.languages().MarkLineAsSpoken(2));
    EXPECT_EQ(game.languages().SaveMainData(data).spokenLinesData, "2");
    data.spokenLinesData = "3::x:-2:8";
    game.languages().LoadMainData(data);
    EXPECT_TRUE(game.languages().MarkLineAsSpoken(2));
    game.languages().LoadMainData(data);
    EXPECT_EQ(game.languages().SaveMainData(data).spokenLinesData, "3:8");
}

TEST(Documents, AreCollectedOpenedAndSaved) {
    Game game;
    RuntimeDocuments& documents = KickStarter::runtimeDocuments();
    Document& letter = *KickStarter::inventoryManager().GetDocument(3);
    Document& diary = *KickStarter::inventoryManager().GetDocument(7);
    std::string heard;
    Engine::SceneObject& listener = Engine::SceneObject::make("Listener");
    EventManager::OnOpenDocument.add(&listener, [&](Document* one) { heard += "+" + std::to_string(one->ID); });
    EventManager::OnCloseDocument.add(&listener, [&](Document* one) { heard += "-" + std::to_string(one->ID); });

    EXPECT_EQ(letter.GetTitleText(1), "Brief");
    EXPECT_EQ(letter.GetPageText(0) + letter.GetPageText(1), "Dear");
    EXPECT_EQ(diary.GetTitleText(), "(Untitled)");
    documents.AddToCollection(letter);
    documents.AddToCollection(letter);
    documents.SetLastOpenPage(letter, 5);
    documents.SetLastOpenPage(diary, 4);
    documents.OpenDocument(&letter);
    documents.OpenDocument(3);
    documents.OpenDocument(7);
    documents.OpenDocument(99);
    EXPECT_EQ(heard, "+3-3+7");

    PlayerData data;
    documents.SavePlayerDocuments(data);
    EXPECT_EQ(data.collectedDocumentData, "7|3");
    EXPECT_EQ(data.lastOpenDocumentPagesData, "7:4");
    EXPECT_EQ(data.activeDocumentID, 7);
    data.collectedDocumentData = "3|x|-1|7|9";
    data.lastOpenDocumentPagesData = "3:2|7:1|9";
    data.activeDocumentID = 3;
    documents.AssignPlayerDocuments(data);
    EXPECT_EQ(documents.ActiveDocument(), &letter);
    EXPECT_EQ(documents.GetCollectedDocumentIDs(), (std::vector{3, 7, 9}));
    const std::vector categories{1};
    EXPECT_EQ(documents.GetCollectedDocumentIDs(&categories), std::vector{3});
    EXPECT_EQ(documents.GetLastOpenPage(diary), 1);
    documents.AssignPlayerDocuments(PlayerData());
    EXPECT_TRUE(documents.GetCollectedDocumentIDs().empty());
    EXPECT_EQ(documents.ActiveDocument(), &letter);
}

TEST(Documents, ClosingOneMayOpenAnother) {
    VekGame game(TestGame::Content{{"managers/inventory.json", R"({"class": "InventoryManager",
        "documents": [{"ID": 1}, {"ID": 2}, {"ID": 3}]})"}});
    game.open("Room");
    game.frames();
    RuntimeDocuments& documents = KickStarter::runtimeDocuments();
    std::string heard;
    const int opened =
        EventManager::OnOpenDocument.add([&](Document* one) { heard += "+" + std::to_string(one->ID); });
    const int closed = EventManager::OnCloseDocument.add([&](Document* one) {
        heard += "-" + std::to_string(one->ID);
        if (heard.size() < 40 && one->ID == 1) documents.OpenDocument(2);
    });
    documents.OpenDocument(1);
    documents.CloseDocument();
    EXPECT_EQ(heard, "+1-1+2");
    ASSERT_TRUE(documents.ActiveDocument());
    EXPECT_EQ(documents.ActiveDocument()->ID, 2);

    documents.OpenDocument(1);
    heard.clear();
    documents.OpenDocument(3);  // only the latest request is reported, and each document that opens is closed
    EXPECT_EQ(heard, "-1+2-2+3");
    EXPECT_EQ(documents.ActiveDocument()->ID, 3);
    EventManager::OnOpenDocument.remove(opened);
    EventManager::OnCloseDocument.remove(closed);
}
