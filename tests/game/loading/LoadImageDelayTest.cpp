#include "game/loading/LoadImageDelay.h"

#include "TestGame.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/Texture.h"
#include "game/Classes.h"

using namespace Engine;

namespace {

constexpr int many = 100;

TestGame::Content pictures() {
    registerGame();
    TestGame::Content content;
    for (int i = 0; i < many; ++i)
        content.push_back({std::to_string(i) + ".png", Bitmap{2, 2, std::vector<uint8_t>(16, 255)}.png()});
    return content;
}

struct Card {
    explicit Card(SceneObject& object = SceneObject::make("Card"))
        : image(object.add<Image>()), loader(object.add<LoadImageDelay>()) {
        loader.LoadCompleteObservable().listen(&loader, [this] { ++completed; });
    }
    std::string shown() const { return image.sprite ? image.sprite->address() : ""; }
    Image& image;
    LoadImageDelay& loader;
    int completed = 0;
};

}

TEST(LoadImageDelay, IgnoresOutdatedImages) {
    expectWarning("\"missing\"");
    TestGame game(pictures());
    Card card;
    card.loader.LoadSpritePerm("1");
    game.frames(5);
    EXPECT_EQ(card.shown(), "1");
    card.loader.LoadSpritePerm("2");
    card.loader.LoadSpritePerm("3");
    game.frames(5);
    EXPECT_EQ(card.shown(), "3");
    EXPECT_EQ(card.completed, 2);
    card.loader.LoadSpritePerm("missing");
    game.frames(5);
    EXPECT_EQ(card.shown(), "3");
    card.loader.LoadSpritePerm("4");
    card.loader.ReleaseSprite();
    card.loader.ReleaseSprite();
    game.frames(5);
    EXPECT_EQ(card.shown(), "3");
    EXPECT_EQ(card.completed, 2);
}

TEST(LoadImageDelay, ReleasesTexturesWithTheirImages) {
    TestGame game(pictures());
    const size_t before = Assets::loaded<Texture>().size();
    std::vector<Card> cards(many);
    for (int i = 0; i < many; ++i) {
        const std::string address = std::to_string(i);
        i % 2 ? cards[i].loader.LoadSpritePerm(address) : cards[i].loader.LoadSprite(address);
    }
    game.frames(10);
    for (int i = 0; i < many; ++i) EXPECT_EQ(cards[i].shown(), std::to_string(i));
    EXPECT_EQ(Assets::loaded<Texture>().size(), before + many);
    for (const Card& card : cards) destroy(&card.image.object());
    game.frames(3);
    EXPECT_EQ(Assets::loaded<Texture>().size(), before);
}
