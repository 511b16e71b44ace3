#include "game/mistakes/MistakesInMenus.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/GraphicRaycaster.h"
#include "game/input/MenuInput.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/PartOfMenu.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuButton.h"

using Engine::Canvas, Engine::textOfNumber;

namespace {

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
    if (!isRun || !lines || canvas.sortingOrder < lines->sortingOrder) return;
    Course course;
    course.Follow(*button.actionList);
    const bool speaks = std::ranges::any_of(course.Actions(), [](const Vek::Action* action) {
        const auto* speech = dynamic_cast<const Vek::ActionSpeech*>(action);
        return speech && !speech->isBackground;
    });
    if (speaks && !course.Has<Vek::ActionMenuState, Vek::ActionScene, Vek::ActionEndGame>())
        Mistake::Tell(
            place,
            "players are stuck after a press, for the menu lies in front of what is said: close it first, "
            "or give its Canvas a \"sortingOrder\" below " +
                textOfNumber(lines->sortingOrder));
}

/// Whether the numbers that connect the menu to its canvas are there.
void readCanvas(const Vek::Menu& menu, const std::string& place) {
    const Engine::SceneObject& canvas = menu.canvas->object();
    std::set<int> numbers;
    for (const auto* one : canvas.getAllBelow<Vek::ConstantID>(true)) numbers.insert(one->constantID);
    const auto read = [&](int number, const std::string& part, const char* field) {
        if (number && !numbers.contains(number))
            Mistake::Tell(part, "its canvas has no object with the \"constantID\" " + textOfNumber(number) +
                                    ", which is its \"" + field + "\"");
    };
    read(menu.rectTransformID, place, "rectTransformID");
    bool hasButton = false;
    for (const auto& element : menu.elements) {
        if (element) read(element->linkedUiID, place + "/" + element->title, "linkedUiID");
        const auto* button = dynamic_cast<const Vek::MenuButton*>(element.get());
        hasButton |= button != nullptr;
        if (const auto* screen = canvas.get<Canvas>(); screen && button)
            readSpoken(*button, *screen, place + "/" + button->title);
    }
    if (hasButton && !canvas.getBelow<Engine::GraphicRaycaster>(true))
        Mistake::Tell(place, "nobody can touch its buttons, for its canvas lacks a GraphicRaycaster");
    for (const auto* input : canvas.getAllBelow<MenuInput>(true))
        if (!input->menuName.empty() && !Vek::PlayerMenus::GetMenuWithName(input->menuName))
            Mistake::TellMissing(place, "There is no menu \"" + input->menuName + "\"");
}

}

void TellMistakesOfMenus() {
    const Vek::MenuManager& manager = Vek::KickStarter::menuManager();
    std::map<int, std::string> titles;
    for (const auto& menu : manager.menus) {
        if (!menu) continue;
        const std::string place = Vek::VekDebug::PlaceOf(&manager) + ": " + menu->title;
        if (const auto [other, isNew] = titles.emplace(menu->id, menu->title); !isNew)
            Mistake::Tell(place,
                          "its \"id\" " + textOfNumber(menu->id) + " is also that of \"" + other->second + "\"");
        for (const auto& element : menu->elements)
            if (const auto* button = dynamic_cast<const Vek::MenuButton*>(element.get()))
                readPressed(*button, place + "/" + button->title);
        if (menu->canvas && !menu->IsCanvasUI())
            Mistake::Tell(place, "its canvas is never shown, for it lacks \"menuSource\": \"CanvasTemplate\"");
        else if (menu->canvas)
            readCanvas(*menu, place);
    }
}
