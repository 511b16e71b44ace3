/*
 * Fills C++ records from save text. The text is decoded from Base64, Message locates and checks
 * all objects, and then Binder goes through the data again from the root, with a cursor of its own
 * that jumps to the position of each object. Stored members are matched to fields by name. Binder
 * relies on a Message without a problem and marks its objects as used, so a Message can be bound
 * only once.
 */
#include <cmath>

#include "engine/core/Split.h"
#include "vekworks/savetext/Allowance.h"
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

/// Nested classes are stored with the outer class's name and a "+": "Vek.SaveSystem+SaveData" is "Vek.SaveData".
bool isSameClass(std::string_view stored, std::string_view expected) {
    const size_t plus = stored.rfind('+');
    if (plus == stored.npos) return stored == expected;
    const size_t dot = stored.rfind('.', plus);
    const std::string_view space = stored.substr(0, dot == stored.npos ? 0 : dot + 1);
    const std::string_view name = stored.substr(plus + 1);
    // For "Vek.SaveSystem+SaveData" space is "Vek." and name is "SaveData", 4 + 8 = 12 characters.
    // With equal length the two parts cover expected exactly, without a gap or overlap.
    return expected.size() == space.size() + name.size() && expected.starts_with(space) && expected.ends_with(name);
}

/// The second step: fills records of known types. The stored names only determine which field a value belongs to.
class Binder {
public:
    explicit Binder(Message& message)
        : message(message),
          bound(message.allClasses().size()),
          fields(message.allMembers().size()),
          cursor(message.bytes()),
          allowance(message.bytes().size()) {}

    Refusal read(void* to, const FieldType& type) {
        Message::Object& root = message.root();
        if (type.kind == Kind::Record && root.kind == Message::ObjectKind::Record && !isOf(root, type))
            return {"it holds no " + RecordText::classNameOf(type), true};
        readObject(root, to, type);
        return {cursor.problem ? cursor.problem : ""};
    }

private:
    bool isOf(const Message::Object& object, const FieldType& type) {
        const FieldType*& known = bound[object.type];
        // The names are compared when a stored class first meets a type; afterwards comparing one
        // address is enough. readRecord needs the fields that this first match fills in.
        if (known == &type) return true;
        if (!isSameClass(message.textAt(message.allClasses()[object.type].name), RecordText::classNameOf(type)))
            return false;
        known = &type;
        if (type.kind == Kind::Record) findFields(message.allClasses()[object.type], type.fields());
        return true;
    }

    void findFields(const Message::Class& stored, const Engine::Fields& known) {
        const Field* next = known.begin();
        for (uint32_t i = stored.firstMember; i < stored.firstMember + stored.memberCount; ++i) {
            const std::string_view name = message.textAt(message.allMembers()[i].name);
            // If the stored order is that of the struct, each name matches next at once. Stored a,
            // c, b for fields a, b, c takes two searches, for c and for b. An unknown name gives
            // null.
            const Field* field = next != known.end() && name == next->name ? next : known.find(name);
            fields[i] = field;
            if (field) next = field + 1;
        }
    }

    void readObject(Message::Object& object, void* to, const FieldType& type) {
        const bool isText = object.kind == Message::ObjectKind::Text;
        // The mark is set before the contents are read, so an object that leads back to itself
        // fails here instead of recursing forever. Strings can't refer to anything and may be
        // shared.
        if (!isText && std::exchange(object.isUsed, true)) {
            cursor.Fail("an object belongs to two others");
            return;
        }
        cursor.at = object.begin;
        // isOf is asked only about stored records, because for an array object.type is the length,
        // not a class. A list is recognised by its shape, not by its name.
        if (type.kind == Kind::List && object.kind == Message::ObjectKind::Record)
            readList(object, to, type);
        else if (type.kind == Kind::Record && object.kind == Message::ObjectKind::Record && isOf(object, type))
            readRecord(object, to);
        else if (type.kind == Kind::Enumeration && object.kind == Message::ObjectKind::Record && isOf(object, type))
            readEnumeration(object, to);
        else if (isText && (type.kind == Kind::Text || &type == Engine::typeOf<SavedText>()))
            readText(to, type);
        else
            cursor.Fail("an object has an unexpected class");
    }

    void readRecord(const Message::Object& object, void* to) {
        const Message::Class stored = message.allClasses()[object.type];
        // Members without a field are passed over, and fields without a stored member keep the
        // value they had.
        for (uint32_t i = stored.firstMember; i < stored.firstMember + stored.memberCount && !cursor.problem; ++i) {
            const Message::ValueType type = message.allMembers()[i].type;
            if (const Field* field = fields[i])
                readValue(type, field->in(to), *field->type());
            else
                skipValue(type);
        }
    }

    void readValue(Message::ValueType stored, void* to, const FieldType& type) {
        if (stored.kind == Message::ValueKind::Primitive) {
            readPrimitive(stored.primitive, to, type);
            return;
        }
        Message::SkipLibraries(cursor);
        const auto record = RecordKind(cursor.Peek());
        if (record == RecordKind::Null) {
            cursor.Take(1);
            setNull(to, type);
            return;
        }
        cursor.Take(1);
        // The id follows the kind byte both in a reference and in an object stored in place, so
        // one Find serves both. Message has entered all objects and checked all references, so it
        // can't return null.
        Message::Object& object = *message.Find(cursor.Read<int32_t>());
        const size_t after = record == RecordKind::Reference ? cursor.at : object.end;
        readObject(object, to, type);
        // After an error the cursor has to stay at the end; moving it back would let the reading
        // go on.
        if (!cursor.problem) cursor.at = after;
    }

    void skipValue(Message::ValueType stored) {
        if (stored.kind == Message::ValueKind::Primitive) {
            cursor.Take(Message::SizeOf(stored.primitive));
            return;
        }
        Message::SkipLibraries(cursor);
        const auto record = RecordKind(cursor.Read<uint8_t>());
        if (record == RecordKind::Null) return;
        const Message::Object& object = *message.Find(cursor.Read<int32_t>());
        if (record != RecordKind::Reference) cursor.at = object.end;
    }

    /// Replaces NaN and infinity with 0, because they would otherwise spread to positions and times.
    template <class T>
    void readAs(void* to) {
        const T value = cursor.Read<T>();
        *static_cast<T*>(to) = std::isfinite(value) ? value : T(0);
    }

    // The types must match exactly: an Int isn't widened to a Long field, so changing the type of
    // a field makes data with the old type unreadable.
    void readPrimitive(Message::Primitive stored, void* to, const FieldType& type) {
        using enum Message::Primitive;
        if (stored == Bool && type.kind == Kind::Bool)
            *static_cast<bool*>(to) = cursor.Read<uint8_t>() != 0;
        else if (stored == Int && type.kind == Kind::Int)
            readAs<int32_t>(to);
        else if (stored == Long && type.kind == Kind::Long)
            readAs<int64_t>(to);
        else if (stored == Float && type.kind == Kind::Float)
            readAs<float>(to);
        else if (stored == Double && type.kind == Kind::Double)
            readAs<double>(to);
        else
            cursor.Fail("a member has an unexpected type");
    }

    void readText(void* to, const FieldType& type) {
        const std::string_view text = cursor.ReadText();
        // Counted before the copy, because many short references can share one long string, and
        // each of them makes a copy.
        if (!spend(text.size())) return;
        if (type.kind == Kind::Text)
            static_cast<std::string*>(to)->assign(text);
        else
            *static_cast<SavedText*>(to) = SavedText(text);
    }

    // Strings and lists have an empty form to stand for null; other types have none, so the read
    // fails.
    void setNull(void* to, const FieldType& type) {
        if (type.kind == Kind::Text)
            static_cast<std::string*>(to)->clear();
        else if (&type == Engine::typeOf<SavedText>())
            *static_cast<SavedText*>(to) = SavedText();
        else if (type.kind == Kind::List)
            type.resize(to, 0);
        else
            cursor.Fail("an object is missing");
    }

    void readEnumeration(const Message::Object& object, void* to) {
        const Message::Class& stored = message.allClasses()[object.type];
        if (stored.memberCount != 1 ||
            message.allMembers()[stored.firstMember].type.primitive != Message::Primitive::Int)
            cursor.Fail("an enumeration is not a single integer");
        else
            readAs<int32_t>(to);
    }

    /// Recognises a list by its three members: an array, the number of used items, and a change counter.
    void readList(const Message::Object& object, void* to, const FieldType& type) {
        const Message::Class& stored = message.allClasses()[object.type];
        const Message::Member* members = message.allMembers().data() + stored.firstMember;
        if (stored.memberCount != 3 || members[0].type.kind == Message::ValueKind::Primitive ||
            members[1].type.primitive != Message::Primitive::Int ||
            members[2].type.primitive != Message::Primitive::Int) {
            cursor.Fail("an object that should be a list isn't one");
            return;
        }
        Message::SkipLibraries(cursor);
        const auto record = RecordKind(cursor.Read<uint8_t>());
        Message::Object* items = record == RecordKind::Null ? nullptr : message.Find(cursor.Read<int32_t>());
        // If the array is stored in place, the count comes after its end; after a reference or
        // null it follows directly.
        if (items && record != RecordKind::Reference) cursor.at = items->end;
        const auto count = cursor.Read<int32_t>();
        // The array may be longer than the list, but the used part must have no null. With three
        // items and a null at the end, present is 3: a count of 3 is accepted and 4 is refused.
        // Without an array only 0 passes.
        if (items && items->kind != Message::ObjectKind::Array) {
            cursor.Fail("a list has no items");
        } else if (count < 0 || uint32_t(count) > (items ? items->present : 0)) {
            cursor.Fail("a list has fewer items than it says");
        } else if (items && items->type > 0 && std::exchange(items->isUsed, true)) {
            // Arrays of length 0 are exempt, so several lists can share one.
            cursor.Fail("an object belongs to two others");
        } else if (spend(size_t(count) * type.item()->size)) {
            // The size is spent before the memory is taken, because an item can be far larger as a
            // struct than in the data: fields without a stored member take space too.
            type.resize(to, size_t(count));
            if (count) cursor.at = items->begin;
            // readValue can't handle runs of nulls, and meets none, since count doesn't go beyond
            // present.
            for (int32_t i = 0; i < count && !cursor.problem; ++i)
                readValue(items->items, type.at(to, size_t(i)), *type.item());
        }
    }

    bool spend(size_t bytes) { return allowance.Spend(bytes) || cursor.Fail(Allowance::refusal); }

    Message& message;
    std::vector<const FieldType*> bound;  // the type of each stored class
    std::vector<const Field*> fields;     // the field for each stored member
    MessageCursor cursor;
    Allowance allowance;
};

}

Refusal RecordText::read(std::string_view text, void* record, const FieldType& type) {
    const std::optional<std::string> bytes = Base64::decode(Engine::trimmed(text));
    if (!bytes) return {"it is no Base64 text"};
    // Keeps views into bytes, which therefore has to outlive both the Message and the Binder.
    Message message(*bytes);
    if (message.problem())
        return {std::string(message.problem()) + " (byte " + std::to_string(message.problemAt()) + ")"};
    return Binder(message).read(record, type);
}

// Doesn't bind the data to a type, so read can still refuse a sound text.
bool RecordText::isSound(std::string_view text) {
    const std::optional<std::string> bytes = Base64::decode(Engine::trimmed(text));
    return bytes && !Message(*bytes).problem();
}

}
