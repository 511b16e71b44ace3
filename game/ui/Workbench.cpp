#include "game/ui/Workbench.h"

#include <cmath>
#include <utility>

#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"

using namespace Engine;

namespace {

const Vek::Recipe* presentRecipe() {
    return Vek::KickStarter::runtimeInventory().CalculateRecipe();
}

int resultOf(const Vek::Recipe* recipe) {
    return recipe ? recipe->resultID : -1;
}

void paint(const ThingSlots::Slot& part, const Vek::Recipe* recipe) {
    constexpr float usedUp = 0.3f;
    const bool isUsedUp = part.thing && recipe && recipe->UsesUp(*part.thing);
    if (auto* group = part.rect->get<CanvasGroup>()) group->alpha = isUsedUp ? usedUp : 1;
    const SceneObject* free = part.rect->object().find("Free");
    if (auto* group = free ? free->get<CanvasGroup>() : nullptr)
        group->alpha = Vek::Present::inHand() ? 0.75f + 0.25f * float(std::sin(Time::real() * 4)) : 0.35f;
}

}

void Workbench::Open() {
    offered = resultOf(presentRecipe());
}

bool Workbench::Update(const ThingSlots& slots, float delay) {
    const Vek::Recipe* recipe = presentRecipe();
    const int made = resultOf(recipe);
    const bool isNew = std::exchange(offered, made) != made && recipe;
    if (isNew) takeOff = Time::real() + double(delay);
    for (const ThingSlots::Slot& slot : slots)
        if (slot.isPart) paint(slot, Time::real() >= takeOff ? recipe : nullptr);
    return isNew;
}
