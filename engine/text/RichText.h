#pragma once
#include "engine/frame/Event.h"
#include "engine/picture/Painter.h"
#include "engine/text/TextLayout.h"

namespace Engine {

/// What every component that shows text has in common. Its fields can be set at any time: it notices by itself what
/// has changed, and an unchanged text costs nothing.
class RichText : public TextStyle {
public:
    FIELD(std::string, text);  // with its tags, and kept as it was given
    FIELD(int, shown, -1);     // only the first so many characters are to be seen; -1 for all

    virtual ~RichText() = default;

    /// Where everything is, up to date; in the component's own space.
    const TextLayout& layout() const;
    int count() const { return layout().count(); }  // of the characters displayed once all are shown
    int shownCount() const { return shown < 0 ? count() : std::min(shown, count()); }
    bool isShown(int character) const {
        return layout().unitEnd(character) <= shownCount() && !layout().isBlank(character);
    }

    float preferredWidth() const { return layout().preferredWidth(); }
    float preferredHeight() const { return layout().heightAt(textBox().width); }

    /// How one character differs from its place in the layout. Turning and scaling is about its own middle.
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
    void resetLooks();  // a new text does so too

    /// Raised when the layout is asked for and has changed, for a label on a canvas once a frame at least.
    mutable Event<> onLayoutChanged;

protected:
    virtual Rect textBox() const = 0;
    /// `colour` is that of letters whose tags name none; the tint is for all.
    void paint(Painter& painter, const Matrix& place, Colour colour, Colour tint, Material* material);

private:
    void build(float pixelsPerUnit);
    void addGlyph(const TextLayout::Glyph& glyph, float pixelsPerUnit);
    void addStroke(const TextLayout::Stroke& stroke, int count);
    Colour colourOf(int character, int span) const;

    mutable TextLayout layout_;
    mutable std::vector<Look> looks;  // empty while all are as they are laid out
    Shape shape;
    mutable int shapings = 0;
    mutable bool isStale = true;
    Colour builtColour;  // opaque: its alpha is in the tint
    int builtCount = -1;
    int builtGeneration = 0;
    float builtScale = 0;  // pixels a unit

    Vector2 lastOrigin{0, 0};
    float lastScale = 0;
};

}
