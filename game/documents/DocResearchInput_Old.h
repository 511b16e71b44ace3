#pragma once
#include "game/documents/DocInput.h"
#include "game/documents/research/DocResearch.h"

/// For boards of the older kind, whose notes are all in one list.
class DocResearchInput_Old : public Engine::Component, public IDocInput {
public:
    COMPONENT(DocResearchInput_Old)
    FIELD(Engine::Ref<DocResearchScroller>, _docResearchScroller);
    FIELD(Engine::Ref<Engine::Button>, _closePicButton);
    FIELD(std::vector<Engine::Ref<Engine::Selectable>>, _currentSelectables);

    void VerticalUp() override { Move(-1); }
    void VerticalDown() override { Move(1); }
    void Submit() override;
    void Cancel() override {}
    void InitializeInput() override;
    void SetSelectNum(int value) { _selectMemo = value; }

    void onEnabled() override;

private:
    void OnInventoryAdd(Vek::InvItem* item, int amount);
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    Engine::Routine ShowAdded();
    void Move(int step);

    Engine::Ref<Engine::Button> _returnButton;
    int _selectMemo = 0;
};
