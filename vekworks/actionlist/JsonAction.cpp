#include "vekworks/actionlist/JsonAction.h"

#include <nlohmann/json.hpp>

#include "engine/core/ClassOf.h"
#include "engine/core/Curve.h"
#include "engine/core/Numbers.h"
#include "engine/core/Reader.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/Action.h"

namespace Vek {

using Engine::FieldType;
using Engine::Json;

namespace {

Json written(const void* value, const FieldType& type);

Json writtenFields(const void* owner, const Engine::Fields& fields) {
    Json all = Json::object();
    for (const Engine::Field& field : fields) {
        Json value = written(field.in(owner), *field.type());
        if (!value.is_discarded()) all[field.name] = std::move(value);
    }
    return all;
}

/// Curves, vectors, colours and rectangles.
Json writtenNumbers(const void* value, const FieldType& type) {
    if (type.self == &typeid(Engine::Curve)) {
        Json keys = Json::array();
        for (const auto& key : static_cast<const Engine::Curve*>(value)->keys())
            keys.push_back({key.time, key.value, key.in, key.out});
        return keys;
    }
    for (const std::type_info* numbers : {&typeid(Engine::Vector2), &typeid(Engine::Vector3),
                                          &typeid(Engine::Vector4), &typeid(Engine::Colour), &typeid(Engine::Rect)})
        if (type.self == numbers) {
            const auto* first = static_cast<const float*>(value);
            return std::vector<float>(first, first + type.size / sizeof(float));
        }
    return Json(Json::value_t::discarded);
}

/// Returns a discarded value if the type can't be converted. The field then keeps its default.
Json written(const void* value, const FieldType& type) {
    using Kind = FieldType::Kind;
    switch (type.kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(value);
        case Kind::Int:
        case Kind::Enumeration:
            return *static_cast<const int*>(value);
        case Kind::Long:
            return *static_cast<const int64_t*>(value);
        case Kind::Float:
            return *static_cast<const float*>(value);
        case Kind::Double:
            return *static_cast<const double*>(value);
        case Kind::Text:
            return *static_cast<const std::string*>(value);
        case Kind::Record:
            return writtenFields(value, type.fields());
        case Kind::List: {
            Json all = Json::array();
            for (size_t i = 0; i < type.count(value); ++i)
                all.push_back(written(type.at(const_cast<void*>(value), i), *type.item()));
            return all;
        }
        case Kind::Reference: {
            const Engine::Object* object = type.get(value);
            const bool isInList = dynamic_cast<const Action*>(object);  // the copy isn't in that list
            return object && !isInList ? Engine::textOfNumber(object->instanceID()) : "";
        }
        case Kind::Owned: {
            Engine::Object* object = type.get(value);
            if (!object) return Json(Json::value_t::discarded);
            Json all = writtenFields(object->type().cast(object), object->type().fields());
            all["class"] = object->type().name;
            return all;
        }
        case Kind::Value:
            break;
    }
    return writtenNumbers(value, type);
}

Engine::Object* findNumbered(std::string_view number) {
    const int id = Engine::numberOfText<int>(number).value_or(0);
    for (Engine::Asset* asset : Engine::Assets::allLoaded())
        if (asset->instanceID() == id) return asset;
    for (Engine::Component* component : Engine::Scenes::findAll<Engine::Component>(true)) {
        if (component->instanceID() == id) return component;
        if (component->object().instanceID() == id) return &component->object();
    }
    return nullptr;
}

}

JsonAction::JsonAction(std::string className, std::string jsonData, size_t endings)
    : className(std::move(className)),
      jsonData(std::move(jsonData)),
      endingReferencesBuffer(endings),
      endingOverrideIndex(endings) {}

std::shared_ptr<Action> JsonAction::CreateAction() const {
    std::shared_ptr<Action> action = Action::CreateNew(className);
    const Json fields = Json::parse(jsonData, nullptr, false);
    if (!action || !fields.is_object()) return action;
    Engine::Reader reader(className);
    reader.readFields(action->type().cast(action.get()), action->type().fields(), fields);
    reader.resolve([](std::string_view number, const Engine::Class& /*target*/) { return findNumbered(number); });
    return action;
}

JsonAction JsonAction::Of(const Action& action) {
    const Engine::Class& type = action.type();
    const Json fields = writtenFields(type.cast(const_cast<Action*>(&action)), type.fields());
    return {type.name, fields.dump(), action.endings.size()};
}

}
