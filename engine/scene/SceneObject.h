#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace Engine {

class Scene;

/// A named object in a scene, with a place in the hierarchy and components that define what it does.
class SceneObject final : public Object {
public:
    OBJECT_CLASS(SceneObject)

    /// Makes an empty object in the active scene, or as a child of `parent`.
    static SceneObject& make(std::string_view name, SceneObject* parent = nullptr);
    /// Copies an object with its children. References within the original point to the same parts of the copy.
    static SceneObject& copy(const SceneObject& original, SceneObject* parent = nullptr);
    ~SceneObject() override;

    const std::string& name() const { return name_; }
    void setName(std::string_view name) { name_ = name; }
    const std::string& tag() const { return tag_; }
    void setTag(std::string_view tag) { tag_ = tag; }
    int layer() const { return layer_; }  // see Layers
    void setLayer(int layer) { layer_ = layer; }

    bool isActiveSelf() const { return activeSelf; }
    bool isActive() const { return active; }  // with all its parents
    void setActive(bool on);

    Transform& transform() const { return *transform_; }
    Scene& scene() const { return *scene_; }
    SceneObject* parent() const { return parent_; }
    SceneObject& root();
    bool isPartOf(const SceneObject& whole) const;  // it is that object or lies in it
    const std::vector<SceneObject*>& children() const { return children_; }
    void setParent(SceneObject* parent, bool keepWorldPlace = true);
    int siblingIndex() const;
    void setSiblingIndex(int index);
    std::string path() const;  // all names from the root down, joined by "/"

    using Condition = std::function<bool(const SceneObject&)>;
    /// The first object with this path below this one. Several can have the same; `fits` tells which one is meant.
    SceneObject* find(std::string_view path, const Condition& fits = {}) const;
    /// The same for a path that begins with this object's own name.
    SceneObject* findFromHere(std::string_view path, const Condition& fits = {});

    template <class T>
    T& add() {
        return static_cast<T&>(add(classOf<T>()));
    }
    Component& add(const Class& type);

    /// The first component that is a T or derived from it.
    template <class T>
    T* get() const {
        for (const auto& component : components_)
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    /// The same for a class known only at run time; for SceneObject, this object itself.
    Object* get(const Class& type) const;
    template <class T>
    std::vector<T*> getAll() const {
        std::vector<T*> found;
        collect(found);
        return found;
    }
    /// Its own first, then those of its children and their children; parents come before children.
    template <class T>
    std::vector<T*> getAllBelow(bool alsoInactive = false) const {
        std::vector<T*> found;
        collectBelow(found, alsoInactive);
        return found;
    }
    template <class T>
    T* getBelow(bool alsoInactive = false) const {
        if (!active && !alsoInactive) return nullptr;
        if (T* own = get<T>()) return own;
        for (const SceneObject* child : children_)
            if (T* found = child->getBelow<T>(alsoInactive)) return found;
        return nullptr;
    }
    /// Its own, or that of the nearest parent that has one.
    template <class T>
    T* getAbove() const {
        for (const SceneObject* object = this; object; object = object->parent_)
            if (T* found = object->get<T>()) return found;
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

    /// Changes whenever components or children, at any depth, are added, removed, reordered or switched on or off.
    uint64_t version() const { return version_; }
    void changed();  // call it if a component must be treated differently from now on

    /// Calls an operation by name on every component that has it. It is fine if none has.
    bool send(std::string_view operation, const Argument& argument = {}, bool alsoBelow = false);
    /// Calls an operation of the object itself, or else of each component that has it. Authored calls work like
    /// this. If nothing has the operation, the log says so once.
    bool call(std::string_view operation, const Argument& argument = {});

private:
    friend class Component;
    friend class LifeCycle;
    friend class SceneReader;
    friend struct SceneKeeper;

    enum class Fate : uint8_t {
        Lives,
        Condemned,  // it will be destroyed
        Ending      // its last callbacks have begun
    };

    explicit SceneObject(const Class& transformType = classOf<Transform>());

    template <class T>
    void collect(std::vector<T*>& found) const {
        for (const auto& component : components_)
            if (T* one = dynamic_cast<T*>(component.get())) found.push_back(one);
    }
    template <class T>
    void collectBelow(std::vector<T*>& found, bool alsoInactive) const {
        if (!active && !alsoInactive) return;
        collect(found);
        for (const SceneObject* child : children_) child->collectBelow(found, alsoInactive);
    }
    Component& attach(std::unique_ptr<Component> component);
    void replaceTransform(Transform& transform);
    std::vector<SceneObject*>& siblings() const;
    void setScene(Scene& scene);
    void place(Scene& scene, SceneObject* parent);  // as the last child, without callbacks
    void updateActive();
    bool isDying() const { return fate != Fate::Lives || (parent_ && parent_->isDying()); }
    void endAll();
    static SceneObject& copyAsleep(const SceneObject& original, Scene& scene, SceneObject* parent);
    void copyInto(SceneObject& copy, std::vector<std::pair<const Object*, Object*>>& copies) const;

    std::string name_, tag_;
    int layer_ = 0;
    uint64_t version_ = 0;
    bool activeSelf = true, active = false;
    Fate fate = Fate::Lives;  // its own: it shares that of its parents, for as long as it is in them
    Scene* scene_ = nullptr;
    SceneObject* parent_ = nullptr;
    Transform* transform_ = nullptr;
    std::vector<SceneObject*> children_;
    std::vector<std::unique_ptr<Component>> components_;
};

/// Destroys a component, an object with its children, or an asset made at run time; null is fine. It happens before
/// the frame is drawn or at its end. Until then the object can be read, but gets no new callbacks.
void destroy(Object* object);
/// The same at once: references to it are null when this returns.
void destroyNow(Object* object);

template <class T>
T* Component::get() const {
    return owner->get<T>();
}

/// Layers by name and number, from content/game.json; an unknown one is -1 or "".
namespace Layers {
void setNames(std::vector<std::string> names);  // at most 32
int number(std::string_view name);
std::string name(int number);
uint32_t mask(std::initializer_list<std::string_view> names);
}

}
