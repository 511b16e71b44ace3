#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/input/ButtonGlyphs.h"

/// Shows which button closes a screen, instead of the touch control for it.
class GuideIndicate : public ButtonGlyphs {
public:
    COMPONENT(GuideIndicate)
    FIELD(Engine::Ref<Engine::CanvasGroup>, _closeCanvasGroup);  // the touch control; optional
    FIELD(Images, _images);

    void ImageActive(bool isActive) const;
    void ChangeImage(const Sprites& sprites) const { ApplyTo(_images, sprites); }

    void onStart() override;

private:
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    void Show(InputSourceType source) const;
};
