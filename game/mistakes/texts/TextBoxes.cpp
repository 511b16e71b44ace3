/*
 * Finds out whether texts fit the boxes in which players see them. TextBoxes looks up the label of
 * each kind of text in the menus, and each TextBox keeps its style and the size it will have on
 * the screen. Measure takes a text in the languages in question, removes the tags that aren't
 * shown, lays it out and tells if it goes beyond the box. A menu or part that isn't there leads to
 * a null label, and its box then accepts every text.
 */
#include "game/mistakes/texts/TextBoxes.h"

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/scene/SceneReader.h"
#include "engine/text/Typewriter.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/LayoutGroups.h"
#include "game/conversation/ConversationChoiceView.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationQuestionButton.h"
#include "game/conversation/ConversationSentenceSelectButton.h"
#include "game/documents/research/DocResearch.h"
#include "game/finds/DocGetUIManager.h"
#include "game/hud/InGameInfoCell.h"
#include "game/hud/InGameManage.h"
#include "game/hud/SceneTitleManager.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/texts/PartOfMenu.h"
#include "game/speech/SpeechDialogSupport.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

/// The size it will have on a canvas, since a template isn't on one.
Vector2 sizeOf(const SceneObject& part) {
    // The recursion climbs until it meets the canvas, whose reference resolution is the size that
    // all shares below it refer to.
    if (const auto* screen = part.get<CanvasScaler>()) return screen->referenceResolution;
    const auto* rect = part.get<RectTransform>();
    if (!rect) return {0, 0};
    if (!part.parent()) return rect->sizeDelta();
    const Vector2 above = sizeOf(*part.parent()), share = rect->anchorMax() - rect->anchorMin();
    const auto* column = part.parent()->get<VerticalLayout>();
    // The anchors give the share of the parent, and sizeDelta is added to it: in a parent 800
    // wide, anchors from 0 to 0.5 and a sizeDelta of -20 give 380.
    const Vector2 size = Vector2(above.x * share.x, above.y * share.y) + rect->sizeDelta();
    // A column that fills its width overrides what the part's own anchors say, but leaves its
    // height.
    return column && column->fillsWidth ? Vector2(above.x, size.y) : size;
}

template <class Part, class Text>
Label* labelOf(const char* menuName, Ref<Text> Part::*label) {
    const Part* part = partOf<Part>(menuName);
    return part ? (part->*label).get() : nullptr;
}

Label* spoken(const char* menuName, Ref<Typewriter> SpeechDialogSupport::*text) {
    const auto* speech = partOf<SpeechDialogSupport>(menuName);
    return speech && speech->*text ? (speech->*text)->object().getBelow<Label>(true) : nullptr;
}

template <class Find>
Label* asked(Find find) {
    const auto* menu = partOf<ConversationManager_Modify>("Conversation");
    return menu ? find(*menu).get() : nullptr;
}

// As in the other finders, each link is checked before the next is followed, so a menu without
// this part gives null rather than a crash.
Label* banner() {
    const auto* strip = partOf<DocGetUIManager>("DocGet");
    return strip && strip->_panel ? strip->_panel->object().getBelow<Label>(true) : nullptr;
}

Label* nameTag() {
    const auto* talk = partOf<SubtitlesBG>("SubtitlesBG");
    return talk && talk->name_bg_left ? talk->name_bg_left->object().getBelow<Label>(true) : nullptr;
}

Label* hint() {
    const auto* manager = partOf<InGameManage>("InGame");
    const auto* cell =
        manager && manager->hints.infoCell ? manager->hints.infoCell->object().get<InGameInfoCell>() : nullptr;
    return cell ? cell->plate.text.get() : nullptr;
}

/// Where the lists of saves say where a game was saved.
Label* saveTitle() {
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("Save");
    const Vek::MenuElement* saves = menu && menu->canvas ? menu->GetElementWithName("Saves") : nullptr;
    if (!saves) return nullptr;
    // The menu element knows its counterpart on the canvas only by number, so the component with
    // the same constantID is searched for.
    for (const auto* number : menu->canvas->object().getAllBelow<Vek::ConstantID>(true))
        if (number->constantID == saves->linkedUiID) return number->object().getBelow<Label>(true);
    return nullptr;
}

/// Removes tags that only affect how the line is spoken, such as "[face:smile]".
std::string shown(std::string text) {
    // After a tag is erased, the search goes on from the same position, where the following text
    // now stands, so tags in a row are all found: "[face:smile]Hi" becomes "Hi". A tag that is
    // never closed stays in the text and ends the search for its kind.
    for (const std::string_view opening : {"[", "<word", "</word"})
        for (size_t begin = 0; (begin = text.find(opening, begin)) != text.npos;) {
            const size_t end = text.find(opening == "[" ? ']' : '>', begin);
            if (end == text.npos) break;
            text.erase(begin, end + 1 - begin);
        }
    return text;
}

}

TextBox::TextBox(const Label* label, bool isWholeCase) : isWholeCase(isWholeCase) {
    if (!label) return;  // the menu doesn't exist
    const Vector2 size = sizeOf(label->object());
    style = *label;
    room = {0, 0, size.x, size.y};
}

bool TextBox::Holds(const std::string& text, const Vek::Language& language) const {
    // Without a size nothing can be judged, so everything fits.
    if (room.width <= 0 || room.height <= 0) return true;
    TextStyle own = style;
    own.language = language.code;
    own.rightToLeft = language.isRightToLeft;
    TextLayout layout;
    layout.update(text, own, room);
    // The allowance applies to height and width alike: if the layout's size is 30, a box 100 high
    // accepts up to 110.
    const float more = layout.size() / 3;  // letters seldom fill the line height
    return layout.bounds().height <= room.height + more && layout.bounds().width <= room.width + more;
}

// Halves the range between a length that fits and one that doesn't, so the whole text must already
// be known not to fit. Of 10 letters it tries 5, then 7, then 6; if 5 and 6 fit and 7 doesn't, it
// returns 6.
int TextBox::LettersOf(const std::string& text, const Vek::Language& language) const {
    int most = 0;
    for (int least = Utf::length(text); most + 1 < least;) {
        const int half = (most + least) / 2;
        (Holds(Utf::part(text, 0, half), language) ? most : least) = half;
    }
    return most;
}

std::vector<Wording> Wording::Of(const std::string& text, int lineID, bool isWholeCase) {
    const std::vector<Vek::Language>& languages = KickStarter::speechManager().languages;
    const auto translations = KickStarter::runtimeLanguages().GetTranslations(lineID);
    const auto present = size_t(std::max(Vek::Options::GetLanguage(), 0));
    std::vector<Wording> all;
    // Runs at least once, so that the original is measured even if no languages are listed.
    for (size_t i = 0; i < std::max<size_t>(languages.size(), 1); ++i) {
        if (!isWholeCase && i != present) continue;
        // Index 0 is the original, so the translation for language i stands at i - 1.
        const bool isTranslated = i && i <= translations.size() && !translations[i - 1].empty();
        // For the whole case, a language without a translation is left out, since the original is
        // measured anyway. For the present language alone, the original takes its place, as the
        // only wording there is.
        if (isWholeCase && i && !isTranslated) continue;
        all.push_back({isTranslated ? translations[i - 1] : text,
                       isTranslated && i < languages.size() ? languages[i] : Vek::Language()});
    }
    return all;
}

void TextBox::Measure(const std::string& text, int lineID, const std::string& place,
                      const std::string& kind) const {
    for (const auto& [wording, language] : Wording::Of(text, lineID, isWholeCase))
        Measure(shown(wording), language, place, kind);
}

void TextBox::MeasureLines(const std::string& text, int lineID, const std::string& place,
                           const std::string& kind) const {
    // The wording is split before its tags are removed, and each line gets the whole box for
    // itself.
    for (const auto& [wording, language] : Wording::Of(text, lineID, isWholeCase))
        for (const std::string_view line : split(wording, '\n'))
            Measure(shown(std::string(line)), language, place, kind);
}

void TextBox::Measure(const std::string& seen, const Vek::Language& language, const std::string& place,
                      const std::string& kind) const {
    // LettersOf runs only after Holds has failed, which is what its search relies on.
    if (!Holds(seen, language))
        Mistake::Tell(place, kind + " is too long for its box, which holds " +
                                 textOfNumber(LettersOf(seen, language)) + " letters of it: \"" + seen + "\"");
}

// The initialisers read the parameter isWholeCase, which hides the member, so they don't depend on
// the order of the members. The :: before hint() is needed because the member of that name would
// hide the function.
TextBoxes::TextBoxes(bool isWholeCase)
    : isWholeCase(isWholeCase),
      line(spoken("Subtitles", &SpeechDialogSupport::nar_normal), isWholeCase),
      talk(spoken("Subtitles", &SpeechDialogSupport::speech_l), isWholeCase),
      murmur(spoken("Murmur", &SpeechDialogSupport::nar_normal), isWholeCase),
      choice(labelOf("Conversation", &ConversationChoiceView::labelText), isWholeCase),
      answer(labelOf("Conversation", &ConversationQuestionButton::label), isWholeCase),
      question(asked([](const auto& menu) { return menu.question.question_Text; }), isWholeCase),
      sentence(asked([](const auto& menu) { return menu.sentences.sentence_Text; }), isWholeCase),
      name(labelOf("ItemGet", &EvidenceGetUIManager::getText), isWholeCase),
      details(labelOf("ItemGet", &ItemGetUIManage::txtInfo), isWholeCase),
      shortDetails(labelOf("ItemGet", &ItemGetUIManage::txtEasy), isWholeCase),
      speaker(nameTag(), isWholeCase),
      word(labelOf("Conversation", &ConversationSentenceSelectButton::label), isWholeCase),
      strip(banner(), isWholeCase),
      hint(::hint(), isWholeCase),
      title(labelOf("SceneTitle", &SceneTitleManager::rtext), isWholeCase),
      photo(labelOf("Doc", &DocResearchPhoto::labelText), isWholeCase),
      save(saveTitle(), isWholeCase) {}
