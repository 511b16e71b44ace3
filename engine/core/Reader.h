#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Class.h"

namespace Engine {

/// False also for numbers so large that only infinity would be left.
bool fitsFloat(const Json& from);

/// Fills objects from authored JSON. Every mistake is logged with its file and place, and the rest is still read.
class Reader {
public:
    explicit Reader(std::string file) : file(std::move(file)) {}

    /// Parses a file's text. Missing and extra commas are reported and tolerated; any other syntax error throws
    /// std::runtime_error with its line.
    Json parse(std::string text) const;
    void read(void* to, const FieldType& type, const Json& from);
    /// Reads every field named in `from`. `known` lists further keys that the caller handles itself.
    void readFields(void* to, const Fields& fields, const Json& from,
                    std::initializer_list<std::string_view> known = {});
    /// Creates an object of the class named by "class" and fills it; null on failure.
    std::unique_ptr<Object> readObject(const Json& from);
    /// Replaces an object that can't be read, so that indices into its list stay right: an object of the base class
    /// with the fields all classes of its kind share, or null.
    std::unique_ptr<Object> readStandIn(const Json& from, const Class* base);

    /// Whose fields are read, if a name can mean something else for each. While references are resolved, it is the one
    /// whose reference is asked for.
    const Object* owner = nullptr;

    /// References are resolved only once everything they can name exists. The finder returns nullopt if it has
    /// already reported why there is no such object.
    using Finder = std::function<std::optional<Object*>(std::string_view path, const Class& target)>;
    /// `suggest` may add what could have been meant.
    using Suggester = std::function<std::string(std::string_view path, const Class& target)>;
    void resolve(const Finder& find, const Suggester& suggest = {});

    void warn(std::string_view message) const;
    static std::string noClass(const std::string& missing);  // says that, and what may be meant
    /// True, with a warning, when objects are nested deeper than any author can have meant.
    bool isTooDeep() const;

    /// Adds the current place to warnings for as long as it lives.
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
        const Object* owner;
    };
    bool readNumber(void* to, const FieldType& type, const Json& from);
    void readEnumeration(void* to, const FieldType& type, const Json& from);
    void readReference(void* to, const FieldType& type, const Json& from);
    void readOwned(void* to, const FieldType& type, const Json& from);

    std::string file;
    std::string place;
    int depth = 0;
    std::vector<Pending> pending;
};

}
