/*
 * Looks for menus that players can't see, use or leave, and for buttons and sliders without
 * effect. It works in two steps that share the sets of opened and closed titles: Read is called
 * for the action lists and fills them, then Tell goes through the menus of the MenuManager and
 * compares. Menus are matched by title throughout, as the actions name them so. For a menu with a
 * canvas that is shown, readCanvas also checks the links between the elements and the objects of
 * that canvas.
 */
#include "game/mistakes/MistakesInMenus.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/GraphicRaycaster.h"
#include "game/input/MenuInput.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/Course.h"
#include "game/mistakes/texts/OwnTexts.h"
#include "game/mistakes/texts/PartOfMenu.h"
#include "game/mistakes/texts/TextBoxes.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuButton.h"
#include "vekworks/menu/elements/MenuGraphic.h"
#include "vekworks/menu/elements/MenuLabel.h"
#include "vekworks/menu/elements/MenuSlider.h"

using Engine::Canvas, Engine::textOfNumber;

namespace {

// The click type and the list must fit together: RunActionList without a list does nothing, and a
// list with another click type is never run by the press. A Crossfade needs a menu with the title
// it names.
void readPressed(const Vek::MenuButton& button, const std::string& place) {
    if (button.buttonClickType == Vek::Vek_ButtonClickType::RunActionList && !button.actionList)
        Mistake::Tell(place, "a press does nothing, for it lacks its \"actionList\"");
    if (button.buttonClickType != Vek::Vek_ButtonClickType::RunActionList && button.actionList)
        Mistake::Tell(
            place, "a press doesn't run its \"actionList\", for it lacks \"buttonClickType\": \"RunActionList\"");
    if (button.buttonClickType == Vek::Vek_ButtonClickType::Crossfade &&
        !Vek::PlayerMenus::GetMenuWithName(button.switchMenuTitle))
        Mistake::TellMissing(place, "There is no menu \"" + button.switchMenuTitle + "\"");
}

/// A line can be ended only where no screen lies in front of it.
void readSpoken(const Vek::MenuButton& button, const Canvas& canvas, const std::string& place) {
    const auto* lines = partOf<Canvas>("Subtitles");
    const bool isRun = button.buttonClickType == Vek::Vek_ButtonClickType::RunActionList && button.actionList;
    // An equal "sortingOrder" counts as in front. If the subtitles are at 10, a menu at 9 is
    // passed over, while menus at 10 and 11 are checked.
    if (!isRun || !lines || canvas.sortingOrder < lines->sortingOrder) return;
    Course course;
    course.Follow(*button.actionList);
    // Background speech doesn't wait for a tap, so it can't hold players up. Course is used rather
    // than the list itself, so that speech in lists it leads to counts as well.
    const bool speaks = std::ranges::any_of(course.Actions(), [](const Vek::Action* action) {
        const auto* speech = dynamic_cast<const Vek::ActionSpeech*>(action);
        return speech && !speech->isBackground;
    });
    // A change of a menu, a change of scene or the end of the game somewhere on the way is taken
    // as a sign that the menu gets out of the way. Which menu is changed isn't compared, so this
    // stays silent in doubt.
    if (speaks && !course.Has<Vek::ActionMenuState, Vek::ActionScene, Vek::ActionEndGame>())
        Mistake::Tell(
            place,
            "players are stuck after a press, for the menu lies in front of what is said: close it first, "
            "or give its Canvas a \"sortingOrder\" below " +
                textOfNumber(lines->sortingOrder));
}

/// What the author has written on it.
void readLabel(const Vek::MenuButton& button, const Engine::SceneObject& canvas, OwnTexts& texts,
               const std::string& place) {
    // Only labels whose line number marks them as the author's own are read; an empty label has
    // nothing to measure.
    if (button.label.empty() || !OwnTexts::IsOwn(button.lineID)) return;
    // The button knows its object on the canvas by number alone, so the label is sought below the
    // object whose constantID equals the button's linkedUiID.
    for (const auto* number : canvas.getAllBelow<Vek::ConstantID>(true)) {
        const auto* label = number->object().getBelow<Engine::Label>(true);
        if (number->constantID != button.linkedUiID || !label) continue;
        texts.Read(button.label, button.lineID, place);
        TextBox(label, true).Measure(button.label, button.lineID, place, "this");
    }
}

void readSlider(const Vek::MenuSlider& slider, const std::string& place) {
    // An unknown variable gives null here and is passed over, for this check is about the type
    // alone.
    const Vek::GVar* variable = Vek::KickStarter::variablesManager().GetVariable(slider.varID);
    if (slider.sliderType == Vek::Vek_SliderType::FloatVariable && variable &&
        variable->type != Vek::VariableType::Float)
        Mistake::Tell(place, "it sets nothing, for variable " + textOfNumber(variable->id) + ", \"" +
                                 variable->label + "\", is of the type " + Engine::labelOf(variable->type) +
                                 " and not Float");
}

/// Whether a press may close the menu.
bool leadsOut(const Vek::MenuElement& element, const Vek::Menu& menu) {
    const auto* button = dynamic_cast<const Vek::MenuButton*>(&element);
    // An element that is neither button, label nor graphic counts as a way out, as what it does
    // isn't looked into. Labels and graphics can't be pressed to any effect, so they never count.
    if (!button)
        return !dynamic_cast<const Vek::MenuLabel*>(&element) && !dynamic_cast<const Vek::MenuGraphic*>(&element);
    // Click types other than RunActionList are given the benefit of the doubt. RunActionList
    // without a list is no way out, since the press does nothing.
    if (button->buttonClickType != Vek::Vek_ButtonClickType::RunActionList || !button->actionList)
        return button->buttonClickType != Vek::Vek_ButtonClickType::RunActionList;
    const Course course(*button->actionList);
    // The list leads out if it leaves the scene or has an action that changes this very menu,
    // whatever kind of change it is.
    return course.Leaves() || std::ranges::any_of(course.Actions(), [&](const Vek::Action* action) {
               const auto* change = dynamic_cast<const Vek::ActionMenuState*>(action);
               return change && change->menuToChange == menu.title;
           });
}

/// Whether the numbers that connect the menu to its canvas are there.
void readCanvas(const Vek::Menu& menu, OwnTexts& texts, const std::string& place) {
    const Engine::SceneObject& canvas = menu.canvas->object();
    std::set<int> numbers;
    // All numbers on the canvas are gathered once, so that each link below is a simple lookup.
    for (const auto* one : canvas.getAllBelow<Vek::ConstantID>(true)) numbers.insert(one->constantID);
    const auto read = [&](int number, const std::string& part, const char* field) {
        // The number 0 means that nothing is linked, so it isn't reported.
        if (number && !numbers.contains(number))
            Mistake::Tell(part, "its canvas has no object with the \"constantID\" " + textOfNumber(number) +
                                    ", which is its \"" + field + "\"");
    };
    read(menu.rectTransformID, place, "rectTransformID");
    bool hasButton = false;
    for (const auto& element : menu.elements) {
        if (!element) continue;
        read(element->linkedUiID, place + "/" + element->title, "linkedUiID");
        const auto* button = dynamic_cast<const Vek::MenuButton*>(element.get());
        hasButton |= button != nullptr;
        if (button) readLabel(*button, canvas, texts, place + "/" + button->title);
        // readSpoken needs the order of the menu's own Canvas component, so it is skipped if the
        // canvas object has none.
        if (const auto* screen = canvas.get<Canvas>(); screen && button)
            readSpoken(*button, *screen, place + "/" + button->title);
    }
    if (hasButton && !canvas.getBelow<Engine::GraphicRaycaster>(true))
        Mistake::Tell(place, "nobody can touch its buttons, for its canvas lacks a GraphicRaycaster");
    // A MenuInput without a name refers to no menu in particular and is left out.
    for (const auto* input : canvas.getAllBelow<MenuInput>(true))
        if (!input->menuName.empty() && !Vek::PlayerMenus::GetMenuWithName(input->menuName))
            Mistake::TellMissing(place, "There is no menu \"" + input->menuName + "\"");
}

}

void MistakesInMenus::Read(const Actions& actions) {
    using Change = Vek::ActionMenuState::MenuChangeType;
    for (const auto& action : actions) {
        // An empty entry in the list gives null in the cast and is skipped by the checks below.
        const auto* change = dynamic_cast<const Vek::ActionMenuState*>(action.get());
        if (change && change->changeType == Change::TurnOnMenu) opened.insert(change->menuToChange);
        if (change && change->changeType == Change::TurnOffMenu) closed.insert(change->menuToChange);
    }
}

void MistakesInMenus::Tell(OwnTexts& texts) const {
    texts.Open(OwnTexts::title);  // menus aren't a room's either
    const Vek::MenuManager& manager = Vek::KickStarter::menuManager();
    std::map<int, std::string> titles;
    for (const auto& menu : manager.menus) {
        if (!menu) continue;
        const std::string place = Vek::VekDebug::PlaceOf(&manager) + ": " + menu->title;
        // emplace keeps the first title for an id and returns its entry. If "Pause" and then "Map"
        // both have the id 4, "Map" is told that its id is also that of "Pause".
        if (const auto [other, isNew] = titles.emplace(menu->id, menu->title); !isNew)
            Mistake::Tell(place,
                          "its \"id\" " + textOfNumber(menu->id) + " is also that of \"" + other->second + "\"");
        // Empty elements need no check of their own, as the cast of null gives null.
        for (const auto& element : menu->elements) {
            if (const auto* button = dynamic_cast<const Vek::MenuButton*>(element.get()))
                readPressed(*button, place + "/" + button->title);
            if (const auto* slider = dynamic_cast<const Vek::MenuSlider*>(element.get()))
                readSlider(*slider, place + "/" + slider->title);
        }
        // Three things must come together: the menu pauses the game, some list turns it on, and
        // neither a list that was read nor one of its own elements closes it. Without the pause
        // the game behind it goes on, and whatever runs there may still close it. A menu without
        // elements counts as having no way out.
        if (menu->pauseWhenEnabled && opened.contains(menu->title) && !closed.contains(menu->title) &&
            std::ranges::none_of(menu->elements, [&](const auto& one) { return one && leadsOut(*one, *menu); }))
            Mistake::Tell(place, "players are caught in it, for none of its elements closes it");
        // A canvas that isn't used is told once, and its parts aren't checked, as their mistakes
        // would have no effect yet.
        if (menu->canvas && !menu->IsCanvasUI())
            Mistake::Tell(place, "its canvas is never shown, for it lacks \"menuSource\": \"CanvasTemplate\"");
        else if (menu->canvas)
            readCanvas(*menu, texts, place);
    }
}
