/*
 * Chooses the plate behind a speaker's name and gives it to the images for both directions of
 * reading.
 */
#include "game/speech/NamePlates.h"

#include "vekworks/character/Char.h"

using namespace Engine;

Sprite* NamePlates::PlateOf(const std::string& name) const {
    // Tested first, because an empty name would match a character's field that was left empty.
    if (name.empty()) return name_bg_other;
    if (name == name_merel) return name_bg_merel;
    if (name == name_olwen) return name_bg_olwen;
    if (name == name_darsk) return name_bg_darsk;
    return name_bg_other;
}

void NamePlates::SetNameBg(Vek::Char* speaker, Image* name_bg, Image* name_bg_ar) const {
    if (!speaker) return;
    Sprite* plate = PlateOf(speaker->GetName(0));
    for (Image* one : {name_bg, name_bg_ar})
        if (one) one->sprite = plate;
}
