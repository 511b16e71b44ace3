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

// ---- The two sides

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

const SubtitlesBG::Side* SubtitlesBG::SideOf(const Char* character) const {
    if (IsLeft(character)) return &left;
    return IsRight(character) ? &right : nullptr;
}

Image& SubtitlesBG::Side::speaker() const {
    const auto found = std::ranges::find(people, character, &Person::character);
    return *(found == people.end() ? people.front() : *found).picture.image;
}

Vector2 SubtitlesBG::OffStage(const Side& side) const {
    const RectTransform& bubble = rectOf(*side.bubble);
    const Vector2 present = bubble.anchoredPosition();
    return isVoiceHorizontal ? Vector2(side.outwards * bubble.size().x, present.y)
                             : Vector2(present.x, -bubble.size().y);
}

Tween SubtitlesBG::SlideBubble(const Side& side, bool in) const {
    RectTransform& bubble = rectOf(*side.bubble);
    const Vector2 to = in ? rest : OffStage(side);
    const Ease ease = in ? Ease::OutSine : Ease::InSine;
    return isVoiceHorizontal ? anchorTo<0>(bubble, to.x, slideTime).ease(ease)
                             : anchorTo<1>(bubble, to.y, slideTime).ease(ease);
}

void SubtitlesBG::ShowName(const Side& side) const {
    side.bubble->SetName(side.character->GetName(Vek::Options::GetLanguage()));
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

void SubtitlesBG::Fill(Side& side, bool isVisible, Char* character, const std::string& anime) {
    side.character = character;
    side.first().character = isVisible ? character : nullptr;
    side.bubble->canvasGroup->alpha = 0;
    rectOf(*side.bubble).setAnchoredPosition(OffStage(side));
    if (auto* parked = side.spare.image->get<CanvasGroup>()) parked->alpha = 0;
    Image& picture = *side.first().picture.image;
    if (character) {
        Dress(picture, *character, anime);
        ShowName(side);
        picture.ownMaterial().tint = setGray;
        SetNameBg(character, side.plates[0], side.plates[1]);
    }
    side.first().picture.StandAside(side.outwards * wayOut);
    picture.setEnabled(isVisible && picture.sprite);  // an image without a sprite would be a coloured rectangle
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
        Portrait& first = side.first().picture;
        first.StandAside(side.outwards * wayOut);
        first.MoveTo(first.x);
    }
    co_await seconds(slideTime);
    if (last != &left) ShadeTo(*left.first().picture.image, setGray, 0.1f);
    if (last != &right && !besideOptions.ShowsPeople()) ShadeTo(*right.first().picture.image, setGray, 0.1f);
}

void SubtitlesBG::PushOut(float distance, Ease ease) {
    for (Side& side : sides)
        for (Portrait* one : {&side.first().picture, &side.spare}) one->MoveBy(side.outwards * distance, ease);
}

// ---- The speaker

void SubtitlesBG::HideBubble(const Side& side) {
    Sequence()
        .insert(0, fadeTo(*side.bubble->canvasGroup, 0, slideTime))
        .insert(0, SlideBubble(side, false))
        .boundTo(this)
        .onEnd([this, &side] {  // the character may be speaking again by then
            if (last != &side) side.bubble->object().setActive(false);
        });
}

void SubtitlesBG::ShowBubble(const Side& side) {
    side.bubble->object().setActive(true);
    side.bubble->canvasGroup->alpha = 0;
    Sequence()
        .insert(0, fadeTo(*side.bubble->canvasGroup, 1, slideTime).ease(Ease::OutSine))
        .insert(0, SlideBubble(side, true))
        .boundTo(this)
        .onEnd([this, &side] {
            if (last == &side) ShadeTo(side.speaker(), Colour(), slideTime).ease(Ease::OutSine);
        });
}

void SubtitlesBG::ShowCursors(const Side* side) {
    if (!side) return;
    const bool waitsForTap = Vek::KickStarter::speechManager().canSkipWithMouseClicks;
    for (SceneObject* cursor : side->cursors) Show(cursor, waitsForTap);
}

void SubtitlesBG::SetSpeech(Char* speechChar) {
    const Side* side = SideOf(speechChar);
    if (!side) return;
    if (std::exchange(last, side) != side) {
        ShadeTo(Opposite(*side).speaker(), setGray, slideTime);
        HideBubble(Opposite(*side));
        ShowBubble(*side);
    } else {
        fadeTo(*side->bubble->canvasGroup, 1, 0.1f);  // it may have just started to fade out
    }
    ShowCursors(side);
    ShowName(*side);
    besideOptions.End();
}

void SubtitlesBG::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != "Conversation") return;
    MakeRoomForOptions();
    if (menu->runtimeCanvas) besideOptions.GoBehind(*menu->runtimeCanvas);
}

void SubtitlesBG::MakeRoomForOptions() {
    const bool isWheel =
        ConversationManager_Modify::WantedMode() == ConversationManager_Modify::ShowingMode::Normal;
    besideOptions.Begin(isWheel);
    if (isWheel) ShadeTo(right.speaker(), Colour(), slideTime);
}

void SubtitlesBG::StartSpeech(Char* speechChar) {
    const Side* side = SideOf(speechChar);
    if (!side) return;
    last = side;
    Opposite(*side).bubble->object().setActive(false);
    side->bubble->object().setActive(true);
    side->bubble->canvasGroup->alpha = 0;
    fadeTo(*side->bubble->canvasGroup, 1, slideTime).ease(Ease::OutSine);
    ShadeTo(side->speaker(), Colour(), slideTime).ease(Ease::OutSine);
}

void SubtitlesBG::SetAnimation(Char* speakingCharacter, const std::string& token) {
    const Side& side = IsLeft(speakingCharacter) ? left : right;  // on purpose the right one for all others
    Image& portrait = side.speaker();
    if (auto* animator = portrait.get<Animator>()) Express(*animator, token);
    if (!last) ShadeTo(portrait, Colour(), slideTime);  // between lines, a new expression is worth seeing
}

std::string_view SubtitlesBG::ExpressionOf(const Char* character) const {
    const Side* side = SideOf(character);
    const auto* animator = side ? side->speaker().get<Animator>() : nullptr;
    return animator ? animator->present().name : std::string_view();
}

void SubtitlesBG::Speak(const Char* speechChar, Typewriter& line) {
    const Side* side = SideOf(speechChar);
    if (auto* mouth = side ? side->speaker().object().getBelow<PortraitMouth>() : nullptr) mouth->Speak(line);
}

void SubtitlesBG::HideFukidashi() {
    const Side& spoke = last ? *last : right;
    fadeTo(*spoke.bubble->canvasGroup, 0, 0.1f);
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
        side.first().picture.MoveBy(side.outwards * wayOut);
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
    hear(EventManager::OnSkipSwitch, [this] { buttons.OnSkipSwitch(); });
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
    buttons.Connect(*this, [this] { ShowCursors(last); });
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
