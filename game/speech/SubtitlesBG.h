#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/speech/BesideOptions.h"
#include "game/speech/Portraits.h"

namespace Engine {
class Typewriter;
}

namespace Vek {
class ActionList;
class ActionListAsset;
class Char;
class Menu;
class Speech;
}

ENUMERATION(ChooseLeftRight, IsLeft, IsRight)

/// A speaker's bubble. Each text also has a label for the right-to-left language.
class Fukidashi : public Engine::Component {
public:
    COMPONENT(Fukidashi)
    FIELD(Engine::Ref<Engine::Label>, fukiname);
    FIELD(Engine::Ref<Engine::Label>, fukiname_AR);
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasGroup);

    void SetName(const std::string& name) const;
};

/// The portrait window: two characters face each other, with the speaker bright and the listener grey. Call
/// SetCanvas after opening it; after that, each line tells it who speaks.
///
/// Each side has two images, so that one can slide out while the other slides in.
class SubtitlesBG : public Engine::Component {
public:
    COMPONENT(SubtitlesBG)

    FIELD(Engine::Ref<Engine::Image>, sp_char_left);
    FIELD(Engine::Ref<Engine::Image>, sp_char_right);
    FIELD(Engine::Ref<Engine::Image>, sp_char_left_swap);
    FIELD(Engine::Ref<Engine::Image>, sp_char_right_swap);
    FIELD(Engine::Ref<Fukidashi>, sp_left);
    FIELD(Engine::Ref<Fukidashi>, sp_right);
    FIELD(bool, isVoiceHorizontal, true);  // bubbles come from the sides; otherwise from below
    FIELD(Engine::Colour, setGray, 0.3f, 0.3f, 0.3f, 1);
    FIELD(std::vector<Engine::Ref<Engine::Image>>, left_chars);  // for up to four additional characters on the left
    FIELD(std::vector<Engine::Ref<Engine::CanvasGroup>>, besideWheel);  // stay while a question is chosen

    // ---- Pictures shown between the two
    FIELD(Engine::Ref<Engine::RectTransform>, sp_photo);
    FIELD(Engine::Ref<Engine::Image>, sp_photo_image);
    FIELD(Engine::Ref<Engine::RectTransform>, sp_photo_vertical);
    FIELD(Engine::Ref<Engine::Image>, sp_photo_image_vertical);
    FIELD(Engine::Ref<Engine::Image>, sp_Bustup);
    FIELD(Engine::Ref<Engine::RectTransform>, panelInventory);
    FIELD(Engine::Ref<Engine::SceneObject>, item1);
    FIELD(Engine::Ref<Engine::SceneObject>, item2);
    FIELD(Engine::Ref<Engine::SceneObject>, item3);
    FIELD(Engine::Ref<Engine::SceneObject>, item4);
    FIELD(Engine::Ref<Engine::SceneObject>, darsk_good);  // shown as praise

    // ---- Buttons: skip (fast-forward through talk), log and auto
    // Sprites: 0 for skip off, 1 for skip on, 2 for auto off.
    FIELD(Engine::Ref<Engine::Button>, btnSkip);
    FIELD(Engine::Ref<Engine::Image>, skipIcon);
    FIELD(Engine::Ref<Engine::Image>, skipText);
    FIELD(Engine::Ref<Engine::CanvasGroup>, skipCanvasGroup);
    FIELD(Engine::Ref<Engine::Button>, logButton);
    FIELD(Engine::Ref<Engine::CanvasGroup>, logCanvasGroup);
    FIELD(Engine::Ref<Vek::ActionListAsset>, _logActionList);
    FIELD(Engine::Ref<Engine::Button>, autoButton);
    FIELD(Engine::Ref<Engine::Image>, autoIcon);
    FIELD(Engine::Ref<Engine::Image>, autoText);
    FIELD(Engine::Ref<Engine::CanvasGroup>, autoCanvasGroup);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, iconImages);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, textImages);

    FIELD(Engine::Ref<Engine::SceneObject>, nextCursorR);
    FIELD(Engine::Ref<Engine::SceneObject>, nextCursorR_AR);
    FIELD(Engine::Ref<Engine::SceneObject>, nextCursorL);
    FIELD(Engine::Ref<Engine::SceneObject>, nextCursorL_AR);

    // ---- Name plates. Three characters, identified by their original names, have their own.
    FIELD(Engine::Ref<Engine::Sprite>, name_bg_merel);
    FIELD(Engine::Ref<Engine::Sprite>, name_bg_olwen);
    FIELD(Engine::Ref<Engine::Sprite>, name_bg_darsk);
    FIELD(Engine::Ref<Engine::Sprite>, name_bg_other);
    FIELD(std::string, name_merel);
    FIELD(std::string, name_olwen);
    FIELD(std::string, name_darsk);
    FIELD(Engine::Ref<Engine::Image>, name_bg_left);
    FIELD(Engine::Ref<Engine::Image>, name_bg_right);
    FIELD(Engine::Ref<Engine::Image>, name_ar_bg_left);
    FIELD(Engine::Ref<Engine::Image>, name_ar_bg_right);

    static SubtitlesBG* Present();        // null if there is none
    Engine::Ref<Vek::ActionList> opener;  // the list that opened it
    /// What is seen once it closes. A find needs the same background as another talk.
    enum class After { Talk, Question, Room } after = After::Talk;

    static const char* SpeechLogMenuName() { return "SpeechLog"; }

    /// The last two are the expressions to begin with; "" keeps the usual ones.
    void SetCanvas(bool L_isVisible, bool R_isVisible, Vek::Char* L_char, Vek::Char* R_char,
                   const std::string& L_anime, const std::string& R_anime);
    void SetSpeech(Vek::Char* speechChar);    // each line calls this: shows who speaks
    void StartSpeech(Vek::Char* speechChar);  // unused; shows only the bubble and its speaker
    /// Their mouth moves as that types.
    void Speak(const Vek::Char* speechChar, Engine::Typewriter& line);
    /// Replaces the character on that side.
    void Swap(ChooseLeftRight side, Vek::Char* runtimeSpeaker, const std::string& anime);
    /// Adds a character beside those on the left; does nothing on the right. False if there is no room, or if the
    /// character has no portrait.
    bool Add(ChooseLeftRight side, Vek::Char* runtimeSpeaker, const std::string& anime);
    void Move(ChooseLeftRight /*side*/, float /*move_x*/, float /*duration*/) {}
    void SetAnimation(Vek::Char* speakingCharacter, const std::string& token);
    std::string_view ExpressionOf(const Vek::Char* character) const;  // "" if they aren't in the window
    void EndSpeech(std::function<void()> callback);
    void HideFukidashi();
    /// Makes room for the options of a conversation. Beside the wheel, whoever will answer stays.
    void MakeRoomForOptions();
    bool IsLeft(const Vek::Char* character) const { return character && character == sides[0].character; }
    bool IsRight(const Vek::Char* character) const { return character && character == sides[1].character; }
    void SetNameBg(Vek::Char* speaker, Engine::Image* name_bg, Engine::Image* name_bg_ar) const;

    // ---- Pictures between the two push them apart (SpeechInserts.cpp)

    /// False if there is no such item, or if it has no picture.
    bool ImageSwapOn(int invID);
    void ImageSwapOnLoad(const std::string& path);
    void VerticalImageSwapOnLoad(const std::string& path);
    void ImageChange(const std::string& path);  // replaces the picture, without moving anything
    void ImageClose();                          // slides out the picture, unless it is a vertical one
    /// False if the character has no portrait.
    bool BustupSwap(Vek::Char* speaker);
    /// False if one of the items with an id above 0 doesn't exist.
    bool InventorySwap(int inv1, int inv2, int inv3, int inv4);

    void onEnabled() override;
    void onStart() override;
    void onFrame() override;

private:
    /// The parts of the window for one of the two.
    struct Side {
        Engine::Ref<Vek::Char> character;
        Portrait pictures[2];
        int shown = 0;  // index of the picture in use
        Engine::Ref<Fukidashi> bubble;
        Engine::Ref<Engine::Image> plates[2];
        Engine::Ref<Engine::SceneObject> cursors[2];
        float outwards = 1;  // the direction in which it slides out

        Engine::Ref<Engine::Image> added;  // shows an additional character

        Portrait& picture() { return pictures[shown]; }
        Portrait& other() { return pictures[1 - shown]; }
        Engine::Image& speaker() const { return added ? *added : *pictures[shown].image; }
    };
    static constexpr int nobody = -1;

    void FillGaps();
    int SideOf(const Vek::Char* character) const;
    void Fill(Side& side, bool isVisible, Vek::Char* character, const std::string& anime);
    void ShowName(const Side& side) const;
    Engine::Sprite* PlateOf(const std::string& label) const;
    Engine::Vector2 OffStage(const Side& side) const;
    void Light(size_t added) const;
    float RightmostAdded() const;
    void LineUp(Portrait& added);
    void ComeToFront(Portrait& added);
    void NameLater(size_t side);
    Engine::Tween SlideBubble(const Side& side, bool in) const;
    void HideBubble(int number);
    void ShowBubble(int number);
    void ShowCursors(int number) const;
    Engine::Routine Open();
    void PushOut(float distance, Engine::Ease ease);
    void MakeRoom(const Engine::RectTransform& frame, float room);
    Engine::Routine ShowPicture(std::string path, Engine::Ref<Engine::Image> image,
                                Engine::Ref<Engine::RectTransform> frame);

    void ConnectButtons();
    void ClickSkip();
    void ClickAuto();
    void ShowSkip(bool isOn) const;
    void ShowAuto() const;
    static bool _isAuto();

    void OnSpeechToken(Vek::Char* speaker, int lineID, const std::string& tokenKey, const std::string& tokenValue);
    std::string OnRequestSpeechTokenReplacement(Vek::Speech* speech, const std::string& tokenKey,
                                                const std::string& tokenValue);
    void OnSkipSwitch();
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnRestartGame();

    std::array<Side, 2> sides;
    int last = nobody;                                   // the side that spoke last; nobody after a swap
    Engine::Vector2 rest{0, 0};                          // the normal position of a bubble
    std::vector<Engine::Ref<Vek::Char>> left_char_list;  // who has joined,
    std::vector<Portrait> joined;                        // and the pictures for them
    bool isInit = false;
    BesideOptions besideOptions{*this};

    std::vector<const Engine::RectTransform*> open;  // the frames that push the portraits apart
    /// Loaded pictures are numbered as they were asked for, because they may arrive in another order.
    struct {
        int asked = 0, closed = 0;  // the last before ImageClose
        int shown[2] = {};          // in the landscape frame and the vertical one
    } loads;
};
