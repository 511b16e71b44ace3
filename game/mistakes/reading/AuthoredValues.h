#pragma once
#include <string_view>

#include "engine/core/Class.h"
#include "engine/core/Field.h"

/// Something that an author can write, also in a list or a record within others.
struct AuthoredValue {
    std::string_view field;
    const Engine::FieldType& type;
    const void* value;
    const void* owner;  // with the field and those beside it
    const Engine::Fields& beside;

    Engine::Object* Object() const { return type.get(value); }  // of a reference
    template <class T>
    const T& As() const {
        return *static_cast<const T*>(value);
    }
};

/// Calls `note` with all values in the fields.
template <class Note>
void eachValue(const void* owner, const Engine::Fields& fields, const Note& note) {
    using Kind = Engine::FieldType::Kind;
    const auto read = [&](const Engine::Field& field, const Engine::FieldType& type, const void* value) {
        if (type.kind == Kind::Record)
            eachValue(value, type.fields(), note);
        else
            note(AuthoredValue{field.name, type, value, owner, fields});
    };
    for (const Engine::Field& field : fields) {
        const Engine::FieldType& type = *field.type();
        const void* value = field.in(owner);
        if (type.kind != Kind::List) read(field, type, value);
        for (size_t i = 0; type.kind == Kind::List && i < type.count(value); ++i)
            read(field, *type.item(), type.at(const_cast<void*>(value), i));
    }
}

template <class Note>
void eachValue(const Engine::Object& object, const Note& note) {
    eachValue(object.type().cast(const_cast<Engine::Object*>(&object)), object.type().fields(), note);
}

/// The same with the objects that it refers to.
template <class Note>
void eachReference(const Engine::Object& object, const Note& note) {
    eachValue(object, [&](const AuthoredValue& one) {
        if (one.type.kind == Engine::FieldType::Kind::Reference) note(one.Object());
    });
}
