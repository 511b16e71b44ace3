#pragma once
#include "game/documents/DocInput.h"
#include "game/documents/research/DocResearch.h"

/// Moves between photos on the board, and between notes on the sheet that lies over it.
class DocResearchInput : public Engine::Component, public IDocInput {
public:
    COMPONENT(DocResearchInput)
    FIELD(Engine::Ref<Engine::Button>, _CloseButton);
    FIELD(Engine::Ref<DocResearch>, _docResearch);
    FIELD(Engine::Ref<DocResearchScroller>, _docResearchScroller);
    FIELD(Engine::Ref<Engine::Button>, _closePicButton);                     // active while a picture is enlarged
    FIELD(std::vector<Engine::Ref<Engine::Selectable>>, _firstSelectables);  // usual and last episode
    FIELD(Engine::Ref<Engine::Button>, _closeMemoButton);

    void VerticalUp() override { IsOnSheet() ? Move(-1) : Go(&Engine::Navigation::up); }
    void VerticalDown() override { IsOnSheet() ? Move(1) : Go(&Engine::Navigation::down); }
    void HorizontalRight() override {
        if (!IsOnSheet()) Go(&Engine::Navigation::right);
    }
    void HorizontalLeft() override {
        if (!IsOnSheet()) Go(&Engine::Navigation::left);
    }
    void Submit() override;
    void Cancel() override;
    bool IsAtFirstStep() const override { return !IsOnSheet(); }
    void InitializeInput() override;

    void onEnabled() override;

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    bool IsOnSheet() const;

    // The board
    Engine::Selectable* FirstPhoto() const;
    void Go(DocPhoto::Way way);
    void IndexSelect(Engine::Selectable* select);
    Engine::Routine OpenPhoto();
    Engine::Ref<Engine::Selectable> _currentButton;

    // The sheet
    void Move(int step);
    void GoTo(int note);
    Engine::SceneObject* Select();  // its row, if visible
    int FirstNote() const;
    int GetEnableSelect() const;  // the last note; -1 for none
    bool ClosePicture();          // false if none is enlarged
    int _selectMemo = 0;
};
