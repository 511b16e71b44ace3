/*
 * Turns records into text and back with the help of RecordText, which is guided by a description
 * of the record's type. Records arrive as untyped pointers, so the description must fit the object
 * behind them. A Refusal counts as true if reading failed, and it carries the reason.
 */
#include "vekworks/save/files/FileFormatHandler.h"

#include "engine/core/ClassOf.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/records/SingleLevelData.h"

namespace Vek {

using Engine::FieldType;

std::string iFileFormatHandler::SerializeAllRoomData(const std::vector<SingleLevelData>& allLevelData) const {
    // The list of scenes is treated as one record, so a format gets it for free by handling single
    // objects.
    return SerializeObject(&allLevelData, *Engine::typeOf<std::vector<SingleLevelData>>());
}

Refusal iFileFormatHandler::DeserializeAllRoomData(std::string_view text,
                                                   std::vector<SingleLevelData>& allLevelData) const {
    // Reads into a separate list first, so a refused text leaves the caller's scenes untouched.
    std::vector<SingleLevelData> read;
    Refusal refusal = DeserializeObject(text, &read, *Engine::typeOf<std::vector<SingleLevelData>>());
    if (!refusal) allLevelData = std::move(read);
    return refusal;
}

// ---- Binary

std::string FileFormatHandler_Binary::SerializeObject(const void* record, const FieldType& type) const {
    return RecordText::write(record, type);
}

Refusal FileFormatHandler_Binary::DeserializeObject(std::string_view text, void* record,
                                                    const FieldType& type) const {
    return RecordText::read(text, record, type);
}

// ---- XML

bool FileFormatHandler_Xml::IsXml(std::string_view text) {
    // Searches the whole text rather than its start, because a format name may stand in front, as
    // in "XML<?xml".
    return text.find("<?xml") != text.npos || text.find("xml version") != text.npos;
}

Refusal FileFormatHandler_Xml::DeserializeObject(std::string_view text, void* record, const FieldType& type) const {
    if (!IsXml(text)) return {"it is no XML"};
    const std::string name = RecordText::shortNameOf(type), fullName = RecordText::classNameOf(type);
    // Refuses a text that was cut off or holds another class before any field is read. For a
    // record with the short name Save, "</Save>" must occur somewhere.
    if (text.find("</" + name + ">") == text.npos) {
        const std::string message = "'</" + name + ">'タグが見つからない. dataType: " + name +
                                    ", ToString: " + fullName + ", Name: " + name + ", FullName: " + fullName;
        VekDebug::LogWarning(message);
        // The caller gets the same words that were logged.
        return {message};
    }
    return RecordText::readXml(text, record, type);
}

}
