/*
 * Resolves a name or a path to an object, one part at a time: the first part is looked up below a
 * given transform or in the loaded scenes, and each further part below the object found before.
 * There is no going back: if the first match for a part lacks the rest of the path, the result is
 * null, even if another object of that name has it.
 */
#include "game/common/SceneObjectUtil.h"

#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/VekDebug.h"

using Engine::SceneObject;

SceneObject* SceneObjectUtil::FindChildRe(std::string_view name, const Engine::Transform& t,
                                          bool onlyDirectChildren) {
    for (SceneObject* child : t.object().children()) {
        if (child->name() == name) return child;
        if (onlyDirectChildren) continue;
        if (SceneObject* found = FindChildRe(name, child->transform(), false)) return found;
    }
    return nullptr;
}

void SceneObjectUtil::RunListOf(const std::string& objname) {
    auto* object = FindIfThere<SceneObject>(objname);
    if (!object) return;
    if (auto* list = object->get<Vek::ActionList>())
        list->Interact();
    else
        Vek::VekDebug::LogWarning(
            "Nothing happens, for this is the first object named \"" + objname + "\", and it has no list", object);
}

namespace {

/// Searches active objects first, then all objects, scene by scene.
SceneObject* findAnywhere(std::string_view name, bool onlyDirectChildren) {
    if (SceneObject* active = Engine::Scenes::findObject(name)) return active;
    for (const auto& scene : Engine::Scenes::loaded()) {
        for (SceneObject* root : scene->roots()) {
            if (root->name() == name) return root;
            // With onlyDirectChildren, this search goes no deeper than the children of the roots.
            if (SceneObject* found = SceneObjectUtil::FindChildRe(name, root->transform(), onlyDirectChildren))
                return found;
        }
    }
    return nullptr;
}

}

SceneObject* SceneObjectUtil::FindObject(const std::string& objname, bool isChild, Engine::Transform* t,
                                         bool onlyDirectChildren) {
    const size_t slash = objname.find('/');
    const std::string name = objname.substr(0, slash);
    // Repeated slashes count as one: for "A//B", name is "A" and rest is 3, where "B" begins. With
    // a slash at the end, as in "A/", rest is npos and the path ends at A.
    const size_t rest = slash == objname.npos ? objname.npos : objname.find_first_not_of('/', slash);
    // With isChild but no transform, nothing is found; the search doesn't widen to the scenes.
    SceneObject* found = isChild && t ? FindChildRe(name, *t, onlyDirectChildren) : nullptr;
    if (!isChild) found = findAnywhere(name, onlyDirectChildren);
    if (!found || rest == objname.npos) return found;
    return FindObject(objname.substr(rest), true, &found->transform(), onlyDirectChildren);
}
