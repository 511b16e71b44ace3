#pragma once
#include "engine/frame/Event.h"
#include "engine/picture/Painter.h"
#include "engine/text/TextLayout.h"

namespace Engine {

/// The base of every component that shows text. Fields can be set at any time; changes are detected, and an
/// unchanged text costs nothing.
class RichText : public TextStyle {
public:
    FIELD(std::string, text);  // including its tags
    FIELD(int, shown, -1);     // how many characters are visible; -1 for all

    virtual ~RichText() = default;

    /// The current layout, in the component's own space.
    const TextLayout& layout() const;
    int count() const { return layout().count(); }  // of characters, including those not yet visible
    int shownCount() const { return shown < 0 ? count() : std::min(shown, count()); }
    bool isShown(int character) const {
        return layout().unitEnd(character) <= shownCount() && !layout().isBlank(character);
    }

    float preferredWidth() const { return layout().preferredWidth(); }
    float preferredHeight() const { return layout().heightAt(textBox().width); }

    /// Changes how one character is drawn. It rotates and scales about its own centre.
    struct Look {
        Vector2 offset{0, 0};
        float rotation = 0;  // degrees
        Vector2 scale{1, 1};
        Colour colour;  // when isColoured
        bool isColoured = false;
        float opacity = 1;
    };
    const Look& look(int character) const;
    void setLook(int character, const Look& look);
    void resetLooks();  // setting a new text does this too

    /// Raised when layout() is called after a change. A label on a canvas calls it at least once a frame.
    mutable Event<> onLayoutChanged;

protected:
    virtual Rect textBox() const = 0;
    /// `colour` is for letters without a colour tag; `tint` applies to everything.
    void paint(Painter& painter, const Matrix& place, Colour colour, Colour tint, Material* material);

private:
    void build(float pixelsPerUnit);
    void addGlyph(const TextLayout::Glyph& glyph, float pixelsPerUnit);
    void addStroke(const TextLayout::Stroke& stroke, int count);
    Colour colourOf(int character, int span) const;

    mutable TextLayout layout_;
    mutable std::vector<Look> looks;  // empty while no character has one
    Shape shape;
    mutable int shapings = 0;
    mutable bool isStale = true;
    Colour builtColour;  // opaque, since its alpha is part of the tint
    int builtCount = -1;
    int builtGeneration = 0;
    float builtScale = 0;  // in pixels per unit

    Vector2 lastOrigin{0, 0};
    float lastScale = 0;
};

}
