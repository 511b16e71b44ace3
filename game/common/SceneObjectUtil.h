#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/scene/SceneObject.h"

/// Finds objects by name, or by a path of names of which each lies somewhere below the one before.
class SceneObjectUtil {
public:
    /// The object itself, or its component of that class (none if it has none). A missing object is an error:
    /// std::runtime_error ends the calling step. Below `t` alone when isChild says so, switched-off objects too.
    template <class T>
    static T* Find(const std::string& objname, bool isChild = false, Engine::Transform* t = nullptr,
                   bool onlyDirectChildren = false) {
        Engine::SceneObject* found = FindObject(objname, isChild, t, onlyDirectChildren);
        if (!found) throw std::runtime_error("Object(" + objname + ")が見つかりません");
        return As<T>(found);
    }

    /// The same of something that a scene may do without.
    template <class T>
    static T* FindIfThere(const std::string& objname) {
        return As<T>(FindObject(objname, false, nullptr, false));
    }

    /// The first in depth-first order, or none.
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
