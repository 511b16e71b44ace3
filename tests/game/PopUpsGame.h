/*
 * Sets up a game with bare canvases for six menus and with six items whose flags differ. The
 * constructor writes menus, canvases, variables and inventory as text, and two static helpers fill
 * in the parts that repeat. A test takes an item through an action list, lets frames pass, and
 * then asks which menu is on or what the details variable says.
 */
#pragma once
#include "game/OneAction.h"
#include "game/ScreenInputsGame.h"
#include "game/finds/FindActions.h"
#include "vekworks/variables/GlobalVariables.h"

/// The minimum for the pop-ups, and some items to find.
struct PopUpsGame : ScreenInputsGame {
    // Ids from the variables text below. Details starts as "-", so a test can tell an untouched
    // text from an emptied one.
    static constexpr int anyText = 3, details = 34, lastQuestCount = 61;                       // variables
    // Ids from the inventory text. Lamp has popUp, ticket popUp and shortPopUp, rubbing and clock
    // banner, porter popUp and banner, and token none of these. Only lamp, ticket and rubbing have
    // counts.
    static constexpr int lamp = 1, ticket = 2, rubbing = 3, porter = 4, token = 5, clock = 6;  // items

    // The pictures are single pixels, white for dot and black for none. The ticket's own picture
    // is the same one that ItemGetUIManage gets as noPicture. The rubbing's details refer to
    // variable 4, a float that starts at 0.5.
    PopUpsGame()
        : ScreenInputsGame(
              listed({menu("ItemGet", 0.1f), menu("DocGet", 0), menu("SceneTitle", 0.2f),
                      menu("Options_InGame", 0.1f), menu("Options_InGame_Mobile", 0.3f),
                      menu("Options_Title_Mobile", 0)}),
              "",
              {{"ItemGet.json",
                canvas(
                    R"({"class": "ItemGetUIManage", "button": "Canvas/Edge", "canvasInfo": "Canvas/Full",
                    "canvasEasy": "Canvas/Short", "txtEasy": "Canvas/Short", "txtInfo": "Canvas/Full", "txtInfoUI": "Canvas/Words",
                    "imgInfo": "Canvas/Picture", "noPicture": "none"})",
                    R"({"name": "Full", "components": [{"class": "Label"}, {"class": "CanvasGroup"}]},
                          {"name": "Short", "components": [{"class": "Label"}, {"class": "CanvasGroup"}]},
                          {"name": "Picture", "components": [{"class": "Image"}]},
                          {"name": "Words", "components": [{"class": "Label", "text": "from the menu"}]})")},
               {"dot.png", Engine::Bitmap{1, 1, {255, 255, 255, 255}}.png()},
               {"none.png", Engine::Bitmap{1, 1, {0, 0, 0, 255}}.png()},
               {"DocGet.json",
                canvas(
                    R"({"class": "DocGetUIManager", "_panel": "Canvas/Strip", "text": "Canvas/Strip"})",
                    R"({"name": "Strip", "components": [{"class": "RectTransform", "anchoredPosition": [0, 200]}, {"class": "Label"}]})")},
               {"SceneTitle.json", canvas(R"({"class": "SceneTitleManager", "rtext": "Canvas/Title"})",
                                          R"({"name": "Title", "components": [{"class": "Label"}]})")},
               {"Options_InGame.json", canvas("", "")},
               {"Options_InGame_Mobile.json", canvas("", "")},
               {"Options_Title_Mobile.json", canvas("", "")},
               {"fonts/standard.json", fileOfTheCase("fonts/standard.json")},
               {"managers/variables.json",
                R"({"class": "VariablesManager", "vars": [{"id": 34, "type": "String", "textVal": "-"},
                    {"id": 3, "type": "String"}, {"id": 4, "type": "Float", "floatVal": 0.5},
                    {"id": 6, "type": "Integer", "label": "QuestID", "val": 1}, {"id": 61, "type": "Integer", "label": "LastQuestCount"},
                    {"id": 62, "type": "Integer", "label": "LastQuestID", "val": 1}]})"},
               {"managers/inventory.json",
                R"({"class": "InventoryManager", "objectives": [{"ID": 1, "title": "Stop"}], "invVars": [
                    {"id": 2, "type": "Integer", "label": "quest"}, {"id": 11, "type": "Boolean", "label": "counts"},
                    {"id": 21, "type": "Boolean", "label": "popUp"}, {"id": 24, "type": "Boolean", "label": "shortPopUp"},
                    {"id": 25, "type": "Boolean", "label": "banner"}, {"id": 30, "type": "String", "label": "details"}], "items": [
                    {"id": 1, "label": "lamp", "tex": "dot", "binID": 0, "vars": {"quest": 1, "counts": true, "popUp": true, "details": "Out."}},
                    {"id": 2, "label": "ticket", "tex": "none", "binID": 1, "vars": {"quest": 1, "counts": true, "popUp": true, "shortPopUp": true, "details": "Half."}},
                    {"id": 3, "label": "rubbing", "vars": {"quest": 1, "counts": true, "banner": true, "details": "At [var:4]."}},
                    {"id": 4, "label": "porter", "vars": {"quest": 998, "popUp": true, "banner": true}},
                    {"id": 5, "label": "token", "vars": {"quest": 1}},
                    {"id": 6, "label": "clock", "vars": {"quest": 1, "banner": true, "details": "It goes back."}}]})"}}) {
    }

    // The title doubles as the canvas name, so menu("ItemGet", 0.1f) needs a file ItemGet.json.
    // The id 100 is that of the Edge object in each canvas. This function hides the base's
    // menu(title); the using line after it brings that back for isOn.
    static std::string menu(const std::string& title, float fade) {
        return filled(
            R"({"class": "Menu", "title": "$1", "menuSource": "CanvasTemplate", "canvas": "$1",
                "rectTransformID": 100, "uiTransitionType": "CanvasGroupFade", "fadeSpeed": $2})",
            title, fade);
    }
    using ScreenInputsGame::menu;
    // The given components join the three that the root has anyway, and the children come after
    // Edge. Paths in both start at the root, as in Canvas/Edge.
    static std::string canvas(const std::string& components, const std::string& children) {
        return filled(
            R"({"class": "Template", "object": {"name": "Canvas", "components": [{"class": "Canvas"},
                {"class": "CanvasGroup"}, {"class": "GraphicRaycaster"}, $1],
                "children": [{"name": "Edge", "components": [{"class": "Image"}, {"class": "Button"},
                {"class": "ConstantID", "constantID": 100}]}, $2]}})",
            components, children);
    }

    // Adds the item by an action in a fresh list, not directly to the inventory. No frame runs
    // here, so the caller decides how much time passes before it looks.
    static Vek::Cutscene& take(int item) {
        auto& list = Engine::SceneObject::make("List").add<Vek::Cutscene>();
        list.actions = {Vek::ActionInventoryCheckAdd::CreateNew_Add(item)};
        list.Interact();
        return list;
    }
    bool isOn(const char* title) { return menu(title).IsEnabled(); }
    static std::string words() { return Vek::GlobalVariables::GetStringValue(details); }
};
