#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Scenes.h"
#include "vekworks/core/LiveSet.h"

namespace Vek {

class ConstantIDManager;

/// A number that an object keeps from run to run, by which saves and actions find it again. 0 is no number.
class ConstantID : public Engine::Component {
public:
    COMPONENT(ConstantID)
    INNER_ENUMERATION(AutoManual, Automatic, Manual)

    FIELD(int, constantID, 0);
    FIELD(bool, retainInPrefab, false);
    FIELD(AutoManual, autoManual, AutoManual::Automatic);

    virtual std::string SaveData() { return ""; }
    virtual void LoadData(const std::string& /*stringData*/) {}
    bool GameIsPlaying() const { return true; }

    void onEnabled() override;
    void onStart() override;
    void onDisabled() override;

    // ---- Lists in save texts, joined by "|". None for an empty text, and for numbers where one can't be read.

    static std::optional<std::vector<bool>> StringToBoolArray(const std::string& text);
    static std::optional<std::vector<int>> StringToIntArray(const std::string& text);
    static std::optional<std::vector<float>> StringToFloatArray(const std::string& text);
    static std::optional<std::vector<std::string>> StringToStringArray(const std::string& text);
    static std::string ArrayToString(const std::vector<bool>& list);
    static std::string ArrayToString(const std::vector<int>& list);
    static std::string ArrayToString(const std::vector<float>& list);
    static std::string ArrayToString(const std::vector<std::string>& list);

    // ---- Look-ups; see ConstantIDManager for which of several is found

    static ConstantID* GetComponent(int constantIDValue);
    static ConstantID* GetComponent(int constantIDValue, const Engine::Scene& scene, bool sceneOnlyPrioritises);
    /// The T that lies on an object with that number.
    template <class T>
    static T* GetComponent(int constantIDValue);
    /// The same for a class that is known only when the game runs; of SceneObject, the object itself.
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

/// The numbered components that are enabled now. Two may bear one number: while other scenes are open beside the
/// main one, the scene decides between them, else the one that came first is found.
class ConstantIDManager {
public:
    void Register(ConstantID* constantID);
    void Unregister(ConstantID* constantID);

    LiveSet<ConstantID> constantIDs;
    /// Those of persistent menus that are saved. They stay when their menu is switched off.
    LiveSet<ConstantID> menuConstantIDs;

    ConstantID* GetConstantID(int value, bool prioritisePersistentOrMainScene) const {
        return Find(value, prioritisePersistentOrMainScene, [](const ConstantID&) { return true; });
    }
    /// Of that scene alone, or with the last argument first of that scene and else of any.
    ConstantID* GetConstantID(int value, const Engine::Scene& scene, bool sceneOnlyPrioritises) const {
        return Find(value, scene, sceneOnlyPrioritises, [](const ConstantID&) { return true; });
    }
    template <class T>
    T* GetComponent(int value, bool prioritisePersistentOrMainScene) const {
        const ConstantID* found = Find(value, prioritisePersistentOrMainScene, &Bears<T>);
        return found ? found->get<T>() : nullptr;
    }
    template <class T>
    T* GetComponent(int value, const Engine::Scene& scene, bool sceneOnlyPrioritises) const {
        const ConstantID* found = Find(value, scene, sceneOnlyPrioritises, &Bears<T>);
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
    using Objects = std::vector<Engine::SceneObject*>;  // each once

    template <class T>
    static bool Bears(const ConstantID& constantID) {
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
