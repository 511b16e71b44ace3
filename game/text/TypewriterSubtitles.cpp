/*
 * Draws dark boxes behind a text that a Typewriter writes. When typing starts, the old boxes are
 * removed and the layout is measured. Then either one box covers the whole text, with the cursor
 * attached to it, or each line gets a box that starts at zero width and grows with the letters.
 * The boxes are siblings of the text, so they are removed separately when it becomes empty.
 */
#include "game/text/TypewriterSubtitles.h"

#include "engine/ui/Image.h"
#include "game/common/Show.h"

using namespace Engine;

namespace {

constexpr Colour dark{0, 0, 0, 0.8f};

Vector2 lowerLeft(Rect cell) {
    return {cell.x, cell.y};
}
Vector2 upperRight(Rect cell) {
    return {cell.x + cell.width, cell.y + cell.height};
}

}

void TypewriterSubtitles::onStart() {
    animator = get<Typewriter>();
    if (!animator) return;
    animator->onStarted.add(this, &TypewriterSubtitles::OnTyping);
    // A single box has its full size from the start and needs no news about letters.
    if (!isCharacterShownVisible) return;
    animator->onCharacter.add(this, &TypewriterSubtitles::OnCharacterVisible);
    animator->onShown.add(this, &TypewriterSubtitles::OnTextShowd);
}

void TypewriterSubtitles::OnTyping() {
    if (isCharacterShownVisible)
        OnTypeWriterStart2();
    else
        OnTypeWriterStart();
}

/// Removes the boxes when the text is removed.
void TypewriterSubtitles::onAfterFrame() {
    if (!whole && images.empty()) return;
    const RichText* text = animator ? animator->label() : nullptr;
    if (!text || text->text.empty()) RemoveBoxes();
}

void TypewriterSubtitles::RemoveBoxes() {
    // The cursor is a child of the box and would be destroyed with it, so it moves out first.
    if (whole && nextCursor && nextCursor->object().parent() == &whole->object())
        nextCursor->object().setParent(object().parent());
    if (whole) destroy(&whole->object());
    whole = nullptr;
    for (const auto& line : images)
        if (line.image) destroy(&line.image->object());
    images.clear();
}

/// The boxes are siblings of the text, so they must be shown and hidden with it.
void TypewriterSubtitles::ShowBoxes(bool on) {
    Show(whole, on);
    for (const auto& line : images) Show(line.image, on);
}

/// Adds a box behind the text, at a position in the text's own space.
RectTransform& TypewriterSubtitles::AddBox(Vector2 corner, Vector2 size, bool fromRight) {
    SceneObject& box = SceneObject::make("bg", object().parent());
    auto& rect = box.add<RectTransform>();
    // The pivot is the edge that stays fixed while the box grows. With fromRight, the corner
    // passed in is therefore the lower right one, and the box widens to the left.
    rect.setPivot({fromRight ? 1 : 0, 0});
    rect.setSizeDelta(size);
    rect.setPosition(animator->inUse().transform().toWorld(Vector3(corner, 0)));
    // Siblings are drawn in order, so the first one lies behind the text.
    box.setSiblingIndex(0);
    auto& image = box.add<Image>();
    image.colour = dark;
    image.catchesPointer = false;
    return rect;
}

void TypewriterSubtitles::OnTypeWriterStart() {
    RemoveBoxes();
    if (RichText* text = animator ? animator->label() : nullptr) AddWholeBox(*text);
}

void TypewriterSubtitles::AddWholeBox(RichText& text) {
    const Rect bounds = text.layout().bounds();
    // Right-to-left lines end unevenly; a wider margin hides that.
    const Vector2 margin(text.rightToLeft ? 2 * padding : padding, padding);
    // With a padding of 10, text of 300 by 50 gets a box of 320 by 70, or 340 by 70 if it runs
    // from right to left.
    const Vector2 size = Vector2(bounds.width, bounds.height) + 2.0f * margin;
    whole = &AddBox(lowerLeft(bounds) - margin, size);
    if (!nextCursor) return;
    constexpr float gap = 60;  // between the box and the cursor
    const float side = text.rightToLeft ? 0 : 1;
    nextCursor->object().setParent(&whole->object(), false);
    nextCursor->setAnchors({side, 1});
    nextCursor->setPivot({side, 1});
    nextCursor->setAnchoredPosition({text.rightToLeft ? -gap : gap, -size.y / 2});
    if (auto* group = nextCursor->get<CanvasGroup>()) group->alpha = 1;
}

void TypewriterSubtitles::OnTypeWriterStart2() {
    RemoveBoxes();
    const RichText* text = animator ? animator->label() : nullptr;
    if (!text) return;
    // This must come before the boxes are made, as it fills images with the bare bounds of the
    // lines. The loop then adds the padding, and the later letter events rely on those padded
    // bounds.
    FindLines(*text);
    for (auto& line : images) {
        line.bottomLeft -= padding;
        line.topRight += padding;
        const Vector2 size = line.topRight - line.bottomLeft;
        const Vector2 corner(text->rightToLeft ? line.topRight.x : line.bottomLeft.x, line.bottomLeft.y);
        line.image = &AddBox(corner, isCharacterShownVisible ? Vector2(0, size.y) : size, text->rightToLeft);
    }
}

void TypewriterSubtitles::FindLines(const RichText& text) {
    constexpr float sameLine = 20;  // letters of different sizes can share a line
    const TextLayout& layout = text.layout();
    float opened = 0;
    for (int i = 0; i < layout.count(); ++i) {
        if (layout.isBlank(i)) continue;
        const Rect cell = layout.cell(i);
        // Heights are compared with the first letter of the line, not the previous one. Letters at
        // 0 and -4 share a line, while one at -50 opens the next.
        if (images.empty() || std::abs(cell.y - opened) >= sameLine) {
            images.push_back({lowerLeft(cell), upperRight(cell), nullptr});
            opened = cell.y;
        } else {
            auto& line = images.back();
            line.bottomLeft = glm::min(line.bottomLeft, lowerLeft(cell));
            line.topRight = glm::max(line.topRight, upperRight(cell));
        }
    }
}

void TypewriterSubtitles::OnCharacterVisible(char16_t /*c*/) {
    const RichText* text = animator ? animator->label() : nullptr;
    if (!text || animator->latest() < 0 || text->layout().isBlank(animator->latest())) return;
    const Rect cell = text->layout().cell(animator->latest());
    for (const auto& line : images) {
        // The letter belongs to the first line whose padded bounds enclose its full height.
        if (cell.y < line.bottomLeft.y || cell.y + cell.height > line.topRight.y || !line.image) continue;
        // The width runs from the fixed edge to the far side of the letter. If the box starts at
        // 90 and the letter ends at 130, it is 40; from the right, with an edge at 310 and a
        // letter at 250, it is 60.
        const float width = text->rightToLeft ? line.topRight.x - cell.x : upperRight(cell).x - line.bottomLeft.x;
        const Vector2 size = line.image->sizeDelta();
        line.image->setSizeDelta({std::max(size.x, width), size.y});  // Arabic text has numbers that run back
        return;
    }
}

void TypewriterSubtitles::OnTextShowd(bool /*skip*/) {
    // The letters leave out the padding at the end of the line, so the finished text gets the full
    // width here, however far the boxes have grown.
    for (const auto& line : images)
        if (line.image) line.image->setSizeDelta(line.topRight - line.bottomLeft);
}
