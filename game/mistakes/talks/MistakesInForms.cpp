#include "game/mistakes/talks/MistakesInForms.h"

#include <algorithm>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/scene/Scenes.h"
#include "game/data/Variables.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/Talks.h"
#include "game/mistakes/reading/Walk.h"
#include "game/mistakes/talks/MistakesInAnswers.h"
#include "game/mistakes/texts/TextBoxes.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/speech/Conversation.h"

using Engine::textOfNumber;

namespace {

/// The form of the next conversation after the action.
int formAfter(int form, const Vek::ActionVarSet& action) {
    const bool isOn = action.boolValue == Vek::BoolValue::True || action.intValue > 0;
    if (isOn && IsForm(action.variableID)) return action.variableID;
    return action.variableID == form ? wheel : form;
}

/// The form of the conversation that the answer leads on to. A message resets its own.
int formBehind(const Vek::ButtonDialog& answer, const Vek::Conversation& talk, int form) {
    if (form == Variable::ConversationSystemWindowFlag) form = wheel;
    const List list = ListOf(answer, talk);
    for (const auto& action : list.All())
        if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action.get())) form = formAfter(form, *set);
    return form;
}

/// Whether the scene has a conversation that appears in this form, too, if nothing changes that. The next scene does.
bool isCaughtBy(int form) {
    for (const Vek::ActionList* list : Engine::Scenes::findAll<Vek::ActionList>(true)) {
        int own = wheel;
        for (const auto& action : list->GetActions()) {
            if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action.get())) own = formAfter(own, *set);
            if (!dynamic_cast<const Vek::ActionConversation*>(action.get())) continue;
            if (own == wheel || std::ranges::find(forms, form) < std::ranges::find(forms, own)) return true;
            own = wheel;
        }
    }
    return false;
}

/// Whether the list can be over after the action although it hasn't asked yet.
bool breaksOff(const Vek::Action& action, int form) {
    const Runs runs = RunBy(action);
    for (int i = 0; const Vek::ActionEnd& ending : action.endings) {
        const Runs::Run* run = runs.Behind(i++);
        if (!run && ending.resultAction != Vek::ResultAction::Stop) continue;
        const Course course(run ? run->list : List());
        if (!course.Resets(form) && !course.Has<Vek::ActionConversation>()) return true;
    }
    return false;
}

// ---- What a list makes of the form

/// What is known of the next conversation.
struct Next {
    int form = wheel;
    std::string asked;  // the place of one that has appeared in this form, if nothing has reset the variable since
    bool isSetAnew = false;                     // for another one in the same form
    std::set<int> said;                         // the variables with a text above the answers that have been set
    const Vek::ActionVarSet* unread = nullptr;  // has set the last one, and no conversation has followed
    std::string place;                          // of that
    auto operator<=>(const Next&) const = default;

    /// The next one appears in the same form as one before it, which may not be meant.
    void TellOfCaught() const {
        if (!asked.empty() && isCaughtBy(form))
            Mistake::Tell(asked, "the next conversation will look like this one, for nothing sets variable " +
                                     textOfNumber(form) + " back");
    }
};

class MistakesInForms {
public:
    MistakesInForms(const TextBoxes& boxes, OwnTexts& texts) : boxes(boxes), answers(boxes, texts) {}
    /// Follows the list, and what it runs.
    void Read(const List& list);

private:
    std::optional<Next> After(const List& list, int i, Next next);
    void ReadTalk(const Vek::ActionConversation& action, const Next& next, const std::string& place);
    void Read(const Vek::Conversation& talk, int form, const Vek::ActionConversation& action,
              const std::string& place);

    const TextBoxes& boxes;
    const MistakesInAnswers answers;
    std::set<std::pair<const Vek::Conversation*, int>> read;  // with their forms
};

std::optional<Next> MistakesInForms::After(const List& list, int i, Next next) {
    const Vek::Action& action = *list.At(i);
    if (LeavesScene(action)) return Next();
    if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action)) {
        if (IsTextOfForm(set->variableID)) {
            next.said.insert(set->variableID);
            next.unread = set;
            next.place = list.PlaceOf(i);
        }
        next.form = formAfter(next.form, *set);
        if (IsForm(set->variableID)) next.isSetAnew = set->variableID == next.form;
        if (IsForm(set->variableID) && !next.isSetAnew) next.asked.clear();
    } else if (const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action)) {
        if (!std::exchange(next.isSetAnew, false)) {
            next.TellOfCaught();
            if (!next.asked.empty()) next.form = wheel;
        }
        ReadTalk(*talk, next, list.PlaceOf(i));
        next.unread = nullptr;
        next.place.clear();
        if (next.form == Variable::ConversationSystemWindowFlag) next.form = wheel;  // a message resets it
        next.asked = next.form == wheel ? "" : list.PlaceOf(i);
    } else if (next.form != wheel && next.asked.empty() && breaksOff(action, next.form)) {
        Mistake::Tell(list.PlaceOf(i),
                      "if the list is over here, the next conversation looks as this one should, for variable " +
                          textOfNumber(next.form) + " stays set; set it after this");
    }
    return next;
}

void MistakesInForms::Read(const List& list) {
    Walk<Next> walk([this](const List& one, int i, Next next) { return After(one, i, std::move(next)); });
    const std::vector<bool> areReached = AreReached(list);
    for (size_t i = 0; i < areReached.size(); ++i)  // that it never runs is told already
        if (i == 0 || (!areReached[i] && areReached[i - 1]))
            for (const auto& end : walk.From(list, {}, int(i))) end.state.TellOfCaught();
}

/// Also those that its answers lead on to.
void MistakesInForms::Read(const Vek::Conversation& talk, int form, const Vek::ActionConversation& action,
                           const std::string& place) {
    if (!read.emplace(&talk, form).second) return;
    answers.Read(talk, form);
    if (action.overrideOptions) return;
    MistakesInAnswers::ReadNext(talk, form, place);
    for (const Vek::ButtonDialog& answer : talk.options)
        if (const Vek::Conversation* next = TalkAfter(answer, talk); next && next != &talk)
            Read(*next, formBehind(answer, talk, form), action, place);
}

void MistakesInForms::ReadTalk(const Vek::ActionConversation& action, const Next& next, const std::string& place) {
    const Vek::Conversation* talk = action.conversation;
    if (talk) Read(*talk, next.form, action, place);
    const int text = TextOfForm(next.form);
    if (text && !next.said.contains(text))
        Mistake::Tell(place, "players read what was asked last, for variable " + textOfNumber(text) +
                                 " isn't set to a text before it");
    if (!next.unread) return;
    if (next.form == wheel && !(talk && MistakesInAnswers::MeantOtherwise(*talk)))
        Mistake::Tell(place, "nobody reads the text in variable " + textOfNumber(next.unread->variableID) +
                                 ", for that takes variable " +
                                 textOfNumber(next.unread->variableID == textOfQuestion
                                                  ? Variable::ConversationQuestionFlag
                                                  : Variable::ConversationSystemWindowFlag));
    if (text == textOfQuestion)  // the window of a message grows with it
        (next.form == Variable::ConversationQuestionFlag ? boxes.question : boxes.sentence)
            .Measure(next.unread->stringValue, next.unread->lineID, next.place, "this");
}

}

void TellMistakesOfForms(const OpenScene& scene, const TextBoxes& boxes, OwnTexts& texts) {
    MistakesInForms forms(boxes, texts);
    for (const List& list : BegunAlone(scene.lists)) forms.Read(list);
}
