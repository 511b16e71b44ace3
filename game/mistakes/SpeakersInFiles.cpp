/*
 * Finds speech in list files whose speaker is named only by a number that no person in a scene
 * has. Read gathers the numbers of people and the lines that name one, and Tell compares both. It
 * must wait until all scenes have been read, or it would report people who appear later.
 */
#include "game/mistakes/SpeakersInFiles.h"

#include "engine/core/Numbers.h"
#include "game/mistakes/Mistakes.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/ConstantID.h"

void SpeakersInFiles::Read(const Components& components, const ListFiles& files) {
    for (const auto* number : AllOf<Vek::ConstantID>(components))
        if (number->get<Vek::Char>()) people.insert(number->constantID);
    for (const Vek::ActionListAsset* file : files) {
        const List list = List(*file).AsWritten();
        // Lines of the player, of a parameter or with a linked speaker don't depend on the number.
        for (int i = 0; i < int(list.All().size()); ++i)
            if (const auto* line = dynamic_cast<const Vek::SpeakingAction*>(list.At(i));
                line && line->constantID && !line->isPlayer && line->parameterID < 0 && !line->speaker)
                named.emplace(list.PlaceOf(i), line->constantID);
    }
}

void SpeakersInFiles::Tell() const {
    for (const auto& [place, number] : named)
        if (!people.contains(number))
            Mistake::Tell(place, "nobody says this, for no scene has a person with the \"constantID\" " +
                                     Engine::textOfNumber(number));
}
