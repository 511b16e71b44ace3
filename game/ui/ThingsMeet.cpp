#include "game/ui/ThingsMeet.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"

using namespace Engine;
using Vek::InvInstance, Vek::KickStarter, Vek::MenuCrafting, Vek::MenuInventoryBox, Vek::MenuItems;

namespace {

constexpr float flight = 0.24f, glide = 0.28f;  // seconds

Vector3 middleOf(const RectTransform& rect) {
    return rect.toWorld({rect.rect().centre(), 0});
}

RectTransform* partOf(const RectTransform& slot, const char* name) {
    const SceneObject* part = slot.object().find(name);
    return part ? part->get<RectTransform>() : nullptr;
}

RectTransform* iconOf(const RectTransform& slot) {
    return partOf(slot, "Icon");
}

/// The slot that shows the thing: where it lies, or the one for what is in hand.
RectTransform* slotOf(const Vek::Menu& menu, int itemID, bool isInHand) {
    for (const auto& element : menu.elements) {
        const auto* things = dynamic_cast<const MenuItems*>(element.get());
        const auto* box = dynamic_cast<const MenuInventoryBox*>(element.get());
        if (!things || isInHand != (box && box->inventoryBoxType == Vek::Vek_InventoryBoxType::DisplaySelected))
            continue;
        for (int slot = 0; RectTransform* rect = things->GetRectTransform(slot); ++slot) {
            const InvInstance* there = things->GetInstance(slot);
            if (InvInstance::IsValid(there) && there->ItemID() == itemID) return rect;
        }
    }
    return nullptr;
}

}

Vek::Menu* ThingsMeet::OpenMenu() const {
    Vek::Menu* menu = KickStarter::playerMenus().GetMenuWithCanvas(Canvas::around(&object()));
    return menu && menu->IsEnabled() ? menu : nullptr;
}

void ThingsMeet::onEnabled() {
    isOpen = false;
    hear(Vek::EventManager::OnInventoryCombine_Alt, &ThingsMeet::OnCombine);
}

void ThingsMeet::OnCombine(InvInstance* used, InvInstance* other) {
    const Vek::Menu* menu = OpenMenu();
    if (!menu || used->ItemID() == other->ItemID()) return;
    flying.clear();
    std::vector<RectTransform*> slots;
    for (const InvInstance* one : {used, other})
        if (RectTransform* slot = slotOf(*menu, one->ItemID(), false)) {
            slots.push_back(slot);
            flying.push_back({one->InvItem(), middleOf(*slot)});
        }
    if (!used->CombinationWith(*other)) Refuse(slots);
    fitting = used->FitsWith(*other) ? other->ItemID() : -1;
}

void ThingsMeet::onFrame() {
    const Vek::Menu* menu = OpenMenu();
    if (!menu) {
        isOpen = false;
        return;
    }
    LookForNewThings(*menu);
    RectTransform* place = slotOf(*menu, std::exchange(fitting, -1), false);
    if (place && !flying.empty()) Meet(*place);
    LookAtWorkbench(*menu);
    LookForMoves(*menu);
    isOpen = true;
}

void ThingsMeet::LookForMoves(const Vek::Menu& menu) {
    std::map<int, Lying> now;
    std::vector<int> several;
    int offsets = 0;
    const bool areSeen = isOpen && !std::exchange(haveMet, false);
    for (const auto& element : menu.elements) {
        const auto* things = dynamic_cast<const MenuItems*>(element.get());
        const auto* box = dynamic_cast<const MenuInventoryBox*>(element.get());
        const auto* bench = dynamic_cast<const MenuCrafting*>(element.get());
        if (!things || (box && box->inventoryBoxType == Vek::Vek_InventoryBoxType::DisplaySelected) ||
            (bench && bench->craftingType == Vek::CraftingElementType::Output))
            continue;
        offsets += things->offset;
        for (int slot = 0; const RectTransform* rect = things->GetRectTransform(slot); ++slot) {
            const InvInstance* there = things->GetInstance(slot);
            const RectTransform* icon = InvInstance::IsValid(there) ? iconOf(*rect) : nullptr;
            if (icon && !now.try_emplace(there->ItemID(), Lying{rect, middleOf(*icon), icon->size().y}).second)
                several.push_back(there->ItemID());
        }
    }
    for (const int itemID : several) now.erase(itemID);
    const bool isScrolled = std::exchange(scrolled, offsets) != offsets;
    const std::map<int, Lying> before = std::exchange(lying, now);
    if (!areSeen || isScrolled) return;
    for (const auto& [itemID, place] : now)
        if (const auto known = before.find(itemID); known != before.end() && known->second.slot != place.slot)
            Glide(*KickStarter::inventoryManager().GetItem(itemID), known->second, *place.slot);
}

/// Its icon and name are hidden for so long.
void ThingsMeet::Glide(const Vek::InvItem& thing, const Lying& from, const RectTransform& slot) const {
    const RectTransform& icon = *iconOf(slot);
    RectTransform* copy = Copy(thing, from.place);
    if (!copy) return;
    copy->setSize(icon.size());
    copy->setLocalScale(Vector3(icon.size().y > 0 ? from.height / icon.size().y : 1));
    scaleTo(*copy, 1, glide).unscaled();
    moveTo(*copy, middleOf(icon), glide).ease(Ease::InOutQuad).unscaled().onEnd([object = &copy->object()] {
        destroy(object);
    });
    for (const char* name : {"Icon", "Name"})
        if (RectTransform* part = partOf(slot, name)) {
            Tweens::kill(part, true);
            part->setLocalScale(Vector3(0));
            scaleTo(*part, 1, 0).delay(glide).unscaled();
        }
}

void ThingsMeet::LetGo(const SceneObject& slot, Vector3 place) {
    const Canvas* canvas = Canvas::around(&slot);
    auto* meeting = canvas ? canvas->object().getBelow<ThingsMeet>() : nullptr;
    if (!meeting) return;
    for (auto& [itemID, known] : meeting->lying)
        if (known.slot == slot.get<RectTransform>()) known = {nullptr, place, known.height};
}

void ThingsMeet::LookForNewThings(const Vek::Menu& menu) {
    Counts now;
    const auto count = [&now](const Vek::InvCollection* collection) {
        if (!collection) return;
        for (const auto& stack : collection->InvInstances())
            if (InvInstance::IsValid(stack.get())) now[stack->ItemID()] += stack->Count();
    };
    const Vek::RuntimeInventory& inventory = KickStarter::runtimeInventory();
    count(inventory.PlayerInvCollection());
    count(inventory.CraftingInvCollection());
    const Vek::PlayerInput* input = KickStarter::playerInput();
    if (input && input->activeContainer) count(input->activeContainer->InvCollection());
    const Counts before = std::exchange(held, now);
    if (!isOpen) return;
    for (const auto& [itemID, number] : now) {
        const auto known = before.find(itemID);
        if (known != before.end() && known->second >= number) continue;
        // What a list has made of them; a recipe says itself what happens to its result.
        if (!flying.empty() && !inventory.SelectedItem()) KickStarter::runtimeInventory().SelectItemByID(itemID);
        RectTransform* slot = slotOf(menu, itemID, false);
        RectTransform* inHand = slotOf(menu, itemID, true);
        if (slot && inHand) Appear(*inHand, flying.empty() ? 0 : flight);
        if (slot || inHand) Meet(slot ? *slot : *inHand);
        flying.clear();
    }
}

void ThingsMeet::LookAtWorkbench(const Vek::Menu& menu) {
    const Vek::InvCollection& bench = *KickStarter::runtimeInventory().CraftingInvCollection();
    const int lying = bench.GetCount(false);
    const bool isMore = lying > std::exchange(onBench, lying) && isOpen;
    std::vector<RectTransform*> parts;
    int made = -1;
    RectTransform* result = nullptr;
    for (const auto& element : menu.elements) {
        const auto* things = dynamic_cast<const MenuCrafting*>(element.get());
        if (!things) continue;
        for (int slot = 0; RectTransform* rect = things->GetRectTransform(slot); ++slot) {
            const InvInstance* there = things->GetInstance(slot);
            if (!InvInstance::IsValid(there)) continue;
            if (things->craftingType == Vek::CraftingElementType::Output) {
                made = there->ItemID();
                result = rect;
            } else {
                parts.push_back(rect);
                if (isMore) flying.push_back({there->InvItem(), middleOf(*rect)});
            }
        }
    }
    if (std::exchange(offered, made) != made && result && isOpen) Meet(*result);
    if (isMore && MenuCrafting::IsUnfitting(bench)) Refuse(parts);
    flying.clear();
}

void ThingsMeet::Meet(RectTransform& slot) {
    const float delay = flying.empty() ? 0 : flight;
    haveMet = true;
    for (const Flying& one : flying) Fly(one, middleOf(slot));
    Appear(slot, delay);
    Sequence().wait(delay).call([this] { VekSoundSupporter::PlayCue(newCue); }).unscaled().boundTo(this);
}

void ThingsMeet::Appear(RectTransform& slot, float delay) {
    RectTransform* icon = iconOf(slot);
    Canvas* canvas = Canvas::around(&object());
    if (!icon || !canvas) return;
    const Vector3 place = middleOf(*icon);
    Tweens::kill(icon, true);
    icon->setLocalScale(Vector3(0));
    scaleTo(*icon, 1, 0.36f).ease(Ease::OutBack, 2.5f).delay(delay).unscaled();
    if (light) {
        auto& shine = *SceneObject::copy(light->object(), &canvas->object()).get<RectTransform>();
        shine.setPosition(place);
        shine.setLocalScale(Vector3(0));
        shine.object().setActive(true);
        scaleTo(shine, 1, 0.5f).delay(delay).unscaled();
        spinTo(shine, {0, 0, 40}, 0.8f).delay(delay).unscaled();
        if (auto* image = shine.get<Image>())
            fadeTo(*image, 0, 0.45f)
                .ease(Ease::InQuad)
                .delay(delay + 0.35f)
                .unscaled()
                .onEnd([object = &shine.object()] { destroy(object); });
    }
}

/// In front of all else on the canvas.
RectTransform* ThingsMeet::Copy(const Vek::InvItem& thing, Vector3 place) const {
    Canvas* canvas = Canvas::around(&object());
    if (!picture || !canvas) return nullptr;
    auto* copy = SceneObject::copy(picture->object(), &canvas->object()).get<RectTransform>();
    if (auto* image = copy->get<Image>()) image->sprite = thing.tex;
    copy->setPosition(place);
    copy->object().setActive(true);
    return copy;
}

void ThingsMeet::Fly(const Flying& one, Vector3 to) const {
    RectTransform* copy = one.thing ? Copy(*one.thing, one.from) : nullptr;
    if (!copy) return;
    moveTo(*copy, to, flight).ease(Ease::InQuad).unscaled().onEnd([object = &copy->object()] { destroy(object); });
}

void ThingsMeet::Refuse(const std::vector<RectTransform*>& slots) const {
    for (const RectTransform* slot : slots) {
        RectTransform* icon = iconOf(*slot);
        if (!icon) continue;
        Tweens::kill(icon, true);
        const Sequence shake;
        for (const float degrees : {16, -16, 12, -12, 6, 0}) shake.append(turnTo(*icon, {0, 0, degrees}, 0.07f));
        shake.unscaled();
    }
    if (!slots.empty()) VekSoundSupporter::PlayCue(unfitCue);
}
