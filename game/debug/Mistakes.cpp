#include "game/debug/Mistakes.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneReader.h"
#include "engine/text/Typewriter.h"
#include "engine/ui/CanvasScaler.h"
#include "game/conversation/ConversationChoiceScroller.h"
#include "game/conversation/ConversationChoiceView.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationQuestionButton.h"
#include "game/data/Variables.h"
#include "game/speech/SpeechDialogSupport.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

void tell(const std::string& place, const std::string& mistake) {
    Log::warnOnce(place + ": " + mistake);
}

void tellOfNumbers() {
    std::map<int, const SceneObject*> owners;
    for (const Vek::ConstantID* one : Scenes::findAll<Vek::ConstantID>(true)) {
        if (!one->constantID || &one->object().scene() != &Scenes::active()) continue;
        const SceneObject*& owner = owners[one->constantID];
        if (!owner) owner = &one->object();
        if (owner != &one->object())
            tell(placeOf(one->object()), "its constantID " + textOfNumber(one->constantID) + " is also that of " +
                                             owner->path() + ", so one is remembered as the other");
    }
}

// ---- Texts in their boxes

/// As it will be on a canvas, for a template is on none.
Vector2 sizeOf(const SceneObject& part) {
    const auto* rect = part.get<RectTransform>();
    const auto* screen = part.get<CanvasScaler>();
    if (screen || !part.parent() || !rect) return screen ? screen->referenceResolution : Vector2(0, 0);
    const Vector2 above = sizeOf(*part.parent()), share = rect->anchorMax() - rect->anchorMin();
    return Vector2(above.x * share.x, above.y * share.y) + rect->sizeDelta();
}

/// What holds a kind of text, as the game's menus are made.
class Box {
public:
    explicit Box(const Label* label) {
        if (!label) return;  // there is no such menu
        const Vector2 size = sizeOf(label->object());
        style = *label;
        room = {0, 0, size.x, size.y};
    }

    bool holds(const std::string& text) const {
        if (room.width <= 0 || room.height <= 0) return true;
        TextLayout layout;
        layout.update(text, style, room);
        const float more = layout.size() / 3;  // letters seldom fill their line
        return layout.bounds().height <= room.height + more && layout.bounds().width <= room.width + more;
    }

private:
    TextStyle style;
    Rect room{0, 0, 0, 0};
};

template <class Part>
Part* partOf(const char* menuName) {
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(menuName);
    return menu && menu->canvas ? menu->canvas->object().getBelow<Part>(true) : nullptr;
}

Label* labelOf(const SpeechDialogSupport* speech, Ref<Typewriter> SpeechDialogSupport::*text) {
    return speech && speech->*text ? (speech->*text)->object().getBelow<Label>(true) : nullptr;
}

struct Boxes {
    const SpeechDialogSupport* speech = partOf<SpeechDialogSupport>("Subtitles");
    const ConversationChoiceView* view = partOf<ConversationChoiceView>("Conversation");
    const ConversationQuestionButton* button = partOf<ConversationQuestionButton>("Conversation");
    Box line{labelOf(speech, &SpeechDialogSupport::nar_normal)},
        talk{labelOf(speech, &SpeechDialogSupport::speech_l)};
    Box choice{view ? view->labelText.get() : nullptr}, answer{button ? button->label.get() : nullptr};
};

/// As it is shown, without what only says how it is spoken: "[face:smile]".
std::string shownText(const std::string& text, int lineID) {
    const auto translations = KickStarter::runtimeLanguages().GetTranslations(lineID);
    const size_t language = size_t(std::max(Vek::Options::GetLanguage(), 0));
    const bool isTranslated = language && language <= translations.size() && !translations[language - 1].empty();
    std::string shown = isTranslated ? translations[language - 1] : text;
    for (const std::string_view opening : {"[", "<word", "</word"})
        for (size_t begin = 0; (begin = shown.find(opening, begin)) != shown.npos;) {
            const size_t end = shown.find(opening == "[" ? ']' : '>', begin);
            if (end == shown.npos) break;
            shown.erase(begin, end + 1 - begin);
        }
    return shown;
}

// ---- Lists

class ListReader {
public:
    void read(const std::vector<std::shared_ptr<Vek::Action>>& actions, const std::string& list) {
        int asked = 0;  // the variable that says how the next conversation looks
        for (size_t i = 0; i < actions.size(); ++i) {
            const Vek::Action* action = actions[i].get();
            if (!action) continue;
            const std::string place = list + ", action " + textOfNumber(int(i)) + ", " + action->type().name;
            if (const auto* speaking = dynamic_cast<const Vek::SpeakingAction*>(action)) {
                readLines(*speaking, place);
            } else if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action)) {
                if (std::ranges::count(looks, set->variableID)) asked = set->variableID;
            } else if (const auto* talk = dynamic_cast<const Vek::ActionConversation*>(action)) {
                if (talk->conversation) readOptions(*talk->conversation, asked);
                asked = 0;
            }
        }
    }

private:
    static constexpr int looks[] = {Variable::AsksQuestion, Variable::AsksSentence, Variable::AsksNumber,
                                    Variable::ShowsSystemWindow};

    void readLines(const Vek::SpeakingAction& action, const std::string& place) const {
        const Box& box = dynamic_cast<const Vek::ActionSpeechZEV*>(&action) ? boxes.talk : boxes.line;
        const std::vector<std::string> lines = action.GetSpeechArray();
        for (size_t i = 0; i < lines.size(); ++i)
            if (!box.holds(shownText(lines[i], action.GetTranslationID(int(i)))))
                tell(place, "this is too long for its box: \"" + lines[i] + "\"");
    }

    void readOptions(const Vek::Conversation& conversation, int asked) const {
        const std::string place = placeOf(conversation.object());
        if (asked == Variable::AsksNumber) {
            const std::string number = conversation.options.empty() ? "" : conversation.options.front().label;
            if (number.size() != 4 || number.find_first_not_of("0123456789") != number.npos)
                tell(place, "a lock opens by four digits, not by \"" + number + "\"");
        }
        if (asked && asked != Variable::AsksQuestion) return;
        const Box& box = asked ? boxes.answer : boxes.choice;
        for (const Vek::ButtonDialog& option : conversation.options)
            if (!box.holds(shownText(option.label, option.lineID)))
                tell(place, "this answer is too long for its box: \"" + option.label + "\"");
    }

    Boxes boxes;
};

}

void TellMistakes() {
    tellOfNumbers();
    ListReader reader;
    for (const Vek::ActionList* list : Scenes::findAll<Vek::ActionList>(true))
        if (list->source == Vek::ActionListSource::InScene)
            reader.read(list->GetActions(), placeOf(list->object()));
    for (const Vek::ActionListAsset* list : Assets::loaded<Vek::ActionListAsset>())
        reader.read(list->actions, Vek::VekDebug::PlaceOf(list));
}
