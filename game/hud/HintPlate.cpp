#include "game/hud/HintPlate.h"

#include <cmath>

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/hud/AnyHint.h"
#include "game/hud/InGameInfoCell.h"
#include "game/text/FontSizeScaler.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

namespace {

constexpr Colour red{1, 0, 0, 1}, black{0, 0, 0, 1}, white{1, 1, 1, 1};
constexpr float selectedExtra = 45;  // how much longer it is while it is selected
constexpr float markExtra = 14;      // and with the exclamation mark

}

void HintPlate::Remember() {
    if (rectTransform) firstSize = rectTransform->sizeDelta();
    for (const Label* label : labels()) label->onLayoutChanged.add(&hint, [this] { FitText(); });
}

// ---- The text

std::vector<Label*> HintPlate::labels() const {
    std::vector<Label*> labels{text.get(), textAR.get()};
    std::erase(labels, nullptr);
    return labels;
}

Label* HintPlate::ShownText() const {
    return OfLanguage(text, textAR);
}

/// Changing the language must not remove its highlight or selection.
void HintPlate::SetText(const std::string& newText) {
    const Label* before = textAR && textAR->object().isActiveSelf() ? textAR.get() : text.get();
    Label* label = LabelOfLanguage(text, textAR);
    if (!label) return;
    label->text = newText;
    if (before) label->colour = before->colour;
    FitText();  // the other label's layout may be the same as before
}

// ---- Its length

void HintPlate::FitText() {
    const bool isCreated = firstSize.x > 0;  // a hint gets its text before it is switched on
    if (rectTransform && isCreated && !isFolded)
        rectTransform->setSizeDelta({OpenSize().x, rectTransform->sizeDelta().y});
}

float HintPlate::TextWidth() const {
    const auto* scaler = text ? text->get<Qarn::UI::FontSizeScaler>() : nullptr;
    const float most = scaler ? std::ceil(firstSize.x * scaler->GetScale()) : firstSize.x;
    return PlateWidth(ShownText(), most);
}

Vector2 HintPlate::OpenSize() const {
    const float extra = isSelected ? selectedExtra : hint.IsSolvable() ? markExtra : 0;
    return {TextWidth() + extra, firstSize.y};
}

float HintPlate::Width() const {
    if (isFolded) return foldedWidth;
    return TextWidth() + (isSelected || hint.IsSolvable() ? selectedExtra : 0);
}

float HintPlate::LongestWidth() const {
    return firstSize.x + selectedExtra;
}

void HintPlate::Fold(bool folds) {
    folds = folds && !hint.IsSolvable() && !hint.IsSolved() && foldedWidth > 0;
    if (!rectTransform || folds == std::exchange(isFolded, folds)) return;
    folding.kill();
    const Sequence sequence;
    constexpr float gone = 0.08f;  // the text, before the plate becomes shorter than it
    const Vector2 size(folds ? foldedWidth : OpenSize().x, rectTransform->sizeDelta().y);
    sequence.insert(folds ? gone : 0, sizeTo(*rectTransform, size, 0.3f).ease(Ease::OutExpo));
    for (const Label* label : labels())
        if (auto* group = label->get<CanvasGroup>())
            sequence.insert(0, fadeTo(*group, folds ? 0 : 1, folds ? gone : 2 * gone));
    folding = sequence.boundTo(&hint);
}

// ---- Its colours

void HintPlate::SetBand(bool isHighlighted) const {
    enum : size_t { Normal, Highlighted, Solvable, Solved };
    size_t band =
        isHighlighted ? (hint.IsSolved() ? Solved : Highlighted) : (hint.IsSolvable() ? Solvable : Normal);
    if (band >= bands.size()) band = isHighlighted ? Highlighted : Normal;  // there can be only these two
    if (auto* background = hint.get<Image>(); background && band < bands.size()) background->sprite = bands[band];
}

void HintPlate::Highlight(bool isHighlighted) {
    colouring.kill();
    if (Label* label = ShownText()) label->colour = isHighlighted ? red : white;
    SetBand(isHighlighted);
}

void HintPlate::Select(bool isNow) {
    isSelected = isNow;
    if (Label* label = ShownText(); label && (isNow || !hint.IsSolved())) {
        colouring.kill();
        colouring = colourTo(*label, isNow ? black : white, 0.1f).onEnd([this] { SetBand(isSelected); });
    }
    if (rectTransform) sizeTo(*rectTransform, OpenSize(), 0.3f).ease(Ease::OutExpo);
}

void HintPlate::CrossOut() {
    colouring.kill();
    SetBand(true);  // makes red text readable
    Label* label = ShownText();
    if (!label) return;
    label->struck = true;
    label->colour = black;  // white can't be read there
    colourTo(*label, red, 0.3f).ease(Ease::OutBack);
}
