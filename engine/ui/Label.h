#pragma once
#include "engine/text/RichText.h"
#include "engine/ui/Graphic.h"

namespace Engine {

/// Shows text in its object's rectangle. Of ruby text it shows only the base.
class Label : public Graphic, public RichText {
public:
    COMPONENT(Label)

    void draw(Painter& painter, const Matrix& place, Colour tint) override {
        paint(painter, place, colour, tint, materialInUse());
    }
    float preferredWidth() const override { return RichText::preferredWidth(); }
    float preferredHeight() const override { return RichText::preferredHeight(); }
    void prepare() override { layout(); }

protected:
    Rect textBox() const override { return rect(); }
};

/// A label that also shows the readings of <ruby=reading>base</ruby>.
class RubyLabel : public Label {
public:
    COMPONENT(RubyLabel)
    RubyLabel() { showsRuby = true; }
};

/// A label for languages written from right to left.
class RightToLeftLabel : public Label {
public:
    COMPONENT(RightToLeftLabel)
    RightToLeftLabel() { rightToLeft = true; }
};

}
