/*
 * Shows a notice in a scene of its own and keeps the caller waiting until its button is clicked.
 * Show() stores the reason in a static, where the scene's component can read it, and runs the
 * frames itself. onStart() fills in the texts and connects the button, whose click ends that loop.
 */
#include "game/boot/FolderNotice.h"

#include "engine/loop/Loop.h"
#include "engine/platform/Device.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/text/GameLanguage.h"
#include "game/text/LineText.h"
#include "vekworks/managers/SpeechManager.h"

namespace Qarn::Bootup {

namespace {

constexpr const char* scene = "FolderNotice";
constexpr int takenLine = 25645, unusableLine = 25646, closeLine = 34040, goOnLine = 25102;

}

void FolderNotice::Show(Engine::Loop& loop, Reason reason) {
    reason_g = reason;
    // If the scene can't be opened, the notice counts as read, since no button could ever end the
    // loop.
    isRead_g = !Engine::Scenes::exists(scene) || !Engine::Scenes::open(scene);
    while (!isRead_g && !Engine::Loop::isQuitting()) loop.frame();
}

void FolderNotice::onStart() {
    const bool isTaken = reason_g == Reason::Taken;
    Write(words, isTaken ? takenLine : unusableLine);
    Write(captions, isTaken ? closeLine : goOnLine);
    if (!button) return;
    button->onClick.add(this, [] { isRead_g = true; });
    button->select();
}

/// The player hasn't chosen a language yet, so this uses the device's.
void FolderNotice::Write(const std::vector<Engine::Ref<Engine::Label>>& labels, int lineID) const {
    const Vek::SpeechLine* line = speech ? speech->GetLine(lineID) : nullptr;
    if (!line || labels.empty()) return;
    const int language = GameLanguage::FirstOf(speech->languages, Engine::Device::language());
    const bool isFromRight =
        labels.size() > 1 && !speech->languages.empty() && speech->languages[size_t(language)].isRightToLeft;
    for (size_t i = 0; i < labels.size(); ++i) {
        if (!labels[i]) continue;
        labels[i]->text = LineText::In(language, *line);
        // As a number, isFromRight is the index of the one label to show: 1 for a right-to-left
        // language, otherwise 0.
        labels[i]->object().setActive(i == size_t(isFromRight));
    }
}

}
