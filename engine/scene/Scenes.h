#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Event.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class Scene {
public:
    const std::string& name() const { return name_; }
    int buildIndex() const { return buildIndex_; }  // -1 for a scene outside the build table
    bool isLoaded() const { return loaded; }
    const std::vector<SceneObject*>& roots() const { return roots_; }
    int handle() const { return handle_; }  // tells two openings of one scene apart

private:
    friend class LifeCycle;
    friend class SceneObject;
    friend class SceneReader;
    friend class Template;
    friend struct SceneKeeper;

    std::string name_;
    int buildIndex_ = -1;
    int handle_ = 0;
    bool live = false;  // its objects can be active
    bool loaded = false;
    std::vector<SceneObject*> roots_;
};

/// An opening, or a closing. Reports progress to 0.9, where it can be held for as long as wanted; by then it has
/// failed if the scene can't be read.
class SceneLoad {
public:
    struct State;
    explicit SceneLoad(std::shared_ptr<State> state = nullptr) : state(std::move(state)) {}

    float progress() const;
    bool isDone() const;  // opened, dropped or failed
    bool hasFailed() const;
    explicit operator bool() const { return !hasFailed(); }
    void hold();  // do not open it yet; nothing else waits for it
    void release();
    void drop();           // never open it
    Scene* scene() const;  // once it is open

private:
    std::shared_ptr<State> state;
};

/// Opening and closing happens at the start of the next frame, so no call returns into a scene that is gone.
namespace Scenes {

enum class Mode { Alone, Beside };

/// By name, or by address. Reads the scene at once, so it is known now whether there is one: `if (!open(…))`.
SceneLoad open(std::string_view name, Mode mode = Mode::Alone);
SceneLoad open(int buildIndex, Mode mode = Mode::Alone);
/// Reads it beside the frames.
SceneLoad openAsync(std::string_view name, Mode mode = Mode::Alone);
SceneLoad openAsync(int buildIndex, Mode mode = Mode::Alone);
/// Bound to that opening of the scene: a later one of the same name stays. Done a few frames later.
SceneLoad close(Scene& scene);

Scene& active();
void setActive(Scene& scene);
const std::vector<std::unique_ptr<Scene>>& loaded();
Scene* find(std::string_view name);
Scene& persistent();  // never closed; searches include it

bool exists(std::string_view name);  // there is content for it, by name or by address
int count();                         // of the build table
int indexOf(std::string_view name);
std::string nameOf(int buildIndex);

/// Moves the object's root to the persistent scene.
void keep(SceneObject& object);
void move(SceneObject& object, Scene& to);

extern Event<Scene*, Scene*> onActiveChanged;  // old (none for the first), new
extern Event<Scene&> onLoaded;
extern Event<Scene&> onUnloaded;

/// All components of a class in the loaded scenes and the persistent one, in scene order, those of switched-off
/// objects left out unless asked for.
template <class T>
std::vector<T*> findAll(bool alsoInactive = false) {
    std::vector<T*> found;
    const auto collect = [&](const Scene& scene) {
        for (const SceneObject* root : scene.roots()) {
            auto below = root->getAllBelow<T>(alsoInactive);
            found.insert(found.end(), below.begin(), below.end());
        }
    };
    for (const auto& scene : loaded()) collect(*scene);
    collect(persistent());
    return found;
}
template <class T>
T* findFirst(bool alsoInactive = false) {
    const auto search = [&](const Scene& scene) -> T* {
        for (const SceneObject* root : scene.roots())
            if (T* found = root->getBelow<T>(alsoInactive)) return found;
        return nullptr;
    };
    for (const auto& scene : loaded())
        if (T* found = search(*scene)) return found;
    return search(persistent());
}
/// An active object by name, or by slash path from a root.
SceneObject* findObject(std::string_view nameOrPath);

}

}
