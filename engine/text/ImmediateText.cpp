/*
 * Draws text that callers pass anew in each frame, while keeping the layouts between frames.
 * `text` matches calls to kept objects by their order alone: the third call of a frame gets the
 * third object. A text inserted early therefore shifts the later ones to other objects, which then
 * have to adapt to new contents.
 */
#include "engine/text/ImmediateText.h"

#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/frame/Time.h"
#include "engine/picture/Immediate.h"
#include "engine/text/RichText.h"

namespace Engine::Immediate {

namespace {

class DrawnText : public RichText {
public:
    void draw(Painter& painter, Rect place, const std::string& newText, const TextStyle& style, Colour colour) {
        size = {place.width, place.height};
        static_cast<TextStyle&>(*this) = style;
        text = newText;
        layout();
        // `place` counts from the top and the painter from the bottom: in a target 1080 high, y
        // 100 and height 50 give 930.
        const float bottom = painter.targetSize().y - place.y - place.height;
        paint(painter, glm::translate(Matrix(1), {place.x, bottom, 0}), colour, {}, nullptr);
    }

protected:
    Rect textBox() const override { return {0, 0, size.x, size.y}; }

private:
    Vector2 size{0, 0};
};

// In the order of the calls, so that each call finds its layout from the last frame.
std::vector<std::unique_ptr<DrawnText>> texts;
size_t next = 0;
int64_t frame = -1;

}

void text(Rect place, const std::string& text, const TextStyle& style, Colour colour) {
    Painter* to = painter();
    if (!to || text.empty()) return;
    if (frame != Time::frame()) {
        // `next` still holds the number of calls in the last frame that had any, so this frees the
        // objects it did not reach.
        texts.resize(std::min(texts.size(), next));
        frame = Time::frame();
        next = 0;
    }
    if (next == texts.size()) texts.push_back(std::make_unique<DrawnText>());
    texts[next++]->draw(*to, place, text, style, colour);
}

Vector2 sizeOfText(const std::string& text, const TextStyle& style, float maxWidth) {
    TextLayout layout;
    layout.update(text, style, {0, 0, maxWidth, 0});
    const float width = std::min(std::ceil(layout.preferredWidth()), maxWidth);
    return {width, layout.heightAt(width)};
}

void endTexts() {
    texts.clear();
    next = 0;
}

}
