/*
 * Gathers which items are given and needed and which variables are set and checked, and then warns
 * of needs that nothing meets. The four collections are filled by separate calls in any order, but
 * all of these must come before TellOfMissing, or a gift that is noted later would be reported as
 * missing.
 */
#include "game/debug/Finds.h"

#include <map>
#include <set>

#include "engine/core/Numbers.h"
#include "game/data/Variables.h"
#include "game/debug/Mistakes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/PlayerMenus.h"

namespace {
std::set<int> given;
std::map<int, std::string> needed;  // with the first place that needs it
std::set<int> set;                  // variables
std::map<int, std::string> checked;

/// Players set some variables in menus.
void readMenus() {
    // Finds menu elements that have a field "varID" by reflection, so no list of element types is
    // needed here. The element is cast to its own type before the field is read, as the field's
    // place is counted from there. Null elements are skipped.
    for (const Vek::Menu* menu : Vek::KickStarter::playerMenus().GetMenus())
        for (const auto& element : menu->elements)
            if (const Engine::Field* variable = element ? element->type().fields().find("varID") : nullptr)
                Finds::Set(*static_cast<const int*>(variable->in(element->type().cast(element.get()))));
}

void tellOfVariables() {
    constexpr int firstOfAuthors = 201;  // the game's own code sets lower ones
    Vek::VariablesManager& variables = Vek::KickStarter::variablesManager();
    if (!variables.varPresets.empty()) return;  // they can set any
    // Has to run before the loop, or variables that players set in menus would be reported.
    readMenus();
    // Variable 150 is passed over unless it is HasGlasses, while 230 is reported if nothing sets
    // it, it starts at 0 and it has no link. An id without a variable is skipped.
    for (const auto& [id, place] : checked)
        if (const Vek::GVar* variable = variables.GetVariable(id);
            variable && (id >= firstOfAuthors || id == Variable::HasGlasses) && !set.contains(id) &&
            variable->val == 0 && variable->link == Vek::VarLink::None)
            Mistake::Tell(place, "it needs variable " + Engine::textOfNumber(id) + ", \"" + variable->label +
                                     "\", which nothing sets");
}

}

void Finds::Give(int itemID) {
    given.insert(itemID);
}

void Finds::Need(int itemID, const std::string& place) {
    // emplace keeps an existing entry: after places "a" and "b" for the same item, the warning
    // names "a".
    needed.emplace(itemID, place);
}

void Finds::Set(int variableID) {
    set.insert(variableID);
}

void Finds::Check(int variableID, const std::string& place) {
    checked.emplace(variableID, place);
}

void Finds::TellOfMissing() {
    tellOfVariables();
    const Vek::InventoryManager& inventory = Vek::KickStarter::inventoryManager();
    // What a recipe makes counts as given, so this must precede the loop over the items.
    for (const Vek::Recipe& recipe : inventory.recipes) Give(recipe.resultID);
    // Goes through the items rather than the needs, so each item is reported at most once and a
    // needed id without an item is passed over. Items that are carried from the start or have a
    // count need no giver.
    for (const Vek::InvItem& item : inventory.items)
        if (const auto need = needed.find(item.id);
            need != needed.end() && !given.contains(item.id) && !item.carryOnStart && item.count == 0)
            Mistake::Tell(need->second, "it needs item " + Engine::textOfNumber(item.id) + ", \"" + item.label +
                                            "\", which nothing gives");
}
