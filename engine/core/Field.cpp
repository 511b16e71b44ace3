#include "engine/core/Field.h"

namespace Engine {

const Field* Fields::find(std::string_view name) const {
    for (const Field& field : list)
        if (name == field.name) return &field;
    return nullptr;
}

FieldRecorder::FieldRecorder(void* prototype, size_t size)
    : outer(std::exchange(current, this)), start(static_cast<char*>(prototype)), length(size) {}

FieldRecorder::~FieldRecorder() {
    current = outer;
}

void FieldRecorder::add(void* owner, void* place, size_t size, Field field) {
    char* at = static_cast<char*>(place);
    if (at < start + covered || at + size > start + length) return;
    field.offset = size_t(at - start);
    // A member that is no field can have some itself, such as the style that a label's layout keeps. Those of the object come
    // first, whichever is declared first.
    if (const Field* known = fields.find(field.name)) {
        const size_t index = size_t(known - fields.begin());
        if (owner >= owners[index]) return;
        fields.list[index] = field;
        owners[index] = owner;
    } else {
        fields.list.push_back(field);
        owners.push_back(owner);
    }
    covered = field.offset + size;
}

void FieldRecorder::keep(void* field, size_t size, void (*assign)(void* to, const void* from)) {
    char* at = static_cast<char*>(field);
    if (at >= start && at + size <= start + length) fields.keptOnes.push_back({size_t(at - start), assign});
}

}
