#include "game/documents/DocDiagram.h"

#include <algorithm>
#include <limits>

#include "game/documents/DocDiagramInput.h"
#include "game/documents/HeldDocuments.h"
#include "game/input/Focus.h"

using namespace Engine;

void DocDiagram::Init() {
    if (indexScroller) {
        indexScroller->Init();
        indexScroller->onChosen.add(this, [this](const DocDiagramModel& person) { ShowDetail(person); });
    }
    if (detail) {
        detail->object().setActive(true);
        detail->Init();
    }
    for (DocDiagramView* view : EpisodeDiagramList) {
        if (!view) continue;
        view->DocDiagram = this;
        view->Init();
    }
}

DocDiagramView* DocDiagram::present() const {
    for (DocDiagramView* view : EpisodeDiagramList)
        if (view && view->episode == HeldDocuments::Episode()) return view;
    return nullptr;
}

void DocDiagram::ReinitEpisode() {
    for (DocDiagramView* view : EpisodeDiagramList)
        if (view) view->object().setActive(view == present());
    CloseDetail();
    ReinitScene();
}

void DocDiagram::ReinitScene() {
    if (DocDiagramView* view = present()) view->SetPhoto();
}

/// The player may have met new people while another tab was open.
void DocDiagram::ShowTab(bool playAnim) {
    ReinitEpisode();
    object().setActive(true);
    if (indexScroller) {
        indexScroller->SetContent();
        const auto& people = indexScroller->Models();
        if (!people.empty()) ShowDetail(people.front());
        if (detailGroup) detailGroup->alpha = people.empty() ? 0 : 1;
    }
    Show(playAnim);
    if (_docDiagramInput) _docDiagramInput->InitializeInput();
    if (defaultNavigations.empty()) SaveInitialNavigations();
    UpdateNavigation();
}

void DocDiagram::ShowDetail(const DocDiagramModel& person) {
    if (detail) detail->ShowDetail(person);
}

void DocDiagram::CloseDetail() {
    if (detail) detail->CloseDetail();
}

// ---- Navigation with keys and pads

void DocDiagram::SaveInitialNavigations() {
    for (const DocDiagramView* view : EpisodeDiagramList)
        if (view)
            for (Button* button : view->object().getAllBelow<Button>(true))
                defaultNavigations.emplace_back(button, button->navigation);
}

/// Another language may mirror the page while it is closed, with the ways that its buttons have then.
void DocDiagram::onDisabled() {
    for (const auto& [button, authored] : std::exchange(defaultNavigations, {}))
        if (button) button->navigation = authored;
}

void DocDiagram::UpdateNavigation() {
    const DocDiagramView* view = present();
    if (!view) return;
    const std::vector<DocDiagramPhoto*> photos = view->Photos();
    for (const DocDiagramPhoto* photo : photos) {
        Button* button = photo->Body();
        const auto stored =
            std::ranges::find(defaultNavigations, button, [](const auto& one) { return one.first.get(); });
        if (!photo->IsVisible() || stored == defaultNavigations.end()) continue;
        Navigation ways = stored->second;
        ways.mode = Navigation::Mode::Explicit;
        const std::pair<Ref<Selectable>*, Vector2> each[] = {
            {&ways.up, {0, 1}}, {&ways.down, {0, -1}}, {&ways.left, {-1, 0}}, {&ways.right, {1, 0}}};
        for (const auto& [target, direction] : each)
            if (!DocPhoto::IsSelectableInteractable(*target))
                *target = FindInteractableButton(*button, direction, photos);
        button->navigation = ways;
    }
}

/// The nearest one within 60 degrees of the direction.
Button* DocDiagram::FindInteractableButton(const Button& current, Vector2 direction,
                                           const std::vector<DocDiagramPhoto*>& photos) {
    Button* best = nullptr;
    float bestDistance = std::numeric_limits<float>::max();
    for (const DocDiagramPhoto* photo : photos) {
        Button* button = photo->Body();
        if (button == &current || !photo->IsVisible()) continue;
        const float distance = DistanceTowards(direction, current, *photo);
        if (distance >= bestDistance) continue;
        bestDistance = distance;
        best = button;
    }
    return best;
}
