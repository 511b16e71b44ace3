#pragma once
#include "engine/frame/Event.h"
#include "engine/text/Label.h"

namespace Qarn::UI {

ENUMERATION(LayoutType, Ascender, Baseline, Descender)

/// Keeps ruled lines under the lines of a text, and goes on with them below its end.
class TextBaseLine : public Engine::Component {
public:
    COMPONENT(TextBaseLine)
    FIELD(LayoutType, layoutType, LayoutType::Descender);
    FIELD(float, offsetY);
    FIELD(float, offsetYPerEm100);                             // more of it, in hundredths of the letters' size
    FIELD(std::vector<Engine::Ref<Engine::Label>>, textList);  // the first that is switched on counts
    FIELD(std::vector<Engine::Ref<Engine::RectTransform>>, lines);

    void CalcSize(int delayedCount = 0);
    void DelayCalcSize(int delayedCount = 0);  // in the next frame
    void OnDirty() { CalcSize(); }

    // For authors
    void AttachChilds();  // the objects below are the lines
    /// Copies the first line, whose name ends in a number, until there are so many.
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
