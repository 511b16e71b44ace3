#pragma once

// The values that an author sets in an action and that a parameter of the running list can replace. Each macro
// declares the fields with the given names and resolves them before every run (see Action.h):
//
//     INPUT(float, changeTime, changeTimeParameterID);       a value; can be followed by a default
//     ITEM(invID, parameterID);                              an inventory item's id
//     DOCUMENT(documentID, parameterID);                     a document's id
//     TEXT(menuName, menuParameterID, runtimeMenuName);      a text; the runtime one has its tokens replaced
//     OBJECT(Sound, soundObject, constantID, parameterID, runtimeSoundObject);
//                                                            a scene object or a component of one
//     OR_PLAYER(runtimeChar, isPlayer, playerID, playerParameterID);
//                                                            follows an OBJECT: uses a player's instead. The
//                                                            parameter id must be a field declared above; it can
//                                                            be the object's own
//     VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable);
//
// If a parameter id is -1, or belongs to a parameter of another type, the author's value is used. A playerID of -1
// stands for the active player. To refer to a menu element, use two TEXTs and
// PlayerMenus::GetElementWithName(runtimeMenuName, runtimeElementName).
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

class Action;
class ActionParameter;
class GVar;
class Variables;
using ActionParameters = std::vector<ActionParameter>;

/// A variable that an action has looked up. It reads as null once the component that it belongs to is gone.
struct RuntimeVariable {
    GVar* variable = nullptr;
    Engine::Ref<Variables> variables;  // that component, if any

    GVar* operator->() const { return *this; }
    operator GVar*() const { return variables.isLost() ? nullptr : variable; }
};

/// The inputs of one action class. They register themselves while a throw-away prototype of the class is created.
class ActionInputs {
public:
    enum class Kind : uint8_t { Value, Item, Document, Text, Object, Player, Variable };
    class Input;

    static const ActionInputs& of(const Action& action);
    void Assign(Action& action, ActionParameters* parameters) const;
    /// Makes these values the author's own, so that no parameter supplies them any more. It looks nothing up, so it is for
    /// copies that are only read. Objects stay with their parameters.
    static void Fill(Action& action, ActionParameters& values);
    /// Warns about a missing item or document that is passed to another list, which couldn't tell where the id
    /// came from.
    static void Expect(const Action& giver, const ActionParameter& given);
    /// What the action would fail to find if it ran without parameters: "There is no item 22".
    static std::vector<std::string> Missing(Action& action);
    /// The names of the objects that neither the author nor a parameter names, and that are no player.
    static std::vector<std::string_view> Unset(const Action& action);

    /// Returns the parameter id that means "no parameter".
    static int noted(Kind kind, const Engine::FieldType* (*type)(), std::initializer_list<void*> members) {
        if (recording) [[unlikely]]
            recording->push_back({kind, type, {members.begin(), members.end()}});
        return -1;
    }

private:
    struct Noted {
        Kind kind;
        const Engine::FieldType* (*type)();
        std::vector<void*> members;  // in the order in which the macros below name them
    };
    inline static thread_local constinit std::vector<Noted>* recording = nullptr;
    std::vector<std::shared_ptr<const Input>> inputs;
};

}

#define ACTION_INPUT(kind, T, ...) \
    ::Vek::ActionInputs::noted(::Vek::ActionInputs::Kind::kind, &::Engine::typeOf<T>, {__VA_ARGS__})

#define INPUT(T, name, parameterID, ...)       \
    FIELD(T, name __VA_OPT__(, ) __VA_ARGS__); \
    FIELD(int, parameterID, ACTION_INPUT(Value, T, &this->name, &this->parameterID))
#define ITEM(name, parameterID) \
    FIELD(int, name);           \
    FIELD(int, parameterID, ACTION_INPUT(Item, int, &this->name, &this->parameterID))
#define DOCUMENT(name, parameterID) \
    FIELD(int, name);               \
    FIELD(int, parameterID, ACTION_INPUT(Document, int, &this->name, &this->parameterID))
#define TEXT(name, parameterID, runtimeName)                                                                       \
    FIELD(std::string, name);                                                                                      \
    FIELD(int, parameterID, ACTION_INPUT(Text, std::string, &this->name, &this->parameterID, &this->runtimeName)); \
    std::string runtimeName
#define OBJECT(T, name, constantID, parameterID, runtimeName)                                        \
    FIELD(::Engine::Ref<T>, name);                                                                   \
    FIELD(int, constantID);                                                                          \
    FIELD(int, parameterID,                                                                          \
          ACTION_INPUT(Object, ::Engine::Ref<T>, &this->name, &this->parameterID, &this->constantID, \
                       &this->runtimeName));                                                         \
    ::Engine::Ref<T> runtimeName
#define OR_PLAYER(runtimeName, isPlayer, playerID, playerParameterID)                               \
    FIELD(bool, isPlayer);                                                                          \
    FIELD(int, playerID,                                                                            \
          ACTION_INPUT(Player, decltype(runtimeName), &this->runtimeName, &this->playerParameterID, \
                       &this->isPlayer, &this->playerID))
#define VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable)            \
    FIELD(VariableLocation, location);                                                                          \
    FIELD(int, variableID);                                                                                     \
    FIELD(int, parameterID,                                                                                     \
          ACTION_INPUT(Variable, int, &this->variableID, &this->parameterID, &this->location, &this->variables, \
                       &this->variablesConstantID, &this->runtimeVariable));                                    \
    FIELD(::Engine::Ref<Variables>, variables);                                                                 \
    FIELD(int, variablesConstantID);                                                                            \
    RuntimeVariable runtimeVariable
