#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/input/BaseInput.h"
#include "game/input/InputSourceSeeker.h"

class ChapterSelectManager;

/// Lets keys and pads press the buttons of the chapter select. The highlighted card has the focus, so it needs no
/// code here.
class ChapterSelectInput : public BaseInput {
public:
    COMPONENT(ChapterSelectInput)
    FIELD(Engine::Ref<ChapterSelectManager>, _manager);
    FIELD(Engine::Ref<Engine::Button>, _epLeftButton);
    FIELD(Engine::Ref<Engine::Button>, _epRightButton);
    FIELD(Engine::Ref<Engine::Button>, _cpLeftButton);
    FIELD(Engine::Ref<Engine::Button>, _cpRightButton);
    FIELD(Engine::Ref<Engine::Button>, _returnButton);
    FIELD(Engine::Ref<Engine::Button>, _closeButton);
    FIELD(Engine::Ref<Engine::CanvasGroup>, _closeFade);  // visible when playing by touch

    void OnLeft();
    void OnRight();
    void OnReturn();
    void OnCancel();
    virtual void OnInputSourceChanged(InputSourceType type, InputSourceType previousType);

    void onEnabled() override;
    void onStart() override;

private:
    void Press(Engine::Button* onEpisodes, Engine::Button* onChapters) const;
};
