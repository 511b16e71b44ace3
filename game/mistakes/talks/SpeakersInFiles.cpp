/*
 * Compares the speakers that lists in files name by number with the people of the whole case. Read
 * gathers both from one scene after another, and its sets only grow; Tell then adds the people who
 * are played and reports the numbers that nobody has. Told any earlier, a line would be blamed for
 * a person who stands in a scene that is read later.
 */
#include "game/mistakes/talks/SpeakersInFiles.h"

#include "engine/core/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/AddedObjects.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace {

std::set<int> peopleIn(const Components& components) {
    std::set<int> people;
    // A constantID can sit on other things too, so it counts only if its object also has a Char.
    for (const auto* number : AllOf<Vek::ConstantID>(components))
        if (number->get<Vek::Char>()) people.insert(number->constantID);
    return people;
}

std::set<int> peopleIn(const Engine::Template* original) {
    return original ? peopleIn(original->object().getAllBelow<Engine::Component>(true)) : std::set<int>();
}

}

void SpeakersInFiles::Read(const Components& components, const ListFiles& files) {
    people.merge(peopleIn(components));
    for (const Vek::ActionListAsset* file : files) {
        const List list = List(*file).AsWritten();
        for (int i = 0; i < int(list.All().size()); ++i) {
            const Vek::Action* action = list.At(i);
            // Whom an action adds isn't among the scene's components, so the people are taken from
            // the object that it would add and from all below it.
            if (const Engine::SceneObject* added = action ? AddedBy(*action) : nullptr)
                people.merge(peopleIn(added->getAllBelow<Engine::Component>(true)));
            // Only a number other than 0 can be compared. Lines of the player, lines whose speaker
            // comes from a parameter and lines that already have a speaker need no search.
            if (const auto* line = dynamic_cast<const Vek::SpeakingAction*>(action);
                line && line->constantID && !line->isPlayer && line->parameterID < 0 && !line->speaker)
                named.emplace(list.PlaceOf(i), line->constantID);
        }
    }
}

void SpeakersInFiles::Tell() {
    const Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    people.merge(peopleIn(settings.player.get()));  // those who are played belong to no scene
    for (const Vek::PlayerPrefab& player : settings.players) people.merge(peopleIn(player.playerOb.get()));
    for (const auto& [place, number] : named)
        if (!people.contains(number))
            Mistake::Tell(place, "nobody says this, for no scene has a person with the \"constantID\" " +
                                     Engine::textOfNumber(number));
}
