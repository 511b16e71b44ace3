#include "game/effects/TextBarabara.h"

#include "engine/core/Random.h"
#include "engine/motion/Tweens.h"
#include "game/data/Variables.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

void TextBarabara::onStart() {
    if (canvas) resol = canvas->referenceResolution;
    if (auto* text = get<Label>()) text->text.clear();
}

void TextBarabara::StopShaking() {
    for (const Tween& shake : shakes) shake.kill();
    shakes.clear();
    list.clear();
    if (auto* text = get<Label>()) text->resetLooks();
}

Routine TextBarabara::Restart() {
    const Ref<TextBarabara> self = this;
    StopShaking();
    if (auto* text = get<Label>()) {
        text->text = Vek::GlobalVariables::GetStringValue(Variable::ScatteredText, true, 0);
        text->shown = 0;  // hides the text until its letters are scattered
    }
    co_await nextFrame();
    if (!self) co_return;
    interest = 1;
    StopShaking();
    co_await nextFrame();
    auto* text = self ? get<Label>() : nullptr;
    if (!text) co_return;
    for (int i = 0; i < text->count(); ++i) {
        list.emplace_back(Random::range(-resol.x / 2, resol.x / 2), Random::range(-resol.y, 0.0f));
        shakes.push_back(characterTo<&RichText::Look::rotation>(*text, i, 100, 1).shake().loops(Tween::endless));
    }
    onFrame();
    text->shown = -1;
}

void TextBarabara::onFrame() {
    auto* text = get<Label>();
    if (!text) return;
    const int count = std::min(text->count(), int(list.size()));
    for (int i = 0; i < count; ++i) {
        RichText::Look look = text->look(i);
        look.offset = list[size_t(i)] * interest;
        text->setLook(i, look);
    }
}
