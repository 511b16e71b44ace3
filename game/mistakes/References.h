/*
 * Walks the described fields of an object and hands on the references in them, going down into
 * records and into lists of references or records.
 */
#pragma once
#include <string_view>

#include "engine/core/Field.h"

/// Calls `note` with all objects that the fields refer to, but for those of this name.
template <class Note>
void eachReference(const void* owner, const Engine::Fields& fields, std::string_view except, const Note& note) {
    using Kind = Engine::FieldType::Kind;
    for (const Engine::Field& field : fields) {
        const Engine::FieldType& type = *field.type();
        const void* value = field.in(owner);
        // The name is passed down as well, so fields called so are also skipped in nested records.
        if (field.name == except) continue;
        if (type.kind == Kind::Reference) note(type.get(value));
        if (type.kind == Kind::Record) eachReference(value, type.fields(), except, note);
        if (type.kind != Kind::List) continue;
        const Engine::FieldType& one = *type.item();
        // Lists of plain values hold no references, and lists within lists aren't followed.
        if (one.kind != Kind::Reference && one.kind != Kind::Record) continue;
        for (size_t i = 0; i < type.count(value); ++i) {
            // `at` wants a pointer that isn't const, though the part is only read here.
            const void* part = type.at(const_cast<void*>(value), i);
            if (one.kind == Kind::Reference)
                note(one.get(part));
            else
                eachReference(part, one.fields(), except, note);
        }
    }
}
