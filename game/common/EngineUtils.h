#pragma once
#include <algorithm>
#include <ranges>
#include <string>

#include "engine/scene/SceneObject.h"

// Mostly other names for operations of the engine. New code can call the engine itself.
namespace Qarn::EngineUtils {

struct TransformUtil {
    static Engine::Transform& GetRoot(Engine::Transform& self) { return self.object().root().transform(); }
    /// The names from the root down, joined by "/".
    static std::string GetPath(const Engine::Transform& self) { return self.object().path(); }
    /// Visits the transform, then its children at all levels; parents come before their children.
    template <class T, class Action>
    static void ForEachTransform(Engine::Transform& t, const T& prm, const Action& action) {
        action(t, prm);
        for (Engine::SceneObject* child : t.object().children()) ForEachTransform(child->transform(), prm, action);
    }
};

struct ComponentUtil {
    template <class T>
    static T* GetComponentNoAlloc_Qarn(const Engine::Component& self) {
        return self.get<T>();
    }
};
struct ObjectUtil {
    template <class T>
    static T* GetComponentNoAlloc_Qarn(const Engine::SceneObject& self) {
        return self.get<T>();
    }
};

}

struct IEnumerableExtensions {
    /// One page of a sequence, counted from 0, without copying.
    template <std::ranges::viewable_range Sequence>
    static auto Paging(Sequence&& sequence, int pageNumber, int countPerPage) {
        return std::forward<Sequence>(sequence) | std::views::drop(std::max(pageNumber * countPerPage, 0)) |
               std::views::take(std::max(countPerPage, 0));
    }
};

struct PathUtil {
    static std::string GetFullPath(const Engine::SceneObject& object) { return object.path(); }
    static std::string GetFullPath(const Engine::Transform& transform) { return transform.object().path(); }
};
