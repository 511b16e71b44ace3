#pragma once
#include <memory>
#include <set>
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
    int handle() const { return handle_; }  // differs each time the scene is opened
    /// The paths that its references name and no object has, probably because they are misspelt.
    const std::set<std::string>& missing() const { return missing_; }

private:
    friend class LifeCycle;
    friend class SceneObject;
    friend class SceneReader;
    friend class Template;
    friend struct SceneKeeper;

    std::string name_;
    int buildIndex_ = -1;
    int handle_ = 0;
    bool loaded = false;  // only then its objects can be active
    std::vector<SceneObject*> roots_;
    std::set<std::string> missing_;
};

/// Tracks the opening or closing of a scene. The progress stops at 0.9 for as long as the load is held. If the
/// scene can't be read, it has failed by then.
class SceneLoad {
public:
    struct State;
    explicit SceneLoad(std::shared_ptr<State> state = nullptr) : state(std::move(state)) {}

    float progress() const;
    bool isDone() const;  // open, cancelled or failed
    bool hasFailed() const;
    explicit operator bool() const { return !hasFailed(); }
    void hold();  // delays the opening; other loads don't wait for it
    void release();
    void drop();           // cancels the opening
    Scene* scene() const;  // null until it is open

private:
    std::shared_ptr<State> state;
};

/// Scenes open and close at the start of the next frame, so no call returns into a scene that is gone.
namespace Scenes {

enum class Mode { Alone, Beside };  // Alone closes all other scenes except the persistent one

/// By name or address. Reads the scene at once, so you can check whether it exists: `if (!open(…))`.
SceneLoad open(std::string_view name, Mode mode = Mode::Alone);
SceneLoad open(int buildIndex, Mode mode = Mode::Alone);
/// Reads it in the background.
SceneLoad openAsync(std::string_view name, Mode mode = Mode::Alone);
SceneLoad openAsync(int buildIndex, Mode mode = Mode::Alone);
/// Closes exactly this scene, not one of the same name that was opened later. The last scene stays open.
SceneLoad close(Scene& scene);

Scene& active();
void setActive(Scene& scene);
const std::vector<std::unique_ptr<Scene>>& loaded();
Scene* find(std::string_view name);
Scene& persistent();  // never closed; searches include it

bool exists(std::string_view name);  // by name or address; false if it can't be read
int count();                         // in the build table
int indexOf(std::string_view name);
std::string nameOf(int buildIndex);

/// Moves the object's root, with everything in it, to another scene.
void move(SceneObject& object, Scene& to);
/// The same to the persistent scene, so that it survives scene changes.
void keep(SceneObject& object);

extern Event<> onReplacing;                    // all scenes are about to close, because another one opens alone
extern Event<Scene*, Scene*> onActiveChanged;  // old (null at first), new
extern Event<Scene&> onLoaded;
extern Event<Scene&> onUnloaded;

/// All components of a class in the loaded scenes and the persistent one, in scene order. Inactive objects are left
/// out by default.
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
/// The first active object with this name, or at this slash path, which can begin at any object. Null if none.
SceneObject* findObject(std::string_view nameOrPath);

}

}
