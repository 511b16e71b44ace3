#include "game/documents/DocDiagramView.h"

#include "engine/core/Split.h"
#include "engine/frame/Stream.h"
#include "game/common/SceneObjectUtil.h"
#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/documents/DocDiagram.h"
#include "game/documents/HeldDocuments.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

namespace {

const Vek::InvInstance* stackOf(const DocDiagramPhoto& photo) {
    return Vek::KickStarter::runtimeInventory().GetInstance(photo.PeopleID);
}

/// Finds the item whether the player has it or not.
Vek::InvItem* itemOf(const DocDiagramPhoto& photo) {
    const auto isPerson = [](Vek::InvItem& item) {
        return ItemValues::Number(item, ItemProperty::ObjectiveID) == DocumentKind::Person ||
               ItemValues::Number(item, ItemProperty::Kind) == DocumentKind::Person;
    };
    for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
        if (item.label == photo.PeopleID && isPerson(item)) return &item;
    return nullptr;
}

}

// ---- A person

void DocDiagramPhoto::SetNewIconVisible(bool visible) {
    Show(newIcon, visible);
}

std::vector<DocDiagramPhoto*> DocDiagramView::Photos() const {
    std::vector<DocDiagramPhoto*> found;
    if (photos)
        for (const SceneObject* child : photos->children())
            if (auto* photo = child->get<DocDiagramPhoto>(); photo && photo->Body()) found.push_back(photo);
    return found;
}

void DocDiagramView::ShowPerson(DocDiagramPhoto& photo) {
    if (Vek::InvItem* person = itemOf(photo)) photo.model = DocPeopleModel::Of(*person);
    if (Image* portrait = photo.portrait) {
        if (!portrait->sprite) portrait->sprite = photo.model.picture.get();
        portrait->setEnabled(portrait->sprite);  // without a sprite it would be a white square
    }
    if (const Vek::InvInstance* stack = stackOf(photo)) photo.SetNewIconVisible(!stack->AlreadyRead());
}

void DocDiagramView::SetPhoto() {
    for (DocDiagramPhoto* photo : Photos()) {
        ShowPerson(*photo);
        photo->SetVisible(stackOf(*photo));
    }
}

void DocDiagramView::ListenTo(DocDiagramPhoto& photo, Button& button) {
    const auto canOpen = [this, &photo] {
        return photo.CanOpen() && IsSet(Variable::DocumentsIntroduced) && DocDiagram->detail &&
               (DocDiagram->isSwitched || DocDiagram->detail->IsClosed());
    };
    Stream(button.onClick).throttle(0.5).filter(canOpen).listen(&photo, [this, &photo] {
        VekSoundSupporter::PlayCue("DocTabOpen");
        DocDiagram->ShowDetail(photo.model);
        if (!stackOf(photo)) return;
        HeldDocuments::MarkAsRead(photo.model.invId);
        photo.SetNewIconVisible(false);
    });
}

// ---- The diagram

void DocDiagramView::Init() {
    for (DocDiagramPhoto* photo : Photos()) ListenTo(*photo, *photo->Body());
    SetPhoto();
    if (_writingButton)
        Stream(_writingButton->onClick).throttle(0.5).listen(this, [this] {
            auto* list = _interaction ? _interaction->get<Vek::Interaction>() : nullptr;
            if (!list) return;
            VekSoundSupporter::PlayCue("DocSelect");
            list->Interact();
        });
}

void DocDiagramView::onEnabled() {
    hear(Vek::EventManager::OnInventoryAdd, &DocDiagramView::OnInventoryAdd);
}

void DocDiagramView::OnInventoryAdd(Vek::InvItem* item, int /*amount*/) {
    for (DocDiagramPhoto* photo : Photos()) {
        if (!item || photo->PeopleID != item->label) continue;
        ShowPerson(*photo);
        photo->FadeIn();
    }
}

// ---- Writing entries

void DocDiagramView::GetInteract() {
    for (const DocDiagramPhoto* photo : Photos()) {
        SceneObject* found = stackOf(*photo) ? nullptr : CheckInteraction(*photo);
        if (!found) continue;
        _interaction = found;
        return;
    }
}

SceneObject* DocDiagramView::CheckInteraction(const DocDiagramPhoto& photo) const {
    std::string name = photo.PeopleID;
    replaceAll(name, "[人物]", "");
    return _logic ? SceneObjectUtil::FindChildRe("Interaction: " + name, _logic->transform(), false) : nullptr;
}

void DocDiagramView::CheckLogic() {
    if (auto* logic = SceneObjectUtil::FindIfThere<SceneObject>(DocResearchItems::People)) _logic = logic;
}

bool DocDiagramView::SetWritingButton() {
    Show(_writingButton, false);
    return ZevCommonFunc::GetPeopleBadgeCount() > 0;
}
