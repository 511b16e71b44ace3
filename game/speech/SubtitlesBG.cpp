#include "game/speech/SubtitlesBG.h"

#include <algorithm>

#include "engine/core/Split.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "game/common/Show.h"
#include "game/glasses/PlayerSense.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/PortraitMouth.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/options/Options.h"

using namespace Engine;
using Vek::Char;

namespace {

constexpr float slideTime = 0.3f;
constexpr float shadeTime = 0.2f;  // of who doesn't speak when others come
constexpr float wayOut = 800;

Tween shadeTo(Image& picture, Colour to, float seconds) {
    return tween<&Material::tint>(picture.ownMaterial(), to, seconds);
}

/// Skips an expression that is already shown: its trigger would stay set and override the next one.
void express(Animator& animator, const std::string& expression) {
    if (animator.controller() && !trimmed(expression).empty() && animator.present().name != expression)
        animator.setTrigger(expression);
}

void dress(Image& picture, Char& character, const std::string& anime) {
    const auto* look = character.get<CharDialogAnimationItem>();
    auto* animator = picture.get<Animator>();
    if (auto* mouth = picture.object().getBelow<PortraitMouth>(true)) mouth->SetOwner(look);
    if (!look) {
        if (animator) animator->setController(nullptr);  // otherwise it would still show the previous character
        picture.sprite = character.GetPortraitSprite();
        return;
    }
    picture.sprite = look->CurrentCharPortraitGraphic();
    if (!animator) return;
    animator->setController(look->CurrentCharPortraitAnimator());
    if (!animator->controller()) return;
    if (const auto* sense = character.get<PlayerSense>()) {
        animator->setFloat("glass_on", sense->nowSense ? 1 : 0);
        animator->setFloat("glass_off", sense->nowSense ? 0 : 1);
    }
    const bool hasLighter = character.get<CharSense>();
    animator->setFloat("zippo_on", hasLighter ? 1 : 0);
    animator->setFloat("zippo_off", hasLighter ? 0 : 1);
    express(*animator, anime);
}

RectTransform& rectOf(const Component& part) {
    return *part.get<RectTransform>();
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
        dress(picture, *character, anime);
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
    if (window) window->alpha = 0;
    co_await seconds(0.1f);
    if (window && !isAside) windowFade = fadeTo(*window, 1, 0.5f);
    if (!IsWhole()) co_return;
    Sequence slide;
    for (const Side& side : sides)
        slide.insert(0, anchorTo<0>(side.pictures[0]->rectTransform(), side.home, slideTime).ease(Ease::OutSine));
    slide.boundTo(this).onEnd([this] {
        for (int i = 0; i < 2; ++i)
            if (last != i) shadeTo(*sides[size_t(i)].pictures[0], setGray, 0.1f);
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
            if (last == number) shadeTo(sides[size_t(number)].speaker(), Colour(), slideTime).ease(Ease::OutSine);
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
        shadeTo(sides[size_t(1 - speaking)].speaker(), setGray, slideTime);
        HideBubble(1 - speaking);
        ShowBubble(speaking);
    } else {
        fadeTo(*side.bubble->canvasGroup, 1, 0.1f);  // it may have just started to fade out
    }
    ShowCursors(speaking);
    ShowName(side);
    if (isAside) ShowWindow(true);
}

/// Makes room for the options of a conversation, which have their own buttons in front of these.
void SubtitlesBG::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == "Conversation") ShowWindow(false);
}

void SubtitlesBG::ShowWindow(bool isOn) {
    isAside = !isOn;
    auto* window = get<CanvasGroup>();
    if (!window) return;
    window->blocksPointer = isOn;
    windowFade.kill();
    windowFade = fadeTo(*window, isOn ? 1 : 0, isOn ? slideTime : 0.1f);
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
    shadeTo(side.speaker(), Colour(), slideTime).ease(Ease::OutSine);
}

void SubtitlesBG::SetAnimation(Char* speakingCharacter, const std::string& token) {
    if (!IsWhole()) return;
    Image& portrait =
        sides[IsLeft(speakingCharacter) ? 0 : 1].speaker();  // on purpose the right one for all others
    if (auto* animator = portrait.get<Animator>()) express(*animator, token);
    if (last == nobody) shadeTo(portrait, Colour(), slideTime);  // between lines, a new expression is worth seeing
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

// ---- Additional characters

void SubtitlesBG::Swap(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (!IsWhole() || !runtimeSpeaker) return;
    const size_t number = where == ChooseLeftRight::IsLeft ? 0 : 1;
    Side& side = sides[number];
    side.character = runtimeSpeaker;
    Image& leaves = side.picture();
    Image& comes = side.other();
    dress(comes, *runtimeSpeaker, anime);
    side.home = leaves.rectTransform().anchoredPosition().x;
    const float parking = comes.rectTransform().anchoredPosition().x;
    comes.ownMaterial().tint = setGray;
    for (Image* one : {&sides[1 - number].speaker(), &side.speaker(), &leaves}) shadeTo(*one, setGray, shadeTime);
    side.added = nullptr;
    comes.setEnabled(comes.sprite);

    Sequence change;
    for (const Side& one : sides)
        change.insert(0, fadeTo(*one.bubble->canvasGroup, 0, number == 0 ? 0.3f : 0.2f).ease(Ease::OutSine));
    change.insert(0, anchorTo<0>(leaves.rectTransform(), parking, slideTime).ease(Ease::OutSine))
        .insert(0, anchorTo<0>(comes.rectTransform(), side.home, slideTime).ease(Ease::OutSine))
        .boundTo(this)
        .onEnd([this, number] {
            const Side& changed = sides[number];
            if (!changed.character) return;
            ShowName(changed);
            SetNameBg(changed.character, changed.plates[0], changed.plates[1]);
        });
    side.shown = 1 - side.shown;
    last = nobody;
}

/// Lights the added character, and shades everybody else on the left.
void SubtitlesBG::Light(size_t added) const {
    if (&sides[0].speaker() != left_chars[added].get()) shadeTo(sides[0].speaker(), setGray, shadeTime);
    for (size_t i = 0; i < left_char_list.size(); ++i)
        if (left_chars[i]) shadeTo(*left_chars[i], i == added ? Colour() : setGray, shadeTime);
}

namespace {

Tween slideTo(const Image& picture, float x) {
    return anchorTo<0>(picture.rectTransform(), x, slideTime).ease(Ease::OutSine);
}

float placeOf(const Image* picture) {
    return picture ? picture->rectTransform().anchoredPosition().x : 0;
}

constexpr float apart = 300;  // distance of two added characters, in units of the canvas like those below

}

float SubtitlesBG::RightmostAdded() const {
    float rightmost = placeOf(left_chars[0]);
    for (const Image* picture : left_chars) rightmost = std::max(rightmost, placeOf(picture));
    return rightmost;
}

/// Moves a new character to the right of those on the left, who make room for it. If that isn't enough, the character
/// on the right does so, too.
void SubtitlesBG::LineUp(Sequence& change, const Image& added) const {
    const Image &first = sides[0].picture(), &onRight = sides[1].picture();
    switch (left_char_list.size()) {
        case 1:
            change.insert(0, slideTo(added, -100)).insert(0, slideTo(first, -300).relative());
            break;
        case 2:
            change.insert(0, slideTo(added, 0)).insert(0, slideTo(*left_chars[0], -400));
            break;
        case 3:
            change.insert(0, slideTo(added, placeOf(left_chars[1]) + apart))
                .insert(0, slideTo(onRight, 200).relative());
            break;
        default:
            change.insert(0, slideTo(added, RightmostAdded() + apart)).insert(0, slideTo(onRight, 150).relative());
    }
}

/// Among four, somebody who speaks again comes to the front, on the right of the others. Fewer can stay where they are.
void SubtitlesBG::ComeToFront(Sequence& change, const Image& added) const {
    if (left_char_list.size() < 4) return;
    change.insert(0, slideTo(added, RightmostAdded()));
    if (const SceneObject* row = added.object().parent())
        added.object().setSiblingIndex(int(row->children().size()) - 1);
    for (const Image* other : left_chars)
        if (other && other != &added) change.insert(0, slideTo(*other, -400).relative());
}

bool SubtitlesBG::Add(ChooseLeftRight where, Char* runtimeSpeaker, const std::string& anime) {
    if (where == ChooseLeftRight::IsRight) return true;
    const auto* look = runtimeSpeaker ? runtimeSpeaker->get<CharDialogAnimationItem>() : nullptr;
    const auto known = std::ranges::find(left_char_list, runtimeSpeaker, &Ref<Char>::get);
    const bool isNew = known == left_char_list.end();
    const auto number = size_t(known - left_char_list.begin());
    if (!IsWhole() || !look || number >= left_chars.size() || !left_chars[number]) return false;
    if (isNew) left_char_list.emplace_back(runtimeSpeaker);

    Image& slot = *left_chars[number];
    slot.sprite = look->CurrentCharPortraitGraphic();
    if (auto* animator = slot.get<Animator>()) {
        animator->setController(look->CurrentCharPortraitAnimator());
        express(*animator, anime);
    }
    Light(number);
    sides[0].character = runtimeSpeaker;
    sides[0].added = &slot;

    Sequence change;
    if (auto* group = slot.get<CanvasGroup>()) change.insert(0, fadeTo(*group, 1, slideTime).ease(Ease::OutSine));
    if (isNew)
        LineUp(change, slot);
    else
        ComeToFront(change, slot);
    change.boundTo(this).onEnd([this] {
        if (!sides[0].character) return;
        ShowName(sides[0]);
        SetNameBg(sides[0].character, name_bg_left, name_ar_bg_left);
    });
    return true;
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
