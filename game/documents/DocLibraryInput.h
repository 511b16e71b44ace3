#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "game/documents/DocInput.h"

class DocLibraryIndex;
class DocZevIndexScroller;
class DocDataBaseIndexScroller;

/// Moves through an index and opens each entry it reaches. Other keys scroll the entry's text.
class DocLibraryInput : public Engine::Component, public IDocInput {
public:
    FIELD(Engine::Ref<Engine::Button>, _CloseButton);

    void VerticalUp() override { Move(-1); }
    void VerticalDown() override { Move(1); }
    void Cancel() override;
    bool IsAtFirstStep() const override { return !isBusy(); }
    // The chosen row, from which keys and pads go on
    void SetSelectNum(int value);
    int GetSelectNum() const;
    void ScrollUp() { Scroll(0.1f); }
    void ScrollDown() { Scroll(-0.1f); }

    void onEnabled() override;
    void onDisabled() override;

protected:
    virtual DocLibraryIndex* index() const = 0;
    virtual Engine::ScrollBar* scrollBar() const = 0;
    virtual bool isBusy() const { return false; }

private:
    void Move(int step);
    void Scroll(float step);
    std::vector<Engine::Listening> _disposables;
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

protected:
    DocLibraryIndex* index() const override;
    Engine::ScrollBar* scrollBar() const override { return _docZevDetailScoller; }
    bool isBusy() const override;
};

class DocDataBaseInput : public DocLibraryInput {
public:
    COMPONENT(DocDataBaseInput)
    FIELD(Engine::Ref<DocDataBaseIndexScroller>, _docDataBaseIndexScroller);

protected:
    DocLibraryIndex* index() const override;
    Engine::ScrollBar* scrollBar() const override;
};
