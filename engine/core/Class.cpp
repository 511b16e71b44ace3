#include "engine/core/Class.h"

#include <map>
#include <typeindex>
#include <unordered_map>

#include "engine/core/ClassNames.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"

namespace Engine {

namespace {

std::map<std::string, const Class*, std::less<>>& byName() {
    static std::map<std::string, const Class*, std::less<>> names;
    return names;
}

}

const std::map<std::string, const Class*, std::less<>>& classNames() {
    return byName();
}

struct Classes::Data {
    using Property = std::pair<void* (*)(Object*), Accessor>;  // the cast to the class that has the property

    std::unordered_map<std::type_index, const Class*> byPointer;
    std::multimap<std::string, std::pair<const Class*, Operation>, std::less<>> operations;
    std::multimap<std::string, std::pair<const Class*, Property>, std::less<>> properties;
};

Classes::Classes() : data(std::make_unique<Data>()) {}

Classes& Classes::all() {
    static Classes classes;
    return classes;
}

void Classes::add(const Class& type) {
    const Class& known = *byName().emplace(type.name, &type).first->second;
    if (*known.pointerType != *type.pointerType)
        Log::warning("Two classes are named " + std::string(type.name) + "; data can reach only the first");
    data->byPointer.emplace(*type.pointerType, &type);
}

namespace {

template <class Table, class Entry>
void addFor(Table& table, const char* name, const Class& owner, Entry entry) {
    for (auto [at, end] = table.equal_range(name); at != end; ++at)
        if (at->second.first == &owner) return;  // tables may be registered more than once
    table.emplace(name, std::pair(&owner, std::move(entry)));
}

bool isBasedOn(const Class& one, const Class& other) {
    return one.make && other.cast(one.make().get());
}

/// Finds what was registered under this name for the object's class, or else for the nearest of its bases.
template <class Table>
auto findFor(Table& table, std::string_view name, Object& object) -> const
    typename Table::mapped_type::second_type* {
    const typename Table::mapped_type* nearest = nullptr;
    for (auto [at, end] = table.equal_range(name); at != end; ++at) {
        const Class& owner = *at->second.first;
        if (&owner == &object.type()) return &at->second.second;
        if (owner.cast(&object) && !(nearest && isBasedOn(*nearest->first, owner))) nearest = &at->second;
    }
    return nearest ? &nearest->second : nullptr;
}

}

void Classes::addOperation(const char* name, const Class& owner, Operation operation) {
    addFor(data->operations, name, owner, std::move(operation));
}

void Classes::addProperty(const char* name, const Class& owner, Accessor accessor) {
    const auto cast = owner.cast;
    addFor(data->properties, name, owner, std::pair(cast, accessor));
}

const Class* Classes::find(std::string_view name) const {
    const auto found = byName().find(name);
    if (found != byName().end()) return found->second;
    const size_t point = name.rfind('.');
    return point == name.npos ? nullptr : find(name.substr(point + 1));
}

const Class* Classes::find(const std::type_info& pointerType) const {
    const auto found = data->byPointer.find(pointerType);
    return found == data->byPointer.end() ? nullptr : found->second;
}

bool Classes::call(Object& object, std::string_view operation, const Argument& argument) const {
    const Operation* found = findFor(data->operations, operation, object);
    if (found) (*found)(object, argument);
    return found;
}

namespace {

/// Takes the first name off a path such as "colour.a".
std::string_view takeName(std::string_view& path) {
    const std::string_view name = path.substr(0, path.find('.'));
    path.remove_prefix(std::min(name.size() + 1, path.size()));
    return name;
}

/// For a type that consists of numbers.
Accessor accessorOf(const FieldType* type) {
    if (type == typeOf<float>()) return Accessor::of<float>();
    if (type == typeOf<Vector2>()) return Accessor::of<Vector2>();
    if (type == typeOf<Vector3>()) return Accessor::of<Vector3>();
    if (type == typeOf<Vector4>()) return Accessor::of<Vector4>();
    if (type == typeOf<Colour>()) return Accessor::of<Colour>();
    if (type == typeOf<Rect>()) return Accessor::of<Rect>();
    return {};
}

/// Follows the path through records to a field. What remains of the path is the name of a part.
Classes::Value findField(Object& object, std::string_view& path) {
    void* owner = object.type().cast(&object);
    for (auto fields = object.type().fields; fields;) {
        const Field* field = fields().find(takeName(path));
        if (!field) break;
        owner = field->in(owner);
        const FieldType* type = field->type();
        if (type->kind != FieldType::Kind::Record || path.empty()) return {owner, accessorOf(type)};
        fields = type->fields;
    }
    return {};
}

}

Classes::Value Classes::value(Object& object, std::string_view name) const {
    std::string_view rest = name;
    const auto* property = findFor(data->properties, takeName(rest), object);
    Value value;
    if (property)
        value = {property->first(&object), property->second};
    else
        value = findField(object, rest = name);
    if (!value.accessor.get) return {};
    value.parts = value.accessor.parts;
    if (rest.empty()) return value;

    const size_t part = std::min(std::string_view("xyzw").find(rest), std::string_view("rgba").find(rest));
    if (rest.size() > 1 || part >= size_t(value.parts)) return {};
    value.part = int(part);
    value.parts = 1;
    return value;
}

std::string Classes::textOf(const Argument& argument) {
    if (const auto* text = std::get_if<std::string>(&argument)) return *text;
    if (const auto* number = std::get_if<float>(&argument)) return textOfNumber(*number);
    return {};
}

float Classes::numberOf(const Argument& argument) {
    if (const auto* number = std::get_if<float>(&argument)) return *number;
    const auto* text = std::get_if<std::string>(&argument);
    if (!text || text->empty()) return 0;
    if (*text == "true" || *text == "True") return 1;
    if (*text == "false" || *text == "False") return 0;
    const std::optional<float> number = numberOfText<float>(*text);
    if (!number)
        Log::warnOnce("\"" + *text + "\" is given where a number, true or false is expected, and counts as 0");
    return number.value_or(0);
}

}
