/*
 * Walks JSON values and field descriptions side by side and writes straight into objects in
 * memory. read() chooses by the kind of field and recurses through records, lists and owned
 * objects, while nested Place objects keep the path for warnings and the depth. References are
 * only noted in `pending`, with raw addresses into the objects being filled. So resolve() has to
 * run after the reading, while those objects still exist at the same addresses.
 */
#include "engine/core/Reader.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/ClassNames.h"
#include "engine/core/Labels.h"
#include "engine/core/Log.h"
#include "engine/core/Similar.h"

namespace Engine {

using Kind = FieldType::Kind;

void Reader::warn(std::string_view message) const {
    std::string text = file;
    if (!place.empty()) text += ": " + place;
    Log::warnOnce(text.append(": ").append(message));
}

// A class that is registered but was refused, such as one without `make`, gets the first message.
// Suggestions name only classes that can be created.
std::string Reader::noClass(const std::string& missing) {
    if (Classes::all().find(missing)) return "the class \"" + missing + "\" can't be used here";
    Similar similar(missing);
    for (const auto& [name, type] : classNames())
        if (type->make) similar.add(name);
    return "there is no class \"" + missing + "\"" + similar.suggestion();
}

// Depth counts the living Places, so fields and list items add to it as well as objects. At 500 a
// value is still read, at 501 it is left out, which bounds the recursion of read().
bool Reader::isTooDeep() const {
    constexpr int deepest = 500;
    if (depth > deepest)
        Log::warnOnce(file + ": objects are nested more than " + std::to_string(deepest) +
                      " deep; those further in are left out");
    return depth > deepest;
}

// Goes by the keys in the JSON and not by the fields, so a field that isn't mentioned keeps its
// default.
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
    // With the separators of the other Places, a warning's place reads like: items [2]/Lamp.color
    const Place here(*this, type->name, '/');
    readFields(type->cast(object.get()), type->fields(), from, {"class"});
    return object;
}

std::unique_ptr<Object> Reader::readStandIn(const Json& from, const Class* base) {
    if (!base || !base->make || from.is_null()) return nullptr;
    std::unique_ptr<Object> object = base->make();
    // Goes by the fields of the base, so keys that belong only to the class that couldn't be used
    // are passed over without a warning.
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
        // The value counts and not its spelling: 3.0 is accepted for an Int, 3.5 is not.
        if (number != std::floor(number)) return false;
        if (type.kind == Kind::Long) {
            // A double can't hold every large whole number, so a Long must be written as an
            // integer and is read again from the JSON. The sign is tested first because a negative
            // number would wrap as uint64_t; 9223372036854775808 is refused because it exceeds
            // int64_t.
            if (!from.is_number_integer() || (number > 0 && !std::in_range<int64_t>(from.get<uint64_t>())))
                return false;
            *static_cast<int64_t*>(to) = from.get<int64_t>();
        } else {
            // The range of int is lopsided: -2147483648 passes, 2147483648 does not.
            if (std::abs(number) > 2147483648.0 || number == 2147483648.0) return false;
            *static_cast<int*>(to) = int(number);
        }
    }
    return true;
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
            // For a Value, the name of its type serves as the message, unless it is empty.
            return *type.name ? type.name : "this has the wrong form";
    }
}

}

void Reader::readReference(void* to, const FieldType& type, const Json& from) {
    if (from.is_null() || (from.is_string() && from.get_ref<const std::string&>().empty())) {
        type.set(to, nullptr, nullptr);
    } else if (from.is_string()) {
        // The place and the owner are copied because both have moved on when resolve() runs. `to`
        // is kept as it is, so the reference must not move until then.
        pending.push_back({to, &type, from.get<std::string>(), place, owner});
    } else {
        warn(expected(type));
    }
}

void Reader::readEnumeration(void* to, const FieldType& type, const Json& from) {
    std::optional<int> value;
    if (from.is_string()) value = valueOfLabel(type.name, from.get_ref<const std::string&>());
    if (from.is_number_integer()) {
        const auto number = from.get<int64_t>();
        // The range is tested before the conversion, or 4294967296 would be cut to 0 and could
        // pass as a label's value. Numbers without a label are refused.
        if (std::in_range<int>(number) && !labelOfValue(type.name, int(number)).empty()) value = int(number);
    }
    if (value)
        *static_cast<int*>(to) = *value;
    else
        warn("one of these is expected, in quotation marks: " + std::string(type.name));
}

void Reader::readOwned(void* to, const FieldType& type, const Json& from) {
    const Class* target = Classes::all().find(*type.target);
    // readObject() may note references that point into the new object. If that object has the
    // wrong class, it is destroyed, and cutting the list back to this size keeps resolve() from
    // writing into freed memory.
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
    // Enumerations, references and owned objects give their own warnings and leave this true, so
    // they aren't reported twice.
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
            // The list gets its full size before the first item is read, because references within
            // items are noted by address and later growth could move them.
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
    // Empties `pending` before the loop, so a reference noted while `find` runs can't disturb the
    // iteration; it waits for the next call.
    for (Pending& reference : std::exchange(pending, {})) {
        const Class* target = Classes::all().find(*reference.type->target);
        // Brings back the situation in which the reference was read, so that warn() names its
        // place and `find` can look at its owner.
        place = std::move(reference.place);
        owner = reference.owner;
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
    // The place was assigned directly, without a Place whose destructor would shorten it again, so
    // it is cleared by hand.
    place.clear();
    owner = nullptr;
}

}
