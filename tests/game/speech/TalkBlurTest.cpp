#include "engine/Stage.h"
#include "game/Classes.h"
#include "game/TalkGame.h"
#include "game/effects/TalkBlur.h"

using namespace Engine;

namespace {

class Cover : public Component {
public:
    COMPONENT(Cover)
    void onAfterFrame() override { TalkBlur::Cover(1); }
};

}

TEST(TalkBlur, SoftensOnlyWhatLiesBehind) {
    registerGame();
    Stage stage({TestGame::Content::value_type{
        "pipeline.json",
        R"({"class": "Pipeline", "renderers": [{"name": "Default", "features": [{"class": "TalkBlur"}]}]})"}});
    stage.add({0, 0, 50, 100}, red);
    EXPECT_EQ(stage.at(49, 50), red);
    TalkBlur::strength = 1;
    EXPECT_EQ(stage.at(49, 50), red) << "this camera hasn't asked for it";
    stage.camera.postProcessing = true;
    expectNear(stage.at(49, 50), {140, 0, 0, 255}, 25);
    expectNear(stage.at(50, 50), {115, 0, 0, 255}, 25);
    EXPECT_EQ(stage.at(10, 50), red);
    TalkBlur::strength = 0.5f;
    expectNear(stage.at(49, 50), {198, 0, 0, 255}, 15);
    TalkBlur::strength = 0;
    EXPECT_EQ(stage.at(49, 50), red);

    auto& menu = SceneObject::make("menu").add<Cover>();
    expectNear(stage.at(49, 50), {140, 0, 0, 255}, 25);
    menu.setEnabled(false);
    EXPECT_EQ(stage.at(49, 50), red);
}

using BehindPortraits = Vek::TalkGame;

TEST_F(BehindPortraits, TheRoomIsOutOfFocus) {
    open();
    loop.frames(60);
    EXPECT_EQ(TalkBlur::strength, 1);
    run(std::make_shared<Vek::ActionSpeechEnd>());
    loop.frames(60);
    EXPECT_EQ(TalkBlur::strength, 0);
}
