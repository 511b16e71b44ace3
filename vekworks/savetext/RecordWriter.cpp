/*
 * Turns a record in memory into save text in the layout that Message reads. Writer works through a
 * queue that starts with the root; an object that is referred to gets its id at once, but is
 * written only when its turn comes. Strings, enumerations and value records are written in place
 * instead. The bytes collect in a Buffer and are encoded as Base64 at the end. The queue holds
 * plain pointers, so the record must not change during the call.
 */
#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <memory>

#include "engine/core/Split.h"
#include "vekworks/savetext/Base64.h"
#include "vekworks/savetext/Message.h"
#include "vekworks/savetext/RecordText.h"
#include "vekworks/savetext/SavedText.h"

namespace Vek {

namespace {

using Engine::Field;
using Engine::FieldType;
using Kind = FieldType::Kind;
using RecordKind = Message::RecordKind;
using ValueKind = Message::ValueKind;
using Primitive = Message::Primitive;

constexpr std::string_view libraryName = "Vek, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
// Other objects are numbered from 3, as lastID starts at libraryID.
constexpr int32_t rootID = 1, libraryID = 2;

Primitive primitiveOf(Kind kind) {
    switch (kind) {
        case Kind::Bool:
            return Primitive::Bool;
        case Kind::Int:
            return Primitive::Int;
        case Kind::Long:
            return Primitive::Long;
        case Kind::Float:
            return Primitive::Float;
        case Kind::Double:
            return Primitive::Double;
        default:
            return Primitive::None;
    }
}

bool isText(const FieldType& type) {
    return type.kind == Kind::Text || &type == Engine::typeOf<SavedText>();
}

/// The whole buffer is saved, including its unused end. So the way it grows is part of the format.
class Buffer {
public:
    void append(const void* from, size_t count) {
        if (used + count > size) grow(used + count);
        __builtin_memcpy(bytes.get() + used, from, count);
        used += count;
    }
    std::string_view whole() {
        // realloc leaves the added bytes undefined, and all of them end up in the text. Message
        // stops at the End record, so it never looks at these zeros.
        std::memset(bytes.get() + used, 0, size - used);
        return {bytes.get(), size};
    }

private:
    void grow(size_t needed) {
        // With 200 of 256 bytes used, one append of 400 makes the size 600, while appends of 100
        // and 300 make it 512 and then 1024. So joining or splitting appends can change the
        // output.
        size = std::max({size_t(256), 2 * size, needed});
        // realloc rarely has to copy the data.
        char* larger = static_cast<char*>(std::realloc(bytes.get(), size));
        if (!larger) throw std::bad_alloc();
        // realloc has already given up the old block, so the pointer is released first; otherwise
        // reset would free the block a second time.
        bytes.release();
        bytes.reset(larger);
    }

    struct Free {
        void operator()(char* block) const { std::free(block); }
    };
    std::unique_ptr<char, Free> bytes;
    size_t size = 0, used = 0;
};

class Writer {
public:
    std::string write(const void* record, const FieldType& type) {
        put(RecordKind::Header);
        put<int32_t>(rootID);
        put<int32_t>(-1);  // there is no separate header object
        put<int32_t>(1);   // version 1.0
        put<int32_t>(0);
        put(RecordKind::Library);
        put(libraryID);
        putText(libraryName);
        due.push_back({record, &type, rootID, false});
        // By index, because writing an object can append to due and move it. For the same reason
        // writeDue takes a copy.
        for (size_t i = 0; i < due.size(); ++i) writeDue(due[i]);
        put(RecordKind::End);
        return Base64::encode(buffer.whole());
    }

private:
    /// A referenced object, which is written after the one that refers to it.
    struct Due {
        const void* object;
        const FieldType* type;
        int32_t id;
        bool isArray;  // the list's items, not the list itself
    };
    struct Written {
        const FieldType* type;
        int32_t id;
    };

    template <class T>
    void put(T value) {
        buffer.append(&value, sizeof value);
    }
    void putText(std::string_view text) {
        size_t length = text.size();
        // A length of 300 gives 0xAC, its lowest seven bits with the top bit set, and then 300 >>
        // 7 = 2.
        for (; length > 127; length >>= 7) put(uint8_t(length | 128));
        put(uint8_t(length));
        buffer.append(text.data(), text.size());
    }

    void writeDue(Due next) {
        if (next.isArray)
            writeItems(next);
        else if (next.type->kind == Kind::List)
            writeList(next);
        else
            writeRecord(next.object, *next.type, next.id);
    }

    /// True if the class still has to be described, because this is its first object.
    bool beginObject(const FieldType& type, int32_t id) {
        // Later objects name the first object of their class instead of repeating the description.
        // That one is already in the data, as ReadObject requires.
        for (const Written& earlier : classes) {
            if (earlier.type != &type) continue;
            put(RecordKind::SameClass);
            put(id);
            put(earlier.id);
            return false;
        }
        classes.push_back({&type, id});
        put(RecordKind::Class);
        put(id);
        putText(RecordText::classNameOf(type));
        return true;
    }

    void writeRecord(const void* record, const FieldType& type, int32_t id) {
        const Engine::Fields& fields = type.fields();
        if (beginObject(type, id)) {
            // ReadClass expects this order: all names, all kinds, all further types, and the
            // library last. The values follow for each object, whether its class was described or
            // not.
            put(int32_t(fields.size()));
            for (const Field& field : fields) putText(field.name);
            for (const Field& field : fields) put(kindOf(*field.type()));
            for (const Field& field : fields) putFurtherType(*field.type());
            put(libraryID);
        }
        for (const Field& field : fields) writeValue(field.in(record), *field.type());
    }

    static ValueKind kindOf(const FieldType& type) {
        if (primitiveOf(type.kind) != Primitive::None) return ValueKind::Primitive;
        return isText(type) ? ValueKind::Text : ValueKind::Class;
    }

    void putFurtherType(const FieldType& type) {
        switch (kindOf(type)) {
            case ValueKind::Primitive:
                put(primitiveOf(type.kind));
                break;
            case ValueKind::Text:
                break;
            default:
                putText(RecordText::classNameOf(type));
                put(libraryID);
        }
    }

    void writeValue(const void* value, const FieldType& type) {
        if (kindOf(type) == ValueKind::Primitive) {
            // Copied as it lies in memory, so the size of the type must equal what SizeOf gives
            // for it.
            buffer.append(value, type.size);
        } else if (type.kind == Kind::Text) {
            writeText(*static_cast<const std::string*>(value));
        } else if (isText(type)) {
            const auto& text = *static_cast<const SavedText*>(value);
            if (text.isMissing())
                put(RecordKind::Null);
            else
                writeText(text);
        } else if (type.kind == Kind::Enumeration) {
            // An enumeration is an object with a single Int member; readEnumeration accepts
            // nothing else.
            if (beginObject(type, ++lastID)) {
                put<int32_t>(1);
                putText("value__");
                put(ValueKind::Primitive);
                put(Primitive::Int);
                put(libraryID);
            }
            buffer.append(value, type.size);
        } else if (type.kind == Kind::Record && type.isValue) {
            writeRecord(value, type, ++lastID);
        } else {
            refer({value, &type, ++lastID, false});
        }
    }

    void writeText(std::string_view text) {
        put(RecordKind::Text);
        put(++lastID);
        putText(text);
    }

    // A root with two lists as its only members gives them the ids 3 and 4. They are written next,
    // and their arrays get 5 and 6.
    void refer(Due object) {
        put(RecordKind::Reference);
        put(object.id);
        due.push_back(object);
    }

    void writeList(const Due& list) {
        if (beginObject(*list.type, list.id)) {
            put<int32_t>(3);
            // readList goes by the number, order and kinds of these members, so they have to stay
            // as they are.
            for (const char* member : {"items", "count", "changes"}) putText(member);
            for (const ValueKind kind : {ValueKind::Class, ValueKind::Primitive, ValueKind::Primitive}) put(kind);
            putText(RecordText::classNameOf(*list.type->item()) + "[]");
            put(libraryID);
            put(Primitive::Int);
            put(Primitive::Int);
            put(libraryID);
        }
        refer({list.object, list.type, ++lastID, true});
        put(int32_t(list.type->count(list.object)));
        put<int32_t>(0);  // changes
    }

    void writeItems(const Due& list) {
        const FieldType& item = *list.type->item();
        const size_t count = list.type->count(list.object);
        put(RecordKind::Array);
        put(list.id);
        put<uint8_t>(0);  // a plain array
        put<int32_t>(1);  // of one dimension
        put(int32_t(count));
        put(kindOf(item));
        putFurtherType(item);
        for (size_t i = 0; i < count; ++i) writeValue(list.type->at(const_cast<void*>(list.object), i), item);
    }

    Buffer buffer;
    int32_t lastID = libraryID;
    std::vector<Due> due;
    std::vector<Written> classes;
};

}

std::string RecordText::classNameOf(const FieldType& type) {
    if (type.kind == Kind::List) return "List[" + classNameOf(*type.item()) + "]";
    // __cxa_demangle allocates the name with malloc, so it is released with free. If it fails, the
    // mangled name is used.
    const std::unique_ptr<char, decltype(&std::free)> readable(
        abi::__cxa_demangle(type.self->name(), nullptr, nullptr, nullptr), &std::free);
    std::string name = readable ? readable.get() : type.self->name();
    // Vek::MainData becomes Vek.MainData. Renaming a struct or its namespace therefore changes the
    // saved name, and isSameClass no longer accepts data with the old one.
    Engine::replaceAll(name, "::", ".");
    return name;
}

std::string RecordText::shortNameOf(const FieldType& type) {
    const std::string name = classNameOf(type);
    // Without a dot rfind returns npos, and npos + 1 is 0, so the whole name is kept.
    return name.substr(name.rfind('.') + 1);
}

std::string RecordText::write(const void* record, const FieldType& type) {
    // Each call needs a new Writer, because the ids, the known classes and the buffer belong to
    // one message.
    return Writer().write(record, type);
}

}
