#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Class.h"

namespace Engine {

/// The value of a label in an enumeration's declaration, "Normal, Cutscene = 4, Paused".
std::optional<int> valueOfLabel(std::string_view declaration, std::string_view label);
/// The other way round; "" for a value without a label.
std::string_view labelOfValue(std::string_view declaration, int value);
template <class Enumeration>
std::string labelOf(Enumeration value) {
    return std::string(labelOfValue(labelsOf(value), int(value)));
}

/// Fills objects from authored JSON. Whatever is wrong is a warning with file and place; the rest is still read.
class Reader {
public:
    explicit Reader(std::string file) : file(std::move(file)) {}

    /// The text of the file. A comma too few or too many is named, and the rest read; other slips throw their line.
    Json parse(std::string text) const;
    void read(void* to, const FieldType& type, const Json& from);
    /// Reads every field named in `from`; `known` are further keys that mean something to the caller.
    void readFields(void* to, const Fields& fields, const Json& from,
                    std::initializer_list<std::string_view> known = {});
    /// An object of the class named by "class", filled, or none.
    std::unique_ptr<Object> readObject(const Json& from);
    /// In the place of one that can't be read, so that what counts places still finds the others: an object of the
    /// base class with what it has in common with all others of its kind, or none.
    std::unique_ptr<Object> readStandIn(const Json& from, const Class* base);

    /// References wait until everything they can name exists. Without a value it has been said already why there is
    /// no such object.
    using Finder = std::function<std::optional<Object*>(std::string_view path, const Class& target)>;
    void resolve(const Finder& find);

    void warn(std::string_view message) const;
    /// Says so when an object stands so deep in others that no author can have meant it.
    bool isTooDeep() const;

    /// Names where reading is for as long as it stands.
    class Place {
    public:
        Place(Reader& reader, std::string_view name, char before = '.')
            : reader(reader), length(reader.place.size()) {
            if (length) reader.place += before;
            reader.place += name;
            ++reader.depth;
        }
        ~Place() {
            reader.place.resize(length);
            --reader.depth;
        }
        Place(const Place&) = delete;

    private:
        Reader& reader;
        size_t length;
    };

private:
    struct Pending {
        void* reference;
        const FieldType* type;
        std::string path;
        std::string place;
    };
    bool readNumber(void* to, const FieldType& type, const Json& from);
    void readReference(void* to, const FieldType& type, const Json& from);

    std::string file;
    std::string place;
    int depth = 0;
    std::vector<Pending> pending;
};

/// Copies authored fields; references to something in `redirect` point to its copy afterwards.
class FieldCopier {
public:
    std::function<Object*(Object*)> redirect;  // none for an object that was not copied
    void copy(void* to, const void* from, const Fields& fields) const;

private:
    void copyValue(void* to, const void* from, const FieldType& type) const;
};

}
