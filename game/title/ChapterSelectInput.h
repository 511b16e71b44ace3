#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/input/BaseInput.h"
#include "game/input/InputSourceSeeker.h"

class ChapterSelectManager;

/// The chapter select by keys and pads, which press its buttons. The lit card has the focus, so it needs nothing here.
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
    FIELD(Engine::Ref<Engine::CanvasGroup>, _closeFade);  // to be seen while the game is played by touch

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
