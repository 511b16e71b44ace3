#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace Vek {

/// Reads stored bytes in order, little-endian. After the first problem everything reads as 0 and nothing moves on.
class MessageCursor {
public:
    explicit MessageCursor(std::string_view bytes, size_t at = 0) : bytes(bytes), at(at) {}

    template <class T>
    T Read() {
        T value{};
        if (const char* from = Take(sizeof(T))) __builtin_memcpy(&value, from, sizeof(T));
        return value;
    }
    uint8_t Peek() const { return at < bytes.size() ? uint8_t(bytes[at]) : 0xff; }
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

/// The published binary object format, as far as saves use it: records of named members, texts, and arrays.
/// This is the first of two steps in reading one. It finds where each object lies, checks all that can be checked
/// without knowing the records, and takes memory in proportion to the bytes really there, whatever they claim.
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
        uint32_t name;  // where it stands in the bytes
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
        bool isUsed;          // set by whoever takes it: only texts may be taken twice
        ValueType items;      // of an array
        uint32_t type;        // of a record: its class; of an array: its length
        uint32_t present;     // of an array: how many items come before the first null
        uint32_t begin, end;  // its values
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
    /// Libraries may stand before any record; which of them a class names means nothing here.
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
        uint32_t number;  // of the object, from 1; 0 when the place is free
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
