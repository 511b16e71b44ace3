#pragma once

/// How speech advances: skipped while the player wants that, automatically, or with a tap.
namespace SpeechModes {

bool IsSkipping();
bool IsAuto();  // the player's setting

/// Applies to lines that are being spoken and to all later ones.
void ApplyAuto(bool isOn);
/// Changes the player's setting.
void SetAuto(bool isOn);

}
