/*
 * Builds and rewrites binary messages in Base64, so that tests can feed a reader both handmade and
 * reordered input. MessageMaker appends records to one string; its calls chain, and the caller
 * keeps the order of header, library, objects and end. MessageReverser walks through a message
 * once from front to back, remembers the members of each class under its ID and writes the values
 * of an object in the same changed order as the member names.
 */
#pragma once
#include <cstring>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "vekworks/savetext/Base64.h"

/// Builds messages byte by byte from the published format. Its codes are plain numbers, so that they also test those of
/// RecordKind, ValueKind and Primitive in Message.h.
struct MessageMaker {
    std::string bytes;

    MessageMaker& byte(int value) { return bytes += char(value), *this; }
    MessageMaker& number(int32_t value) { return raw(&value, 4); }
    // The length goes into a single byte, so the text may have at most 127 bytes; from 128 on the
    // format needs a second length byte.
    MessageMaker& text(std::string_view text) { return bytes.append(1, char(text.size())).append(text), *this; }
    MessageMaker& raw(const void* from, size_t count) {
        return bytes.append(static_cast<const char*>(from), count), *this;
    }

    MessageMaker& header(int root = 1) { return byte(0).number(root).number(-1).number(1).number(0); }
    MessageMaker& library(int id = 2, std::string_view name = "Any") { return byte(12).number(id).text(name); }
    struct Member {
        std::string name;
        int code;           // a ValueKind
        int primitive = 0;  // a Primitive, for the code 0
        std::string className = "Vek.Any";
    };
    // Writes names, codes and further type data in three runs, then the library ID, which is 2 as
    // in library. It writes no member values: the caller adds them next, in the order of the
    // members.
    MessageMaker& ofClass(int id, std::string_view name, const std::vector<Member>& members,
                          bool hasLibrary = true) {
        byte(hasLibrary ? 5 : 4).number(id).text(name).number(int(members.size()));
        for (const Member& member : members) text(member.name);
        for (const Member& member : members) byte(member.code);
        for (const Member& member : members) further(member);
        return hasLibrary ? number(2) : *this;
    }
    MessageMaker& further(const Member& type) {
        if (type.code == 0) return byte(type.primitive);
        if (type.code == 3) return text(type.className);
        if (type.code == 4) return text(type.className).number(2);
        return *this;
    }
    MessageMaker& same(int id, int earlier) { return byte(1).number(id).number(earlier); }
    MessageMaker& string(int id, std::string_view value) { return byte(6).number(id).text(value); }
    MessageMaker& refer(int id) { return byte(9).number(id); }
    MessageMaker& null() { return byte(10); }
    MessageMaker& array(int id, int length, const Member& items, int rank = 1) {
        return byte(7).number(id).byte(0).number(rank).number(length).byte(items.code).further(items);
    }
    MessageMaker& list(int id, int items, int count) {
        ofClass(id, "List", {{"a", 4}, {"b", 0, 8}, {"c", 0, 8}});
        // An items ID of 0 gives null instead of a reference.
        return (items ? refer(items) : null()).number(count).number(0);
    }
    std::string end() { return Vek::Base64::encode(byte(11).bytes); }
};

/// Reads a valid message using only the published format, and writes it as another system might: with the members
/// of every class in reverse order, another library name, and no unused bytes at the end.
class MessageReverser {
public:
    explicit MessageReverser(std::string_view text) : in(*Vek::Base64::decode(text)) {
        // The header is one byte and four numbers, 1 + 4 * 4 = 17 bytes.
        copy(17);
        while (in[at] != 11) copyObject();
        out += '\x0b';
    }
    std::string text() const { return Vek::Base64::encode(out); }

    std::map<std::string, std::vector<std::string>> classes;

private:
    struct Type {
        std::string code, further;
    };
    int number(size_t where) const {
        int value;
        std::memcpy(&value, &in[where], 4);
        return value;
    }
    std::string take(size_t count) { return at += count, in.substr(at - count, count); }
    void copy(size_t count) { out += take(count); }
    // Returns the text with its length bytes in front, ready to be written again. Each length byte
    // holds 7 bits, lowest first: 172 and 2 give 44 + 2 * 128 = 300.
    std::string takeText() {
        size_t length = 0, start = at;
        for (int shift = 0;; shift += 7) {
            const auto group = static_cast<unsigned char>(in[at++]);
            length |= size_t(group & 127) << shift;
            if (group < 128) break;
        }
        at += length;
        return in.substr(start, at - start);
    }
    Type takeType(std::string code) {
        switch (code[0]) {
            case 0:
                return {code, take(1)};
            case 3:
                return {code, takeText()};
            case 4: {
                // Read in a statement of its own, since the operands of + may be evaluated in
                // either order and both move at.
                const std::string name = takeText();
                return {code, name + take(4)};
            }
            default:
                return {code, ""};
        }
    }

    void copyObject() {
        const int kind = in[at], id = number(at + 1);
        if (kind == 12) {
            copy(5);
            takeText();
            out += "\x05Other";
        } else if (kind == 6) {
            copy(5);
            out += takeText();
        } else if (kind == 7) {
            // Kind 1, ID 4, array type 1, rank 4 and length 4 make 14 bytes, so the length then
            // lies just before at.
            copy(14);
            const int length = number(at - 4);
            const Type items = takeType(take(1));
            out += items.code + items.further;
            for (int i = 0; i < length; ++i) copyValue(items);
        } else if (kind == 1) {
            // Kept under its own ID too, so that a later object can name this one as its pattern.
            // The earlier ID has to be read before copy moves at.
            types[id] = types[number(at + 5)];
            copy(9);
            copyMembers(types[id]);
        } else {
            copy(5);
            const std::string name = takeText();
            out += name;
            const int count = number(at);
            copy(4);
            std::vector<std::string> names;
            std::vector<Type> members(count);
            // The name still has its length byte in front, so a match at 1 means that it starts
            // with these letters.
            const bool isList = name.find("List[") == 1;
            for (int i = 0; i < count; ++i) names.push_back(takeText());
            for (const std::string& member : names) classes[name.substr(1)].push_back(member.substr(1));
            for (Type& member : members) member.code = take(1);
            for (Type& member : members) member = takeType(member.code);
            forEach(count, isList, [&](int i) { out += names[i]; });
            forEach(count, isList, [&](int i) { out += members[i].code; });
            forEach(count, isList, [&](int i) { out += members[i].further; });
            copy(4);
            types[id] = {members, isList};
            copyMembers(types[id]);
        }
    }
    void copyValue(const Type& type) {
        // Checked first, because the bytes of a plain value can look like a record: the number 10
        // starts with the same byte as null.
        if (type.code[0] == 0)
            copy(type.further[0] == 1 ? 1 : type.further[0] == 6 || type.further[0] == 9 ? 8 : 4);
        else if (in[at] == 10)
            copy(1);
        else if (in[at] == 9)
            copy(5);
        else
            copyObject();
    }

    struct Members {
        std::vector<Type> types;
        bool isList = false;
    };
    void copyMembers(const Members& members) {
        std::vector<std::string> values;
        // Each value is written to an empty out, so that the values can be put in order
        // afterwards. Nested objects do the same, so every level sets aside what was written
        // before it and puts it back.
        std::string before = std::move(out);
        for (const Type& type : members.types) {
            out.clear();
            copyValue(type);
            values.push_back(std::move(out));
        }
        out = std::move(before);
        forEach(int(values.size()), members.isList, [&](int i) { out += values[i]; });
    }
    /// The members of a list keep their order.
    template <class F>
    static void forEach(int count, bool isList, F function) {
        for (int i = 0; i < count; ++i) function(isList ? i : count - 1 - i);
    }

    std::string in, out;
    size_t at = 0;
    // copyMembers holds a reference to an entry while nested objects add theirs; std::map keeps
    // that reference valid.
    std::map<int, Members> types;
};
