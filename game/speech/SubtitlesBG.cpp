#include "game/speech/SubtitlesBG.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/common/Show.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/speech/PortraitMouth.h"
#include "game/speech/Portraits.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;
using Vek::Char;

namespace {

constexpr float wayOut = 800;

/// An answer begins when the options have faded, but what follows a talk that was left begins at once.
float timeUntilOptionsFaded() {
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("Conversation");
    const Vek::PlayerInput* input = Vek::KickStarter::playerInput();
    const Vek::Conversation* talk = input ? input->activeConversation.get() : nullptr;
    return menu && menu->IsEnabled() && !(talk && talk->IsAnswering()) ? menu->fadeSpeed : 0;
}

}

void Fukidashi::SetName(const std::string& name) const {
    if (fukiname) fukiname->text = name;
    if (fukiname_AR) fukiname_AR->text = name;
}

// ---- The two sides

bool SubtitlesBG::IsWhole() const {
    return std::ranges::all_of(sides, [](const Side& side) {
        return side.pictures[0] && side.pictures[1] && side.bubble && side.bubble->canvasGroup &&
               side.bubble->get<RectTransform>();
    });
}

int SubtitlesBG::SideOf(const Char* character) const {
    if (IsLeft(character)) return 0;
    return IsRight(character) ? 1 : nobody;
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
    side.bubble->canvasGroup->alpha = 0;
    rectOf(*side.bubble).setAnchoredPosition(OffStage(side));
    Image& picture = side.picture();
    if (character) {
        Dress(picture, *character, anime);
        ShowName(side);
        picture.ownMaterial().tint = setGray;
        SetNameBg(character, side.plates[0], side.plates[1]);
    }
    const Vector2 place = picture.rectTransform().anchoredPosition();
    side.home = place.x;
    picture.rectTransform().setAnchoredPosition({place.x + side.outwards * wayOut, place.y});
    picture.setEnabled(isVisible && picture.sprite);  // an image without a sprite would be a coloured rectangle
}

void SubtitlesBG::SetCanvas(bool L_isVisible, bool R_isVisible, Char* L_char, Char* R_char,
                            const std::string& L_anime, const std::string& R_anime) {
    if (!IsWhole()) return;
    rest = rectOf(*sp_left).anchoredPosition();
    Fill(sides[0], L_isVisible, L_char, L_anime);
    Fill(sides[1], R_isVisible, R_char, R_anime);
}

Routine SubtitlesBG::Open() {
    auto* window = get<CanvasGroup>();
    co_await seconds(0.1f);
    if (window && shows == Shows::Everything) windowFade = fadeTo(*window, 1, 0.5f);
    hasOpened = true;
    if (!IsWhole()) co_return;
    Sequence slide;
    for (const Side& side : sides)
        slide.insert(0, anchorTo<0>(side.picture().rectTransform(), side.home, slideTime).ease(Ease::OutSine));
    slide.boundTo(this).onEnd([this] {
        for (int i = 0; i < 2; ++i)
            if (last != i && !(i == 1 && shows == Shows::People))
                ShadeTo(sides[size_t(i)].picture(), setGray, 0.1f);
    });
}

// ---- The speaker

void SubtitlesBG::HideBubble(int number) {
    const Side& side = sides[size_t(number)];
    Sequence()
        .insert(0, fadeTo(*side.bubble->canvasGroup, 0, slideTime))
        .insert(0, SlideBubble(side, false))
        .boundTo(this)
        .onEnd([this, number] {  // the character may be speaking again by then
            if (last != number) sides[size_t(number)].bubble->object().setActive(false);
        });
}

void SubtitlesBG::ShowBubble(int number) {
    const Side& side = sides[size_t(number)];
    side.bubble->object().setActive(true);
    side.bubble->canvasGroup->alpha = 0;
    Sequence()
        .insert(0, fadeTo(*side.bubble->canvasGroup, 1, slideTime).ease(Ease::OutSine))
        .insert(0, SlideBubble(side, true))
        .boundTo(this)
        .onEnd([this, number] {
            if (last == number) ShadeTo(sides[size_t(number)].speaker(), Colour(), slideTime).ease(Ease::OutSine);
        });
}

void SubtitlesBG::ShowCursors(int number) const {
    const Vek::SpeechManager& settings = Vek::KickStarter::speechManager();
    if (number == nobody) return;
    for (SceneObject* cursor : sides[size_t(number)].cursors) Show(cursor, settings.canSkipWithMouseClicks);
}

void SubtitlesBG::SetSpeech(Char* speechChar) {
    const int speaking = SideOf(speechChar);
    if (speaking == nobody || !IsWhole()) return;
    const Side& side = sides[size_t(speaking)];
    const bool isChange = last != speaking;
    last = speaking;
    if (isChange) {
        ShadeTo(sides[size_t(1 - speaking)].speaker(), setGray, slideTime);
        HideBubble(1 - speaking);
        ShowBubble(speaking);
    } else {
        fadeTo(*side.bubble->canvasGroup, 1, 0.1f);  // it may have just started to fade out
    }
    ShowCursors(speaking);
    ShowName(side);
    if (shows != Shows::Everything) ComeBack();
}

void SubtitlesBG::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != "Conversation") return;
    MakeRoomForOptions();
    if (auto* canvas = get<Canvas>(); canvas && menu->runtimeCanvas)
        canvas->sortingOrder = menu->runtimeCanvas->sortingOrder - 1;
}

void SubtitlesBG::MakeRoomForOptions() {
    const bool isWheel =
        ConversationManager_Modify::WantedMode() == ConversationManager_Modify::ShowingMode::Normal;
    shows = isWheel ? Shows::People : Shows::Nothing;
    auto* window = get<CanvasGroup>();
    if (!window) return;
    for (CanvasGroup* group : besideWheel)
        if (group) group->fadesAlone = isWheel;
    StandOnEdge(isWheel);
    if (window->alpha == 0) standing.complete();  // it opens with the wheel
    if (isWheel && IsWhole()) ShadeTo(sides[1].speaker(), Colour(), slideTime);
    window->blocksPointer = false;  // the options have their own buttons
    windowFade.kill();
    windowFade = fadeTo(*window, 0, 0.1f);
}

/// Beside the wheel no window covers people's lower end, so they come down to the edge of the screen, and rise again with
/// the window. What hid that end leaves, but not before they arrive.
void SubtitlesBG::StandOnEdge(bool isOnEdge, float after) {
    standing.kill();
    const Sequence move;
    for (const auto& [part, height] : heights) {
        if (!part) continue;
        RectTransform& rect = *part;
        const bool isPerson = height > 0;
        const float edge = isPerson ? -8 : -rect.size().y;  // a portrait may have an outline at its end
        const bool waits = isPerson && !isOnEdge;           // for the window to cover them
        const Ease ease = waits ? Ease::InOutSine : isPerson == isOnEdge ? Ease::OutSine : Ease::InSine;
        move.insert(after + (waits ? slideTime / 5 : 0),
                    anchorTo<1>(rect, isOnEdge ? edge : height, slideTime).ease(ease));
    }
    standing = move.boundTo(this);
}

void SubtitlesBG::ComeBack() {
    shows = Shows::Everything;
    if (auto* canvas = get<Canvas>()) canvas->sortingOrder = authoredOrder;
    const float wait = timeUntilOptionsFaded();
    StandOnEdge(false, wait);
    auto* window = get<CanvasGroup>();
    if (!window) return;
    window->blocksPointer = true;
    windowFade.kill();
    windowFade = fadeTo(*window, 1, slideTime).delay(wait).onEnd([this] {
        for (CanvasGroup* group : besideWheel)
            if (group) group->fadesAlone = false;
    });
}

void SubtitlesBG::StartSpeech(Char* speechChar) {
    const int speaking = SideOf(speechChar);
    if (speaking == nobody || !IsWhole()) return;
    const Side& side = sides[size_t(speaking)];
    last = speaking;
    sides[size_t(1 - speaking)].bubble->object().setActive(false);
    side.bubble->object().setActive(true);
    side.bubble->canvasGroup->alpha = 0;
    fadeTo(*side.bubble->canvasGroup, 1, slideTime).ease(Ease::OutSine);
    ShadeTo(side.speaker(), Colour(), slideTime).ease(Ease::OutSine);
}

void SubtitlesBG::SetAnimation(Char* speakingCharacter, const std::string& token) {
    if (!IsWhole()) return;
    Image& portrait =
        sides[IsLeft(speakingCharacter) ? 0 : 1].speaker();  // on purpose the right one for all others
    if (auto* animator = portrait.get<Animator>()) Express(*animator, token);
    if (last == nobody) ShadeTo(portrait, Colour(), slideTime);  // between lines, a new expression is worth seeing
}

std::string_view SubtitlesBG::ExpressionOf(const Char* character) const {
    const int side = IsWhole() ? SideOf(character) : nobody;
    const auto* animator = side == nobody ? nullptr : sides[size_t(side)].speaker().get<Animator>();
    return animator ? animator->present().name : std::string_view();
}

void SubtitlesBG::Speak(const Char* speechChar, Typewriter& line) {
    const int speaking = SideOf(speechChar);
    if (speaking == nobody || !IsWhole()) return;
    if (auto* mouth = sides[size_t(speaking)].speaker().object().getBelow<PortraitMouth>()) mouth->Speak(line);
}

void SubtitlesBG::HideFukidashi() {
    const size_t spoke = last == 0 ? 0 : 1;
    if (IsWhole()) fadeTo(*sides[spoke].bubble->canvasGroup, 0, 0.1f);
}

void SubtitlesBG::EndSpeech(std::function<void()> callback) {
    if (!IsWhole()) {
        if (callback) callback();
        return;
    }
    Sequence closing;
    for (const Side& side : sides) {
        closing.insert(0, anchorTo<0>(side.picture().rectTransform(), side.outwards * wayOut, slideTime)
                              .relative()
                              .ease(Ease::OutSine));
        closing.insert(0, SlideBubble(side, false));
    }
    if (auto* window = get<CanvasGroup>()) closing.insert(0, fadeTo(*window, 0, slideTime));
    for (CanvasGroup* group : besideWheel)
        if (group && group->fadesAlone) closing.insert(0, fadeTo(*group, 0, slideTime));
    closing.onEnd(std::move(callback));
}

// ---- Events

void SubtitlesBG::onEnabled() {
    using Vek::EventManager;
    hear(EventManager::OnSpeechToken, &SubtitlesBG::OnSpeechToken);
    hear(EventManager::OnRequestSpeechTokenReplacement, &SubtitlesBG::OnRequestSpeechTokenReplacement);
    hear(EventManager::OnRestartGame, &SubtitlesBG::OnRestartGame);
    hear(EventManager::OnInitialiseScene, &SubtitlesBG::OnRestartGame);  // they stay in the old scene
    hear(EventManager::OnSkipSwitch, &SubtitlesBG::OnSkipSwitch);
    hear(EventManager::OnMenuTurnOn, &SubtitlesBG::OnMenuTurnOn);
    if (std::exchange(isInit, true)) return;
    EventManager::OnBeforeLoading.add(this, [this](Vek::SaveFile*) { OnRestartGame(); });

    sides[0] = {.pictures = {sp_char_left, sp_char_left_swap},
                .bubble = sp_left,
                .plates = {name_bg_left, name_ar_bg_left},
                .cursors = {nextCursorL, nextCursorL_AR},
                .outwards = -1};
    sides[1] = {.pictures = {sp_char_right, sp_char_right_swap},
                .bubble = sp_right,
                .plates = {name_bg_right, name_ar_bg_right},
                .cursors = {nextCursorR, nextCursorR_AR},
                .outwards = 1};
    std::vector<const Component*> parts{sp_char_left, sp_char_left_swap};
    parts.insert(parts.end(), besideWheel.begin(), besideWheel.end());
    for (const Component* part : parts)
        if (part && !besideWheel.empty()) heights.emplace_back(&rectOf(*part), rectOf(*part).anchoredPosition().y);
    if (const auto* canvas = get<Canvas>()) authoredOrder = canvas->sortingOrder;
    if (auto* window = get<CanvasGroup>()) window->alpha = 0;  // until Open
    if (!IsWhole()) Vek::VekDebug::LogWarning("The speech window lacks a picture or a bubble", this);
    ConnectButtons();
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
