#pragma once
#include "engine/frame/Event.h"
#include "engine/ui/Label.h"

namespace Qarn::UI {

ENUMERATION(LayoutType, Ascender, Baseline, Descender)

/// Draws ruled lines under the lines of a text, and continues them below its end.
class TextBaseLine : public Engine::Component {
public:
    COMPONENT(TextBaseLine)
    FIELD(LayoutType, layoutType, LayoutType::Descender);
    FIELD(float, offsetY);
    FIELD(float, offsetYPerEm100);                             // additional offset, in hundredths of the font size
    FIELD(std::vector<Engine::Ref<Engine::Label>>, textList);  // the first active one is used
    FIELD(std::vector<Engine::Ref<Engine::RectTransform>>, lines);

    // Places the lines. The argument has no effect.
    void CalcSize(int delayedCount = 0);
    void DelayCalcSize(int delayedCount = 0);  // in the next frame
    void OnDirty() { CalcSize(); }

    // For authors
    void AttachChilds();  // uses its children as the lines
    /// Copies the first line, whose name must end in a number, until there are this many.
    void AddLineIfNeeded(int needsCount);
    void AddLineIfNeeded() { AddLineIfNeeded(int(lines.size())); }

    void onEnabled() override;
    void onFrame() override;

private:
    Engine::Label* text() const;
    void Measure();
    void PlaceLines(const Engine::Label& label);

    bool isInCalcSize = false, calcSizeRequested = false;
    Engine::Vector3 textLocalPosition{0};
};

}
