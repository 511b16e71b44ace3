/*
 * Measures the lines of the active label and moves the ruled lines to the same heights. Layout
 * events, a moved label and postponed requests all lead to CalcSize, which calls Measure and then
 * PlaceLines. Measure postpones its work to the next frame while there is no canvas or fewer than
 * two lines of text.
 */
#include "game/text/TextBaseLine.h"

#include <stdexcept>

#include "engine/core/Numbers.h"
#include "engine/ui/Canvas.h"

using namespace Engine;

namespace Qarn::UI {

Label* TextBaseLine::text() const {
    for (const Ref<Label>& label : textList)
        if (label && label->object().isActiveSelf()) return label;
    // With no active label, the first entry is used even though it is inactive, and it may be
    // null.
    return textList.empty() ? nullptr : textList.front().get();
}

void TextBaseLine::onEnabled() {
    for (const Ref<Label>& label : textList)
        if (label) hear(label->onLayoutChanged, &TextBaseLine::OnDirty);
    CalcSize();
}

void TextBaseLine::onFrame() {
    const Label* label = text();
    if (!label) return;
    const Vector3 moved = label->transform().localPosition() - textLocalPosition;
    // This compares squared lengths, so a shift of 0.00001 units is enough.
    if (glm::dot(moved, moved) >= 1e-10f) CalcSize();
    // The request is cleared before the call, because Measure may make a new one that has to last
    // until the next frame.
    if (std::exchange(calcSizeRequested, false)) CalcSize();
}

void TextBaseLine::DelayCalcSize(int /*delayedCount*/) {
    calcSizeRequested = true;
}

void TextBaseLine::CalcSize(int /*delayedCount*/) {
    // If measuring makes the label report a new layout, OnDirty calls this method again; the flag
    // ends that recursion.
    if (isInCalcSize) return;
    isInCalcSize = true;
    try {
        Measure();
    } catch (...) {
        // Without this, one exception would block every later measurement.
        isInCalcSize = false;
        throw;
    }
    isInCalcSize = false;
}

void TextBaseLine::Measure() {
    Label* label = text();
    if (!label) return;
    if (!Canvas::around(&label->object())) return DelayCalcSize();
    const int count = int(label->layout().lines().size());
    if (count < 2) {  // two lines are needed to measure the distance
        // An empty layout gets two line breaks, a single line gets one.
        label->text.append(size_t(2 - count), '\n');
        return DelayCalcSize();
    }
    PlaceLines(*label);
}

void TextBaseLine::PlaceLines(const Label& label) {
    textLocalPosition = label.transform().localPosition();
    const std::vector<TextLayout::Line>& written = label.layout().lines();
    const auto height = [&](size_t i) {
        switch (layoutType) {
            case LayoutType::Ascender:
                return written[i].ascender;
            case LayoutType::Baseline:
                return written[i].baseline;
            case LayoutType::Descender:
                return written[i].descender;
        }
        throw std::invalid_argument("layoutType: " + std::to_string(int(layoutType)));
    };
    // At font size 40, an offsetYPerEm100 of 25 adds 40 * 0.01 * 25 = 10 to offsetY.
    const float base = label.layout().size() * 0.01f * offsetYPerEm100 + offsetY;
    float pitch = height(1) - height(0), y = 0;
    for (size_t i = 0; i < lines.size(); ++i) {
        if (i < written.size()) {
            y = base + height(i);
            if (i > 0) pitch = height(i) - height(i - 1);
        } else {
            // Below the text, the last measured distance goes on: after lines at -10 and -50 the
            // next ones are at -90 and -130.
            y += pitch;
        }
        if (lines[i]) lines[i]->setAnchoredPosition({lines[i]->anchoredPosition().x, y});
    }
}

void TextBaseLine::AttachChilds() {
    lines.clear();
    for (const SceneObject* child : object().children()) lines.push_back(child->get<RectTransform>());
}

void TextBaseLine::AddLineIfNeeded(int needsCount) {
    if (lines.empty() || !lines.front()) return;
    const SceneObject& first = lines.front()->object();
    // For "Line3" this is 4, which leaves the number 3, and the following lines are called
    // "Line4", "Line5" and so on. A name made only of digits gives 0, since npos + 1 wraps around.
    const size_t digits = first.name().find_last_not_of("0123456789") + 1;
    const auto number = numberOfText<int>(std::string_view(first.name()).substr(digits));
    if (!number) return;
    // The list never shrinks here, and a negative count is taken as 0.
    lines.resize(std::max(lines.size(), size_t(std::max(needsCount, 0))));
    for (size_t i = 1; i < lines.size(); ++i) {
        const std::string name = first.name().substr(0, digits) + std::to_string(*number + int(i));
        SceneObject* line = object().find(name);
        if (!line) {
            line = &SceneObject::copy(first, first.parent());
            line->setName(name);
        }
        lines[i] = line->get<RectTransform>();
    }
    DelayCalcSize();
}

}
