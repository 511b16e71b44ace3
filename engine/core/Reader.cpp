#include "engine/core/Reader.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/ClassNames.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Similar.h"
#include "engine/core/Split.h"

namespace Engine {

using Kind = FieldType::Kind;

void Reader::warn(std::string_view message) const {
    std::string text = file;
    if (!place.empty()) text += ": " + place;
    Log::warnOnce(text.append(": ").append(message));
}

std::string Reader::noClass(const std::string& missing) {
    if (Classes::all().find(missing)) return "the class \"" + missing + "\" can't be used here";
    Similar similar(missing);
    for (const auto& [name, type] : classNames())
        if (type->make) similar.add(name);
    return "there is no class \"" + missing + "\"" + similar.suggestion();
}

bool Reader::isTooDeep() const {
    constexpr int deepest = 500;
    if (depth > deepest)
        Log::warnOnce(file + ": objects are nested more than " + std::to_string(deepest) +
                      " deep; those further in are left out");
    return depth > deepest;
}

void Reader::readFields(void* to, const Fields& fields, const Json& from,
                        std::initializer_list<std::string_view> known) {
    for (const auto& [key, value] : from.items()) {
        if (const Field* field = fields.find(key)) {
            const Place here(*this, key);
            read(field->in(to), *field->type(), value);
        } else if (std::ranges::find(known, key) == known.end() && !key.starts_with("//")) {
            Similar similar(key);
            for (const Field& own : fields) similar.add(own.name);
            warn("there is no field \"" + key + "\"" + similar.suggestion());
        }
    }
}

std::unique_ptr<Object> Reader::readObject(const Json& from) {
    const auto name = from.is_object() ? from.find("class") : from.end();
    if (!from.is_object() || name == from.end() || !name->is_string()) {
        warn("an object with a \"class\" is expected here");
        return nullptr;
    }
    const Class* type = Classes::all().find(name->get_ref<const std::string&>());
    if (!type || !type->make) {
        warn(noClass(name->get_ref<const std::string&>()));
        return nullptr;
    }
    std::unique_ptr<Object> object = type->make();
    const Place here(*this, type->name, '/');
    readFields(type->cast(object.get()), type->fields(), from, {"class"});
    return object;
}

std::unique_ptr<Object> Reader::readStandIn(const Json& from, const Class* base) {
    if (!base || !base->make || from.is_null()) return nullptr;
    std::unique_ptr<Object> object = base->make();
    for (const Field& field : base->fields()) {
        const auto value = from.is_object() ? from.find(field.name) : from.end();
        if (value != from.end()) read(field.in(base->cast(object.get())), *field.type(), *value);
    }
    return object;
}

bool fitsFloat(const Json& from) {
    return from.is_number() && std::isfinite(from.get<float>());
}

bool Reader::readNumber(void* to, const FieldType& type, const Json& from) {
    if (!from.is_number()) return false;
    const double number = from.get<double>();
    if (type.kind == Kind::Float) {
        if (!fitsFloat(from)) return false;
        *static_cast<float*>(to) = float(number);
    } else if (type.kind == Kind::Double) {
        *static_cast<double*>(to) = number;
    } else {
        if (number != std::floor(number)) return false;
        if (type.kind == Kind::Long) {
            if (!from.is_number_integer() || (number > 0 && !std::in_range<int64_t>(from.get<uint64_t>())))
                return false;
            *static_cast<int64_t*>(to) = from.get<int64_t>();
        } else {
            if (std::abs(number) > 2147483648.0 || number == 2147483648.0) return false;
            *static_cast<int*>(to) = int(number);
        }
    }
    return true;
}

namespace {

/// Searches an enumeration's declaration until `isSought` accepts an entry.
template <class IsSought>
std::optional<std::pair<std::string_view, int>> findLabel(std::string_view declaration, IsSought isSought) {
    for (int value = 0; !declaration.empty(); ++value) {
        const size_t comma = declaration.find(',');
        std::string_view entry = trimmed(declaration.substr(0, comma));
        if (const size_t equals = entry.find('='); equals != entry.npos) {
            value = numberOfText<int>(entry.substr(equals + 1)).value_or(value);
            entry = trimmed(entry.substr(0, equals));
        }
        if (isSought(entry, value)) return std::pair(entry, value);
        declaration = comma == declaration.npos ? std::string_view() : declaration.substr(comma + 1);
    }
    return std::nullopt;
}

}

std::optional<int> valueOfLabel(std::string_view declaration, std::string_view label) {
    const auto found = findLabel(declaration, [&](std::string_view entry, int) { return entry == label; });
    return found ? std::optional(found->second) : std::nullopt;
}

std::string_view labelOfValue(std::string_view declaration, int value) {
    const auto found = findLabel(declaration, [&](std::string_view, int entry) { return entry == value; });
    return found ? found->first : std::string_view();
}

namespace {

const char* expected(const FieldType& type) {
    switch (type.kind) {
        case Kind::Bool:
            return "true or false is expected";
        case Kind::Int:
        case Kind::Long:
            return "a whole number is expected";
        case Kind::Float:
        case Kind::Double:
            return "a number is expected";
        case Kind::Text:
            return "a text is expected";
        case Kind::Record:
            return "an object in { } is expected";
        case Kind::List:
            return "a list in [ ] is expected";
        case Kind::Reference:
            return "a path or an address is expected";
        default:
            return *type.name ? type.name : "this has the wrong form";
    }
}

}

void Reader::readReference(void* to, const FieldType& type, const Json& from) {
    if (from.is_null() || (from.is_string() && from.get_ref<const std::string&>().empty())) {
        type.set(to, nullptr, nullptr);
    } else if (from.is_string()) {
        pending.push_back({to, &type, from.get<std::string>(), place});
    } else {
        warn(expected(type));
    }
}

void Reader::readEnumeration(void* to, const FieldType& type, const Json& from) {
    std::optional<int> value;
    if (from.is_string()) value = valueOfLabel(type.name, from.get_ref<const std::string&>());
    if (from.is_number_integer()) {
        const auto number = from.get<int64_t>();
        if (std::in_range<int>(number) && !labelOfValue(type.name, int(number)).empty()) value = int(number);
    }
    if (value)
        *static_cast<int*>(to) = *value;
    else
        warn("one of these is expected, in quotation marks: " + std::string(type.name));
}

void Reader::readOwned(void* to, const FieldType& type, const Json& from) {
    const Class* target = Classes::all().find(*type.target);
    const size_t before = pending.size();
    std::unique_ptr<Object> object = readObject(from);
    if (object && !(target && target->cast(object.get()))) {
        warn(std::string("a ") + object->type().name + " does not belong here");
        object = nullptr;
        pending.resize(before);  // with the references that it contains
    }
    if (!object) object = readStandIn(from, target);
    if (!object) return;
    void* asTarget = target->cast(object.get());
    type.own(to, std::move(object), asTarget);
}

void Reader::read(void* to, const FieldType& type, const Json& from) {
    if (isTooDeep()) return;
    bool fits = true;
    switch (type.kind) {
        case Kind::Bool:
            if ((fits = from.is_boolean())) *static_cast<bool*>(to) = from.get<bool>();
            break;
        case Kind::Int:
        case Kind::Long:
        case Kind::Float:
        case Kind::Double:
            fits = readNumber(to, type, from);
            break;
        case Kind::Text:
            if ((fits = from.is_string())) *static_cast<std::string*>(to) = from.get_ref<const std::string&>();
            break;
        case Kind::Enumeration:
            readEnumeration(to, type, from);
            break;
        case Kind::Value:
            fits = type.read(to, from, *this);
            break;
        case Kind::Record:
            if ((fits = from.is_object())) readFields(to, type.fields(), from);
            break;
        case Kind::List:
            if (!(fits = from.is_array())) break;
            type.resize(to, 0);  // drop the default items
            type.resize(to, from.size());
            for (size_t i = 0; i < from.size(); ++i) {
                const Place here(*this, "[" + std::to_string(i) + "]", ' ');
                read(type.at(to, i), *type.item(), from[i]);
            }
            break;
        case Kind::Reference:
            readReference(to, type, from);
            break;
        case Kind::Owned:
            readOwned(to, type, from);
            break;
    }
    if (!fits) warn(expected(type));
}

void Reader::resolve(const Finder& find, const Suggester& suggest) {
    for (Pending& reference : std::exchange(pending, {})) {
        const Class* target = Classes::all().find(*reference.type->target);
        place = std::move(reference.place);
        if (!target) {
            warn("the class this refers to is not registered");
            continue;
        }
        const std::optional<Object*> found = find(reference.path, *target);
        if (!found) continue;
        if (Object* object = *found) {
            if (void* asTarget = target->cast(object))
                reference.type->set(reference.reference, object, asTarget);
            else
                warn("\"" + reference.path + "\" is no " + target->name);
        } else {
            warn("there is no " + std::string(target->name) + " \"" + reference.path + "\"" +
                 (suggest ? suggest(reference.path, *target) : ""));
        }
    }
    place.clear();
}

// ---- Copies

void FieldCopier::copy(void* to, const void* from, const Fields& fields) const {
    for (const Field& field : fields) copyValue(field.in(to), field.in(from), *field.type());
    for (const auto& [offset, assign] : fields.kept())
        assign(static_cast<char*>(to) + offset, static_cast<const char*>(from) + offset);
}

void FieldCopier::copyValue(void* to, const void* from, const FieldType& type) const {
    switch (type.kind) {
        case Kind::Record:
            copy(to, from, type.fields());
            break;
        case Kind::List: {
            const Kind item = type.item()->kind;
            if (item != Kind::Record && item != Kind::List && item != Kind::Reference && item != Kind::Owned) {
                type.assign(to, from);
                break;
            }
            const size_t count = type.count(from);
            type.resize(to, count);
            for (size_t i = 0; i < count; ++i)
                copyValue(type.at(to, i), type.at(const_cast<void*>(from), i), *type.item());
            break;
        }
        case Kind::Reference: {
            Object* target = type.get(from);
            Object* copied = target && redirect ? redirect(target) : nullptr;
            if (copied)
                type.set(to, copied, Classes::all().find(*type.target)->cast(copied));
            else
                type.assign(to, from);
            break;
        }
        case Kind::Owned: {
            Object* original = type.get(from);
            if (!original) {
                type.assign(to, from);
                break;
            }
            const Class& kind = original->type();
            std::unique_ptr<Object> made = kind.make();
            copy(kind.cast(made.get()), kind.cast(original), kind.fields());
            void* asTarget = Classes::all().find(*type.target)->cast(made.get());
            type.own(to, std::move(made), asTarget);
            break;
        }
        default:
            type.assign(to, from);
    }
}

// ---- Values

namespace {

template <int N>
bool readVector(float* to, const Json& from) {
    if (!from.is_array() || from.size() != N) return false;
    for (const Json& part : from)
        if (!fitsFloat(part)) return false;
    for (int i = 0; i < N; ++i) to[i] = from[i].get<float>();
    return true;
}

}

bool ValueText<Vector2>::read(Vector2& to, const Json& from, Reader&) {
    return readVector<2>(&to.x, from);
}
bool ValueText<Vector3>::read(Vector3& to, const Json& from, Reader&) {
    return readVector<3>(&to.x, from);
}
bool ValueText<Vector4>::read(Vector4& to, const Json& from, Reader&) {
    return readVector<4>(&to.x, from);
}
bool ValueText<Rect>::read(Rect& to, const Json& from, Reader&) {
    return readVector<4>(&to.x, from);
}

bool ValueText<Argument>::read(Argument& to, const Json& from, Reader&) {
    if (from.is_null())
        to = {};
    else if (from.is_boolean())
        to = from.get<bool>() ? 1.0f : 0.0f;
    else if (fitsFloat(from))
        to = from.get<float>();
    else if (from.is_string())
        to = from.get<std::string>();
    else
        return false;
    return true;
}

bool ValueText<Colour>::read(Colour& to, const Json& from, Reader&) {
    if (readVector<4>(&to.r, from)) return true;
    if (readVector<3>(&to.r, from)) {
        to.a = 1;
        return true;
    }
    if (!from.is_string()) return false;
    const std::optional<Colour> colour = colourOf(from.get_ref<const std::string&>());
    to = colour.value_or(to);
    return colour.has_value();
}

}
