/*
 * Notes for each menu which lists and other menus can be started while it is open. Menus that can
 * be open at any time come first, each led to from Story::always and read by a reader of its own;
 * the rest go to the reader of the files. Lists in files that neither reader has begun then start
 * from Story::always. The order matters: each menu read can make others reachable, and the last
 * step relies on all earlier begins.
 */
#include "game/mistakes/story/StoryOfMenus.h"

#include <algorithm>

#include "engine/files/Assets.h"
#include "game/mistakes/reading/AuthoredValues.h"
#include "game/mistakes/story/StoryOfLists.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuButton.h"

using Moment = Story::Moment;

namespace {

// The title alone names the spot, so readMenu can lead to another menu through the title that a
// button switches to.
Moment spotOf(const Vek::Menu& menu, Story& story) {
    return story.Spot("menu " + menu.title);
}

/// What the button hands over is known.
List listOf(const Vek::MenuButton& button) {
    const List list(*button.actionList);
    std::vector<Vek::ActionParameter> given = list.Parameters();
    const auto value = std::ranges::find(given, button.parameterID, &Vek::ActionParameter::ID);
    if (value == given.end()) return list;
    value->intValue = button.parameterValue;
    return list.With(given);
}

void readMenu(const Vek::Menu& menu, Story& story, StoryOfLists& lists) {
    const Moment opened = spotOf(menu, story);
    const auto begin = [&](const Engine::Object* object) {
        if (const auto* list = dynamic_cast<const Vek::ActionListAsset*>(object)) lists.Begin(*list, opened);
    };
    eachReference(menu, begin);
    for (const auto& element : menu.elements) {
        const auto* button = dynamic_cast<const Vek::MenuButton*>(element.get());
        if (button) story.Lead(opened, story.Spot("menu " + button->switchMenuTitle));
        // The list of a button begins with its parameter filled in. Its references aren't walked
        // as well, for that would begin the same list without the value.
        if (button && button->actionList)
            lists.Begin(listOf(*button), opened);
        else if (element)
            eachReference(*element, begin);
    }
    lists.Read();
}

/// The next menu that players can open at any time; null if the others open only in some scenes.
const Vek::Menu* findAlwaysThere(const std::vector<const Vek::Menu*>& menus, Story& story) {
    // Worked out anew at each call, because the menu read before may have led to more of them.
    const std::set<Moment> around = story.Around(Story::always);
    const auto isThere = [&](const Vek::Menu* menu) {
        return menu->appearType != Vek::AppearType::Manual || menu->enabledOnStart ||
               around.contains(spotOf(*menu, story));
    };
    const auto isOpenedByGame = [&](const Vek::Menu* menu) {  // for nothing else opens it
        return std::ranges::count(story.Ways(), spotOf(*menu, story), &Story::Way::to) == 0;
    };
    auto next = std::ranges::find_if(menus, isThere);
    // Only if no menu is surely there is one taken that no way leads to, and just one: reading it
    // may open the others. If A has a button to B and nothing leads to either, A is taken when it
    // comes first, and B is then found around Story::always.
    if (next == menus.end()) next = std::ranges::find_if(menus, isOpenedByGame);
    return next == menus.end() ? nullptr : *next;
}

}

void ReadMenus(Story& story, StoryOfLists& files) {
    const auto& all = Vek::KickStarter::playerMenus().GetMenus();
    std::vector<const Vek::Menu*> menus(all.begin(), all.end());
    StoryOfLists always(story, false);  // players can leave the game there at any time, and that is no end
    while (const Vek::Menu* menu = findAlwaysThere(menus, story)) {
        story.Lead(Story::always, spotOf(*menu, story));
        readMenu(*menu, story, always);
        std::erase(menus, menu);
    }
    // Some way leads to each of these, but none that starts from Story::always.
    for (const Vek::Menu* menu : menus) readMenu(*menu, story, files);
    for (const Vek::ActionListAsset* list : Engine::Assets::loaded<Vek::ActionListAsset>())
        if (!files.HasBegun(*list) && !always.HasBegun(*list)) always.Begin(*list, Story::always);
    always.Read();
}
