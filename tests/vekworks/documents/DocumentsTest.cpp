/*
 * Tests the player's documents: which are collected, which one is open, the page each was left at,
 * and how all this passes through PlayerData. Listeners write + or - and the ID for each opening
 * and closing, so a whole sequence can be compared as one string. The second test lets a listener
 * open a document while another is being closed, which makes the calls nest.
 */
#include "vekworks/VekGame.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/save/records/PlayerData.h"

using namespace Vek;

TEST(Documents, AreCollectedOpenedAndSaved) {
    // The text types to translate are bits; this one is for documents.
    VekGame game(
        VekGame::Content{{"managers/speech.json", R"({"class": "SpeechManager", "translatableTextTypes": 2048,
            "languages": [{"name": "en"}, {"name": "de"}], "lines": [
                {"lineID": 4, "text": "Letter", "textType": "Document", "translationText": ["Brief"]}]})"},
                         {"managers/inventory.json", R"({"class": "InventoryManager", "documents": [
            {"ID": 3, "title": "Letter", "titleLineID": 4, "binID": 1, "pages": [{"text": "Dear"}]},
            {"ID": 7, "rememberLastOpenPage": true, "carryOnStart": true}]})"}});
    game.open("Room");
    game.frames();
    RuntimeDocuments& documents = KickStarter::runtimeDocuments();
    Document& letter = *KickStarter::inventoryManager().GetDocument(3);
    Document& diary = *KickStarter::inventoryManager().GetDocument(7);
    std::string heard;
    Engine::SceneObject& listener = Engine::SceneObject::make("Listener");
    EventManager::OnOpenDocument.add(&listener, [&](Document* one) { heard += "+" + std::to_string(one->ID); });
    EventManager::OnCloseDocument.add(&listener, [&](Document* one) { heard += "-" + std::to_string(one->ID); });

    // Language 1 is the second in the list, and its text is the first translation, since language
    // 0 uses the original text. A page that doesn't exist gives an empty string.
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
    // Opening the document that is already open does nothing, and neither does an unknown ID.
    // Opening another closes the present one first.
    EXPECT_EQ(heard, "+3-3+7");

    PlayerData data;
    documents.SavePlayerDocuments(data);
    // The diary is carried from the start and so comes before the letter, which is listed once
    // although it was added twice. Of the pages only the diary's is saved, because the letter
    // doesn't remember its own.
    EXPECT_EQ(data.collectedDocumentData, "7|3");
    EXPECT_EQ(data.lastOpenDocumentPagesData, "7:4");
    EXPECT_EQ(data.activeDocumentID, 7);
    // Entries that aren't usable IDs, x and -1, are skipped. 9 is kept although no such document
    // is defined.
    data.collectedDocumentData = "3|x|-1|7|9";
    data.lastOpenDocumentPagesData = "3:2|7:1|9";
    data.activeDocumentID = 3;
    documents.AssignPlayerDocuments(data);
    EXPECT_EQ(documents.ActiveDocument(), &letter);
    EXPECT_EQ(documents.GetCollectedDocumentIDs(), (std::vector{3, 7, 9}));
    const std::vector categories{1};
    // Only the letter has binID 1, so the category filter leaves it alone in the list.
    EXPECT_EQ(documents.GetCollectedDocumentIDs(&categories), std::vector{3});
    EXPECT_EQ(documents.GetLastOpenPage(diary), 1);
    documents.AssignPlayerDocuments(PlayerData());
    EXPECT_TRUE(documents.GetCollectedDocumentIDs().empty());
    // Empty data clears the collection but doesn't close the open document.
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
        // Closing document 1 opens 2 from inside the event. The limit on the length ends the
        // recursion if the calls should go round in circles.
        if (heard.size() < 40 && one->ID == 1) documents.OpenDocument(2);
    });
    documents.OpenDocument(1);
    documents.CloseDocument();
    EXPECT_EQ(heard, "+1-1+2");
    ASSERT_TRUE(documents.ActiveDocument());
    EXPECT_EQ(documents.ActiveDocument()->ID, 2);

    // Document 2 is still open here, so opening 1 closes it first. The record is cleared to leave
    // only what the next call causes.
    documents.OpenDocument(1);
    heard.clear();
    documents.OpenDocument(3);  // only the latest request is reported, and each document that opens is closed
    EXPECT_EQ(heard, "-1+2-2+3");
    EXPECT_EQ(documents.ActiveDocument()->ID, 3);
    // Both handlers refer to local variables, so they have to go before the test returns.
    EventManager::OnOpenDocument.remove(opened);
    EventManager::OnCloseDocument.remove(closed);
}
