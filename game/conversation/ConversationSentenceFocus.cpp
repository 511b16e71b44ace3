#include "game/conversation/ConversationSentenceFocus.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "game/common/Show.h"
#include "game/conversation/ConversationBlanks.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/conversation/ConversationSentenceSubmit.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"

using namespace Engine;

namespace {

/// On top, the cover dims its siblings; at the back it has no effect, and soon can't be seen through them as they fade.
void putOver(SceneObject* cover, bool isOnTop) {
    if (!cover || !cover->parent()) return;
    if (auto* group = cover->get<CanvasGroup>()) fadeTo(*group, isOnTop ? 1 : 0, 0.2f).unscaled();
    cover->setSiblingIndex(isOnTop ? int(cover->parent()->children().size()) - 1 : 0);
}

}

void ConversationSentenceFocus::onCreated() {
    if (drawer) drawerTop = drawer->anchoredPosition().y;
}

void ConversationSentenceFocus::onStart() {
    auto* closed = _selectCover ? _selectCover->get<Button>() : nullptr;
    if (closed && blanks) closed->onClick.add(this, &ConversationSentenceFocus::UseDrawer);
}

void ConversationSentenceFocus::onFrame() {
    if (leave) leave->alpha = isSelecting && !InputSourceSeeker::DuringPointerInput() ? 0 : 1;
}

void ConversationSentenceFocus::UseDrawer() {
    if (isSelecting)
        Shut();
    else if (const ConversationSentenceLine* line = blanks->FirstToFill())
        line->btn->onWanted.raise();
}

void ConversationSentenceFocus::Shut() {
    if (isSelecting && _returnSentenceButton) _returnSentenceButton->click();
}

void ConversationSentenceFocus::onPointerClick(PointerEvent& event) {
    if (!blanks) return;  // the menu doesn't name this component
    if (!isSelecting && event.hit.object == _submitCover) PointOutEmptyBlanks();
    if (!isSelecting || (words && event.hit.object->parent() == &words->object())) return;
    if (const auto* line = event.hit.object->getAbove<ConversationSentenceLine>())
        Touch(*line);
    else
        UseDrawer();
}

void ConversationSentenceFocus::Touch(const ConversationSentenceLine& line) {
    if (&line == selectedLine)
        VekSoundSupporter::PlayCue("BrainSentenceFrameSelect");  // that is all: it is chosen already
    else
        ChangeTo(line);
}

bool ConversationSentenceFocus::ChangeTo(const ConversationSentenceLine& line) {
    if (!isSelecting || !line.btn) return false;
    if (&line != selectedLine) line.btn->onWanted.raise();
    return &line == selectedLine;
}

/// Only the drawer's front can be dragged, and the words in the lines, even under a cover: elsewhere, a tap must still
/// count if the finger moves.
void ConversationSentenceFocus::onDragPossible(PointerEvent& event) {
    if (event.hit.object == _selectCover) return;
    event.dragged = nullptr;
    const ConversationSentenceLine* line =
        event.hit.object ? event.hit.object->getAbove<ConversationSentenceLine>() : nullptr;
    if (!line || !line->btn || !line->btn->rectTr) return;
    const auto point = localPoint(*line->btn->rectTr, event);
    if (point && line->btn->rectTr->rect().contains(*point)) event.dragged = &line->btn->object();
}

void ConversationSentenceFocus::onDragStart(PointerEvent& event) {
    if (!blanks) return;
    const Vector2 way = event.position - event.pressPosition;
    const float further = isSelecting ? -way.y : way.y;  // than it goes
    if (further <= std::abs(way.x)) UseDrawer();
}

const ConversationSentenceLine* ConversationSentenceFocus::NextLineToFill() const {
    return blanks->NextToFill(selectedLine, isCorrecting);
}

void ConversationSentenceFocus::SlideDrawer(bool isOpen) {
    sliding.kill();
    const float place = drawerTop - (isOpen ? drawerDepth : 0);
    if (words && isOpen) words->alpha = 1;
    if (!drawer || drawer->anchoredPosition().y == place) return;
    EventSystem::giveTimeToRead();
    sliding = anchorTo<1>(*drawer, place, 0.3f).ease(Ease::OutCubic).unscaled().onEnd([isOpen, words = words] {
        if (words && !isOpen) words->alpha = 0;
    });
}

void ConversationSentenceFocus::AllowSubmit() const {
    const bool isAllowed = !isSelecting && blanks->IsFull();
    putOver(_submitCover, !isAllowed);
    if (Button* button = _sentenceSubmit ? _sentenceSubmit->BodyButton() : nullptr) {
        button->setEnabled(isAllowed);
        button->interactable = isAllowed;
    }
}

void ConversationSentenceFocus::CoverTheRest() const {
    putOver(_selectCover, !isSelecting);
    for (size_t i = 0; i < _sentenceCovers.size(); ++i)
        putOver(_sentenceCovers[i], isSelecting && int(i) != selectedLine->btn->line);
    for (const auto& line : blanks->sentenceLines)
        if (line && line->btn && line->btn->BodyButton()) line->btn->BodyButton()->setEnabled(!isSelecting);
    AllowSubmit();
}

void ConversationSentenceFocus::PointOutEmptyBlanks() const {
    VekSoundSupporter::PlayCue("BrainNG");
    for (const ConversationSentenceLine* line : blanks->LinesInUse())
        if (line->idxSelect < 0) line->btn->Hop();
}

void ConversationSentenceFocus::Move(ConversationSentenceLine& from, ConversationSentenceLine* to,
                                     const RectTransform& place) {
    if (to && !to->btn) to = &from;  // it can't take a word
    ConversationBlanks::MoveWord(from, to, place);
    blanks->ShowTakenWords();
    if (!isSelecting) {
        AllowSubmit();
        ConversationSentenceButton& last = *(to ? *to : from).btn;
        last.BodyButton()->select();
        return last.OnSelect();
    }
    if (to == &from) Touch(from);
    const bool isFilled = to && to != &from && to == selectedLine;
    const ConversationSentenceLine* next = isFilled ? NextLineToFill() : nullptr;
    if (next)
        ChangeTo(*next);
    else
        selectedLine->btn->ShowCursor();
}

void ConversationSentenceFocus::Init() {
    putOver(_submitCover, true);
    putOver(_selectCover, true);
    for (const auto& cover : _sentenceCovers) putOver(cover, false);
    SlideDrawer(false);
    if (submit) fadeTo(*submit, 0, 0.15f).unscaled();
    isSelecting = false;
}

void ConversationSentenceFocus::OnWord() {
    const bool isByFinger = InputSourceSeeker::DuringPointerInput();
    const ConversationSentenceLine* next = isByFinger ? NextLineToFill() : nullptr;
    ReturnToLines(next != nullptr);
    if (next) next->btn->onWanted.raise();
}

void ConversationSentenceFocus::ReturnToLines(bool staysOpen) {
    const bool wasSelecting = std::exchange(isSelecting, false);
    if (submit) submit->alpha = 1;
    SetFocus(nullptr);
    if (_conversationSentenceSelectPanel) _conversationSentenceSelectPanel->DeInput();
    blanks->ShowTakenWords();
    CoverTheRest();
    if (!staysOpen) {
        Show(_returnSentenceButton, false);
        SlideDrawer(false);
    }
    if (wasSelecting) selectedLine->btn->UnmarkForFinger();
}

void ConversationSentenceFocus::OnSelect(int index, bool isNg) {
    selectedLine = blanks->sentenceLines[size_t(index)];
    isCorrecting = selectedLine->idxSelect >= 0 && selectedLine->WantsWord();
    isSelecting = true;
    CoverTheRest();
    Show(_returnSentenceButton, true);
    if (_conversationSentenceSelectPanel) _conversationSentenceSelectPanel->OnInput(index, isNg);
    SlideDrawer(true);
}
