/*
 * Declares the handlers through which direction, submit, cancel and write commands reach the
 * notebook's pages. They implement IDocInput, directly or through DocLibraryInput, and a direction
 * command usually ends in a private Move that takes either a list step or a navigation link. The
 * two library pages share one base that keeps the selected number and asks the derived class for
 * its index, so a new library page needs little more than that hook. The remaining handlers keep a
 * selection of their own.
 */
#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Slider.h"
#include "game/documents/DocInput.h"
#include "game/documents/research/DocResearch.h"

// Forward declarations are enough here because only pointers and refs to these types appear. Code
// that calls through them has to include their full definitions.
class DocLibraryIndex;
class DocZevIndexScroller;
class DocDataBaseIndexScroller;

/// Moves between photos on the board, and between notes on the sheet.
class DocResearchInput : public Engine::Component, public IDocInput {
public:
    COMPONENT(DocResearchInput)
    FIELD(Engine::Ref<Engine::Button>, _CloseButton);
    FIELD(Engine::Ref<DocResearch>, _docResearch);
    FIELD(Engine::Ref<DocResearchScroller>, _docResearchScroller);
    FIELD(Engine::Ref<Engine::Button>, _closePicButton);                     // active while a picture is enlarged
    FIELD(std::vector<Engine::Ref<Engine::Selectable>>, _firstSelectables);  // usual and last board
    FIELD(Engine::Ref<Engine::Button>, _closeMemoButton);

    void VerticalUp() override;
    void VerticalDown() override;
    void HorizontalRight() override;
    void HorizontalLeft() override;
    void Submit() override;
    void Cancel() override;
    void InitializeInput() override;

    void onEnabled() override;

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    bool IsOnSheet() const;
    void IndexSelect(Engine::Selectable* select);
    void Move(int step);
    void GoTo(int note);
    void Select();
    void CloseMemo();
    // Returns a Routine, so opening a photo can extend over several frames, and the selection may
    // have changed between its steps.
    Engine::Routine OpenPhoto();
    int GetEnableSelect() const;
    Engine::Selectable* FirstPhoto() const;

    Engine::Ref<Engine::Selectable> _currentButton;
    Engine::Ref<Engine::SceneObject> _currentView;
    int _maxIndex = 0, _selectMemo = 0;
};

// Movement here follows the navigation links between selectables instead of counting through a
// list, so the links set up on the people decide where each direction leads.
class DocDiagramInput : public Engine::Component, public IDocInput {
public:
    COMPONENT(DocDiagramInput)
    FIELD(Engine::Ref<Engine::Button>, _CloseButton);
    FIELD(std::vector<Engine::Ref<Engine::Selectable>>, _firstSelectables);  // one per episode
    // Runs parallel to _firstSelectables. Both lists hold one entry per episode, so adding an
    // episode means extending both.
    FIELD(std::vector<Engine::Ref<Engine::Button>>, _writeButtons);          // one per episode
    FIELD(Engine::Ref<Engine::Button>, _closeDetailButton);
    FIELD(Engine::Ref<Engine::CanvasGroup>, _derailCanvasGroup);  // of the sheet with details

    // The four directions differ only in which Navigation member they name. Passing that member as
    // a pointer lets a single Move serve them all.
    void VerticalUp() override { Move(&Engine::Navigation::up); }
    void VerticalDown() override { Move(&Engine::Navigation::down); }
    void HorizontalRight() override { Move(&Engine::Navigation::right); }
    void HorizontalLeft() override { Move(&Engine::Navigation::left); }
    void Submit() override;
    void Cancel() override;
    // No other handler declared here overrides Write, so IDocInput has to supply a default body
    // for it.
    void Write() override;
    void InitializeInput() override;

    void onEnabled() override;

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void Move(Engine::Ref<Engine::Selectable> Engine::Navigation::*way);
    void CloseDetail();
    // Only a fully opaque sheet counts as open. At an alpha of 0.9, halfway through a fade, this
    // is still false, and it is also false if no canvas group is assigned.
    bool isSheetOpen() const { return _derailCanvasGroup && _derailCanvasGroup->alpha >= 1; }
    Engine::Selectable* FirstPerson() const;
    static Engine::Selectable* GetVisibleButton(Engine::Selectable* button);

    Engine::Ref<Engine::Selectable> currentButton;
    int _episode = 1;
};

/// Moves through an index and opens each entry it reaches.
class DocLibraryInput : public Engine::Component, public IDocInput {
public:
    // The base has no COMPONENT entry of its own. It stays abstract because of index(), and the
    // classes derived from it are the ones registered.
    FIELD(Engine::Ref<Engine::Button>, _CloseButton);

    // Numbers grow downwards, so from entry 3 up asks for entry 2 and down for entry 4.
    void VerticalUp() override { Move(-1); }
    void VerticalDown() override { Move(1); }
    void Cancel() override;
    void InitializeInput() override;
    // Stores the number only. It neither compares it with _maxIndex nor opens the entry, so the
    // caller must pass one that exists.
    void SetSelectNum(int value) { _selectNum = value; }
    int GetSelectNum() const { return _selectNum; }

protected:
    virtual DocLibraryIndex* index() const = 0;
    // Pages are never busy by default, which DocDataBaseInput keeps. DocZevInput overrides it.
    virtual bool isBusy() const { return false; }

private:
    void Move(int step);
    int _maxIndex = 0, _selectNum = 0;
};

class DocZevInput : public DocLibraryInput {
public:
    COMPONENT(DocZevInput)
    FIELD(Engine::Ref<DocZevIndexScroller>, _docZevIndexScroller);
    FIELD(Engine::Ref<Engine::ScrollBar>, _docZevDetailScoller);
    FIELD(Engine::Ref<Engine::Button>, _openPicButton);
    FIELD(Engine::Ref<Engine::Button>, _closePicButton);  // active while the picture is enlarged

    void Submit() override;
    void Cancel() override;
    // The sign is opposite to that of Move: up is the positive step here, while in the index up is
    // -1.
    void ScrollUp() { Scroll(0.1f); }
    void ScrollDown() { Scroll(-0.1f); }

    void onEnabled() override;
    void onDisabled() override;

protected:
    DocLibraryIndex* index() const override;
    bool isBusy() const override;

private:
    void Scroll(float step);
    std::vector<Engine::Listening> _disposables;
};

// Supplies nothing but its index. Movement, cancelling and the selected number all come from
// DocLibraryInput.
class DocDataBaseInput : public DocLibraryInput {
public:
    COMPONENT(DocDataBaseInput)
    FIELD(Engine::Ref<DocDataBaseIndexScroller>, _docDataBaseIndexScroller);

protected:
    DocLibraryIndex* index() const override;
};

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
    // The command is accepted and ignored, so cancelling has no effect through this handler.
    void Cancel() override {}
    void InitializeInput() override;
    // Sets the position without a range check and without moving the focus.
    void SetSelectNum(int value) { _selectMemo = value; }

    void onEnabled() override;

private:
    void OnInventoryAdd(Vek::InvItem* item, int amount);
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    Engine::Routine ShowAdded();
    void SetEnableSelectables();
    void Move(int step);

    // Kept apart from _currentSelectables, which is assigned from outside, so that this list can
    // be rebuilt without losing the full one.
    std::vector<Engine::Ref<Engine::Selectable>> _enableSelectables;
    Engine::Ref<Engine::Button> _returnButton;
    int _maxIndex = 0, _selectMemo = 0;
};
