#pragma once

// What an author sets in an action, and what a parameter of the running list may put in its place. Each line
// declares the fields under the names it is given and resolves them before every run (see Action.h):
//
//     INPUT(float, changeTime, changeTimeParameterID);       a value; a default may follow
//     ITEM(invID, parameterID);                              an inventory item's id
//     DOCUMENT(documentID, parameterID);                     a document's id
//     TEXT(menuName, menuParameterID, runtimeMenuName);      a text, with its tokens replaced in the runtime name
//     OBJECT(Sound, soundObject, constantID, parameterID, runtimeSoundObject);
//                                                            a scene object or a component of one
//     OR_PLAYER(runtimeChar, isPlayer, playerID, playerParameterID);
//                                                            after an OBJECT: or that of a player. The parameter id
//                                                            is a field declared above, for it may be the object's
//                                                            too
//     VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable);
//
// A parameter id of -1, or of a parameter of another kind, leaves what the author set. An element of a menu is two
// TEXTs, looked up by PlayerMenus::GetElementWithName(runtimeMenuName, runtimeElementName).
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

class Action;
class ActionParameter;
class GVar;
class Variables;
using ActionParameters = std::vector<ActionParameter>;

/// A variable as an action found it. Good for the call it was found for: an action that waits finds it again.
struct RuntimeVariable {
    GVar* variable = nullptr;
    Engine::Ref<Variables> variables;  // the component it belongs to, if any

    GVar* operator->() const { return variable; }
    operator GVar*() const { return variable; }
};

/// The inputs of one class of actions. They note themselves while one throw-away action of the class is made.
class ActionInputs {
public:
    enum class Kind : uint8_t { Value, Item, Document, Text, Object, Player, Variable };

    static const ActionInputs& of(const Action& action);
    void Assign(Action& action, ActionParameters* parameters) const;
    /// For what an action gives to another list, which can't tell who has misspelt it.
    static void Expect(const Action& giver, const ActionParameter& given);
    /// What an action would miss in a run without parameters: "There is no item 22".
    static std::vector<std::string> Missing(Action& action);

    /// Gives the parameter id that stands for none.
    static int noted(Kind kind, const Engine::FieldType* (*type)(), std::initializer_list<void*> members) {
        if (recording) [[unlikely]]
            recording->push_back({kind, type, {members.begin(), members.end()}});
        return -1;
    }

private:
    struct Noted {
        Kind kind;
        const Engine::FieldType* (*type)();
        std::vector<void*> members;
    };
    struct Input {
        Kind kind;
        const Engine::FieldType* type;
        ptrdiff_t members[6];  // from the action's start
    };
    template <class T>
    static T& member(Action& action, const Input& input, int number);
    static void AssignValue(Action& action, const Input& input, ActionParameters* parameters);
    /// For an author who has misspelt a number: some actions have nothing to say when a thing is missing.
    static void Expect(const Action& action, bool isThere, std::string_view kind, int id);
    static std::string Missed(bool isThere, std::string_view kind, int id);
    static void AssignObject(Action& action, const Input& input, ActionParameters* parameters);

    inline static thread_local constinit std::vector<Noted>* recording = nullptr;
    std::vector<Input> inputs;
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
