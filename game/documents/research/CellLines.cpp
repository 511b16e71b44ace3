/*
 * Fits a cell's ruled lines and minimum height to its contents once, on creation.
 */
#include "game/documents/research/CellLines.h"

#include "engine/text/Utf.h"
#include "game/common/Show.h"

using namespace Engine;

int CellLines::CheckLine(const std::string& text) const {
    // The limit itself still fits: with _current at 20, a length of 20 needs no further line and
    // 21 needs one.
    return Utf::length(text) > _current ? 1 : 0;
}

void CellLines::onCreated() {
    const size_t kept = 1 + size_t(_tmp ? CheckLine(_tmp->text) : 0);
    for (size_t line = 0; line < _lines.size(); ++line) Show(_lines[line], line < kept);
}

void SetLayoutElement::onCreated() {
    if (_layoutElement && _rectTransform) _layoutElement->minHeight = _rectTransform->size().y;
}
