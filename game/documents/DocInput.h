#pragma once
#include <vector>

#include "engine/frame/Stream.h"
#include "engine/ui/CanvasGroup.h"
#include "game/input/BaseInput.h"
#include "game/input/InputSourceSeeker.h"

class DocDataBaseInput;
class DocDiagramInput;
class DocResearch;
class DocResearchInput;
class DocTabButton;
class DocUIManager_Modify;
class DocZevInput;
namespace Vek {
class Menu;
}

/// The controls for keys and pads on one tab of the notebook.
struct IDocInput {
    virtual void VerticalUp() = 0;
    virtual void VerticalDown() = 0;
    virtual void HorizontalRight() {}
    virtual void HorizontalLeft() {}
    virtual void Submit() {}
    virtual void Cancel() = 0;                           // one step back, and finally out of the notebook
    virtual bool IsAtFirstStep() const { return true; }  // so that Cancel closes the notebook
    virtual void Write() {}
    virtual void InitializeInput() {}  // called when the tab is shown

protected:
    ~IDocInput() = default;
};

/// Lets keys and pads use the menu "Doc": they switch tabs and control the open one.
class DocInput : public BaseInput {
public:
    COMPONENT(DocInput)
    FIELD(Engine::Ref<DocUIManager_Modify>, _manager);
    FIELD(std::vector<Engine::Ref<DocTabButton>>, _docTabButtons);  // in the order of DocTabType
    FIELD(Engine::Ref<DocResearchInput>, docResearchInput);
    FIELD(Engine::Ref<DocDiagramInput>, _docDiagramInput);
    FIELD(Engine::Ref<DocZevInput>, _docZevInput);
    FIELD(Engine::Ref<DocDataBaseInput>, _dataBaseInput);
    FIELD(Engine::Ref<DocResearch>, _docResearch);
    /// Closes the notebook. With keys and pads, it is hidden while its button would only close a page.
    FIELD(Engine::Ref<Engine::CanvasGroup>, leave);

    void SetIndex();  // call it when another tab has been opened
    void PrevTab() { Turn(-1); }
    void NextTab() { Turn(1); }

    void onCreated() override;
    void onEnabled() override;
    void onStart() override;
    void onFrame() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    void Turn(int step);
    void ChengeMapDoc();

    int shown() const;         // the open tab
    IDocInput* input() const;  // its own; it receives all input
    bool isInit = false;       // the first page has been shown or skipped; until then, all input is blocked
};
