#pragma once
#include <map>
#include <set>
#include <string>
#include <unordered_set>

#include "engine/core/Reader.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"

namespace Engine {

/// Builds the objects of a scene or template from JSON, without any callback. An object is
///     {"name": "Lamp", "position": [1, 0, 0], "components": [{"class": "Light", "range": 3}], "children": [ … ]}
/// and further "tag", "layer", "active", "rotation" (degrees) and "scale". With "template": "address" it begins as
/// a copy of that template; the components and children it then names refine the copy's own, or are added.
class SceneReader {
public:
    SceneReader(Scene& scene, Reader& reader) : scene(scene), reader(reader) {}
    void read(const Json& objects);

    /// By the name of a text's field, that of the number of its translations. A template's copy that says something
    /// else has none of the template's.
    static inline std::map<std::string, std::string> linesOfTexts;

private:
    void readObject(const Json& from, SceneObject* parent, bool refinesParent = false);
    SceneObject* copyOfTemplate(const std::string& address, SceneObject* parent);
    SceneObject& makeNew(const Json& from, SceneObject* parent, bool refinesParent);
    SceneObject* findOwn(const SceneObject& parent, const std::string& name) const;
    void readPlace(const Json& from, Transform& transform);
    void readComponent(const Json& from, SceneObject& object, bool refines);
    void warnOfNamesakes(const SceneObject& found);
    std::optional<Object*> find(std::string_view path, const Class& target);

    Scene& scene;
    Reader& reader;
    std::set<std::string> ambiguous;                            // paths that have been told
    std::multimap<std::string_view, SceneObject*> rootsByName;  // filled once all stand
    /// New places among a template's children: misspelt, unless something names them.
    std::vector<SceneObject*> bare;
    std::unordered_set<const Object*> named;  // what this file itself has named; a second one is another
};

/// An object with all below it, kept as an asset to be copied: {"class": "Template", "object": {…}}.
class Template : public Asset {
public:
    OBJECT_CLASS(Template)
    Template() = default;
    explicit Template(std::string file) : file(std::move(file)) {}  // read as soon as it is needed
    ~Template() override;

    /// Such a file names its class before anything else; any other has to be read to know it.
    static bool standsIn(const std::string& file);

    bool isWaiting() const { return !file.empty(); }
    void need() const;        // reads it, if it waits
    bool isComplete() const;  // not while it is read itself
    const SceneObject& object() const;
    SceneObject& make(SceneObject* parent = nullptr) const { return SceneObject::copy(object(), parent); }

    void read(Reader& reader, const Json& from) override;
    bool isUsed() const override { return isReferredTo() || (!isWaiting() && object().isReferredTo()); }

private:
    void readFile();

    std::string file;  // while it waits there
    Scene objects;     // never live, so nothing in it is ever called
    bool complete = false;
};

}
