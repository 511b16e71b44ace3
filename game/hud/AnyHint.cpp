#include "game/hud/AnyHint.h"

#include <algorithm>

#include "engine/core/Split.h"
#include "engine/motion/Tweens.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"

using namespace Engine;
using Vek::KickStarter;

float PlateWidth(const Label* text, float most) {
    if (!text) return most;
    const float unused = text->rectTransform().size().x - text->layout().bounds().width;
    return std::clamp(most - unused, most / 2, most);  // a very short one would hardly be seen
}

Tween Nudge(Component& hint) {
    VekSoundSupporter::PlayCue("FusenNotYet");
    const float x = hint.transform().localPosition().x;
    const Sequence nudge;
    nudge.append(moveLocalTo<0>(hint.transform(), x + 10, 0.08f).ease(Ease::OutSine))
        .append(moveLocalTo<0>(hint.transform(), x, 0.14f).ease(Ease::InOutSine));
    return nudge.boundTo(&hint);
}

namespace {

Ref<Vek::Speech> answer;  // of the last hint; the next one's takes its place

bool mayAnswer() {
    Vek::Dialog* dialog = KickStarter::dialog();
    if (dialog && answer) dialog->KillDialog(answer.get());
    return dialog && !dialog->IsAnySpeechPlaying();
}

}

void SayInstead(Vek::ActionListAsset* list) {
    if (mayAnswer() && list) list->Interact();
}

void SayNotYet(Vek::InvItem* hint, size_t& said, Vek::ActionListAsset* orElse) {
    const Vek::InvVar* own = hint ? hint->GetProperty(ItemProperty::NotYet) : nullptr;
    if (!own || own->textVal.empty()) return SayInstead(orElse);
    if (!mayAnswer()) return;
    const std::string text = ItemValues::Text(own);
    const auto lines = split(text, '\n');
    const size_t next = std::min(said, lines.size() - 1);
    said = next + 1;
    answer = KickStarter::dialog()->StartDialog(KickStarter::player(), std::string(lines[next]), true,
                                                own->textValLineID);
}

bool EndRemark() {
    Vek::Speech* line = Vek::Present::speech();
    if (!line || !line->isBackground || KickStarter::playerMenus().GetMenusAssignedToSpeech(line).empty())
        return false;
    line->EndMessage(true);
    return true;
}
