/*
 * Keeps the catalogue of action types and answers questions about it. Registered classes collect
 * in a static list, from which `finish` fills AllActions if the asset brought no entries, so
 * registration has to come first. Lookups for an action go through `Find`, which compares class
 * names. Two kinds of number are converted into each other: an index into AllActions, and a place
 * among the enabled entries of one category.
 */
#include "vekworks/managers/ActionsManager.h"

#include <algorithm>

#include "engine/core/Labels.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

ActionType::ActionType(const std::string& fileName, const Action& action)
    : fileName(fileName), category(action.Category()), title(action.Title()), description(action.Description()) {}

// The class name, the colour and whether the type is enabled don't count, so two classes with the
// same texts and category match.
bool ActionType::IsMatch(const ActionType& other) const {
    return description == other.description && title == other.title && category == other.category;
}

std::string ActionType::GetFullTitle(bool forSorting) const {
    // The prefix replaces the category label: a custom "Fade" becomes "ZZFade" and sorts after
    // "Camera: Fade".
    if (forSorting && category == ActionCategory::Custom) return "ZZ" + title;
    return Engine::labelOf(category) + ": " + title;
}

void ActionsManager::Know(const Engine::Class& type) {
    // Registering a class twice keeps one entry. The order of registration becomes the order in
    // AllActions.
    if (std::ranges::find(known, &type) == known.end()) known.push_back(&type);
}

void ActionsManager::finish() {
    if (!AllActions.empty()) return;
    for (const Engine::Class* type : known) {
        // An object is made only to read its category, title and description, and is destroyed
        // after each round. A registered class that isn't an Action makes the cast throw.
        const std::unique_ptr<Engine::Object> action = type->make();
        AllActions.emplace_back(type->name, dynamic_cast<const Action&>(*action));
    }
}

// ---- The first action of a list

std::string ActionsManager::GetDefaultAction() {
    if (KickStarter::hasActionsManager()) return KickStarter::actionsManager()._GetDefaultAction();
    VekDebug::LogError("Cannot create Action - no Actions Manager found.");
    return "";
}

std::string ActionsManager::_GetDefaultAction() {
    Upgrade();
    if (defaultClassName.empty()) VekDebug::LogError("Cannot create default Action - no default set.", this);
    return defaultClassName;
}

void ActionsManager::Upgrade() {
    // The old index is used once and then reset to -1. With 5 entries, a 2 becomes the name of the
    // third and overrides a name already set; a 7 is dropped.
    const int legacy = std::exchange(defaultClass, -1);
    if (legacy >= 0 && legacy < GetActionsSize()) defaultClassName = GetActionName(legacy);
    if (defaultClassName.empty() && !AllActions.empty()) defaultClassName = GetActionName(0);
}

// ---- Lookup

int ActionsManager::Find(const Action& action) const {
    for (size_t i = 0; i < AllActions.size(); ++i)
        if (AllActions[i].fileName == action.type().name) return int(i);
    return -1;
}

int ActionsManager::GetActionTypeIndex(const Action* action) const {
    const ActionType* type = GetActionType(action);
    // The subtraction works because the pointer refers to an element of AllActions itself, not to
    // a copy. For the same reason such pointers don't survive a change to the list.
    return type ? int(type - AllActions.data()) : defaultClass;
}

const ActionType* ActionsManager::GetActionType(const Action* action) const {
    if (!action) VekDebug::LogWarning("Null Action found.  Was an Action class deleted?");
    const int index = action ? Find(*action) : -1;
    return index < 0 ? nullptr : &AllActions[size_t(index)];
}

std::string ActionsManager::GetActionTypeLabel(const Action* action) {
    if (!action) return "";
    const ActionType* type = KickStarter::actionsManager().GetActionType(action);
    // An action that isn't listed still gets a label, built from its own category and title.
    return type ? type->GetFullTitle() : Engine::labelOf(action->Category()) + ": " + std::string(action->Title());
}

bool ActionsManager::DoesActionExist(const std::string& name) const {
    for (const ActionType& one : AllActions)
        if (name == one.fileName || name == "Vek." + one.fileName) return true;
    return false;
}

// Disabled types are included, so a position here is also an index into AllActions.
std::vector<std::string> ActionsManager::GetActionTitles() const {
    std::vector<std::string> titles;
    for (const ActionType& one : AllActions) titles.push_back(one.title);
    return titles;
}

std::vector<std::string> ActionsManager::GetActionSubCategories(ActionCategory category) const {
    std::vector<std::string> titles;
    for (const ActionType& one : AllActions)
        if (one.category == category && one.isEnabled) titles.push_back(one.title);
    return titles;
}

std::vector<ActionType> ActionsManager::GetActionTypesInCategory(ActionCategory category) const {
    std::vector<ActionType> types;
    for (const ActionType& one : AllActions)
        if (one.category == category) types.push_back(one);
    return types;
}

// The reverse of `GetActionSubCategory`. The number counts down only at enabled entries of the
// category, as the tests before it fail first elsewhere. If these are at 1, 4 and 6, a 2 gives 6.
// The result is also 0 if nothing fits.
int ActionsManager::GetEnabledActionTypeIndex(ActionCategory category, int subCategoryIndex) const {
    for (size_t i = 0; i < AllActions.size(); ++i)
        if (AllActions[i].category == category && AllActions[i].isEnabled && subCategoryIndex-- == 0) return int(i);
    return 0;
}

ActionCategory ActionsManager::GetActionCategory(int i) const {
    return i >= 0 && i < GetActionsSize() ? AllActions[size_t(i)].category : ActionCategory::ActionList;
}

int ActionsManager::GetActionSubCategory(const Action* action) const {
    int place = 0;
    if (const int index = action ? Find(*action) : -1; index >= 0) {
        // Counts the enabled entries of the same category before this one. A disabled action has
        // no place, so it ends in the warning and 0.
        for (int i = 0; i < index; ++i)
            place += AllActions[size_t(i)].isEnabled && AllActions[size_t(i)].category == GetActionCategory(index);
        if (AllActions[size_t(index)].isEnabled) return place;
    }
    VekDebug::LogWarning("Error building Action " + (action ? std::string(action->type().name) : ""));
    return 0;
}

bool ActionsManager::IsActionTypeEnabled(int i) const {
    return i >= 0 && i < GetActionsSize() && AllActions[size_t(i)].isEnabled;
}

Engine::Colour ActionsManager::GetActionTypeColor(const Action* action) const {
    const ActionType* type = GetActionType(action);
    return type ? type->color : Engine::Colour();
}

}
