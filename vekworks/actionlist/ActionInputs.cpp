/*
 * Resolves the inputs of an action without knowing its class at compile time. For each action
 * class, a prototype is built once while `recording` is set, and the member addresses noted
 * meanwhile become offsets that fit every action of that class. From them comes one Input object
 * per noted input, kept in a cache; it holds no values of its own, so all actions of the class
 * share it. Assign works through these objects in order before a run, first copying a parameter's
 * value into the action, then looking up what it names. Fill makes such values permanent, while
 * Missing, Unset and Expect find mistakes of the author.
 */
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

using Engine::FieldType;
using FieldKind = FieldType::Kind;

namespace {

/// A member that every action of a class has in the same place.
template <class T>
class Member {
public:
    explicit Member(ptrdiff_t offset) : offset(offset) {}
    // The offset counts from the Action part of the object, which is why `of` measures from there
    // too. T has to be the member's real type, because the cast checks nothing.
    T& operator()(Action& action) const { return *reinterpret_cast<T*>(reinterpret_cast<char*>(&action) + offset); }

private:
    ptrdiff_t offset;
};

using Offsets = std::vector<ptrdiff_t>;  // of an input's members, in the order in which its macro names them

/// Ignores 0, because inputs that the action doesn't use are also 0.
std::string missed(bool isThere, std::string_view kind, int id) {
    // With kind "item" and id 7 this gives "There is no item 7". Negative ids are passed over like
    // 0.
    return isThere || id <= 0 ? "" : "There is no " + std::string(kind) + " " + Engine::textOfNumber(id);
}

/// Warns the author about a mistyped id, because some actions silently do nothing if something is missing.
void warnOf(const std::string& missed, const Action& action) {
    if (!missed.empty()) Engine::Log::warnOnce(missed + " (" + action.Place() + ")");
}

}

// ---- One input. Each kind has a class.

class ActionInputs::Input {
public:
    // Whatever the kind, index 1 is the parameter's id. The members of the kind itself are at 0
    // and from 2 on.
    explicit Input(const Offsets& at) : parameterID(at[1]) {}
    virtual ~Input() = default;

    /// Makes its parameter's value the author's own. False if it has to stay with its parameter.
    virtual bool Take(Action& /*action*/, ActionParameters& /*parameters*/) const { return false; }
    /// Finds for a run what the value names.
    virtual void LookUp(Action& /*action*/, ActionParameters* /*parameters*/) const {}
    /// What the author names, but isn't there.
    virtual std::string Missing(Action& /*action*/) const { return ""; }
    /// The field of an object that the author doesn't name; null for any other.
    virtual const void* UnsetObject(Action& /*action*/) const { return nullptr; }
    // True while a player takes the place of the object. Unset then doesn't report the object
    // input just before this one.
    virtual bool TakesPlayer(Action& /*action*/) const { return false; }

    // An id of 0 or more points to a parameter, so 0 is a real id; below 0 the author's own value
    // counts. It is public because the functions at the end of the file read it before they call
    // the input, and Fill changes it.
    const Member<int> parameterID;

protected:
    // Action makes only ActionInputs its friend. This nested class may therefore call the private
    // overloads, but the classes derived from it below may not, so they go through these two
    // functions.
    static Engine::Object* AssetFor(ActionParameters* parameters, int parameterID, Engine::Object* field,
                                    const Engine::Class& type) {
        return Action::AssignObject(parameters, parameterID, field, type);
    }
    static Engine::Object* ObjectFor(ActionParameters* parameters, int parameterID, int constantID,
                                     Engine::Object* field, const Engine::Class& type) {
        return Action::AssignFile(parameters, parameterID, constantID, field, type);
    }
};

namespace {

using Input = ActionInputs::Input;

/// A reference to an object of a class that is only known here.
class Reference {
public:
    // Keeps only a reference to the type, which must outlive this object. The member is treated as
    // a plain address, and the functions of the type do the typed access.
    Reference(const FieldType& type, ptrdiff_t offset) : type(type), reference(offset) {}
    // The target class must be among the registered ones, since the result is dereferenced.
    const Engine::Class& Target() const { return *Engine::Classes::all().find(*type.target); }
    Engine::Object* Get(Action& action) const { return type.get(&reference(action)); }
    void Set(Action& action, Engine::Object* object) const {
        // Passes the object and also its pointer as the target class, because the two addresses
        // can differ. Null is not cast.
        type.set(&reference(action), object, object ? Target().cast(object) : nullptr);
    }
    // The address of the member itself, not of what it refers to. Unset compares it with the
    // fields of the class to find the name.
    const void* In(Action& action) const { return &reference(action); }

private:
    const FieldType& type;
    Member<char> reference;
};

/// INPUT
class ValueInput final : public Input {
public:
    ValueInput(const FieldType& type, const Offsets& at) : Input(at), type(type), offset(at[0]) {}

    bool Take(Action& action, ActionParameters& parameters) const override {
        const int parameter = parameterID(action);
        // T follows from the signature of the function passed in, and it decides as what the
        // member is read and written. It must therefore match the type of the field, as the cases
        // below ensure.
        const auto take = [&]<class T>(T (*assign)(ActionParameters*, int, T)) {
            T& field = Member<T>(offset)(action);
            field = assign(&parameters, parameter, field);
            return true;
        };
        switch (type.kind) {
            case FieldKind::Int:
                return take(Action::AssignInteger);
            case FieldKind::Float:
                return take(Action::AssignFloat);
            // Written out because AssignString takes its field by const reference and so doesn't
            // fit the signature that `take` expects.
            case FieldKind::Text: {
                auto& field = Member<std::string>(offset)(action);
                field = Action::AssignString(&parameters, parameter, field);
                return true;
            }
            case FieldKind::Enumeration: {
                // BoolValue is an enumeration too, so it must be picked out before the general
                // treatment as a number.
                if (*type.self == typeid(BoolValue)) return take(Action::AssignBoolean);
                int& field = Member<int>(offset)(action);
                const int value = Action::AssignInteger(&parameters, parameter, field);
                // A number without a label is not a value of the enumeration, so the field stays
                // as it was. If the labels cover 0 to 3, a parameter of 7 changes nothing. The
                // result is still true, so Fill detaches the parameter even then.
                if (!Engine::labelOfValue(type.name, value).empty()) field = value;
                return true;
            }
            case FieldKind::Reference: {
                const Reference asset(type, offset);
                asset.Set(action, AssetFor(&parameters, parameter, asset.Get(action), asset.Target()));
                return true;
            }
            default:
                // Vector3 has no kind of its own here and is recognised by its type. For any other
                // type the result is false: the field is unchanged and the input stays with its
                // parameter.
                return *type.self == typeid(Engine::Vector3) && take(Action::AssignVector3);
        }
    }

private:
    const FieldType& type;
    ptrdiff_t offset;
};

/// ITEM and DOCUMENT
class NumberedInput final : public Input {
public:
    struct Kind {
        const char* name;
        int (*assign)(ActionParameters* parameters, int parameterID, int field);
        bool (*exists)(int id);
    };
    NumberedInput(const Kind& kind, const Offsets& at) : Input(at), kind(kind), id(at[0]) {}

    bool Take(Action& action, ActionParameters& parameters) const override {
        id(action) = kind.assign(&parameters, parameterID(action), id(action));
        return true;
    }
    void LookUp(Action& action, ActionParameters* parameters) const override {
        // An id that came from a parameter is not reported here. Expect checks it where it is
        // given, so that the warning names the action that supplied it.
        if (!Action::GetParameterWithID(parameters, parameterID(action))) warnOf(Missing(action), action);
    }
    std::string Missing(Action& action) const override {
        return missed(kind.exists(id(action)), kind.name, id(action));
    }

private:
    const Kind& kind;
    Member<int> id;
};

// Each NumberedInput keeps a reference to its Kind, so these two have to exist as long as the
// cached inputs do.
constexpr NumberedInput::Kind items{"item", Action::AssignInvItemID,
                                    [](int id) { return InventoryManager::FindItem(id) != nullptr; }};
constexpr NumberedInput::Kind documents{"document", Action::AssignDocumentID,
                                        [](int id) { return InventoryManager::FindDocument(id) != nullptr; }};

/// TEXT
class TextInput final : public Input {
public:
    explicit TextInput(const Offsets& at) : Input(at), text(at[0]), runtimeText(at[2]) {}

    bool Take(Action& action, ActionParameters& parameters) const override {
        text(action) = Action::AssignString(&parameters, parameterID(action), text(action));
        return true;
    }
    void LookUp(Action& action, ActionParameters* parameters) const override {
        // The result goes into a separate member, so `text` keeps its tokens and can be converted
        // afresh for the next run, perhaps in another language. As Take has run before, tokens in
        // a parameter's text are replaced as well.
        runtimeText(action) = action.ConvertTokens(text(action), parameters);
    }

private:
    Member<std::string> text, runtimeText;
};

/// OBJECT
class ObjectInput final : public Input {
public:
    ObjectInput(const FieldType& type, const Offsets& at)
        : Input(at), object(type, at[0]), constantID(at[2]), runtimeObject(type, at[3]) {}

    void LookUp(Action& action, ActionParameters* parameters) const override {
        // This class has no Take, so the parameter is asked anew at each run and Fill leaves its
        // id alone. The result goes into the runtime member; the author's reference isn't touched.
        runtimeObject.Set(action, ObjectFor(parameters, parameterID(action), constantID(action), object.Get(action),
                                            object.Target()));
    }
    const void* UnsetObject(Action& action) const override {
        // Any one of the three is enough: a parameter, a constant id other than 0, or a direct
        // reference.
        const bool isSet = parameterID(action) >= 0 || constantID(action) || object.Get(action);
        return isSet ? nullptr : object.In(action);
    }

private:
    Reference object;
    Member<int> constantID;
    Reference runtimeObject;
};

/// OR_PLAYER
class OrPlayerInput final : public Input {
public:
    OrPlayerInput(const FieldType& type, const Offsets& at)
        : Input(at), runtimeObject(type, at[0]), isPlayer(at[2]), playerID(at[3]) {}

    void LookUp(Action& action, ActionParameters* parameters) const override {
        // Without the player, the runtime object stays as an earlier input has set it. With the
        // player it is overwritten, so this input must come after the one for the object.
        if (!isPlayer(action)) return;
        const Player* player = Action::AssignPlayer(playerID(action), parameters, parameterID(action));
        // Takes from the player's scene object the part that has the wanted class. If the player
        // isn't in the scene, the runtime object becomes null, even if the author has named an
        // object.
        runtimeObject.Set(action, player ? player->object().get(runtimeObject.Target()) : nullptr);
    }
    bool TakesPlayer(Action& action) const override { return isPlayer(action); }

private:
    Reference runtimeObject;
    Member<bool> isPlayer;
    Member<int> playerID;
};

/// VARIABLE
class VariableInput final : public Input {
public:
    explicit VariableInput(const Offsets& at)
        : Input(at), id(at[0]), location(at[2]), variables(at[3]), constantID(at[4]), runtimeVariable(at[5]) {}

    bool Take(Action& action, ActionParameters& parameters) const override {
        // Only the id is copied. Which variables it belongs to is still decided by the members of
        // the action and by what Find gets from the parameter.
        id(action) = Action::AssignVariableID(&parameters, parameterID(action), id(action));
        return true;
    }
    void LookUp(Action& action, ActionParameters* parameters) const override {
        runtimeVariable(action) = Find(action, parameters, parameterID(action));
        warnOf(missed(runtimeVariable(action), "variable", id(action)), action);
    }
    std::string Missing(Action& action) const override {
        if (action.isAssetFile && location(action) != VariableLocation::Global)
            return "";  // each scene has its own
        // Searches without parameters, since ActionInputs::Missing asks only inputs whose
        // parameter id is below 0. The variable found is not stored in the action.
        return missed(Find(action, nullptr, -1), "variable", id(action));
    }

private:
    RuntimeVariable Find(Action& action, ActionParameters* parameters, int parameter) const {
        return action.AssignVariable(parameters, parameter, location(action), id(action), variables(action),
                                     constantID(action));
    }

    Member<int> id;
    Member<VariableLocation> location;
    Member<Engine::Ref<Variables>> variables;
    Member<int> constantID;
    Member<RuntimeVariable> runtimeVariable;
};

// The inputs that take `type` keep a reference to it, so it must last as long as the cache. A new
// kind needs a case here, because the callers use the result without a test for null.
std::shared_ptr<const Input> make(ActionInputs::Kind kind, const FieldType& type, const Offsets& at) {
    switch (kind) {
        case ActionInputs::Kind::Value:
            return std::make_shared<ValueInput>(type, at);
        case ActionInputs::Kind::Item:
            return std::make_shared<NumberedInput>(items, at);
        case ActionInputs::Kind::Document:
            return std::make_shared<NumberedInput>(documents, at);
        case ActionInputs::Kind::Text:
            return std::make_shared<TextInput>(at);
        case ActionInputs::Kind::Object:
            return std::make_shared<ObjectInput>(type, at);
        case ActionInputs::Kind::Player:
            return std::make_shared<OrPlayerInput>(type, at);
        case ActionInputs::Kind::Variable:
            return std::make_shared<VariableInput>(at);
    }
    return nullptr;
}

}

// ---- All inputs of a class

const ActionInputs& ActionInputs::of(const Action& action) {
    static std::unordered_map<const Engine::Class*, ActionInputs> all;
    const Engine::Class& type = action.type();
    const auto [known, isNew] = all.try_emplace(&type);
    // A class that can't be created, such as an abstract one, keeps its empty entry and so has no
    // inputs.
    if (!isNew || !type.make) return known->second;

    std::vector<Noted> noted;
    // The previous target is put back afterwards. This lets one recording take place inside
    // another, and actions created later don't write into the local list when it is gone.
    auto* const outer = std::exchange(recording, &noted);
    const std::unique_ptr<Engine::Object> prototype = type.make();
    recording = outer;
    const char* start = reinterpret_cast<const char*>(dynamic_cast<const Action*>(prototype.get()));
    for (const Noted& one : noted) {
        Offsets offsets;
        // If the Action part of the prototype starts at address 1000 and two members lie at 1200
        // and 1204, the offsets are 200 and 204. The order of members and of inputs is kept,
        // because the constructors above go by index and Unset by neighbours.
        for (const void* member : one.members) offsets.push_back(static_cast<const char*>(member) - start);
        known->second.inputs.push_back(make(one.kind, *one.type(), offsets));
    }
    return known->second;
}

void ActionInputs::Assign(Action& action, ActionParameters* parameters) const {
    for (const auto& input : inputs) {
        // Take comes first because LookUp reads the fields that it overwrites. With 0.2 in a field
        // and 0.5 in its parameter, the field holds 0.5 from here on. The parameter id remains, so
        // the next run can bring another value. `parameters` is dereferenced only if a parameter
        // was found in it.
        if (Action::GetParameterWithID(parameters, input->parameterID(action))) input->Take(action, *parameters);
        input->LookUp(action, parameters);
    }
}

void ActionInputs::Fill(Action& action, ActionParameters& values) {
    for (const auto& input : of(action).inputs) {
        int& parameterID = input->parameterID(action);
        // Once the value is copied, -1 cuts the tie: an INPUT with parameter 3 no longer follows
        // that parameter in later runs. If Take returns false, as for objects and players, the 3
        // stays and is resolved at each run. Nothing is looked up here.
        if (Action::GetParameterWithID(&values, parameterID) && input->Take(action, values)) parameterID = -1;
    }
}

std::vector<std::string> ActionInputs::Missing(Action& action) {
    std::vector<std::string> all;
    for (const auto& input : of(action).inputs) {
        // What a parameter will supply is not known yet, so such an input is left out.
        const bool isGiven = input->parameterID(action) >= 0;
        if (std::string missing = isGiven ? "" : input->Missing(action); !missing.empty())
            all.push_back(std::move(missing));
    }
    return all;
}

std::vector<std::string_view> ActionInputs::Unset(const Action& constant) {
    // The members can only be reached through a non-const action, but nothing is written to it
    // here.
    auto& action = const_cast<Action&>(constant);
    std::vector<std::string_view> names;
    const auto& all = of(action).inputs;
    for (size_t i = 0; i < all.size(); ++i) {
        const void* unset = all[i]->UnsetObject(action);
        // Looks one input ahead: if input 2 is an unset object and input 3 takes the player, the
        // object isn't needed and its name is not reported.
        if (!unset || (i + 1 < all.size() && all[i + 1]->TakesPlayer(action))) continue;
        for (const Engine::Field& field : action.type().fields())
            if (field.in(action.type().cast(&action)) == unset) names.push_back(field.name);
    }
    return names;
}

void ActionInputs::Expect(const Action& giver, const ActionParameter& given) {
    // For these two types the number is the id of an item or document. Parameters of other types
    // pass without a check.
    const int id = given.intValue;
    if (given.parameterType == ParameterType::InventoryItem)
        warnOf(missed(items.exists(id), items.name, id), giver);
    if (given.parameterType == ParameterType::Document)
        warnOf(missed(documents.exists(id), documents.name, id), giver);
}

}
