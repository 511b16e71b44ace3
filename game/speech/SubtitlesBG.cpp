#include "game/speech/SubtitlesBG.h"

#include <algorithm>
#include <utility>

#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/common/Show.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/glasses/IntractIconManager.h"
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/speech/PortraitMouth.h"
#include "game/speech/Portraits.h"
#include "game/speech/SpeechModes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Dialog.h"

using namespace Engine;
using Vek::Char;
using Vek::EventManager;

namespace {

constexpr float wayOut = 800;
constexpr float openingDelay = 0.1f;

}

void Fukidashi::SetName(const std::string& name) const {
    if (fukiname) fukiname->text = name;
    if (fukiname_AR) fukiname_AR->text = name;
}

SubtitlesBG* SubtitlesBG::Present() {
    const Vek::Menu* menu = IntractIconManager::SpeechWindow();
    return menu ? menu->runtimeCanvas->get<SubtitlesBG>() : nullptr;
}

// ---- Opening

/// Puts something unseen in place of each missing picture or bubble, so that nothing else has to ask for them.
void SubtitlesBG::FillGaps() {
    bool isWhole = true;
    const auto unseen = [&]() -> SceneObject& {
        isWhole = false;
        SceneObject& made = SceneObject::make("Missing", &object());
        made.setActive(false);
        made.add<RectTransform>();
        return made;
    };
    for (Ref<Image>* picture : {&sp_char_left, &sp_char_right, &sp_char_left_swap, &sp_char_right_swap})
        if (!*picture) *picture = &unseen().add<Image>();
    for (Ref<Fukidashi>* bubble : {&sp_left, &sp_right}) {
        const bool isUsable = *bubble && (*bubble)->canvasGroup && (*bubble)->get<RectTransform>();
        if (isUsable) continue;
        *bubble = &unseen().add<Fukidashi>();
        (*bubble)->canvasGroup = &(*bubble)->object().add<CanvasGroup>();
    }
    if (!isWhole) Vek::VekDebug::LogWarning("The speech window lacks a picture or a bubble", this);
}

/// Everybody is shaded until they speak.
void SubtitlesBG::Fill(Side& side, bool isVisible, Char* character, const std::string& anime) {
    side.people.front().character = character;
    side.people.front().isVisible = isVisible;
    side.bubble->canvasGroup->alpha = 0;
    SlideBubble(side, false).complete();
    side.spare.FadeTo(0);
    for (Portrait* one : {&side.first(), &side.spare}) {
        one->ShadeTo(setGray);
        one->Arrive();
    }
    if (character) side.first().Dress(*character, anime);
    if (!character || !isVisible) side.first().image->setEnabled(false);
    side.first().StandAside(side.outwards * wayOut);
    Name(side);
}

void SubtitlesBG::SetCanvas(bool L_isVisible, bool R_isVisible, Char* L_char, Char* R_char,
                            const std::string& L_anime, const std::string& R_anime) {
    rest = rectOf(*sp_left).anchoredPosition();
    Fill(left, L_isVisible, L_char, L_anime);
    Fill(right, R_isVisible, R_char, R_anime);
}

Routine SubtitlesBG::Open() {
    co_await seconds(openingDelay);
    // A loaded list has changed things already, which isn't seen.
    for (Side& side : sides) {
        for (const Person& one : side.people) one.picture.Arrive();
        side.spare.Arrive();
        side.first().StandAside(side.outwards * wayOut);
        side.first().MoveBy(0);  // to where it belongs
    }
}

void SubtitlesBG::PushOut(float distance, Ease ease) {
    for (Side& side : sides)
        for (Portrait* one : {&side.first(), &side.spare}) one->MoveBy(side.outwards * distance, ease);
}

// ---- Who speaks

/// The latest, since somebody who spoke unseen may have come in.
int SubtitlesBG::Side::IndexOf(const Char* character) const {
    for (size_t i = people.size(); character && i-- > 0;)
        if (people[i].character == character) return int(i);
    return -1;
}

SubtitlesBG::Side* SubtitlesBG::SideOf(const Char* character) const {
    if (IsLeft(character)) return &left;
    return IsRight(character) ? &right : nullptr;
}

SubtitlesBG::Person* SubtitlesBG::PersonOf(const Char* character) const {
    Side* side = SideOf(character);
    return side ? &side->people[size_t(side->IndexOf(character))] : nullptr;
}

void SubtitlesBG::Light(const Person* speaker, float later) {
    for (Side& side : sides)
        for (Person& one : side.people)
            if (&one == speaker)
                one.picture.ShadeTo(Colour(), later);
            else
                one.picture.ShadeTo(setGray);
}

void SubtitlesBG::Name(const Side& side) const {
    Char* speaker = side.people[side.speaker].character;
    if (!speaker) return;
    side.bubble->SetName(speaker->GetName(Vek::Options::GetLanguage()));
    SetNameBg(speaker, side.plates[0], side.plates[1]);
}

Sprite* SubtitlesBG::PlateOf(const std::string& label) const {
    if (label.empty()) return name_bg_other;
    if (label == name_merel) return name_bg_merel;
    if (label == name_olwen) return name_bg_olwen;
    if (label == name_darsk) return name_bg_darsk;
    return name_bg_other;
}

void SubtitlesBG::SetNameBg(Char* speaker, Image* name_bg, Image* name_bg_ar) const {
    if (!speaker) return;
    Sprite* plate = PlateOf(speaker->GetName(0));
    for (Image* one : {name_bg, name_bg_ar})
        if (one) one->sprite = plate;
}

// ---- Bubbles

Tween SubtitlesBG::SlideBubble(const Side& side, bool in) const {
    RectTransform& bubble = rectOf(*side.bubble);
    const Ease ease = in ? Ease::OutSine : Ease::InSine;
    if (isVoiceHorizontal)
        return anchorTo<0>(bubble, in ? rest.x : side.outwards * bubble.size().x, slideTime).ease(ease);
    return anchorTo<1>(bubble, in ? rest.y : -bubble.size().y, slideTime).ease(ease);
}

void SubtitlesBG::HideBubble(Side& side) {
    side.sliding.kill();
    side.sliding = Sequence()
                       .insert(0, fadeTo(*side.bubble->canvasGroup, 0, slideTime))
                       .insert(0, SlideBubble(side, false))
                       .boundTo(this)
                       .onEnd([&side] { side.bubble->object().setActive(false); });
}

void SubtitlesBG::ShowBubble(Side& side) {
    side.sliding.kill();
    side.bubble->object().setActive(true);
    side.bubble->canvasGroup->alpha = 0;
    side.sliding = Sequence()
                       .insert(0, fadeTo(*side.bubble->canvasGroup, 1, slideTime).ease(Ease::OutSine))
                       .insert(0, SlideBubble(side, true))
                       .boundTo(this);
}

void SubtitlesBG::HideFukidashi() {
    const Side& spoke = last ? *last : right;
    fadeTo(*spoke.bubble->canvasGroup, 0, 0.1f);
}

void SubtitlesBG::ShowCursors() const {
    if (!last) return;
    const bool waitsForTap = Vek::KickStarter::speechManager().canSkipWithMouseClicks;
    for (SceneObject* cursor : last->cursors) Show(cursor, waitsForTap);
}

// ---- Lines

void SubtitlesBG::SetSpeech(Char* speechChar) {
    Side* side = SideOf(speechChar);
    if (!side) return;
    side->speaker = size_t(side->IndexOf(speechChar));
    const bool isInView = std::exchange(last, side) == side;
    if (isInView) {
        fadeTo(*side->bubble->canvasGroup, 1, 0.1f);  // it may have just started to fade out
    } else {
        HideBubble(Opposite(*side));
        ShowBubble(*side);
    }
    Light(PersonOf(speechChar), isInView ? 0 : slideTime);
    ShowCursors();
    Name(*side);
    besideOptions.End();
}

void SubtitlesBG::StartSpeech(Char* speechChar) {
    Side* side = SideOf(speechChar);
    if (!side) return;
    last = side;
    Opposite(*side).bubble->object().setActive(false);
    side->bubble->object().setActive(true);
    side->bubble->canvasGroup->alpha = 0;
    fadeTo(*side->bubble->canvasGroup, 1, slideTime).ease(Ease::OutSine);
    PersonOf(speechChar)->picture.ShadeTo(Colour());
}

void SubtitlesBG::Speak(const Char* speechChar, Typewriter& line) {
    const Person* speaker = PersonOf(speechChar);
    if (auto* mouth = speaker ? speaker->picture.image->object().getBelow<PortraitMouth>() : nullptr)
        mouth->Speak(line);
}

void SubtitlesBG::SetAnimation(Char* speakingCharacter, const std::string& token) {
    Person* person = PersonOf(speakingCharacter);
    if (!person) person = &right.people[right.speaker];  // on purpose the right one for all others
    person->picture.Express(token);
    if (!last) person->picture.ShadeTo(Colour());  // between lines, a new expression is worth seeing
}

std::string_view SubtitlesBG::ExpressionOf(const Char* character) const {
    const Person* person = PersonOf(character);
    const auto* animator = person ? person->picture.image->get<Animator>() : nullptr;
    return animator ? animator->present().name : std::string_view();
}

// ---- The whole window

void SubtitlesBG::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != "Conversation") return;
    MakeRoomForOptions();
    if (menu->runtimeCanvas) besideOptions.GoBehind(*menu->runtimeCanvas);
}

void SubtitlesBG::MakeRoomForOptions() {
    const bool isWheel =
        ConversationManager_Modify::WantedMode() == ConversationManager_Modify::ShowingMode::Normal;
    besideOptions.Begin(isWheel);
    if (isWheel) right.people[right.speaker].picture.ShadeTo(Colour());
}

Tween SubtitlesBG::Fade(float alpha, float seconds) {
    auto* group = get<CanvasGroup>();
    fading.kill();
    return fading = group ? fadeTo(*group, alpha, seconds) : Tween();
}

void SubtitlesBG::EndSpeech(std::function<void()> callback) {
    stopAllRoutines();  // it may not have opened yet
    Sequence closing;
    for (Side& side : sides) {
        side.first().MoveBy(side.outwards * wayOut);
        closing.insert(0, SlideBubble(side, false));
    }
    Fade(0, slideTime);
    for (CanvasGroup* group : besideWheel)
        if (group && group->fadesAlone) closing.insert(0, fadeTo(*group, 0, slideTime));
    closing.onEnd(std::move(callback));
}

// ---- Events

void SubtitlesBG::onEnabled() {
    hear(EventManager::OnSpeechToken, &SubtitlesBG::OnSpeechToken);
    hear(EventManager::OnRequestSpeechTokenReplacement, &SubtitlesBG::OnRequestSpeechTokenReplacement);
    hear(EventManager::OnRestartGame, &SubtitlesBG::OnRestartGame);
    hear(EventManager::OnInitialiseScene, &SubtitlesBG::OnRestartGame);  // they stay in the old scene
    hear(EventManager::OnSkipSwitch, [this] { buttons.Show(); });
    hear(EventManager::OnMenuTurnOn, &SubtitlesBG::OnMenuTurnOn);
}

void SubtitlesBG::onCreated() {
    EventManager::OnBeforeLoading.add(this, [this](Vek::SaveFile*) { OnRestartGame(); });
    FillGaps();
    left = {.people = {{.picture = Portrait(sp_char_left)}},
            .spare = Portrait(sp_char_left_swap),
            .bubble = sp_left,
            .plates = {name_bg_left, name_ar_bg_left},
            .cursors = {nextCursorL, nextCursorL_AR},
            .outwards = -1};
    right = {.people = {{.picture = Portrait(sp_char_right)}},
             .spare = Portrait(sp_char_right_swap),
             .bubble = sp_right,
             .plates = {name_bg_right, name_ar_bg_right},
             .cursors = {nextCursorR, nextCursorR_AR},
             .outwards = 1};
    besideOptions.Remember();
    if (auto* window = get<CanvasGroup>()) window->alpha = 0;
    Fade(1, 0.5f).delay(openingDelay);
    if (Vek::Dialog* dialog = Vek::KickStarter::dialog()) dialog->setSpeechEventTokenKeys({"face"});
    buttons.Connect(*this, [this] { ShowCursors(); });
}

void SubtitlesBG::onStart() {
    startRoutine(Open());
    buttons.Show();
    SpeechModes::ApplyAuto(_isAuto());
}

void SubtitlesBG::onFrame() {
    static const std::string reason = "SubtitlesBG_1";
    if (!_isAuto() && !SpeechModes::IsSkipping()) return;
    if (auto* sleep = Qarn::ScreenSleepTimeoutManager::s_Instance()) sleep->RequestAntiSleep(reason);
}

void SubtitlesBG::OnSpeechToken(Char* speaker, int /*lineID*/, const std::string& /*tokenKey*/,
                                const std::string& tokenValue) {
    SetAnimation(speaker, tokenValue);
}

/// Removes tokens that only affect how a line is spoken.
std::string SubtitlesBG::OnRequestSpeechTokenReplacement(Vek::Speech* /*speech*/, const std::string& /*tokenKey*/,
                                                         const std::string& /*tokenValue*/) {
    return {};
}

void SubtitlesBG::OnRestartGame() {
    destroy(&object());
}
