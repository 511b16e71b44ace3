/*
 * Converts records to text and back through a format handler, and finds the numbers by which saved
 * data refers to scene objects. A format's name may stand in front of a text and is removed before
 * the handler sees it. The public templates supply the record's type, and the functions here work
 * with a plain pointer and that type, so the two must match.
 */
#include "vekworks/save/Serializer.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "vekworks/character/Paths.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/options/OptionsData.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/savetext/VectorText.h"

namespace Vek {

namespace {

// The name is optional, so texts saved with and without it can both be read.
std::string_view withoutMethodName(std::string_view text, const iFileFormatHandler& handler) {
    const std::string name = handler.GetSaveMethod();
    return text.starts_with(name) ? text.substr(name.size()) : text;
}

}

// ---- Records

std::string Serializer::Serialize(const void* record, const Engine::FieldType& type, bool addMethodName,
                                  const iFileFormatHandler* handler) {
    if (!handler) handler = &SaveSystem::FileFormatHandler();
    std::string text = handler->SerializeObject(record, type);
    // An empty result stays empty, so it can't be mistaken for a record that consists of just a
    // format name.
    return addMethodName && !text.empty() ? handler->GetSaveMethod() + text : text;
}

Refusal Serializer::Deserialize(std::string_view text, const iFileFormatHandler* handler, void* record,
                                const Engine::FieldType& type) {
    // Not a refusal: the calling template discards the record if the text is empty, so the caller
    // gets neither a record nor a reason.
    if (text.empty()) return {};
    static const FileFormatHandler_Xml xml;
    // The content outranks the caller's choice: XML is read as XML even if another handler was
    // passed.
    if (FileFormatHandler_Xml::IsXml(text))
        handler = &xml;
    else if (!handler)
        handler = &SaveSystem::FileFormatHandler();
    return handler->DeserializeObject(withoutMethodName(text, *handler), record, type);
}

// Ignores the handler it is given and doesn't look for XML. The parameter is only there to fit the
// Reader type.
Refusal Serializer::DeserializeScriptData(std::string_view text, const iFileFormatHandler*, void* record,
                                          const Engine::FieldType& type) {
    const iFileFormatHandler& handler = SaveSystem::FileFormatHandler();
    return handler.DeserializeObject(withoutMethodName(text, handler), record, type);
}

Serializer::Result<OptionsData> Serializer::DeserializeOptionsData(std::string_view text) {
    text = Engine::trimmed(text);
    const iFileFormatHandler& handler = SaveSystem::OptionsFileFormatHandler();
    if (text.starts_with(handler.GetSaveMethod())) return DeserializeObject<OptionsData>(text, &handler);
    // Options that carry another format's name give default options, which count as a successful
    // result. If the handler's own name is "Json", this happens to a text that starts with "XML".
    for (const std::string_view other : {"XML", "Json", "Binary"})
        if (text.starts_with(other)) return OptionsData();
    // Without a known name in front, the text is read as XML or by the general handler, not by the
    // one for options.
    return DeserializeObject<OptionsData>(text);
}

// ---- Scene objects

int Serializer::GetConstantID(const Engine::SceneObject* object, bool reportMissing) {
    const ConstantID* found = object ? object->get<ConstantID>() : nullptr;
    // A component whose number is still 0 counts as having none, but gets a different warning
    // below than a missing component.
    if (found && found->constantID) return found->constantID;
    if (object && reportMissing)
        VekDebug::LogWarning(object->name() + (found ? " was not saved because it has no Constant ID number!"
                                                     : " was not saved because it has no Constant ID component - "
                                                       "please attach one!"),
                             const_cast<Engine::SceneObject*>(object));
    return 0;
}

int Serializer::GetConstantID(const Engine::Transform* transform) {
    return transform ? GetConstantID(&transform->object(), false) : 0;
}

ConstantID* Serializer::FindEvenInactive(int constantID) {
    // Goes through all components, so its cost grows with the scenes. If a number occurs twice,
    // the first one found wins.
    for (ConstantID* one : Engine::Scenes::findAll<ConstantID>(true))
        if (one->constantID == constantID) return one;
    return nullptr;
}

// ---- Paths

std::string Serializer::CreatePathData(const Paths& path) {
    // Coordinates are separated by ":" and nodes by "|", so a path reads like x:y:z|x:y:z.
    return Engine::joined(path.nodes, "|", [](Engine::Vector3 node) { return textOfVector(node, ":"); });
}

Paths* Serializer::RestorePathData(Paths* path, const std::string& pathData) {
    if (!path || pathData.empty()) return path;
    // Only the nodes are in the text, so the other settings get fixed values that don't depend on
    // what the path was used for before.
    path->affectY = true;
    path->pathType = Vek_PathType::ForwardOnly;
    path->nodePause = 0;
    path->nodes.clear();
    // Nodes that can't be read are left out, so the path can end up shorter than the saved one.
    for (const std::string_view text : Engine::split(pathData, '|'))
        if (const auto node = vectorOfText(text, ':')) path->nodes.push_back(*node);
    return path;
}

}
