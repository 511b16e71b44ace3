#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/actions/MovementActions.h"

namespace Vek {

class ActionCharacterAnimatorChange final : public Action {
public:
    ACTION(ActionCharacterAnimatorChange, Character, "Character Aniamtor Change",
           "Chooses between a character's two sets of portraits.")
    OBJECT(Char, speaker, constantID, parameterID, runtimeSpeaker);
    OR_PLAYER(runtimeSpeaker, isPlayer, playerID, parameterID);
    FIELD(bool, isAnimatorNew);

    float Run() override;
    bool ChangesScene() const override { return true; }
};

class ActionPlayerFaceDirection final : public Action {
public:
    ACTION(ActionPlayerFaceDirection, Player, "Player Face direction", "Turns the Player to a character.")
    INPUT(CharDirection, direction, directionParameterID, CharDirection::Up);  // used if both are at the same place
    OBJECT(Char, charToMove, charToMoveID, charToMoveParameterID, runtimeCharToMove);
    OR_PLAYER(runtimeCharToMove, isPlayer, playerID, charToMoveParameterID);
    FIELD(bool, isInstant);
    FIELD(RelativeTo, relativeTo, RelativeTo::Camera);  // has no effect

    float Run() override;
};

}
