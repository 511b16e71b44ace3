#pragma once
#include <string>
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/actionlist/Action.h"

namespace Vek {

/// An entry of the catalogue: one class of actions.
class ActionType {
public:
    FIELD(std::string, fileName);  // the class
    FIELD(ActionCategory, category, ActionCategory::Custom);
    FIELD(std::string, title);
    FIELD(std::string, description);
    FIELD(bool, isEnabled, true);
    FIELD(Engine::Colour, color);

    ActionType() = default;
    ActionType(const std::string& fileName, const Action& action);

    bool IsMatch(const ActionType& other) const;
    /// "Camera: Fade"; for sorting, such that the game's own come last.
    std::string GetFullTitle(bool forSorting = false) const;
};

/// The kinds of action there are. An asset that lists none has every class the program knows.
class ActionsManager : public Engine::Asset {
public:
    OBJECT_CLASS(ActionsManager)
    INNER_ENUMERATION(Arrangement, ArrangedHorizontally, ArrangedVertically)
    INNER_ENUMERATION(ScrollWheel, PansWindow, ZoomsWindow)

    // For an authoring tool
    FIELD(bool, displayActionsInInspector, true);
    FIELD(Arrangement, displayActionsInEditor, Arrangement::ArrangedVertically);
    FIELD(bool, allowMultipleActionListWindows);
    FIELD(ScrollWheel, actionListEditorScrollWheel, ScrollWheel::PansWindow);
    FIELD(bool, invertPanning);
    FIELD(bool, focusOnPastedActions, true);
    FIELD(float, panSpeed, 1);
    FIELD(bool, autoPanNearWindowEdge, true);

    FIELD(std::string, defaultClassName);  // what a new list begins with; the catalogue's first if none is named
    FIELD(int, defaultClass, -1);          // of older data: its place in the catalogue
    FIELD(std::vector<ActionType>, AllActions);

    /// The class that a new list begins with.
    static std::string GetDefaultAction();
    static std::string GetActionTypeLabel(const Action* action);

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

    /// Makes classes of actions known to authored data and to the catalogue.
    template <class... T>
    static void Register(Engine::Classes& classes) {
        (classes.add<T>(), ...);
        (Know(Engine::classOf<T>()), ...);
    }

private:
    std::string _GetDefaultAction();
    void Upgrade();
    int Find(const Action& action) const;  // -1 for none
    static void Know(const Engine::Class& type);

    inline static std::vector<const Engine::Class*> known;
};

}
