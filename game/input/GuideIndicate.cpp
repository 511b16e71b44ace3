#include "game/input/GuideIndicate.h"

void GuideIndicate::onStart() {
    InputSourceSeeker::OnInputSourceChanged.add(this, &GuideIndicate::OnInputSourceChanged);
    Show(InputSourceSeeker::CurrentInputSource());
}

void GuideIndicate::OnInputSourceChanged(InputSourceType source, InputSourceType previous) {
    if (source != previous) Show(source);
}

void GuideIndicate::Show(InputSourceType source) const {
    const bool isPointer = source == pointer;
    if (!isPointer) ChangeImage(GlyphsOf(source));
    ImageActive(!isPointer);
    if (_closeCanvasGroup) _closeCanvasGroup->alpha = isPointer ? 1 : 0;
}

void GuideIndicate::ImageActive(bool isActive) const {
    for (const auto& image : _images)
        if (image) image->object().setActive(isActive);
}
