#include "game/LanguageRoom.h"
#include "game/effects/CardTurnAnimation.h"

using namespace Engine;

TEST(CardTurnAnimation, ShowsTheOtherSideFromHalfway) {
    LanguageRoom game(R"({"name": "Card", "components": [{"class": "Image", "sprite": "front"},
        {"class": "CardTurnAnimation", "_image": "Page/Card", "_transform": "Page/Card", "_turnEndSprite": "back"}]})",
                      {{"front.json", R"({"class": "Sprite"})"}, {"back.json", R"({"class": "Sprite"})"}});
    auto& card = game.the<CardTurnAnimation>("Card");
    card.CardTurn();
    game.frames(12);
    EXPECT_EQ(card._image->sprite->name(), "front");
    game.frames(6);
    card.CardTurnCancel();
    const float there = card._transform->localEuler().y;
    EXPECT_EQ(card._image->sprite->name(), "back");
    EXPECT_GT(std::abs(there), 90);
    game.frames(30);
    EXPECT_EQ(card._transform->localEuler().y, there);
    card.CardTurn();
    game.frames(40);
    EXPECT_NEAR(card._transform->right().x, -1, 0.001f);
}
