#pragma once

/// How speech advances: by fast-forward through talk, as long as the portrait window's skip button is on;
/// automatically ("auto mode"); or with a tap.
namespace SpeechModes {

bool IsSkipping();
bool IsAuto();  // the player's setting

/// Applies to lines that are being spoken and to all later ones. The player's setting stays as it is.
void ApplyAuto(bool isOn);
/// Does the same and changes the setting.
void SetAuto(bool isOn);

}
