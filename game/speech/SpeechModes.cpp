#include "game/speech/SpeechModes.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

namespace SpeechModes {

namespace {

Vek::GVar* choice() {
    static const std::string label = "IsMessageAuto";  // static, since this is called in every frame
    return Vek::GlobalVariables::GetVariable(label);
}

}

bool IsSkipping() {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    return dialog && dialog->isSkip;
}

bool IsAuto() {
    const Vek::GVar* variable = choice();
    return variable && variable->BooleanValue();
}

void ApplyAuto(bool isOn) {
    Vek::SpeechManager& settings = Vek::KickStarter::speechManager();
    settings.displayForever = settings.canSkipWithMouseClicks = settings.allowSpeechSkipping = !isOn;
    if (const Vek::GVar* time = Vek::GlobalVariables::GetVariable("MessageDisplayTime"))
        settings.minimumDisplayTime = time->FloatValue();
}

void SetAuto(bool isOn) {
    ApplyAuto(isOn);
    if (Vek::GVar* variable = choice()) variable->setBooleanValue(isOn);
}

}
