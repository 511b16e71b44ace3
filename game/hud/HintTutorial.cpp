#include "game/hud/HintTutorial.h"

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"
#include "game/data/Variables.h"
#include "game/hud/InGameManage.h"
#include "game/hud/InfoInput.h"
#include "game/input/InputSourceSeeker.h"
#include "game/text/LanguageChangers.h"
#include "vekworks/options/Options.h"

using namespace Engine;

void HintTutorial::Begin() {
    Stream<int>(hud.panel.selectableInfos).listen(&hud, [this](int count) { PointAt(count); });
}

InfoInput* HintTutorial::input() const {
    const RectTransform* panel = hud.panel.layout_Panel;
    return panel ? panel->get<InfoInput>() : nullptr;
}

void HintTutorial::PointAt(int solvable) {
    Show(infoGuide, solvable > 0);
    if (solvable <= 0) return HideArrows();
    if (!IsSet("TutorialTodoView", true)) return;
    if (!InputSourceSeeker::DuringPointerInput())
        Tasks::start(WaveArrow(), &hud);
    else if (InfoInput* keys = input())
        keys->ShowArrow();
}

Routine HintTutorial::WaveArrow() {
    const Ref<SceneObject>& arrow = todoControlArrow;
    if (!arrow) co_return;
    arrow->setActive(true);
    co_await nextFrame();
    if (!arrow) co_return;
    waving.rewind();  // otherwise it would drift
    waving.kill();
    if (auto* place = arrow->get<LocalizeRectTrChanger>()) place->ChangeRectTr(Vek::Options::GetLanguage());
    waving = moveLocalTo<0>(arrow->transform(), -30, 0.3f)
                 .relative()
                 .snapped()
                 .ease(Ease::InOutSine)
                 .loops(Tween::endless, Tween::Loop::Yoyo);
}

void HintTutorial::CloseTodoArrow() const {
    SetFlag(Variable::TutorialTodoView, false);
    HideArrows();
}

void HintTutorial::HideArrows() const {
    Show(todoControlArrow, false);
    if (InfoInput* keys = input()) keys->HideArrow();
}
