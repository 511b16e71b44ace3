/*
 * Puts things and needs of the story into words for messages. A name consists of kind, number and
 * the label that the managers hold for it; if there is no entry or label, the number has to do.
 * SettingOf builds on NameOf and adds the value in the form that suits the variable's type.
 */
#include "game/mistakes/story/NamesInStory.h"

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/VariablesManager.h"

using Engine::textOfNumber;
using Vek::KickStarter;

namespace {

/// What the author has called it.
std::string labelOf(const Thing& thing) {
    if (thing.kind == Thing::Quest) {
        const Vek::Objective* quest = KickStarter::inventoryManager().GetObjective(thing.id);
        return quest ? quest->title : "";
    }
    if (thing.kind == Thing::Player) {
        const Vek::PlayerPrefab* prefab = KickStarter::settingsManager().GetPlayerPrefab(thing.id);
        // The label belongs to the Player component on the prefab's object. Prefab, object and
        // component can each be absent, which gives an empty label.
        const auto* player = prefab && prefab->playerOb ? prefab->playerOb->object().get<Vek::Player>() : nullptr;
        return player ? player->speechLabel : "";
    }
    if (thing.IsItem()) {
        const Vek::InvItem* item = Vek::InventoryManager::FindItem(thing.id);
        return item ? item->label : "";
    }
    // Whatever kind is left by now is looked up as a variable, so a new kind with labels of its
    // own needs a branch above.
    const Vek::GVar* variable = KickStarter::variablesManager().GetVariable(thing.id);
    return variable ? variable->label : "";
}

/// As authors write it: True, 3 or "Sesame"
std::string valueOf(const Need& need, const Story& story) {
    const Vek::GVar* variable = KickStarter::variablesManager().GetVariable(need.thing.id);
    // The kind has to be tested too, as ids are counted per kind: the lookup for item 5 may well
    // find variable 5, whose type says nothing about the item.
    if (need.thing.kind != Thing::Variable || !variable) return textOfNumber(need.value);
    // A need holds only whole numbers. For a text the number stands for an entry that the story
    // keeps, and TextOf gives the text back.
    if (variable->type == Vek::VariableType::String) return "\"" + story.TextOf(need.value) + "\"";
    const bool isBoolean = variable->type == Vek::VariableType::Boolean;
    return isBoolean ? Engine::labelOf(Vek::BoolValue(need.value)) : textOfNumber(need.value);
}

}

std::string NameOf(const Thing& thing) {
    const std::string number = textOfNumber(thing.id);
    if (thing.kind == Thing::Choice) return "";
    // Filled up with zeros to four digits and quoted, without kind or label: 42 becomes "0042".
    if (thing.kind == Thing::Number) return "\"" + std::string(4 - number.size(), '0') + number + "\"";
    const std::string kind = thing.kind == Thing::Quest    ? "objective "
                             : thing.kind == Thing::Player ? "player "
                             : thing.IsItem()              ? "item "
                                                           : "variable ";
    const std::string label = labelOf(thing);
    return kind + number + (label.empty() ? "" : ", \"" + label + "\"");
}

// Completes a phrase such as "once it is". Kinds without a word of their own, variables among
// them, are "set".
std::string ChangeOf(const Thing& thing) {
    return thing.IsItem()                ? "given"
           : thing.kind == Thing::Quest  ? "complete"
           : thing.kind == Thing::Player ? "played"
                                         : "set";
}

std::string SettingOf(const Need& need, const Story& story) {
    // For a player the thing itself is the target, so no value is named.
    if (need.thing.kind == Thing::Player) return "switches to " + NameOf(need.thing);
    return "sets " + NameOf(need.thing) + ", to " + valueOf(need, story);
}
