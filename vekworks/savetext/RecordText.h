#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Field.h"

namespace Vek {

/// Why a text gave no record; empty when it gave one.
struct Refusal {
    std::string reason;
    bool isOtherClass = false;  // the text is sound, but holds another record
    explicit operator bool() const { return !reason.empty(); }
};

/// Saved records as text: the published binary object format in Base64, or, for reading alone, XML.
/// A record is any struct of FIELDs, or a list of such. Its C++ names are the names in the text.
namespace RecordText {

std::string write(const void* record, const Engine::FieldType& type);
/// Reads into a new record: a refused text may have filled a part of it.
Refusal read(std::string_view text, void* record, const Engine::FieldType& type);
Refusal readXml(std::string_view text, void* record, const Engine::FieldType& type);
/// Whether a text holds some record, whole.
bool isSound(std::string_view text);

/// The name a class has in saved texts: "Vek.MainData".
std::string classNameOf(const Engine::FieldType& type);
/// The same without what it lies in: "MainData".
std::string shortNameOf(const Engine::FieldType& type);

template <class T>
std::string write(const T& record) {
    return write(&record, *Engine::typeOf<T>());
}
/// A refused text leaves the record as it was.
template <class T>
Refusal read(std::string_view text, T& record) {
    T read;
    Refusal refusal = RecordText::read(text, &read, *Engine::typeOf<T>());
    if (!refusal) record = std::move(read);
    return refusal;
}

}

}
