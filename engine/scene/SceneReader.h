#pragma once
#include <map>
#include <set>
#include <string>
#include <unordered_set>

#include "engine/core/Reader.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"

namespace Engine {

/// Creates the objects of a scene or template from JSON, without running callbacks. An object looks like this:
///     {"name": "Lamp", "position": [1, 0, 0], "components": [{"class": "Light", "range": 3}], "children": [ … ]}
/// It can also have "tag", "layer", "active", "rotation" (degrees) and "scale". With "template": "address" it
/// starts as a copy of that template; components and children listed here then change those of the copy, or are
/// added.
class SceneReader {
public:
    SceneReader(Scene& scene, Reader& reader) : scene(scene), reader(reader) {}
    void read(const Json& objects);

    /// Maps the name of each text field to that of its line number for translations. If an object changes the text
    /// of its template, the template's line number is removed.
    static inline std::map<std::string, std::string> linesOfTexts;

private:
    void readObject(const Json& from, SceneObject* parent, bool refinesParent = false);
    SceneObject* copyOfTemplate(const std::string& address, SceneObject* parent);
    void readEntry(const std::string& key, const Json& value, SceneObject& object, bool refines);
    void readPlace(const Json& from, Transform& transform);
    void readComponent(const Json& from, SceneObject& object, bool refines);
    void warnOfNamesakes(const SceneObject& found);
    std::optional<Object*> find(std::string_view path, const Class& target);
    std::string suggest(std::string_view path, const Class& target) const;

    Scene& scene;
    Reader& reader;
    std::set<std::string> ambiguous;  // paths already reported
    /// Children that this file adds to a template's copy with nothing in them. Unless something refers to them, their
    /// name was probably misspelt.
    std::vector<const SceneObject*> unmatched;
    std::unordered_set<const Object*> named;  // what this file has listed so far
};

/// An object with its children, stored as an asset to make copies of: {"class": "Template", "object": {…}}.
class Template : public Asset {
public:
    OBJECT_CLASS(Template)
    Template() = default;
    explicit Template(std::string file) : file(std::move(file)) {}  // is read when first needed
    ~Template() override;

    /// Whether the file is a template. Those begin with their class, so the rest needn't be parsed to find out.
    static bool isIn(const std::string& file);

    bool isWaiting() const { return !file.empty(); }
    void need() const;        // reads it if that hasn't happened yet
    bool isComplete() const;  // false while it is being read
    bool hasObject() const;   // false only while it is being read, until the template that it is made from is
    const SceneObject& object() const;
    SceneObject& make(SceneObject* parent = nullptr) const { return SceneObject::copy(object(), parent); }

    void read(Reader& reader, const Json& from) override;
    bool isUsed() const override;

private:
    void readFile();

    std::string file;  // until it has been read
    Scene objects;     // never loaded, so its objects get no callbacks
    bool complete = false;
};

}
