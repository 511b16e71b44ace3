#include "game/input/GuideIndicate.h"

void GuideIndicate::onStart() {
    InputSourceSeeker::OnInputSourceChanged.add(this, &GuideIndicate::OnInputSourceChanged);
    show(InputSourceSeeker::CurrentInputSource());
}

void GuideIndicate::OnInputSourceChanged(InputSourceType source, InputSourceType previous) {
    if (source != previous) show(source);
}

void GuideIndicate::show(InputSourceType source) const {
    const bool isPointer = source == pointer;
    if (!isPointer) ChangeImage(GlyphsOf(source));
    ImageActive(!isPointer);
    if (_closeCanvasGroup) _closeCanvasGroup->alpha = isPointer ? 1 : 0;
}

void GuideIndicate::ImageActive(bool isActive) const {
    for (const auto& image : _images)
        if (image) image->object().setActive(isActive);
}
