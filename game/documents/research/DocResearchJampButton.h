#pragma once
#include "game/documents/DocResearchInput_Old.h"

/// Buttons beside a list of notes. One jumps to the last note, the others to notes that quote a heading between two
/// "|".
class DocResearchJampButton : public Engine::Component {
public:
    COMPONENT(DocResearchJampButton)
    FIELD(Engine::Ref<DocResearchScroller>, _researchScroller);
    FIELD(Engine::Ref<DocResearchInput_Old>, docResearchInputOld);
    FIELD(std::vector<Engine::Ref<Engine::Button>>, _jumpButtons);
    FIELD(Engine::Ref<Engine::Button>, _newButton);

    void onEnabled() override;
    void onStart() override;

private:
    void OnInventoryAdd(Vek::InvItem* item, int amount);
    Engine::Button* UnusedButton() const;
    void Assign(Vek::InvItem& item);
    void JumpOnClick(Engine::Button& button, std::function<int()> row);
};
