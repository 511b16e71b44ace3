/*
 * Parses a whole save message in one pass and leaves an index of it: the id, kind, class and
 * position of each object, found by id through a hash table. The constructor does all the work;
 * ReadObject, ReadRecord, ReadArray and ReadValue call each other as the data nests, and share one
 * cursor. The first error moves that cursor to the end, which stops the loops, so the index counts
 * only if problem() is null.
 */
#include "vekworks/savetext/Message.h"

#include <algorithm>
#include <random>

namespace Vek {

namespace {

constexpr int deepest = 16;  // levels of nested objects; the game's own records need three

/// Random for each run, so that nobody can prepare a file in which all ids have the same hash.
const uint64_t hashSeed = std::random_device()();

/// Keeps groups of eight consecutive ids together, because ids are mostly consecutive.
uint64_t hashOf(int32_t id) {
    // Ids 8 to 15 all have 1 as id >> 3, so they get the same upper bits, and their lowest three
    // bits put them into eight neighbouring slots.
    uint64_t hash = ((uint32_t(id) >> 3) + hashSeed) * 0x9e3779b97f4a7c15;
    hash ^= hash >> 32;
    return (hash * 0xd6e8feb86659fd93 >> 32 & ~7ull) | (id & 7);
}

}

// The length comes first, in groups of seven bits with the lowest group first; a set top bit means
// that another group follows. The bytes 0xAC 0x02 give 44 + 2 * 128 = 300.
std::string_view MessageCursor::ReadText() {
    uint32_t length = 0;
    for (int shift = 0;; shift += 7) {
        const uint8_t group = Read<uint8_t>();
        // The fifth group may add only three bits, so a length never exceeds INT32_MAX, and there
        // is no sixth group.
        if (shift == 28 && group > 7) return Fail("a text has no valid length"), std::string_view();
        length |= uint32_t(group & 127) << shift;
        if (group < 128) break;
    }
    const char* from = Take(length);
    return from ? std::string_view(from, length) : std::string_view();
}

Message::Message(std::string_view bytes) : cursor(bytes) {
    // Positions are kept as uint32_t, so every offset into the data has to fit.
    if (bytes.size() > INT32_MAX)
        cursor.Fail("it is too long");
    else
        ReadAll();
}

void Message::ReadAll() {
    const auto header = RecordKind(cursor.Read<uint8_t>());
    rootID = cursor.Read<int32_t>();
    cursor.Read<int32_t>();  // id of a separate header object
    const int32_t major = cursor.Read<int32_t>(), minor = cursor.Read<int32_t>();
    if (header != RecordKind::Header || major != 1 || minor != 0) cursor.Fail("it has no valid header");
    while (!cursor.problem) {
        SkipLibraries(cursor);
        // At the end of the data Peek returns 0xff, so a message without an End record goes on to
        // ReadObject and fails there.
        if (RecordKind(cursor.Peek()) == RecordKind::End) break;
        ReadObject(0);
    }
    if (cursor.problem) return;
    if (!Find(rootID)) cursor.Fail("its first object is missing");
    // References can point forward, so they can be checked only now. The second step relies on
    // this and uses the result of Find without a check.
    for (const int32_t id : references)
        if (!Find(id)) cursor.Fail("an object is referred to, but missing");
}

void Message::SkipLibraries(MessageCursor& cursor) {
    while (RecordKind(cursor.Peek()) == RecordKind::Library && !cursor.problem) {
        cursor.Take(1 + sizeof(int32_t));
        cursor.ReadText();
    }
}

size_t Message::SizeOf(Primitive primitive) {
    switch (primitive) {
        case Primitive::Bool:
            return 1;
        case Primitive::Int:
        case Primitive::Float:
            return 4;
        case Primitive::Long:
        case Primitive::Double:
            return 8;
        default:
            return 0;
    }
}

void Message::ReadObject(int depth) {
    if (depth > deepest) {
        cursor.Fail("its objects are nested too deeply");
        return;
    }
    const auto kind = RecordKind(cursor.Read<uint8_t>());
    const int32_t id = cursor.Read<int32_t>();
    // An index, not a pointer: nested objects are appended to the same vector and can move it.
    uint32_t object = 0;
    switch (kind) {
        case RecordKind::Class:
        case RecordKind::SystemClass:
            object = Add(id, ObjectKind::Record);
            objects[object].type = ReadClass(kind == RecordKind::Class);
            ReadRecord(object, depth);
            break;
        case RecordKind::SameClass: {
            const Object* earlier = Find(cursor.Read<int32_t>());
            if (!earlier || earlier->kind != ObjectKind::Record) {
                cursor.Fail("an object has no class");
                return;
            }
            // Copied before Add, which can reallocate the vector that earlier points into.
            const uint32_t type = earlier->type;
            object = Add(id, ObjectKind::Record);
            objects[object].type = type;
            ReadRecord(object, depth);
            break;
        }
        case RecordKind::Text:
            object = Add(id, ObjectKind::Text);
            objects[object].begin = uint32_t(cursor.at);
            cursor.ReadText();
            break;
        case RecordKind::Array:
            object = Add(id, ObjectKind::Array);
            ReadArray(object, depth);
            break;
        default:
            cursor.Fail("it contains a type of record that saves don't use");
            return;
    }
    // Nested objects lie before this end, so a reader can jump here to pass over the object with
    // everything in it.
    objects[object].end = uint32_t(cursor.at);
}

void Message::ReadRecord(uint32_t object, int depth) {
    objects[object].begin = uint32_t(cursor.at);
    // A copy, because reading a value can add classes and move the vector.
    const Class type = classes[objects[object].type];
    for (uint32_t i = 0; i < type.memberCount && !cursor.problem; ++i)
        ReadValue(members[type.firstMember + i].type, depth);
}

void Message::ReadArray(uint32_t object, int depth) {
    constexpr uint8_t plain = 0;  // other kinds are arrays of arrays, or don't start at index 0
    const auto kind = cursor.Read<uint8_t>();
    const auto dimensions = cursor.Read<int32_t>(), length = cursor.Read<int32_t>();
    if (kind != plain || dimensions != 1 || length < 0) {
        cursor.Fail("an array has no valid size");
        return;
    }
    const ValueType items = ReadFurtherType(ValueKind(cursor.Read<uint8_t>()));
    objects[object].items = items;
    objects[object].type = uint32_t(length);
    objects[object].begin = uint32_t(cursor.at);
    if (items.kind == ValueKind::Primitive) {
        cursor.Take(SizeOf(items.primitive) * size_t(length));
        objects[object].present = uint32_t(length);
        return;
    }
    uint32_t present = 0;
    bool anyNull = false;
    // Each round uses up at least one byte or fails, so a huge claimed length can't keep the loop
    // busy. With length 5, two items and then a run of three nulls, left goes 5, 4, 3, 0 and
    // present ends as 2.
    for (int32_t left = length; left > 0 && !cursor.problem;) {
        SkipLibraries(cursor);
        const auto next = RecordKind(cursor.Peek());
        int32_t nulls = 0;
        if (next == RecordKind::Null || next == RecordKind::ShortNullRun || next == RecordKind::NullRun) {
            cursor.Take(1);
            nulls = 1;
            if (next == RecordKind::ShortNullRun) nulls = cursor.Read<uint8_t>();
            if (next == RecordKind::NullRun) nulls = cursor.Read<int32_t>();
            if (nulls < 1 || nulls > left) cursor.Fail("an array has no valid size");
            anyNull = true;
        } else {
            ReadValue(items, depth);
            if (!anyNull) ++present;
        }
        left -= std::max(nulls, 1);
    }
    objects[object].present = present;
}

void Message::ReadValue(ValueType type, int depth) {
    if (type.kind == ValueKind::Primitive) {
        cursor.Take(SizeOf(type.primitive));
        return;
    }
    SkipLibraries(cursor);
    switch (RecordKind(cursor.Peek())) {
        case RecordKind::Reference:
            cursor.Take(1);
            references.push_back(cursor.Read<int32_t>());
            break;
        case RecordKind::Null:
            cursor.Take(1);
            break;
        default:
            ReadObject(depth + 1);
    }
}

// The members take three passes: all names, all kinds, all further types. No other class can begin
// in between, which keeps them in one unbroken range from firstMember.
uint32_t Message::ReadClass(bool hasLibrary) {
    Class type{.name = uint32_t(cursor.at), .firstMember = uint32_t(members.size())};
    cursor.ReadText();
    const int32_t count = cursor.Read<int32_t>();
    if (count < 0) cursor.Fail("a class has no valid size");
    names.clear();
    // Nothing is reserved for count, which may be false. Every name takes at least one byte, so
    // the vectors grow only with the data.
    for (int32_t i = 0; i < count && !cursor.problem; ++i) {
        members.push_back({.name = uint32_t(cursor.at)});
        names.push_back(cursor.ReadText());
    }
    for (size_t i = type.firstMember; i < members.size() && !cursor.problem; ++i)
        members[i].type.kind = ValueKind(cursor.Read<uint8_t>());
    for (size_t i = type.firstMember; i < members.size() && !cursor.problem; ++i)
        members[i].type = ReadFurtherType(members[i].type.kind);
    if (hasLibrary) cursor.Read<int32_t>();
    std::ranges::sort(names);
    if (std::adjacent_find(names.begin(), names.end()) != names.end()) cursor.Fail("a class has a member twice");
    type.memberCount = uint32_t(members.size()) - type.firstMember;
    classes.push_back(type);
    return uint32_t(classes.size() - 1);
}

Message::ValueType Message::ReadFurtherType(ValueKind kind) {
    ValueType type{.kind = kind};
    switch (kind) {
        case ValueKind::Primitive:
            type.primitive = Primitive(cursor.Read<uint8_t>());
            if (!SizeOf(type.primitive)) cursor.Fail("it contains a type of value that saves don't use");
            break;
        case ValueKind::Text:
            break;
        case ValueKind::SystemClass:
            cursor.ReadText();
            break;
        case ValueKind::Class:
            cursor.ReadText();
            cursor.Read<int32_t>();
            break;
        default:
            cursor.Fail("it contains a type of value that saves don't use");
    }
    return type;
}

uint32_t Message::Add(int32_t id, ObjectKind kind) {
    // At most half of the slots are filled, so a search always meets an empty one: 64 slots serve
    // 32 objects, and the next object doubles them. The size stays a power of two for the mask in
    // SlotOf. All objects are entered again, because their places depend on the size.
    if (slots.size() < 2 * (objects.size() + 1)) {
        slots.assign(std::max<size_t>(64, 2 * slots.size()), {});
        for (uint32_t i = 0; i < objects.size(); ++i) SlotOf(objects[i].id) = {objects[i].id, i + 1};
    }
    Slot& slot = SlotOf(id);
    if (slot.number) cursor.Fail("two objects have the same id");
    objects.push_back({.id = id, .kind = kind});
    slot = {id, uint32_t(objects.size())};
    return slot.number - 1;
}

// Returns the slot of the id or, if the id is unknown, the empty slot where it belongs. The table
// must have slots, or the mask is meaningless.
Message::Slot& Message::SlotOf(int32_t id) {
    const size_t mask = slots.size() - 1;
    size_t at = hashOf(id) & mask;
    while (slots[at].number && slots[at].id != id) at = (at + 1) & mask;
    return slots[at];
}

// Returns null for an unknown id. The pointer holds only until the next Add.
Message::Object* Message::Find(int32_t id) {
    const uint32_t number = slots.empty() ? 0 : SlotOf(id).number;
    return number ? &objects[number - 1] : nullptr;
}

}
