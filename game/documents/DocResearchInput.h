#pragma once
#include "game/documents/DocInput.h"
#include "game/documents/research/DocResearch.h"

/// Moves between photos on the board, and between notes on the sheet.
class DocResearchInput : public Engine::Component, public IDocInput {
public:
    COMPONENT(DocResearchInput)
    FIELD(Engine::Ref<Engine::Button>, _CloseButton);
    FIELD(Engine::Ref<DocResearch>, _docResearch);
    FIELD(Engine::Ref<DocResearchScroller>, _docResearchScroller);
    FIELD(Engine::Ref<Engine::Button>, _closePicButton);                     // active while a picture is enlarged
    FIELD(std::vector<Engine::Ref<Engine::Selectable>>, _firstSelectables);  // usual and last episode
    FIELD(Engine::Ref<Engine::Button>, _closeMemoButton);

    void VerticalUp() override { Go(&Engine::Navigation::up, -1); }
    void VerticalDown() override { Go(&Engine::Navigation::down, 1); }
    void HorizontalRight() override { Go(&Engine::Navigation::right, 0); }
    void HorizontalLeft() override { Go(&Engine::Navigation::left, 0); }
    void Submit() override;
    void Cancel() override;
    bool IsAtFirstStep() const override { return !IsOnSheet(); }
    void InitializeInput() override;

    void onEnabled() override;

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    bool IsOnSheet() const;
    void Go(DocPhoto::Way way, int notes);  // to the next photo there, or on the sheet by that many notes
    void IndexSelect(Engine::Selectable* select);
    void Move(int step);
    void GoTo(int note);
    Engine::SceneObject* Select();  // its row, if visible
    void CloseMemo();
    Engine::Routine OpenPhoto();
    int GetEnableSelect() const;  // the index of the last note; -1 for none
    Engine::Selectable* FirstPhoto() const;

    Engine::Ref<Engine::Selectable> _currentButton;
    int _selectMemo = 0;
};
