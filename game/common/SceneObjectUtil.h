#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/scene/SceneObject.h"

/// Finds objects by name, or by a path of names, each somewhere below the one before.
class SceneObjectUtil {
public:
    /// Returns the object, or its component of that class (null if it has none). If there is no such object, it
    /// throws std::runtime_error. With isChild, searches only below `t`, including inactive objects.
    template <class T>
    static T* Find(const std::string& objname, bool isChild = false, Engine::Transform* t = nullptr,
                   bool onlyDirectChildren = false) {
        Engine::SceneObject* found = FindObject(objname, isChild, t, onlyDirectChildren);
        if (!found) throw std::runtime_error("Object(" + objname + ")が見つかりません");
        return As<T>(found);
    }

    /// The same, but returns null if there is no such object.
    template <class T>
    static T* FindIfThere(const std::string& objname) {
        return As<T>(FindObject(objname, false, nullptr, false));
    }

    /// Runs the list on the first object of that name, if there is one.
    static void RunListOf(const std::string& objname);

    /// The first match in depth-first order, or null.
    static Engine::SceneObject* FindChildRe(std::string_view search_obj, const Engine::Transform& t,
                                            bool onlyDirectChildren);

private:
    static Engine::SceneObject* FindObject(const std::string& objname, bool isChild, Engine::Transform* t,
                                           bool onlyDirectChildren);
    template <class T>
    static T* As(Engine::SceneObject* found) {
        if constexpr (std::is_same_v<T, Engine::SceneObject>)
            return found;
        else
            return found ? found->get<T>() : nullptr;
    }
};
