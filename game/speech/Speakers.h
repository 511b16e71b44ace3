#pragma once
#include <array>
#include <span>
#include <string>
#include <vector>

#include "game/speech/Fukidashi.h"
#include "game/speech/NamePlates.h"
#include "game/speech/Portraits.h"

namespace Engine {
class Typewriter;
}
namespace Vek {
class Char;
}

ENUMERATION(ChooseLeftRight, IsLeft, IsRight)

/// The people in the portrait window. Two face each other, each with a bubble, and others can join the one on the left. Who
/// speaks is bright, and all others are grey. The fields are authored as those of the window.
class Speakers : public Engine::Component, public NamePlates {
public:
    // Each side has two images, so that one can slide out while the other slides in.
    FIELD(Engine::Ref<Engine::Image>, sp_char_left);
    FIELD(Engine::Ref<Engine::Image>, sp_char_right);
    FIELD(Engine::Ref<Engine::Image>, sp_char_left_swap);
    FIELD(Engine::Ref<Engine::Image>, sp_char_right_swap);
    FIELD(std::vector<Engine::Ref<Engine::Image>>, left_chars);  // for up to four who join the left one
    FIELD(Engine::Colour, setGray, 0.3f, 0.3f, 0.3f, 1);
    FIELD(Engine::Ref<Fukidashi>, sp_left);
    FIELD(Engine::Ref<Fukidashi>, sp_right);
    FIELD(bool, isVoiceHorizontal, true);  // bubbles come from the sides; otherwise from below
    FIELD(Engine::Ref<Engine::SceneObject>, nextCursorR);
    FIELD(Engine::Ref<Engine::SceneObject>, nextCursorR_AR);
    FIELD(Engine::Ref<Engine::SceneObject>, nextCursorL);
    FIELD(Engine::Ref<Engine::SceneObject>, nextCursorL_AR);

    bool IsLeft(const Vek::Char* character) const { return left.IndexOf(character) >= 0; }
    bool IsRight(const Vek::Char* character) const { return right.IndexOf(character) >= 0; }

    // ---- Coming and going
    void Begin();  // once
    /// Who faces each other, still out of view. The last two are the expressions to begin with; "" keeps the usual ones.
    void SetCanvas(bool L_isVisible, bool R_isVisible, Vek::Char* L_char, Vek::Char* R_char,
                   const std::string& L_anime, const std::string& R_anime);
    void Enter();
    Engine::Sequence Leave();
    /// Replaces the first character on that side.
    void Swap(ChooseLeftRight side, Vek::Char* runtimeSpeaker, const std::string& anime);
    /// Adds a character beside those on the left, or brings one of them forward; does nothing on the right. False if there is
    /// no room, or if the character has no portrait.
    bool Add(ChooseLeftRight side, Vek::Char* runtimeSpeaker, const std::string& anime);
    void Move(ChooseLeftRight /*side*/, float /*move_x*/, float /*duration*/) {}
    /// Moves both sides outwards; a negative distance moves them back.
    void PushOut(float distance, Engine::Ease ease);

    // ---- Speaking
    /// Lights who speaks, and brings in their bubble. False for who isn't in the window: then nothing changes.
    bool SetSpeech(Vek::Char* speechChar);
    void StartSpeech(Vek::Char* speechChar);  // unused; nobody turns grey, and the bubble keeps its name
    void LightRight();                        // the one who will answer
    void Speak(const Vek::Char* speechChar, Engine::Typewriter& line);  // their mouth moves as that types
    void SetAnimation(Vek::Char* speakingCharacter, const std::string& token);
    std::string_view ExpressionOf(const Vek::Char* character) const;  // "" if they aren't in the window
    void ShowCursors() const;                                         // if the player goes on with a tap
    void HideFukidashi();

private:
    struct Person {
        Engine::Ref<Vek::Char> character;  // null once they have gone
        Portrait picture;
        bool isVisible = true;  // one can also speak unseen
    };
    struct Side {
        std::vector<Person> people;  // the first, and who has joined them
        size_t speaker = 0;          // who speaks there, or did last
        Portrait spare;              // for who takes the first one's place
        Engine::Ref<Fukidashi> bubble;
        Engine::Ref<Engine::Image> plates[2];
        Engine::Ref<Engine::SceneObject> cursors[2];
        float outwards = 1;  // the direction in which everything there leaves

        Portrait& first() { return people.front().picture; }
        int IndexOf(const Vek::Char* character) const;  // -1 for who isn't there
        void Vacate(const Vek::Char* character);
    };

    void FillGaps();
    void Fill(Side& side, bool isVisible, Vek::Char* character, const std::string& anime);
    Side* SideOf(const Vek::Char* character) const;  // null for who isn't in the window, like the next one
    Person* PersonOf(const Vek::Char* character) const;
    Side& Opposite(const Side& side) { return &side == &left ? right : left; }
    void Light(const Person* speaker, float later = 0);  // and nobody else
    void Name(const Side& side) const;
    void NameLater(const Side& side);

    // ---- Who has joined the one on the left
    std::span<Person> left_char_list() { return std::span(left.people).subspan(1); }
    float RightmostGuest();
    void LineUp(Portrait& added);
    void ComeToFront(Portrait& added);

    std::array<Side, 2> sides;
    Side &left = sides[0], &right = sides[1];
    Side* last = nullptr;  // whose bubble is in view; null after a swap
};
