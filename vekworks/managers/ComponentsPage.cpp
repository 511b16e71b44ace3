/*
 * Builds the text of a Markdown page that has one list entry per component class. For each
 * registered class, componentsPage makes a temporary instance and reads the defaults straight from
 * its fields. fieldsOf writes the names and valueOf what stands behind them, and the two call each
 * other for nested records. The instance only has to live until its line is written, because both
 * return finished strings.
 */
#include "vekworks/managers/ComponentsPage.h"

#include <nlohmann/json.hpp>

#include "engine/core/Class.h"
#include "engine/core/ClassNames.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/scene/Component.h"

namespace Vek {

namespace {

using Engine::Field;
using Engine::FieldType;
using Kind = FieldType::Kind;

// The blank line at the end keeps the paragraph apart from the list that componentsPage appends.
constexpr const char* introduction = R"(# What objects can be made of

Every component with its fields. Behind each field stands what it is when nobody writes it; in brackets, what it can be;
with a capital letter, what it names: a thing of the scene by its path, a file by its address. What stands in { } is an
object with these fields, in [ ] a list. `README.md` shows how the usual ones are used, and `actions.md` has what lists can
do. The program writes this page: `./play --components > content/components.md`.

)";

std::string labelsOf(const FieldType& type) {
    // For an enumeration, the type's name holds its entries: "Software=0, Hardware=2" gives
    // "(Software, Hardware)". An entry without "=" is kept whole.
    const auto labelOf = [](std::string_view entry) { return Engine::trimmed(entry.substr(0, entry.find('='))); };
    return "(" + Engine::joined(Engine::split(type.name, ','), ", ", labelOf) + ")";
}

std::string targetOf(const FieldType& type) {
    const Engine::Class* target = Engine::Classes::all().find(*type.target);
    return target ? target->name : "";
}

std::string fieldsOf(const Engine::Fields& fields, const void* prototype, int depth);

std::string valueOf(const FieldType& type, const void* value, int depth) {
    constexpr int deepest = 2;
    // Relies on Bool, Int, Float and Text standing first in Kind, with Text the last of them,
    // since these are the kinds whose value is dereferenced below.
    const bool isPlain = type.kind <= Kind::Text;
    if (isPlain && !value) return "";  // for the entries of a list, which have no prototype
    switch (type.kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(value) ? "true" : "false";
        case Kind::Int:
            return Engine::textOfNumber(*static_cast<const int*>(value));
        case Kind::Float:
            return Engine::textOfNumber(*static_cast<const float*>(value));
        case Kind::Text:
            return '"' + *static_cast<const std::string*>(value) + '"';
        case Kind::Enumeration:
            return labelsOf(type);
        case Kind::Reference:
        case Kind::Owned:
            return targetOf(type);
        case Kind::Record:
            // Depth counts nested records, not lists. Fields of the component have depth 0, so two
            // levels of records are written out and a third becomes "{}". This also ends the
            // recursion for a record that contains a list of its own type.
            return depth < deepest ? "{" + fieldsOf(type.fields(), value, depth + 1) + "}" : "{}";
        case Kind::List:
            // A list shows what one entry looks like, not its default contents. A list of numbers
            // gives "[]", one of records "[{...}]" with field names but no plain defaults.
            return "[" + valueOf(*type.item(), nullptr, depth) + "]";
        default:
            return "";
    }
}

std::string fieldsOf(const Engine::Fields& fields, const void* prototype, int depth) {
    return Engine::joined(fields, ", ", [&](const Field& field) {
        // Without a prototype there is no address to compute, so null is passed on. The const_cast
        // is only there to call in(), as nothing is written through the pointer.
        const std::string value =
            valueOf(*field.type(), prototype ? field.in(const_cast<void*>(prototype)) : nullptr, depth);
        return "`" + std::string(field.name) + "`" + (value.empty() ? "" : " ") + value;
    });
}

}

std::string componentsPage() {
    std::string page = introduction;
    for (const auto& [name, type] : Engine::classNames()) {
        const std::unique_ptr<Engine::Object> made = type->make ? type->make() : nullptr;
        // Also skips classes that can't be made, since the cast of a null pointer gives null.
        if (!dynamic_cast<Engine::Component*>(made.get())) continue;
        const std::string fields = fieldsOf(type->fields(), type->cast(made.get()), 0);
        page += "- `" + name + "`" + (fields.empty() ? "" : ": " + fields) + "\n";
    }
    return page;
}

}
