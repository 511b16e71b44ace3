#pragma once

/// How lines go on: skipped for as long as the player wants it, by themselves, or with a tap.
namespace SpeechModes {

bool IsSkipping();
bool IsAuto();  // as the player has chosen

/// For the lines from now on, and for those that are spoken.
void ApplyAuto(bool isOn);
/// The player's choice.
void SetAuto(bool isOn);

}
