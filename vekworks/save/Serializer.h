#pragma once
#include <optional>

#include "engine/core/Split.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/save/files/FileFormatHandler.h"

namespace Vek {

class OptionsData;
class Paths;

/// Converts records to save text and back, and scene objects to constant ids and back.
class Serializer {
public:
    /// The record, if it could be read. Otherwise `refusal` says why, unless there was no text.
    template <class T>
    struct Result : std::optional<T> {
        using std::optional<T>::optional;
        Refusal refusal;
    };

    template <class T>
    static std::string SerializeObject(const T& record, bool addMethodName = false,
                                       const iFileFormatHandler* fileFormatHandler = nullptr) {
        return Serialize(&record, *Engine::typeOf<T>(), addMethodName, fileFormatHandler);
    }
    template <class T>
    static Result<T> DeserializeObject(std::string_view text,
                                       const iFileFormatHandler* fileFormatHandler = nullptr) {
        return read<T>(text, fileFormatHandler, &Deserialize);
    }
    /// For Remember components: without a format name in front.
    template <class T>
    static std::string SaveScriptData(const T& record) {
        return SerializeObject(record);
    }
    template <class T>
    static Result<T> LoadScriptData(std::string_view text) {
        return read<T>(text, nullptr, &DeserializeScriptData);
    }
    static Result<OptionsData> DeserializeOptionsData(std::string_view text);

    /// 0 if the object has no constant ID, which is optionally reported.
    static int GetConstantID(const Engine::SceneObject* object, bool reportMissing = true);
    static int GetConstantID(const Engine::Transform* transform);
    static ConstantID* returnConstantID(int constantID) { return ConstantID::GetComponent(constantID); }
    /// Unlike other lookups, which should come first.
    static ConstantID* FindEvenInactive(int constantID);
    template <class T>
    static T* returnComponent(int constantID) {
        return ConstantID::GetComponent<T>(constantID);
    }
    /// The first T on the object or its children with this constant ID.
    template <class T>
    static T* GetSceneObjectComponent(int constantID, const Engine::SceneObject* object) {
        if (!constantID || !object) return nullptr;
        for (T* component : object->getAllBelow<T>(true))
            if (GetConstantID(&component->object(), false) == constantID) return component;
        return nullptr;
    }

    static std::string CreatePathData(const Paths& path);
    static Paths* RestorePathData(Paths* path, const std::string& pathData);

private:
    using Reader = Refusal (*)(std::string_view text, const iFileFormatHandler* handler, void* record,
                               const Engine::FieldType& type);
    template <class T>
    static Result<T> read(std::string_view text, const iFileFormatHandler* handler, Reader reader) {
        text = Engine::trimmed(text);
        Result<T> result(std::in_place);
        result.refusal = reader(text, handler, &*result, *Engine::typeOf<T>());
        if (text.empty() || result.refusal) result.reset();
        return result;
    }
    static std::string Serialize(const void* record, const Engine::FieldType& type, bool addMethodName,
                                 const iFileFormatHandler* handler);
    static Refusal Deserialize(std::string_view text, const iFileFormatHandler* handler, void* record,
                               const Engine::FieldType& type);
    static Refusal DeserializeScriptData(std::string_view text, const iFileFormatHandler* handler, void* record,
                                         const Engine::FieldType& type);
};

}
