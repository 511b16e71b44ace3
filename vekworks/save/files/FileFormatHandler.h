/*
 * Turns save records into text and back behind one interface, so that callers needn't know the
 * format they hold. Each format supplies its name, its extension and the conversion of a single
 * record; the functions for room data are common to the formats. Binary works in both directions,
 * whereas XML can only be read.
 */
#pragma once
#include <vector>

#include "vekworks/savetext/RecordText.h"

namespace Vek {

class SingleLevelData;

/// Converts records to text and back.
class iFileFormatHandler {
public:
    virtual ~iFileFormatHandler() = default;
    virtual std::string GetSaveMethod() const = 0;  // can precede the text, to identify the format
    virtual std::string GetSaveExtension() const = 0;
    // The record is untyped, so `type` must describe the object that the pointer really refers to.
    virtual std::string SerializeObject(const void* record, const Engine::FieldType& type) const = 0;
    virtual Refusal DeserializeObject(std::string_view text, void* record, const Engine::FieldType& type) const = 0;

    std::string SerializeAllRoomData(const std::vector<SingleLevelData>& allLevelData) const;
    Refusal DeserializeAllRoomData(std::string_view text, std::vector<SingleLevelData>& allLevelData) const;
};

/// The format that the game writes.
class FileFormatHandler_Binary : public iFileFormatHandler {
public:
    std::string GetSaveMethod() const override { return "Binary"; }
    std::string GetSaveExtension() const override { return ".save"; }
    std::string SerializeObject(const void* record, const Engine::FieldType& type) const override;
    Refusal DeserializeObject(std::string_view text, void* record, const Engine::FieldType& type) const override;
};

/// Read-only.
class FileFormatHandler_Xml : public iFileFormatHandler {
public:
    std::string GetSaveMethod() const override { return "XML"; }
    std::string GetSaveExtension() const override { return ".savx"; }
    // An empty text here means that nothing was converted, not that the record was empty.
    std::string SerializeObject(const void*, const Engine::FieldType&) const override { return ""; }
    Refusal DeserializeObject(std::string_view text, void* record, const Engine::FieldType& type) const override;

    static bool IsXml(std::string_view text);
};

}
