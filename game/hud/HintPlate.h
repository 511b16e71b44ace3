#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class InGameInfoCell;

/// What the text of a hint is on. It is as long as that, or folded to the hint's icon. Its fields are authored as those of
/// the hint.
class HintPlate {
public:
    explicit HintPlate(InGameInfoCell& hint) : hint(hint) {}
    FIELD(Engine::Ref<Engine::RectTransform>, rectTransform);
    FIELD(Engine::Ref<Engine::Label>, text);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, textAR);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, bands);  // backgrounds: normal, highlighted, solvable, solved
    /// Its width once it has been in view for a while: with nothing but its icon. 0 leaves it as it is. Those that can be
    /// solved stay open.
    FIELD(float, foldedWidth, 0);

    void Remember();  // how it is authored
    void SetText(const std::string& newText);
    void FitText();  // call it after each change of what the hint has reached
    void Fold(bool folds);
    bool IsFolded() const { return isFolded; }
    bool IsFoldedOrMoving() const { return isFolded || folding.isAlive(); }
    float Width() const;  // once it has folded or opened, with room for being selected
    float AuthoredWidth() const { return firstSize.x; }
    float LongestWidth() const;

    void Highlight(bool isHighlighted);  // at once
    void Select(bool isNow);
    void CrossOut();

private:
    std::vector<Engine::Label*> labels() const;  // one for each direction of reading
    Engine::Label* ShownText() const;
    float TextWidth() const;
    Engine::Vector2 OpenSize() const;
    void SetBand(bool isHighlighted) const;

    InGameInfoCell& hint;
    Engine::Vector2 firstSize{0};
    bool isFolded = false, isSelected = false;
    Engine::Tween folding;
    Engine::Tween colouring;  // of the text
};
