#include "game/hud/FindsCounter.h"

#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/common/Show.h"
#include "game/data/Variables.h"
#include "game/finds/CountUp.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

void FindsCounter::Begin(Object* hud) {
    if (besideCounter) placeBeside = besideCounter->anchoredPosition().x;
    Vek::EventManager::OnVariableChange.add(hud, [this](const Vek::GVar* variable) {
        if (!variable || !variable->IsGlobalVariable()) return;
        if (variable->id == Variable::QuestID && !isAlone) Update();
        if (variable->id != Variable::QuestCounter) return;
        Show(counter, false);  // it counts as it appears
        Update();
    });
}

void FindsCounter::Update() const {
    const bool hasFinds = !Vek::GlobalVariables::GetStringValue(Variable::QuestCounter).empty();
    const bool isShown = hasFinds && Vek::KickStarter::runtimeObjectives().GetObjectiveState(CurrentQuest());
    Show(counter, isShown);
    const auto* count = counter ? counter->get<CountUp>() : nullptr;
    const bool isEmpty = !isShown || (count && !count->CountsAnything());
    const auto* place = counter ? counter->get<RectTransform>() : nullptr;
    const float start = place ? place->anchoredPosition().x - place->pivot().x * place->sizeDelta().x : 0;
    if (besideCounter) besideCounter->setAnchoredPosition({isEmpty ? start : placeBeside, 0});
}

void FindsCounter::StayAlone(bool stays) {
    if (std::exchange(isAlone, stays) == stays) return;
    auto* group = counter ? counter->get<CanvasGroup>() : nullptr;
    if (!group) return;
    Tweens::kill(group);
    if (isAlone) {
        group->fadesAlone = true;
        group->alpha = 0;
        fadeTo(*group, 1, 0.2f);
        return;
    }
    fadeTo(*group, 0, 0.2f).onEnd([this, group] {
        group->fadesAlone = false;
        group->alpha = 1;
        Update();
    });
}
