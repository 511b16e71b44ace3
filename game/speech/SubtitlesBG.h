#pragma once
#include <array>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/speech/BesideOptions.h"
#include "game/speech/Portraits.h"
#include "game/speech/SpeechButtons.h"
#include "game/speech/SpeechInserts.h"

namespace Engine {
class Typewriter;
}

namespace Vek {
class ActionList;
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
class SubtitlesBG : public SpeechInserts {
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

    SpeechButtons buttons;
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

    static const char* SpeechLogMenuName() { return SpeechButtons::logMenu; }

    /// The last two are the expressions to begin with; "" keeps the usual ones.
    void SetCanvas(bool L_isVisible, bool R_isVisible, Vek::Char* L_char, Vek::Char* R_char,
                   const std::string& L_anime, const std::string& R_anime);
    void SetSpeech(Vek::Char* speechChar);    // each line calls this: shows who speaks
    void StartSpeech(Vek::Char* speechChar);  // unused; shows only the bubble and its speaker
    /// Their mouth moves as that types.
    void Speak(const Vek::Char* speechChar, Engine::Typewriter& line);
    /// Replaces the character on that side.
    void Swap(ChooseLeftRight side, Vek::Char* runtimeSpeaker, const std::string& anime);
    /// Adds a character beside those on the left, or brings one of them forward; does nothing on the right. False if there is
    /// no room, or if the character has no portrait.
    bool Add(ChooseLeftRight side, Vek::Char* runtimeSpeaker, const std::string& anime);
    void Move(ChooseLeftRight /*side*/, float /*move_x*/, float /*duration*/) {}
    void SetAnimation(Vek::Char* speakingCharacter, const std::string& token);
    std::string_view ExpressionOf(const Vek::Char* character) const;  // "" if they aren't in the window
    void EndSpeech(std::function<void()> callback);
    void HideFukidashi();
    Engine::Tween Fade(float alpha, float seconds);  // of the whole window; ends the last one
    /// Makes room for the options of a conversation. Beside the wheel, whoever will answer stays.
    void MakeRoomForOptions();
    bool IsLeft(const Vek::Char* character) const { return left.IndexOf(character) >= 0; }
    bool IsRight(const Vek::Char* character) const { return right.IndexOf(character) >= 0; }
    void SetNameBg(Vek::Char* speaker, Engine::Image* name_bg, Engine::Image* name_bg_ar) const;

    void onCreated() override;
    void onEnabled() override;
    void onStart() override;
    void onFrame() override;

private:
    struct Person {
        Engine::Ref<Vek::Char> character;
        Portrait picture;
        bool isVisible = true;  // one can also speak unseen
    };
    /// The parts of the window for one of the two.
    struct Side {
        std::vector<Person> people;  // the first, and who has joined them
        size_t speaker = 0;          // who speaks there, or did last
        Portrait spare;              // for who takes the first one's place
        Engine::Ref<Fukidashi> bubble;
        Engine::Ref<Engine::Image> plates[2];
        Engine::Ref<Engine::SceneObject> cursors[2];
        float outwards = 1;     // the direction in which it slides out
        Engine::Tween sliding;  // of the bubble

        Portrait& first() { return people.front().picture; }
        int IndexOf(const Vek::Char* character) const;  // -1 for who isn't there
    };

    void FillGaps();
    void Fill(Side& side, bool isVisible, Vek::Char* character, const std::string& anime);
    Engine::Routine Open();
    void PushOut(float distance, Engine::Ease ease) override;

    // ---- The speaker
    Side* SideOf(const Vek::Char* character) const;  // null for who isn't in the window, like the next one
    Person* PersonOf(const Vek::Char* character) const;
    Side& Opposite(const Side& side) const { return &side == &left ? right : left; }
    void Light(const Person* speaker, float later = 0);  // and nobody else
    void Name(const Side& side) const;
    Engine::Sprite* PlateOf(const std::string& label) const;
    Engine::Tween SlideBubble(const Side& side, bool in) const;
    void HideBubble(Side& side);
    void ShowBubble(Side& side);
    void ShowCursors() const;

    // ---- Newcomers (SpeechNewcomers.cpp)
    std::span<Person> left_char_list() { return std::span(left.people).subspan(1); }  // who has joined
    void NameLater(const Side& side);
    float RightmostGuest();
    void LineUp(Portrait& added);
    void ComeToFront(Portrait& added);

    static bool _isAuto() { return AutoButton::IsOn(); }

    void OnSpeechToken(Vek::Char* speaker, int lineID, const std::string& tokenKey, const std::string& tokenValue);
    std::string OnRequestSpeechTokenReplacement(Vek::Speech* speech, const std::string& tokenKey,
                                                const std::string& tokenValue);
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnRestartGame();

    std::array<Side, 2> sides;
    Side &left = sides[0], &right = sides[1];
    Side* last = nullptr;        // whose bubble is in view; null after a swap
    Engine::Vector2 rest{0, 0};  // the normal position of a bubble
    BesideOptions besideOptions{*this};
    Engine::Tween fading;
};
