/*
 * Builds a notebook from the case's real menu files and a small inventory written here, and drives
 * it through its buttons and keys. The content is gathered before the base class starts the game;
 * the constructor then runs the start-up steps of two managers by hand. Tests put items into the
 * runtime inventory, open the notebook and look up its parts by path. Opening, closing and
 * pressing each include a wait, so the next step meets a settled screen.
 */
#pragma once
#include "ScreenInputsGame.h"
#include "engine/ui/EventSystem.h"
#include "game/documents/DocDiagramInput.h"
#include "game/documents/DocLibraryInput.h"
#include "game/documents/DocResearchInput.h"
#include "game/documents/DocResearchInput_Old.h"
#include "game/documents/DocUIManager_Modify.h"
#include "game/loading/ImageAssetManager.h"
#include "game/settings/SettingManager.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"

/// The case's own notebook, with notes, people and entries from the test.
class NotebookGame : public ScreenInputsGame {
public:
    // Each value is the id of an entry in the inventory text further down, so the two must change
    // together. Entry 9, the stop in slot 10, has no name here.
    enum Item {
        // Notes of the first photo
        plainNote = 10,
        // Its text has a second colon after the one that ends "sp:", as the plain note's has after
        // "txt:".
        statement = 11,
        // Behind "img:" come a picture path, a colon and then words with a colon of their own.
        rubbing = 12,  // with a picture
        // Shares kind and slot with the notes above but has episode 2 instead of 1.
        noteOfEpisode2 = 13,
        // Sixteen short lines in one body, with order 9, the highest of the notes.
        longNote = 14,
        // People
        porter = 20,
        // Has order 1 while the porter has order 2, the reverse of their ids, so sorting by id or
        // by order gives different lists.
        girl = 21,
        // The library
        firstRumour = 30,
        secondRumour = 31,  // has no picture
        databaseEntry = 32
    };

    // The text in items goes unchanged into the inventory after entry 32, so it has to be JSON
    // objects parted by commas, with ids that aren't taken yet. Entries in more come before the
    // files added here.
    explicit NotebookGame(const std::string& objects = "", const std::string& items = "", Content more = {})
        : ScreenInputsGame(
              R"({"class": "Menu", "title": "Doc", "menuSource": "CanvasTemplate", "canvas": "menus/doc", "rectTransformID": 19700, "elements": [
                    {"class": "MenuButton", "title": "Close", "linkedUiID": 19701, "label": ""}]},
                 {"class": "Menu", "title": "Brain", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100},
                 {"class": "Menu", "title": "ItemGet", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100},
                 {"class": "Menu", "title": "SubtitlesBG", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100})",
              objects, files(items, std::move(more))) {
        // Both run after the base constructor, when the game already exists, and before the 12
        // frames in which it can react to them.
        SettingManager::OnAfterSceneLoadRuntimeMethod();
        ImageAssetManager::OnAfterSceneLoadRuntimeMethod();
        frames(12);
    }

    static void take(std::initializer_list<int> items) {
        for (const int item : items) Vek::KickStarter::runtimeInventory().Add(item);
    }
    void open() {
        menu("Doc").TurnOn();
        seconds(1);
    }
    // The button is looked up by its path, and the lookup throws if there is none.
    void close() {
        button("Doc/All/Close").click();
        seconds(1);
    }
    Engine::Button& button(std::string_view path) { return the<Engine::Button>(path); }
    // Hides both base versions, so several keys in one frame need ScreenInputsGame::press by its
    // full name.
    void press(std::string_view key) {  // and wait until the next key is accepted
        ScreenInputsGame::press(key);
        seconds(0.6f);
    }
    DocUIManager_Modify& notebook() { return the<DocUIManager_Modify>("Doc"); }
    // Answers false where the lookup in button would throw, so a test can ask for something
    // absent.
    static bool isThere(std::string_view path) { return Engine::Scenes::findObject(path); }

private:
    static Content files(const std::string& items, Content content) {
        const Content own{
            {"managers/variables.json", fileOfTheCase("managers/variables.json")},
            {"fonts/standard.json", fileOfTheCase("fonts/standard.json")},
            {"menus/doc.json", fileOfTheCase("menus/doc.json")},
            {"managers/speech.json",
             R"({"class": "SpeechManager", "languages": [{}, {}, {}, {}, {}, {"isRightToLeft": true}]})"},
            {"managers/inventory.json", filled(R"({"class": "InventoryManager", "invVars": [
                            {"id": 0, "type": "String", "label": "text"}, {"id": 1, "type": "String", "label": "job"}, {"id": 2, "type": "Integer", "label": "quest"},
                            {"id": 3, "type": "Integer", "label": "kind"}, {"id": 5, "type": "Integer", "label": "episode"},
                            {"id": 8, "type": "Integer", "label": "slot"}, {"id": 13, "type": "Integer", "label": "order"},
                            {"id": 16, "type": "String", "label": "person"}, {"id": 17, "type": "String", "label": "personLine"},
                            {"id": 18, "type": "String", "label": "title"}, {"id": 19, "type": "String", "label": "body"},
                            {"id": 26, "type": "Boolean", "label": "isDocument"}, {"id": 30, "type": "Integer", "label": "ObjectiveID"},
                            {"id": 38, "type": "String", "label": "line4"}], "items": [
                            {"id": 9, "label": "the stop", "tex": "pictures/ui/largeStar", "vars": {"kind": 1006, "episode": 1, "slot": 10, "body": "ti:The stop", "line4": "A stop"}},
                            {"id": 10, "label": "note", "vars": {"kind": 1006, "episode": 1, "slot": 1, "order": 1, "body": "txt:A note: with a colon"}},
                            {"id": 11, "label": "statement", "vars": {"kind": 1006, "episode": 1, "slot": 1, "order": 2, "body": "sp:Only 0427:and no more"}},
                            {"id": 12, "label": "rubbing", "vars": {"kind": 1006, "episode": 1, "slot": 1, "order": 3, "body": "img:pictures/ui/moon:One departure: rubbed out"}},
                            {"id": 13, "label": "of another episode", "vars": {"kind": 1006, "episode": 2, "slot": 1, "body": "txt:Later"}},
                            {"id": 14, "label": "a long list", "vars": {"kind": 1006, "episode": 1, "slot": 1, "order": 9, "body": "txt:1<br>2<br>3<br>4<br>5<br>6<br>7<br>8<br>9<br>10<br>11<br>12<br>13<br>14<br>15<br>16"}},
                            {"id": 20, "label": "[人物]Night porter", "altLabel": "Porter", "vars": {"kind": 998, "quest": 998, "ObjectiveID": 998, "order": 2, "person": "Waits."}},
                            {"id": 21, "label": "[人物]Girl with a kite", "altLabel": "Girl", "vars": {"kind": 998, "quest": 998, "order": 1, "person": "Has a kite."}},
                            {"id": 30, "label": "rumour", "vars": {"kind": 1004, "episode": 0, "title": "First", "body": "A <b>tram</b>."}},
                            {"id": 31, "label": "another", "vars": {"kind": 1004, "episode": 99, "title": "Second", "body": "Two."}},
                            {"id": 32, "label": "entry", "vars": {"kind": 1007, "title": "Line<br>25",
                            "body": "Late."}}, $1]})",
                                               items)}};
        content.insert(content.end(), own.begin(), own.end());
        // Only files directly in a folder are taken, so a folder inside another needs its own
        // entry.
        for (const char* folder :
             {"menus/doc", "lists/notebook", "animations/cat", "controls", "pictures/ui", "pictures/documents"})
            for (auto& file : folderOfTheCase(folder)) content.push_back(std::move(file));
        for (const char* file :
             {"pictures/items/notes.png", "pictures/stop/cat.png", "pictures/stop/catBlinks.png",
              "pictures/stop/catListens.png", "pictures/stop/catDozes.png", "pictures/portraits/girl_smile.png",
              "pictures/portraits/watchman_normal.png", "pictures/portraits/conductor_normal.png"})
            content.emplace_back(file, fileOfTheCase(file));
        return content;
    }
};
