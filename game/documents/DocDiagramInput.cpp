#include "game/documents/DocDiagramInput.h"

#include "game/documents/DocDiagram.h"
#include "game/documents/HeldDocuments.h"
#include "game/input/ButtonUtil.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

using namespace Engine;
using Vek::EventManager;

namespace {

template <class T>
T* ofThisEpisode(const std::vector<Ref<T>>& each) {
    const size_t place = size_t(HeldDocuments::Episode() - 1);
    return place < each.size() ? each[place].get() : nullptr;
}

}

void DocDiagramInput::onEnabled() {
    hear(EventManager::OnMenuTurnOff, &DocDiagramInput::OnMenuTurnOff);
}

bool DocDiagramInput::isSheetOpen() const {
    const auto* sheet = _derailCanvasGroup ? _derailCanvasGroup->get<DocDiagramDetail>() : nullptr;
    return sheet && sheet->IsShown();
}

/// As authored, or to the nearest photo in that direction if nobody is there yet. Begins with the first photo.
void DocDiagramInput::Move(DocPhoto::Way way, Vector2 direction) {
    if (isSheetOpen()) return;
    if (!currentButton) return InitializeInput();
    Selectable* next = currentButton->navigation.*way;
    if (!DocPhoto::IsSelectableInteractable(next))
        next = DocPhoto::FindInteractableButton(*currentButton, direction);
    if (!next) return;
    currentButton = next;
    ButtonUtil::Focus(next);
}

void DocDiagramInput::Submit() {
    if (isSheetOpen()) return CloseDetail();
    ButtonUtil::Click(dynamic_cast<Button*>(currentButton.get()));
    if (isSheetOpen()) ButtonUtil::Focus(_closeDetailButton);  // else the photo can't be opened yet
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
    if (Button* button = ofThisEpisode(_writeButtons); ButtonUtil::IsVisible(button)) button->click();
}

Selectable* DocDiagramInput::FirstPerson() const {
    Selectable* first = ofThisEpisode(_firstSelectables);
    return ButtonUtil::IsVisible(first) ? DocPhoto::GetVisibleButton(first) : nullptr;
}

void DocDiagramInput::InitializeInput() {
    currentButton = FirstPerson();
    if (!InputSourceSeeker::DuringPointerInput()) ButtonUtil::Focus(currentButton);
}

void DocDiagramInput::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == "SubtitlesBG" && !isSheetOpen()) InitializeInput();
}
