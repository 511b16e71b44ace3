#include "engine/core/FieldCopier.h"

#include "engine/core/Log.h"

namespace Engine {

using Kind = FieldType::Kind;

namespace {

/// The object as the class that the field refers to; null, with a warning, if that is unknown.
void* asTarget(const FieldType& type, Object& object) {
    const Class& own = object.type();
    const Class* target = *own.pointerType == *type.target ? &own : Classes::all().find(*type.target);
    if (!target)
        Log::warnOnce("A copy doesn't refer to its " + std::string(own.name) +
                      ", because the class of that field is not registered");
    return target ? target->cast(&object) : nullptr;
}

}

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
                type.set(to, copied, asTarget(type, *copied));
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
            void* target = asTarget(type, *made);
            type.own(to, std::move(made), target);
            break;
        }
        default:
            type.assign(to, from);
    }
}

}
