#include "game/documents/DocDiagramInput.h"

#include "game/documents/DocDiagram.h"
#include "game/documents/HeldDocuments.h"
#include "game/input/ButtonUtil.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

using namespace Engine;
using Vek::EventManager;

void DocDiagramInput::onEnabled() {
    hear(EventManager::OnMenuTurnOff, &DocDiagramInput::OnMenuTurnOff);
}

bool DocDiagramInput::isSheetOpen() const {
    const auto* sheet = _derailCanvasGroup ? _derailCanvasGroup->get<DocDiagramDetail>() : nullptr;
    return sheet && sheet->IsShown();
}

void DocDiagramInput::Move(DocPhoto::Way way) {
    Selectable* next = isSheetOpen() ? nullptr : DocPhoto::Next(currentButton, way);
    if (!next) return;
    currentButton = next;
    ButtonUtil::Focus(next);
}

void DocDiagramInput::Submit() {
    if (isSheetOpen()) return CloseDetail();
    ButtonUtil::Click(dynamic_cast<Button*>(currentButton.get()));
    ButtonUtil::Focus(_closeDetailButton);
}

void DocDiagramInput::CloseDetail() {
    ButtonUtil::Click(_closeDetailButton);
    ButtonUtil::Focus(currentButton);
}

void DocDiagramInput::Cancel() {
    if (isSheetOpen())
        CloseDetail();
    else
        ButtonUtil::Click(_CloseButton);
}

void DocDiagramInput::Write() {
    if (_episode < 0 || size_t(_episode) >= _writeButtons.size()) return;
    if (Button* button = _writeButtons[size_t(_episode)]; ButtonUtil::IsVisible(button)) button->click();
}

Selectable* DocDiagramInput::FirstPerson() const {
    if (_episode < 0 || size_t(_episode) >= _firstSelectables.size()) return nullptr;
    Selectable* first = _firstSelectables[size_t(_episode)];
    return ButtonUtil::IsVisible(first) ? DocPhoto::GetVisibleButton(first) : nullptr;
}

void DocDiagramInput::InitializeInput() {
    _episode = HeldDocuments::Episode() - 1;
    Selectable* first = FirstPerson();
    if (!first) return;
    currentButton = first;
    if (!InputSourceSeeker::DuringPointerInput()) ButtonUtil::Focus(first);
}

void DocDiagramInput::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == "SubtitlesBG" && !InputSourceSeeker::DuringPointerInput()) ButtonUtil::Focus(FirstPerson());
}
