#pragma once

/// How lines go on: skipped for as long as the player wants it, by themselves, or with a tap.
namespace SpeechModes {

bool isSkipping();
bool isAuto();  // as the player has chosen

/// For the lines from now on, and for those that are spoken.
void applyAuto(bool isOn);
/// The player's choice.
void setAuto(bool isOn);

}
