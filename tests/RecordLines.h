#pragma once
#include <string>
#include <vector>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/savetext/SavedText.h"

/// Writes a record as text with one value per line, such as "mainData.timeScale 1", so that differences are easy to
/// read.
inline void addRecordLines(std::vector<std::string>& lines, const std::string& name, const void* value,
                           const Engine::FieldType& type) {
    using Kind = Engine::FieldType::Kind;
    const auto add = [&](const std::string& text) { lines.push_back(name + " " + text); };
    if (&type == Engine::typeOf<Vek::SavedText>()) {
        for (const std::string_view piece : Engine::split(static_cast<const Vek::SavedText*>(value)->text(), '|'))
            add(std::string(piece));
        return;
    }
    switch (type.kind) {
        case Kind::Bool:
            return add(*static_cast<const bool*>(value) ? "true" : "false");
        case Kind::Int:
        case Kind::Enumeration:
            return add(std::to_string(*static_cast<const int*>(value)));
        case Kind::Float:
            return add(Engine::textOfNumber(*static_cast<const float*>(value)));
        case Kind::Record:
            for (const Engine::Field& field : type.fields())
                addRecordLines(lines, (name.empty() ? "" : name + ".") + field.name, field.in(value),
                               *field.type());
            return;
        case Kind::List:
            add(std::to_string(type.count(value)));
            for (size_t i = 0; i < type.count(value); ++i)
                addRecordLines(lines, name + "[" + std::to_string(i) + "]", type.at(const_cast<void*>(value), i),
                               *type.item());
            return;
        default:
            return add("?");
    }
}

template <class T>
void addRecordLines(std::vector<std::string>& lines, const std::string& name, const T& record) {
    addRecordLines(lines, name, &record, *Engine::typeOf<T>());
}
template <class T>
std::vector<std::string> recordLines(const T& record) {
    std::vector<std::string> lines;
    addRecordLines(lines, "", record);
    return lines;
}
