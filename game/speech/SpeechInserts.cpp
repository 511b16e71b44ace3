#include "game/speech/SpeechInserts.h"

#include <algorithm>
#include <utility>

#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Label.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/loading/ImageAssetManager.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/Speakers.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

namespace {

constexpr float moveTime = 0.3f;  // seconds
// Units of the canvas
constexpr float pictureHeight = -20;  // where a picture stays,
constexpr float pictureAway = 1000;   // and where it goes when it is closed
constexpr float pictureRoom = 300;    // how far it pushes each portrait outwards
constexpr float otherRoom = 200;      // the same for characters and items

/// An image without a sprite would be a white rectangle, so it is hidden.
void show(Image* image, Sprite* sprite) {
    if (!image) return;
    image->sprite = sprite;
    image->setEnabled(sprite);
}

}

/// Whatever replaces something in its own frame has its room already.
void SpeechInserts::MakeRoom(RectTransform& frame, float room) {
    if (std::ranges::find(open, &frame, &Ref<RectTransform>::get) != open.end()) return;
    open.emplace_back(&frame);
    people.PushOut(room, Ease::OutSine);
}

void SpeechInserts::OpenPicture(RectTransform& frame) {
    anchorTo<1>(frame, pictureHeight, moveTime).ease(Ease::OutBack).snapped();
    MakeRoom(frame, pictureRoom);
}

void SpeechInserts::SlideIn(RectTransform& frame) {
    anchorTo<0>(frame, 0, moveTime).ease(Ease::OutSine).snapped();
    MakeRoom(frame, otherRoom);
}

bool SpeechInserts::ImageSwapOn(int invID) {
    Vek::InvItem* item = Vek::KickStarter::inventoryManager().GetItem(invID);
    const Vek::InvVar* property = item ? item->GetProperty(ItemProperty::Photo) : nullptr;
    if (!property || !sp_photo) return false;
    const SceneObject* photo = property->SceneObjectValue();
    const auto* image = photo ? photo->get<Image>() : nullptr;
    if (image)
        landscape.shown = ++landscape.asked;  // what is still being loaded comes too late
    else
        image = sp_photo_image;  // keeps the previous image
    if (image) show(sp_photo_image, image->sprite);
    OpenPicture(*sp_photo);
    return true;
}

void SpeechInserts::ImageSwapOnLoad(const std::string& path) {
    Tasks::start(ShowPicture(landscape, path, sp_photo_image, sp_photo), &people);
}

void SpeechInserts::VerticalImageSwapOnLoad(const std::string& path) {
    Tasks::start(ShowPicture(vertical, path, sp_photo_image_vertical, sp_photo_vertical), &people);
}

void SpeechInserts::ImageChange(const std::string& path) {
    Tasks::start(ShowPicture(landscape, path, sp_photo_image, nullptr), &people);
}

/// Without a frame, there is no animation. A picture that arrives after a later one isn't shown any more, but its frame
/// comes.
Routine SpeechInserts::ShowPicture(Loads& loads, std::string path, Ref<Image> image, Ref<RectTransform> frame) {
    if (!ImageAssetManager::s_Instance()) ImageAssetManager::OnAfterSceneLoadRuntimeMethod();
    const int number = ++loads.asked;
    Sprite* sprite = co_await ImageAssetManager::s_Instance()->LoadImage(std::move(path));
    if (number <= loads.closed) co_return;
    if (number > loads.shown) {
        loads.shown = number;
        show(image, sprite);
    }
    if (frame) OpenPicture(*frame);
}

void SpeechInserts::ImageClose() {
    landscape.closed = landscape.asked;
    if (!std::erase(open, sp_photo)) return;
    anchorTo<1>(*sp_photo, pictureAway, moveTime).ease(Ease::InBack).snapped();
    people.PushOut(-pictureRoom, Ease::InSine);
}

bool SpeechInserts::BustupSwap(Vek::Char* speaker) {
    const auto* look = speaker ? speaker->get<CharDialogAnimationItem>() : nullptr;
    if (!look || !sp_Bustup) return false;
    show(sp_Bustup, look->CurrentCharPortraitGraphic());
    if (auto* animator = sp_Bustup->get<Animator>()) animator->setController(look->CurrentCharPortraitAnimator());
    SlideIn(sp_Bustup->rectTransform());
    return true;
}

bool SpeechInserts::InventorySwap(int inv1, int inv2, int inv3, int inv4) {
    if (!panelInventory) return false;
    Vek::InventoryManager& items = Vek::KickStarter::inventoryManager();
    bool isWhole = true;
    const std::pair<SceneObject*, int> rows[] = {{item1, inv1}, {item2, inv2}, {item3, inv3}, {item4, inv4}};
    for (const auto& [row, id] : rows) {
        if (!row) continue;
        Vek::InvItem* item = id > 0 ? items.GetItem(id) : nullptr;
        const Vek::InvVar* details = item ? item->GetProperty(ItemProperty::Details) : nullptr;
        isWhole = isWhole && (details || id <= 0);
        row->setActive(details);
        if (!details) continue;
        const std::string text = ItemValues::Text(details);
        for (Label* label : row->getAllBelow<Label>(true))
            if ((dynamic_cast<RightToLeftLabel*>(label) != nullptr) == IsReadFromRight()) label->text = text;
    }
    SlideIn(*panelInventory);
    return isWhole;
}
