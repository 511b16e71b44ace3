#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace Vek {

/// Reads binary data in order, little-endian. After the first error it stays at the end, where every value reads as 0.
class MessageCursor {
public:
    explicit MessageCursor(std::string_view bytes, size_t at = 0) : bytes(bytes), at(at) {}

    template <class T>
    T Read() {
        T value{};
        if (const char* from = Take(sizeof(T))) __builtin_memcpy(&value, from, sizeof(T));
        return value;
    }
    uint8_t Peek() const { return at < bytes.size() ? uint8_t(bytes[at]) : 0xff; }  // no RecordKind has 0xff
    std::string_view ReadText();
    const char* Take(size_t count) {
        if (count > bytes.size() - at) return Fail("it ends too early");
        const char* from = bytes.data() + at;
        at += count;
        return from;
    }
    const char* Fail(const char* what) {
        if (!problem) {
            problem = what;
            problemAt = at;
        }
        at = bytes.size();
        return nullptr;
    }

    std::string_view bytes;
    size_t at;
    const char* problem = nullptr;
    size_t problemAt = 0;
};

/// Parses the published binary object format, as far as saves use it: records with named members, strings and
/// arrays. This is the first of two steps: it locates all objects and checks everything that doesn't depend on the
/// type of record. Memory use is proportional to the actual size of the data, whatever the data claims.
class Message {
public:
    enum class RecordKind : uint8_t {
        Header = 0,
        SameClass = 1,
        SystemClass = 4,
        Class = 5,
        Text = 6,
        Array = 7,
        Reference = 9,
        Null = 10,
        End = 11,
        Library = 12,
        ShortNullRun = 13,
        NullRun = 14,
    };
    enum class ValueKind : uint8_t { Primitive = 0, Text = 1, SystemClass = 3, Class = 4 };
    enum class Primitive : uint8_t { None = 0, Bool = 1, Double = 6, Int = 8, Long = 9, Float = 11 };

    struct ValueType {
        ValueKind kind{};
        Primitive primitive{};
    };
    struct Member {
        uint32_t name;  // position in the data
        ValueType type;
    };
    struct Class {
        uint32_t name;
        uint32_t firstMember;
        uint32_t memberCount;
    };
    enum class ObjectKind : uint8_t { Record, Text, Array };
    struct Object {
        int32_t id;
        ObjectKind kind;
        bool isUsed;          // set by the reader; only strings may be used more than once
        ValueType items;      // for an array
        uint32_t type;        // for a record: its class; for an array: its length
        uint32_t present;     // for an array: number of items before the first null
        uint32_t begin, end;  // position of its values
    };

    explicit Message(std::string_view bytes);

    const char* problem() const { return cursor.problem; }
    size_t problemAt() const { return cursor.problemAt; }

    Object& root() { return *Find(rootID); }
    Object* Find(int32_t id);
    const std::vector<Class>& allClasses() const { return classes; }
    const std::vector<Member>& allMembers() const { return members; }
    std::string_view textAt(uint32_t offset) const { return MessageCursor(cursor.bytes, offset).ReadText(); }
    std::string_view bytes() const { return cursor.bytes; }

    static size_t SizeOf(Primitive primitive);
    /// Library entries can come before any record. They aren't needed.
    static void SkipLibraries(MessageCursor& cursor);

private:
    void ReadAll();
    void ReadObject(int depth);
    void ReadRecord(uint32_t object, int depth);
    void ReadArray(uint32_t object, int depth);
    void ReadValue(ValueType type, int depth);
    uint32_t ReadClass(bool hasLibrary);
    ValueType ReadFurtherType(ValueKind kind);
    uint32_t Add(int32_t id, ObjectKind kind);
    struct Slot {
        int32_t id;
        uint32_t number;  // the object's number, from 1; 0 if the slot is empty
    };
    Slot& SlotOf(int32_t id);

    MessageCursor cursor;
    int32_t rootID = 0;
    std::vector<Object> objects;
    std::vector<Class> classes;
    std::vector<Member> members;
    std::vector<int32_t> references;
    std::vector<Slot> slots;  // a hash table
    std::vector<std::string_view> names;
};

}
