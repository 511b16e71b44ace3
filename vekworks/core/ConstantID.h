#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Scenes.h"
#include "vekworks/core/LiveSet.h"

namespace Vek {

class ConstantIDManager;

/// An object's permanent number, which saves and actions use to find it. 0 means none.
class ConstantID : public Engine::Component {
public:
    COMPONENT(ConstantID)
    INNER_ENUMERATION(AutoManual, Automatic, Manual)

    FIELD(int, constantID, 0);
    FIELD(bool, retainInPrefab, false);                    // required for saving objects made from a template
    FIELD(AutoManual, autoManual, AutoManual::Automatic);  // for authoring tools

    virtual std::string SaveData() { return ""; }
    virtual void LoadData(const std::string& /*stringData*/) {}
    bool GameIsPlaying() const { return true; }

    void onEnabled() override;
    void onStart() override;
    void onDisabled() override;

    // ---- Lists in save data, joined by "|". Reading gives nullopt for an empty text or an invalid number.

    static std::optional<std::vector<bool>> StringToBoolArray(const std::string& text);
    static std::optional<std::vector<int>> StringToIntArray(const std::string& text);
    static std::optional<std::vector<float>> StringToFloatArray(const std::string& text);
    static std::optional<std::vector<std::string>> StringToStringArray(const std::string& text);
    static std::string ArrayToString(const std::vector<bool>& list);
    static std::string ArrayToString(const std::vector<int>& list);
    static std::string ArrayToString(const std::vector<float>& list);
    static std::string ArrayToString(const std::vector<std::string>& list);

    // ---- Lookups. See ConstantIDManager for what happens if several objects have the same number.

    static ConstantID* GetComponent(int constantIDValue);
    static ConstantID* GetComponent(int constantIDValue, const Engine::Scene& scene, bool sceneOnlyPrioritises);
    /// The component T of the object with this number.
    template <class T>
    static T* GetComponent(int constantIDValue);
    /// The same for a class that is only known at run time. For SceneObject, returns the object itself.
    static Engine::Object* GetComponent(int constantIDValue, const Engine::Class& type);
    template <class T>
    static T* GetComponent(int constantIDValue, const Engine::Scene& scene, bool sceneOnlyPrioritises);
    template <class T>
    static std::vector<T*> GetComponents(int constantIDValue);
    template <class T>
    static std::vector<T*> GetComponents(const Engine::Scene& scene);
    template <class T>
    static std::vector<T*> GetComponents(int constantIDValue, const Engine::Scene& scene);

private:
    static ConstantIDManager& manager();
};

/// All enabled ConstantIDs. Two can have the same number. If several scenes are open, the object's scene decides
/// which one is found; otherwise it is the first one registered.
class ConstantIDManager {
public:
    void Register(ConstantID* constantID);
    void Unregister(ConstantID* constantID);

    LiveSet<ConstantID> constantIDs;
    /// Those of saved persistent menus. They stay registered while their menu is off.
    LiveSet<ConstantID> menuConstantIDs;

    ConstantID* GetConstantID(int value, bool prioritisePersistentOrMainScene) const {
        return Find(value, prioritisePersistentOrMainScene, [](const ConstantID&) { return true; });
    }
    /// Searches only that scene or, if `sceneOnlyPrioritises` is set, that scene first and then all others.
    ConstantID* GetConstantID(int value, const Engine::Scene& scene, bool sceneOnlyPrioritises) const {
        return Find(value, scene, sceneOnlyPrioritises, [](const ConstantID&) { return true; });
    }
    template <class T>
    T* GetComponent(int value, bool prioritisePersistentOrMainScene) const {
        const ConstantID* found = Find(value, prioritisePersistentOrMainScene, &Has<T>);
        return found ? found->get<T>() : nullptr;
    }
    template <class T>
    T* GetComponent(int value, const Engine::Scene& scene, bool sceneOnlyPrioritises) const {
        const ConstantID* found = Find(value, scene, sceneOnlyPrioritises, &Has<T>);
        return found ? found->get<T>() : nullptr;
    }
    Engine::Object* GetComponent(int value, const Engine::Class& type, bool prioritisePersistentOrMainScene) const;
    template <class T>
    std::vector<T*> GetComponents(int value) const {
        return Collect<T>(objects(value, nullptr));
    }
    template <class T>
    std::vector<T*> GetComponents(const Engine::Scene& scene) const {
        return Collect<T>(objects(std::nullopt, &scene));
    }
    template <class T>
    std::vector<T*> GetComponents(int value, const Engine::Scene& scene) const {
        return Collect<T>(objects(value, &scene));
    }
    template <class T>
    std::vector<T*> GetPersistentButNotPlayerComponents() const {
        return Collect<T>(PersistentObjects());
    }

private:
    using Fits = std::function<bool(const ConstantID&)>;
    using Objects = std::vector<Engine::SceneObject*>;  // without duplicates

    template <class T>
    static bool Has(const ConstantID& constantID) {
        return constantID.get<T>() != nullptr;
    }
    template <class T>
    static std::vector<T*> Collect(const Objects& objects) {
        std::vector<T*> found;
        for (const Engine::SceneObject* object : objects)
            for (T* component : object->getAll<T>()) found.push_back(component);
        return found;
    }
    ConstantID* Find(int value, bool prioritisePersistentOrMainScene, const Fits& fits) const;
    ConstantID* Find(int value, const Engine::Scene& scene, bool sceneOnlyPrioritises, const Fits& fits) const;
    Objects objects(std::optional<int> value, const Engine::Scene* scene) const;
    Objects PersistentObjects() const;
};

template <class T>
T* ConstantID::GetComponent(int constantIDValue) {
    return manager().GetComponent<T>(constantIDValue, true);
}
template <class T>
T* ConstantID::GetComponent(int constantIDValue, const Engine::Scene& scene, bool sceneOnlyPrioritises) {
    return manager().GetComponent<T>(constantIDValue, scene, sceneOnlyPrioritises);
}
template <class T>
std::vector<T*> ConstantID::GetComponents(int constantIDValue) {
    return manager().GetComponents<T>(constantIDValue);
}
template <class T>
std::vector<T*> ConstantID::GetComponents(const Engine::Scene& scene) {
    return manager().GetComponents<T>(scene);
}
template <class T>
std::vector<T*> ConstantID::GetComponents(int constantIDValue, const Engine::Scene& scene) {
    return manager().GetComponents<T>(constantIDValue, scene);
}

}
