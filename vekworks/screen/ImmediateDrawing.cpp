/*
 * Turns relative or screen positions into rectangles for immediate-mode drawing, and draws text
 * with an outline, a shadow or both. The effects are shifted copies of the text, drawn first so
 * that the text itself ends up on top.
 */
#include "engine/text/ImmediateText.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/screen/VekScreen.h"

// The immediate-mode drawing functions of AdvGame.
namespace Vek {

using Engine::Rect;

Rect AdvGame::GUIRect(float centre_x, float centre_y, float width, float height) {
    const float w = float(VekScreen::width()), h = float(VekScreen::height());
    // Width and height are both shares of the screen's width, so equal values give a square: a
    // centre of 0.5, 0.5 and a size of 0.1, 0.1 on 1920 by 1080 give {864, 444, 192, 192}.
    return {w * centre_x - w * width / 2, h * centre_y - w * height / 2, w * width, w * height};
}

Rect AdvGame::GUIBox(Engine::Vector2 posVector, float size) {
    const float w = float(VekScreen::width()), h = float(VekScreen::height());
    // Flips y, which counts from the lower edge here: 270 on a height of 1080 becomes 0.75.
    return GUIBox(posVector.x / w, (h - posVector.y) / h, size);
}

namespace {

Engine::TextStyle layoutOf(const TextStyle& style) {
    Engine::TextStyle layout;
    layout.font = style.font;
    layout.size = style.size;
    layout.wraps = style.wraps;
    // Relies on anchors being numbered row by row from 0: 5 gives 5 % 3 = 2, right, and 5 / 3 = 1,
    // middle.
    layout.alignment = Engine::TextAlignment(int(style.anchor) % 3);              // left, centre, right
    layout.verticalAlignment = Engine::VerticalAlignment(int(style.anchor) / 3);  // upper, middle, lower
    return layout;
}

}

void AdvGame::DrawTextEffect(Rect rect, const std::string& text, const TextStyle& style, Engine::Colour outColor,
                             float size, TextEffects effectsToUse) {
    constexpr float referenceWidth = 1920;  // on which `size` is in pixels
    if (KickStarter::menuManager().scaleTextEffects) size *= VekScreen::safeArea().width / referenceWidth;
    // Lets the effects fade along with the text.
    outColor.a *= style.colour.a;
    const Engine::TextStyle layout = layoutOf(style);

    // Colour tags in the text would make the outline invisible.
    std::string dark = text;
    for (size_t tag = 0; (tag = dark.find("<color=", tag)) != dark.npos;) {
        const size_t end = dark.find('>', tag);
        // A tag that is never closed stays as it is and ends the search.
        if (end == dark.npos) break;
        dark.replace(tag, end - tag + 1, "<color=black>");
        // Moves past the start of the new tag, or the search would find it again without end.
        ++tag;
    }
    const auto copy = [&](float x, float y) {
        Engine::Immediate::text({rect.x + x * size, rect.y + y * size, rect.width, rect.height}, dark, layout,
                                outColor);
    };
    if (effectsToUse == TextEffects::Outline || effectsToUse == TextEffects::OutlineAndShadow) {
        for (const int x : {-1, 0, 1})
            for (const int y : {-1, 0, 1})
                if (x || y) copy(float(x), float(y));
    }
    if (effectsToUse == TextEffects::Shadow || effectsToUse == TextEffects::OutlineAndShadow) copy(2, 2);
    Engine::Immediate::text(rect, text, layout, style.colour);
}

}
