#include "engine/core/Class.h"

#include <map>
#include <typeindex>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"

namespace Engine {

// ---- Object

namespace {
int lastInstanceID = 0;
}

namespace {
union LifeSlot {
    LifeSlot* next;
    alignas(Life) char space[sizeof(Life)];
};
LifeSlot* freeLives = nullptr;
}

void* Life::operator new(size_t) {
    if (!freeLives) {
        constexpr int count = 512;
        // Kept to the very end: objects of static storage may still be referred to then.
        static auto& blocks = *new std::vector<std::unique_ptr<LifeSlot[]>>;
        blocks.push_back(std::make_unique<LifeSlot[]>(count));
        for (int i = count; i-- > 0;) freeLives = &(blocks.back()[size_t(i)] = {freeLives});
    }
    return std::exchange(freeLives, freeLives->next);
}

void Life::operator delete(void* life) {
    LifeSlot* slot = static_cast<LifeSlot*>(life);
    slot->next = std::exchange(freeLives, slot);
}

Object::Object() : id(++lastInstanceID) {}

Object::~Object() { endLife(); }

void Object::endLife() {
    ended = true;
    if (!life) return;
    life->object = nullptr;
    if (--life->references == 0) delete life;
    life = nullptr;
}

Life* lifeOf(const Object* object) {
    if (!object || object->ended) return &neverAlive;
    if (!object->life) object->life = new Life{const_cast<Object*>(object), 1};
    return object->life;
}

// ---- Fields

const Field* Fields::find(std::string_view name) const {
    for (const Field& field : list)
        if (name == field.name) return &field;
    return nullptr;
}

FieldRecorder::FieldRecorder(void* prototype, size_t size)
    : outer(std::exchange(current, this)), start(static_cast<char*>(prototype)), length(size) {}

FieldRecorder::~FieldRecorder() { current = outer; }

void FieldRecorder::add(void* field, size_t size, const char* name, const FieldType* (*type)()) {
    char* at = static_cast<char*>(field);
    if (at < start + covered || at + size > start + length) return;
    fields.list.push_back({name, size_t(at - start), type});
    covered = size_t(at - start) + size;
}

// ---- Classes

struct Classes::Data {
    std::map<std::string, const Class*, std::less<>> byName;
    std::unordered_map<std::type_index, const Class*> byPointer;
    std::multimap<std::string, std::pair<const Class*, Operation>, std::less<>> operations;
};

Classes::Classes() : data(std::make_unique<Data>()) {}

Classes& Classes::all() {
    static Classes classes;
    return classes;
}

void Classes::add(const Class& type) {
    data->byName.emplace(type.name, &type);
    data->byPointer.emplace(*type.pointerType, &type);
}

void Classes::addOperation(const char* name, const Class& owner, Operation operation) {
    for (auto [at, end] = data->operations.equal_range(name); at != end; ++at)
        if (at->second.first == &owner) return;  // a table may be read again
    data->operations.emplace(name, std::pair(&owner, std::move(operation)));
}

const Class* Classes::find(std::string_view name) const {
    const auto found = data->byName.find(name);
    return found == data->byName.end() ? nullptr : found->second;
}

const Class* Classes::find(const std::type_info& pointerType) const {
    const auto found = data->byPointer.find(pointerType);
    return found == data->byPointer.end() ? nullptr : found->second;
}

bool Classes::call(Object& object, std::string_view operation, const Argument& argument) const {
    const Operation* chosen = nullptr;
    for (auto [at, end] = data->operations.equal_range(operation); at != end; ++at) {
        const auto& [owner, function] = at->second;
        if (owner == &object.type()) {
            chosen = &function;
            break;
        }
        if (owner->cast(&object)) chosen = &function;  // one of its bases
    }
    if (!chosen) return false;
    (*chosen)(object, argument);
    return true;
}

std::string Classes::textOf(const Argument& argument) {
    if (const auto* text = std::get_if<std::string>(&argument)) return *text;
    if (const auto* number = std::get_if<float>(&argument)) return textOfNumber(*number);
    return {};
}

float Classes::numberOf(const Argument& argument) {
    if (const auto* number = std::get_if<float>(&argument)) return *number;
    if (const auto* text = std::get_if<std::string>(&argument)) return numberOfText<float>(*text).value_or(0);
    return 0;
}

}
