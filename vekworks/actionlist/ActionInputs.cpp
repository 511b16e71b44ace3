#include "vekworks/actionlist/ActionInputs.h"

#include <unordered_map>

#include "engine/core/Labels.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

using FieldKind = Engine::FieldType::Kind;

const ActionInputs& ActionInputs::of(const Action& action) {
    static std::unordered_map<const Engine::Class*, ActionInputs> all;
    const Engine::Class& type = action.type();
    const auto [known, isNew] = all.try_emplace(&type);
    if (!isNew || !type.make) return known->second;

    std::vector<Noted> noted;
    auto* const outer = std::exchange(recording, &noted);
    const std::unique_ptr<Engine::Object> prototype = type.make();
    recording = outer;
    const char* start = reinterpret_cast<const char*>(dynamic_cast<const Action*>(prototype.get()));
    for (const Noted& one : noted) {
        Input input{one.kind, one.type(), {}};
        for (size_t i = 0; i < one.members.size(); ++i)
            input.members[i] = static_cast<const char*>(one.members[i]) - start;
        known->second.inputs.push_back(input);
    }
    return known->second;
}

template <class T>
T& ActionInputs::member(Action& action, const Input& input, int number) {
    return *reinterpret_cast<T*>(reinterpret_cast<char*>(&action) + input.members[number]);
}

void ActionInputs::Assign(Action& action, ActionParameters* parameters) const {
    for (const Input& input : inputs) {
        const int parameterID = member<int>(action, input, Member::ParameterID);
        const bool isGiven = Action::GetParameterWithID(parameters, parameterID);
        switch (input.kind) {
            case Kind::Value:
                if (isGiven) AssignValue(action, input, parameters);
                break;
            case Kind::Item: {
                int& field = member<int>(action, input, Member::Field);
                field = Action::AssignInvItemID(parameters, parameterID, field);
                if (!isGiven) Expect(action, InventoryManager::FindItem(field), "item", field);
                break;
            }
            case Kind::Document: {
                int& field = member<int>(action, input, Member::Field);
                field = Action::AssignDocumentID(parameters, parameterID, field);
                if (!isGiven) Expect(action, InventoryManager::FindDocument(field), "document", field);
                break;
            }
            case Kind::Text: {
                std::string& field = member<std::string>(action, input, Member::Field);
                field = Action::AssignString(parameters, parameterID, field);
                member<std::string>(action, input, Member::RuntimeText) = action.ConvertTokens(field, parameters);
                break;
            }
            case Kind::Object:
            case Kind::Player:
                AssignObject(action, input, parameters);
                break;
            case Kind::Variable: {
                const int id = member<int>(action, input, Member::Field);
                RuntimeVariable& found = member<RuntimeVariable>(action, input, Member::RuntimeVariable);
                found = action.AssignVariable(parameters, parameterID,
                                              member<VariableLocation>(action, input, Member::Location), id,
                                              member<Engine::Ref<Variables>>(action, input, Member::Component),
                                              member<int>(action, input, Member::ComponentID));
                Expect(action, found, "variable", id);
                break;
            }
        }
    }
}

void ActionInputs::Fill(Action& action, ActionParameters& values) {
    for (const Input& input : of(action).inputs) {
        int& parameterID = member<int>(action, input, Member::ParameterID);
        if (!Action::GetParameterWithID(&values, parameterID)) continue;
        const auto fill = [&](auto& field, auto assign) { field = assign(&values, parameterID, field); };
        switch (input.kind) {
            case Kind::Value:
                AssignValue(action, input, &values);
                break;
            case Kind::Item:
                fill(member<int>(action, input, Member::Field), Action::AssignInvItemID);
                break;
            case Kind::Document:
                fill(member<int>(action, input, Member::Field), Action::AssignDocumentID);
                break;
            case Kind::Text:
                fill(member<std::string>(action, input, Member::Field), Action::AssignString);
                break;
            case Kind::Variable:
                fill(member<int>(action, input, Member::Field), Action::AssignVariableID);
                break;
            case Kind::Object:
            case Kind::Player:
                continue;
        }
        parameterID = -1;
    }
}

/// Ignores 0, because inputs that the action doesn't use are also 0.
std::string ActionInputs::Missed(bool isThere, std::string_view kind, int id) {
    return isThere || id <= 0 ? "" : "There is no " + std::string(kind) + " " + Engine::textOfNumber(id);
}

void ActionInputs::Expect(const Action& action, bool isThere, std::string_view kind, int id) {
    const std::string missed = Missed(isThere, kind, id);
    if (!missed.empty()) Engine::Log::warnOnce(missed + " (" + action.Place() + ")");
}

std::vector<std::string> ActionInputs::Missing(Action& action) {
    std::vector<std::string> all;
    for (const Input& input : of(action).inputs) {
        if (member<int>(action, input, Member::ParameterID) >= 0) continue;
        std::string missed;
        if (input.kind == Kind::Item || input.kind == Kind::Document) {
            const int id = member<int>(action, input, Member::Field);
            missed = input.kind == Kind::Item ? Missed(InventoryManager::FindItem(id), "item", id)
                                              : Missed(InventoryManager::FindDocument(id), "document", id);
        } else if (input.kind == Kind::Variable) {
            const auto location = member<VariableLocation>(action, input, Member::Location);
            if (action.isAssetFile && location != VariableLocation::Global) continue;  // each scene has its own
            const int id = member<int>(action, input, Member::Field);
            missed = Missed(action.AssignVariable(nullptr, -1, location, id,
                                                  member<Engine::Ref<Variables>>(action, input, Member::Component),
                                                  member<int>(action, input, Member::ComponentID)),
                            "variable", id);
        }
        if (!missed.empty()) all.push_back(std::move(missed));
    }
    return all;
}

std::vector<std::string_view> ActionInputs::Unset(const Action& constant) {
    auto& action = const_cast<Action&>(constant);
    std::vector<std::string_view> names;
    const std::vector<Input>& all = of(action).inputs;
    for (size_t i = 0; i < all.size(); ++i) {
        const Input& input = all[i];
        if (input.kind != Kind::Object || member<int>(action, input, Member::ParameterID) >= 0 ||
            member<int>(action, input, Member::ConstantID) ||
            input.type->get(&member<char>(action, input, Member::Field)))
            continue;
        if (i + 1 < all.size() && all[i + 1].kind == Kind::Player &&
            member<bool>(action, all[i + 1], Member::IsPlayer))
            continue;
        for (const Engine::Field& field : action.type().fields())
            if (field.in(action.type().cast(&action)) == &member<char>(action, input, Member::Field))
                names.push_back(field.name);
    }
    return names;
}

void ActionInputs::Expect(const Action& giver, const ActionParameter& given) {
    const int id = given.intValue;
    if (given.parameterType == ParameterType::InventoryItem)
        Expect(giver, InventoryManager::FindItem(id), "item", id);
    else if (given.parameterType == ParameterType::Document)
        Expect(giver, InventoryManager::FindDocument(id), "document", id);
}

void ActionInputs::AssignValue(Action& action, const Input& input, ActionParameters* parameters) {
    const int parameterID = member<int>(action, input, Member::ParameterID);
    const auto assign = [&](auto& field, auto function) { field = function(parameters, parameterID, field); };
    switch (input.type->kind) {
        case FieldKind::Int:
            return assign(member<int>(action, input, Member::Field), Action::AssignInteger);
        case FieldKind::Float:
            return assign(member<float>(action, input, Member::Field), Action::AssignFloat);
        case FieldKind::Text:
            return assign(member<std::string>(action, input, Member::Field), Action::AssignString);
        case FieldKind::Enumeration:
            if (*input.type->self == typeid(BoolValue))
                return assign(member<BoolValue>(action, input, Member::Field), Action::AssignBoolean);
            return assign(member<int>(action, input, Member::Field), [&](auto* from, int parameter, int present) {
                const int value = Action::AssignInteger(from, parameter, present);
                return Engine::labelOfValue(input.type->name, value).empty() ? present : value;
            });
        case FieldKind::Reference: {
            void* field = &member<char>(action, input, Member::Field);
            const Engine::Class& type = *Engine::Classes::all().find(*input.type->target);
            Engine::Object* object = Action::AssignObject(parameters, parameterID, input.type->get(field), type);
            return input.type->set(field, object, type.cast(object));
        }
        default:
            if (*input.type->self == typeid(Engine::Vector3))
                assign(member<Engine::Vector3>(action, input, Member::Field), Action::AssignVector3);
    }
}

void ActionInputs::AssignObject(Action& action, const Input& input, ActionParameters* parameters) {
    const int parameterID = member<int>(action, input, Member::ParameterID);
    const Engine::Class& type = *Engine::Classes::all().find(*input.type->target);
    Engine::Object* object = nullptr;
    void* runtime;
    if (input.kind == Kind::Object) {
        object = Action::AssignFile(parameters, parameterID, member<int>(action, input, Member::ConstantID),
                                    input.type->get(&member<char>(action, input, Member::Field)), type);
        runtime = &member<char>(action, input, Member::RuntimeObject);
    } else {
        if (!member<bool>(action, input, Member::IsPlayer)) return;
        if (Player* player =
                Action::AssignPlayer(member<int>(action, input, Member::PlayerID), parameters, parameterID))
            object = player->object().get(type);
        runtime = &member<char>(action, input, Member::Field);
    }
    input.type->set(runtime, object, object ? type.cast(object) : nullptr);
}

}
