#pragma once
#include <string>
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/actionlist/Action.h"

namespace Vek {

/// An entry in the list of actions.
class ActionType {
public:
    FIELD(std::string, fileName);  // class name
    FIELD(ActionCategory, category, ActionCategory::Custom);
    FIELD(std::string, title);
    FIELD(std::string, description);
    FIELD(bool, isEnabled, true);
    FIELD(Engine::Colour, color);

    ActionType() = default;
    ActionType(const std::string& fileName, const Action& action);

    bool IsMatch(const ActionType& other) const;
    /// "Camera: Fade". With `forSorting`, the game's own actions come last.
    std::string GetFullTitle(bool forSorting = false) const;
};

/// The available types of actions. If the asset doesn't list any, all classes in the program are available.
class ActionsManager : public Engine::Asset {
public:
    OBJECT_CLASS(ActionsManager)
    INNER_ENUMERATION(Arrangement, ArrangedHorizontally, ArrangedVertically)
    INNER_ENUMERATION(ScrollWheel, PansWindow, ZoomsWindow)

    // For authoring tools
    FIELD(bool, displayActionsInInspector, true);
    FIELD(Arrangement, displayActionsInEditor, Arrangement::ArrangedVertically);
    FIELD(bool, allowMultipleActionListWindows);
    FIELD(ScrollWheel, actionListEditorScrollWheel, ScrollWheel::PansWindow);
    FIELD(bool, invertPanning);
    FIELD(bool, focusOnPastedActions, true);
    FIELD(float, panSpeed, 1);
    FIELD(bool, autoPanNearWindowEdge, true);

    FIELD(std::string, defaultClassName);  // first action of a new list; "" uses the first in AllActions
    FIELD(int, defaultClass, -1);          // older data: its index in AllActions
    FIELD(std::vector<ActionType>, AllActions);

    /// The class of the first action in a new list.
    static std::string GetDefaultAction();
    static std::string GetActionTypeLabel(const Action* action);

    // An index refers to AllActions; a subcategory counts only the enabled actions of one category.
    int GetActionTypeIndex(const Action* action) const;
    const ActionType* GetActionType(const Action* action) const;
    std::string GetActionName(int i) const { return AllActions[size_t(i)].fileName; }
    bool DoesActionExist(const std::string& name) const;
    int GetActionsSize() const { return int(AllActions.size()); }
    std::vector<std::string> GetActionTitles() const;
    std::vector<std::string> GetActionSubCategories(ActionCategory category) const;
    std::vector<ActionType> GetActionTypesInCategory(ActionCategory category) const;
    int GetEnabledActionTypeIndex(ActionCategory category, int subCategoryIndex) const;
    ActionCategory GetActionCategory(int i) const;
    int GetActionSubCategory(const Action* action) const;
    bool IsActionTypeEnabled(int i) const;
    Engine::Colour GetActionTypeColor(const Action* action) const;

    void finish() override;

    /// Makes action classes available to authored data and to AllActions.
    template <class... T>
    static void Register(Engine::Classes& classes) {
        (classes.add<T>(), ...);
        (Know(Engine::classOf<T>()), ...);
    }

private:
    std::string _GetDefaultAction();
    void Upgrade();
    int Find(const Action& action) const;  // -1 if there is none
    static void Know(const Engine::Class& type);

    inline static std::vector<const Engine::Class*> known;
};

}
