#pragma once
#include <functional>
#include <set>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/Reader.h"
#include "engine/scene/Template.h"

namespace Engine {

/// Creates the objects of a scene or template from JSON, without running callbacks. An object looks like this:
///     {"name": "Lamp", "position": [1, 0, 0], "components": [{"class": "Light", "range": 3}], "children": [ … ]}
/// It can also have "tag", "layer", "active", "rotation" (degrees) and "scale". With "template": "address" it
/// starts as a copy of that template; components and children listed here then change those of the copy, or are
/// added.
///
/// Fields refer to an object by its name, or by a path such as "Lamp/Bulb". It is looked for in the object that has the
/// field, then in its parent and so on, and at last in the whole scene.
class SceneReader {
public:
    SceneReader(Scene& scene, Reader& reader) : scene(scene), reader(reader) {}
    void read(const Json& objects);

    /// Called before a file changes these fields of a component that it hasn't made.
    static inline std::function<void(Component& component, const Json& changes)> onRefine;

private:
    void readObject(const Json& from, SceneObject* parent, bool refinesParent = false);
    SceneObject* copyOfTemplate(const std::string& address, SceneObject* parent);
    template <class T>
    bool readInto(T& to, const Json& from, const char* key);
    const Json& listIn(const Json& from, const char* key);
    void readLayer(const Json& from, SceneObject& object);
    void readPlace(const Json& from, Transform& transform);
    void readComponent(const Json& from, SceneObject& object);
    void warnOfUnknown(const Json& from, const SceneObject& object);
    const SceneObject* owner() const { return static_cast<const SceneObject*>(reader.owner); }
    const std::vector<SceneObject*>& objectsIn(const SceneObject* around) const;  // null for the whole scene
    void warnOfNamesakes(const SceneObject& found, const SceneObject* around);
    std::optional<Object*> find(std::string_view path, const Class& target);
    std::string suggest(std::string_view path, const Class& target) const;

    Scene& scene;
    Reader& reader;
    std::set<std::string> ambiguous;  // paths already reported
    /// Children that this file adds to a template's copy with nothing in them. Unless something refers to them, their
    /// name was probably misspelt.
    std::vector<const SceneObject*> unmatched;
    std::unordered_set<const Object*> named;  // what this file has listed so far
    /// The copies of templates, with the names that these have in their own files. Such a name leads to the copy, too.
    std::unordered_map<const SceneObject*, std::string> copies;
};

}
