#include "game/documents/DocLibraryInput.h"

#include "game/documents/DocZev.h"
#include "game/input/ButtonUtil.h"

using namespace Engine;

void DocLibraryInput::SetSelectNum(int value) {
    if (DocLibraryIndex* entries = index()) entries->Mark(value);
}

int DocLibraryInput::GetSelectNum() const {
    const DocLibraryIndex* entries = index();
    return entries ? entries->selected() : 0;
}

void DocLibraryInput::Move(int step) {
    const Ref<DocLibraryIndex> entries = index();
    const int next = GetSelectNum() + step;
    if (isBusy() || !entries || next < 0 || next >= int(entries->Models().size())) return;
    entries->JumpToDataIndex(next, [entries, next] {
        if (entries) ButtonUtil::Click(entries->GetCellViewButton(next));
    });
}

void DocLibraryInput::Cancel() {
    ButtonUtil::Click(_CloseButton);
}

void DocLibraryInput::Scroll(float step) {
    ScrollBar* bar = isBusy() ? nullptr : scrollBar();
    if (bar) bar->change(bar->value + step);
}

void DocLibraryInput::onEnabled() {
    const auto on = [this](bool (*isAsked)(), void (DocLibraryInput::*step)()) {
        _disposables.push_back(
            Stream(everyFrame()).filter(isAsked).throttle(0.1).listen(this, [this, step] { (this->*step)(); }));
    };
    on([] { return VekInputBridge::GetButton("ZEVVertical"); }, &DocLibraryInput::ScrollUp);
    on([] { return VekInputBridge::GetNegativeButton("ZEVVertical"); }, &DocLibraryInput::ScrollDown);
}

void DocLibraryInput::onDisabled() {
    for (const Listening& listening : _disposables) listening.stop();
    _disposables.clear();
}

// ---- The two tabs

DocLibraryIndex* DocZevInput::index() const {
    return _docZevIndexScroller;
}
DocLibraryIndex* DocDataBaseInput::index() const {
    return _docDataBaseIndexScroller;
}
ScrollBar* DocDataBaseInput::scrollBar() const {
    const auto* page = object().getBelow<DocDataBaseDetail>();
    return page ? page->bodyScroller.get() : nullptr;
}

bool DocZevInput::isBusy() const {
    return ButtonUtil::IsVisible(_closePicButton);
}

void DocZevInput::Submit() {
    if (isBusy())
        _closePicButton->click();
    else if (_docZevIndexScroller && _docZevIndexScroller->GetNumberOfModels() > 0)
        ButtonUtil::Click(_openPicButton);
}

void DocZevInput::Cancel() {
    if (isBusy())
        _closePicButton->click();
    else
        DocLibraryInput::Cancel();
}
