#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Field.h"

namespace Vek {

/// Why a text could not be read; empty if it could.
struct Refusal {
    std::string reason;
    bool isOtherClass = false;  // the text is valid, but contains another type of record
    explicit operator bool() const { return !reason.empty(); }
};

/// Saved records as text: the published binary object format in Base64 or, read-only, XML. A record is a struct
/// with FIELDs, or a list of them. The C++ names are also the names in the text.
namespace RecordText {

std::string write(const void* record, const Engine::FieldType& type);
/// Use a new record, because part of it may be filled even if reading fails.
Refusal read(std::string_view text, void* record, const Engine::FieldType& type);
Refusal readXml(std::string_view text, void* record, const Engine::FieldType& type);
/// True if the text contains a complete record of any type.
bool isSound(std::string_view text);

/// The name of a class in save data: "Vek.MainData".
std::string classNameOf(const Engine::FieldType& type);
/// The same without the namespace: "MainData".
std::string shortNameOf(const Engine::FieldType& type);

template <class T>
std::string write(const T& record) {
    return write(&record, *Engine::typeOf<T>());
}
/// If reading fails, the record isn't changed.
template <class T>
Refusal read(std::string_view text, T& record) {
    T read;
    Refusal refusal = RecordText::read(text, &read, *Engine::typeOf<T>());
    if (!refusal) record = std::move(read);
    return refusal;
}

}

}
