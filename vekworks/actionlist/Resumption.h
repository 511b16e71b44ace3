#pragma once
#include <string>
#include <string_view>

#include "engine/frame/Routine.h"
#include "vekworks/actionlist/ActiveList.h"

namespace Vek {

class ActionListManager;

/// Brings a loaded game back to where it was saved. At first, actions show again what saves don't contain, each by its
/// BringBack. Then the lists that ran go on, one after another.
class Resumption {
public:
    explicit Resumption(ActionListManager& lists) : lists(lists) {}

    // ---- What is to be brought back

    /// Called by an action that shows something which saves don't contain, such as the window of a talk.
    void NoteShown(ActionList& list, const Action& action) { Note(shown, list, action); }
    bool IsAnythingShown() const { return !shown.empty(); }
    /// Called when nothing is left of all that.
    void ForgetShown() { shown.clear(); }
    /// The same for an action that has changed the scene while the player had no control. It is forgotten once they have:
    /// then the scene's own list for loading brings back whatever counts.
    void NoteChanged(ActionList& list, const Action& action) { Note(changed, list, action); }
    void ForgetChangedWithControl();
    /// Calls `skip`, which skips lists. An action that notes itself after ForgetShown meanwhile is shown where that stops.
    template <class Skip>
    void ShowBehind(Skip skip) {
        const auto before = shown.empty() ? nullptr : shown.front();
        skip();
        if (!shown.empty() && shown.front() != before) BringBackShown();
    }

    // ---- What goes on

    /// True if a saved game can resume all lists that block gameplay now, apart from the one with this action.
    bool CanGoOnLater(const Action* actionToIgnore = nullptr) const;
    /// Called when a question begins. It is shown once the lists that block gameplay are over, so a loaded game goes on with
    /// them first.
    void PutBlockingFirst();
    /// Resumes the lists of a loaded game whenever the player would have control. The latest comes first, because the others
    /// may have waited for it.
    void GoOn();
    bool IsToGoOn() const { return Next() != nullptr; }  // such lists are left
    /// Called when another scene has opened before they had gone on. Only those that survive this still will.
    void ForgetSaved();

    void TakeOver(Resumption& former) { shown = std::move(former.shown); }
    void Clear();

    // Each note is saved as a record of its own behind those of the lists, with a "+" in front.
    std::string GetSaveData(SubScene* subScene) const;
    void LoadNote(std::string_view record, SubScene* subScene);

private:
    static void Note(ActiveLists& notes, ActionList& list, const Action& action);
    void BringBackShown();
    std::shared_ptr<ActiveList> Next() const;
    Engine::Routine WaitAndGoOn();

    ActionListManager& lists;
    ActiveLists shown, changed;  // each for a single action
};

}
