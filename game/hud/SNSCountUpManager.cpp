#include "game/hud/SNSCountUpManager.h"

#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/scene/Scenes.h"
#include "game/sns/ItemText.h"
#include "game/sns/SNSSceneManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

void SNSCountUpManager::Tell() {
    if (auto* counter = Scenes::findFirst<SNSCountUpManager>()) Tasks::start(counter->AfterUpdate(), counter);
}

void SNSCountUpManager::onStart() {
    if (const auto* scene = Scenes::findFirst<SNSSceneManager>()) currentObjectiveID = scene->GetQuestID();
    write(current());
}

int SNSCountUpManager::total() const {
    return int(std::ranges::count_if(Vek::KickStarter::inventoryManager()->items, [this](Vek::InvItem& item) {
        return NumberOf(item, ItemProperty::Quest) == currentObjectiveID && NumberOf(item, ItemProperty::Counts);
    }));
}

int SNSCountUpManager::current() const {
    return int(std::ranges::count_if(Vek::KickStarter::runtimeInventory()->localItems(), [this](Vek::InvItem* item) {
        return item && item->count > 0 && NumberOf(*item, objectiveIDProperty) == currentObjectiveID &&
               NumberOf(*item, enabledProperty);
    }));
}

void SNSCountUpManager::write(int now) const {
    if (totalCountText) totalCountText->text = "/" + std::to_string(total());
    if (currentCountText) currentCountText->text = std::to_string(now);
}

Routine SNSCountUpManager::AfterUpdate() {
    const int now = current();
    if (std::exchange(lastCount, now) == now) co_return;
    write(now);
    co_await PlayCountUpEffect();
}

Routine SNSCountUpManager::PlayCountUpEffect() {
    if (currentCountText) {
        currentCountText->size = targetSize;
        tween<&Label::size>(*currentCountText, originalSize, duration).ease(textEase).unscaled();
    }
    if (!backgroundImage) co_return;
    backgroundImage->colour = targetColor;
    co_await colourTo(*backgroundImage, originalColor, duration).ease(ease).unscaled();
}
