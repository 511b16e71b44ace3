#include "engine/core/ClassOf.h"
#include "engine/ui/Canvas.h"

#include "UiGame.h"
#include "engine/picture/Picture.h"
#include "engine/shapes/TouchShape.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Slider.h"

using namespace Engine;

namespace {

/// For a canvas whose camera draws into a texture that covers the whole screen.
class TextureRaycaster : public GraphicRaycaster {
public:
    COMPONENT(TextureRaycaster)
    void raycast(PointerEvent& event, std::vector<Hit>& hits) override {
        const Vector2 position = event.position;
        event.position *= canvas()->viewer()->targetSize() / Vector2(Screen::width(), Screen::height());
        GraphicRaycaster::raycast(event, hits);
        event.position = position;
    }
};

/// Throws whatever it is asked.
class Broken : public Graphic {
public:
    COMPONENT(Broken)
    [[noreturn]] static void fail() { throw std::runtime_error("it is broken"); }
    float preferredHeight() const override { fail(); }
    void prepare() override { fail(); }
    bool covers(Vector2 /*point*/) const override { fail(); }
    void draw(Painter& painter, const Matrix& place, Colour /*tint*/) override {
        painter.pushClip(place, {0, 0, 1, 1});
        fail();
    }
};
class BrokenRenderer : public Renderer {
public:
    COMPONENT(BrokenRenderer)
    bool isOverlay() const override { Broken::fail(); }
    void draw(Painter& /*painter*/) override {}
};
class BrokenButton : public Button {
public:
    COMPONENT(BrokenButton)
    void show(bool /*groupsInteractable*/) override { Broken::fail(); }
};

std::string canvas(const std::string& name, const std::string& fields, const std::string& children) {
    return filled(
        R"({"name": "$1", "components": [{"class": "Canvas", $2}, {"class": "CanvasScaler", "fit": "Expand"},
            {"class": "GraphicRaycaster"}], "children": [$3]})",
        name, fields, children);
}

/// A red square in the top right corner of the reference area, and a slider in the middle.
const std::string children = R"(
    {"name": "Square", "components": [{"class": "RectTransform", "anchoredPosition": [860, 440], "sizeDelta": [200, 200]},
        {"class": "Image", "colour": "#ff0000"}, {"class": "Button", "colours": {"selected": "#ffffff", "pressed": "#ffffff"}}]},
    {"name": "Slider", "components": [{"class": "RectTransform", "sizeDelta": [1000, 60]},
        {"class": "Image", "colour": "#000000"}, {"class": "Slider", "handle": "Canvas/Slider/Handle"}],
     "children": [{"name": "Handle", "components": [{"class": "RectTransform", "anchorMin": [0, 0], "anchorMax": [0, 1],
                   "sizeDelta": [40, 0]}, {"class": "Image"}]}]})";

/// The area of red pixels in the picture.
Rect redArea(const Bitmap& picture) {
    int left = picture.width, right = 0, low = picture.height, high = 0;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            const uint8_t* pixel = &picture.pixels[(size_t(y) * picture.width + x) * 4];
            if (pixel[0] < 200 || pixel[1] > 60) continue;
            left = std::min(left, x), right = std::max(right, x + 1), low = std::min(low, y),
            high = std::max(high, y + 1);
        }
    }
    return {float(left), float(low), float(right - left), float(high - low)};
}

}

TEST(Canvas, ScalesWithTheWindowForDrawingAndHits) {
    const std::string camera =
        R"({"name": "Camera", "position": [3, 2, -10], "components": [{"class": "Camera"}]})";
    for (const std::string& kind : {std::string("overlay"), std::string("camera"), std::string("texture")}) {
        UiGame game(listed(
            {camera, canvas("Canvas",
                            kind == "overlay" ? R"("mode": "Overlay")" : R"("mode": "Camera", "camera": "Camera")",
                            children)}));
        RenderTexture texture(1440, 1080);
        if (kind == "texture") {
            Classes::all().add<TextureRaycaster>();
            game.the<Camera>("Camera").target = &texture;
            destroyNow(&game.the<GraphicRaycaster>("Canvas"));
            game.object("Canvas").add<TextureRaycaster>();
        }
        int clicks = 0;
        game.the<Button>("Canvas/Square").onClick.add([&] { ++clicks; });
        for (const Vector2 window : {Vector2(2400, 1080), Vector2(2048, 1536), Vector2(640, 360)}) {
            SCOPED_TRACE(kind + " " + std::to_string(window.x));
            Screen::setSize(int(window.x), int(window.y));
            game.frames(2);
            Rect seen = redArea(kind == "texture" ? texture.read() : Picture::screen().read());
            const float scale = std::min(window.x / 1920, window.y / 1080);
            if (kind == "texture") {  // covers the whole screen
                seen = {seen.x * window.x / 1440, seen.y * window.y / 1080, seen.width * window.x / 1440,
                        seen.height * window.y / 1080};
            } else {
                EXPECT_NEAR(seen.width, 200 * scale, 1.01f);
                EXPECT_NEAR(seen.height, 200 * scale, 1.01f);
            }
            clicks = 0;
            game.tap(Vector2(seen.x + 3, seen.y + 3));
            game.tap(Vector2(seen.x + seen.width - 3, seen.y + seen.height - 3));
            game.tap(Vector2(seen.x - 5, seen.y + 3));
            EXPECT_EQ(clicks, 2);

            auto& slider = game.the<Slider>("Canvas/Slider");
            const Vector2 start = game.middle("Canvas/Slider/Handle"), middle = game.middle("Canvas/Slider");
            game.drag(start, start + Vector2(4, 0));  // it reacts from the first pixel
            EXPECT_GT(slider.value, 0);
            slider.value = 0;
            game.frames();
            game.drag(start, middle + (middle - start) / 2.0f);
            EXPECT_NEAR(slider.value, 0.75f, 0.01f);
            game.frames();
            EXPECT_NEAR(game.middle("Canvas/Slider/Handle").x, (middle + (middle - start) / 2.0f).x, 2);
            slider.value = 0;
        }
    }
}

TEST(Canvas, SortingOrderAppliesToDrawingAndHits) {
    const std::string full =
        R"({"name": "Button", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]},
                                 {"class": "Image", "colour": "#00ff00"}, {"class": "Button"}]})";
    UiGame game(
        listed({canvas("Low", R"("sortingOrder": 1)", full), canvas("High", R"("sortingOrder": 2)", full)}));
    const Vector2 middle(640, 360);
    const auto top = [&] { return game.events().hits(middle).front().object->path(); };
    EXPECT_EQ(top(), "High/Button");
    game.the<Canvas>("Low").sortingOrder = 3;
    EXPECT_EQ(top(), "Low/Button");
    EXPECT_EQ(game.events().hits(middle).size(), 2u);

    game.the<Canvas>("Low").setEnabled(false);
    EXPECT_EQ(top(), "High/Button");
    EXPECT_TRUE(game.object("Low").isActive());

    // A nested canvas is drawn at its place in the hierarchy, unless it sorts itself.
    SceneObject& inner = SceneObject::make("Inner", &game.object("High"));
    inner.add<Canvas>();
    inner.add<GraphicRaycaster>();
    inner.add<Image>();
    EXPECT_EQ(top(), "High/Inner");
    inner.setSiblingIndex(0);
    EXPECT_EQ(top(), "High/Button");
    inner.get<Canvas>()->sortingOrder = 5;
    inner.get<Canvas>()->setSortsItself(true);
    EXPECT_EQ(top(), "High/Inner");
    inner.get<Canvas>()->setEnabled(false);
    EXPECT_EQ(top(), "High/Button");
}

TEST(Canvas, OfAnOverlayCameraIsInFrontOfThoseBelow) {
    const std::string full =
        R"({"name": "Button", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]}, {"class": "Image"}]})";
    UiGame game(listed({R"({"name": "Over", "components": [{"class": "Camera", "kind": "Overlay"}]},
                           {"name": "Below", "components": [{"class": "Camera", "overlays": ["Over"]}]})",
                        canvas("Front", R"("mode": "Camera", "camera": "Over")", full),
                        canvas("Back", R"("mode": "Camera", "camera": "Below", "sortingOrder": 9)", full)}));
    EXPECT_EQ(game.events().hits({640, 360}).front().object->path(), "Front/Button");
}

TEST(Canvas, KeysLeadFromAnOverlayToWhatACameraShows) {
    const auto button = [](const char* name, const char* x) {
        return filled(R"({"name": "$1", "components": [{"class": "RectTransform", "anchoredPosition": [$2, 0]},
                          {"class": "Image"}, {"class": "Button"}]})",
                      name, x);
    };
    UiGame game(listed({R"({"name": "Camera", "position": [0, 0, -10], "components": [{"class": "Camera"}]})",
                        canvas("Over", R"("mode": "Overlay")", button("Left", "-300")),
                        canvas("Below", R"("mode": "Camera", "camera": "Camera")", button("Right", "300"))}));
    const auto &left = game.the<Button>("Over/Left"), &right = game.the<Button>("Below/Right");
    EXPECT_EQ(left.neighbour(Direction::Right), &right);
    EXPECT_EQ(left.neighbour(Direction::Left), nullptr);
    EXPECT_EQ(right.neighbour(Direction::Left), &left);
}

TEST(Canvas, TakesHitsInTheSceneAtAnyRotation) {
    UiGame game(
        R"({"name": "Camera", "position": [0, 0, -10], "components": [{"class": "Camera", "orthographic": false}]},
        {"name": "Sign", "position": [1, 0, 0], "rotation": [0, 50, 10], "scale": [0.01, 0.01, 0.01], "components": [
            {"class": "RectTransform", "sizeDelta": [400, 300]}, {"class": "Canvas", "mode": "World"},
            {"class": "GraphicRaycaster", "isBlockedByShapes": true}],
         "children": [{"name": "Square", "components": [{"class": "RectTransform", "anchoredPosition": [100, 50]},
                                                        {"class": "Image", "colour": "#ff0000"}, {"class": "Button"}]}]})");
    int clicks = 0;
    game.the<Button>("Sign/Square").onClick.add([&] { ++clicks; });
    const Rect seen = redArea(Picture::screen().read());
    EXPECT_LT(seen.width, seen.height);
    EXPECT_TRUE(seen.contains(game.middle("Sign/Square")));
    game.tap(seen.centre());
    EXPECT_EQ(clicks, 1);
    game.tap({seen.x + 2, seen.y + 2});  // just outside the corner of the rotated element
    EXPECT_EQ(clicks, 1);

    SceneObject& guard = SceneObject::make("Guard");
    guard.add<CircleShape>().radius = 20;
    guard.transform().setPosition({0, 0, 5});
    game.tap(seen.centre());
    EXPECT_EQ(clicks, 2);
    guard.transform().setPosition({0, 0, -5});
    game.tap(seen.centre());
    EXPECT_EQ(clicks, 2);

    const Vector3 square = game.object("Sign/Square").transform().position(), eye(0, 0, -10);
    guard.get<CircleShape>()->radius = 0.1f;
    guard.get<CircleShape>()->changed();
    guard.transform().setPosition((eye + square) * 0.5f);
    EXPECT_TRUE(game.events().hits(game.middle("Sign/Square")).empty());
    guard.transform().setPosition({square.x, square.y, -5});  // beside it, since the view widens
    EXPECT_FALSE(game.events().hits(game.middle("Sign/Square")).empty());

    Transform& sign = game.object("Sign").transform();
    sign.setPosition(sign.position() - square + Vector3(0, 0, -20));
    EXPECT_TRUE(game.events().hits({640, 360}).empty()) << "it is behind the camera";
}

TEST(Canvas, WhatThrowsLeavesTheRestAsItIs) {
    expectWarning("it is broken");
    Classes::all().add<Broken>();
    Classes::all().add<BrokenButton>();
    const auto square = [](const std::string& name, float x) {
        return filled(R"({"name": "$1", "components": [{"class": "RectTransform", "anchoredPosition": [$2, 0],
            "sizeDelta": [200, 200]}, {"class": "Image", "colour": "#ff0000"}, {"class": "Button"}]})",
                      name, x);
    };
    UiGame game(canvas("Canvas", R"("sortingOrder": 1)",
                       listed({square("Behind", -300), R"(
        {"name": "List", "components": [{"class": "RectTransform", "anchoredPosition": [0, 400]}, {"class": "VerticalLayout"}],
         "children": [{"name": "Item", "components": [{"class": "RectTransform"}, {"class": "Broken"}]},
                      {"name": "Button", "components": [{"class": "RectTransform"}, {"class": "BrokenButton"}]}]})",
                               square("Front", 300)})));
    SceneObject::make("Renderer").add<BrokenRenderer>();
    int clicks = 0;
    for (const char* name : {"Canvas/Behind", "Canvas/Front"}) {
        game.the<Button>(name).onClick.add([&] { ++clicks; });
        game.tap(name);
    }
    EXPECT_EQ(clicks, 2);
    EXPECT_GT(redArea(Picture::screen().read()).width, 400);
}

TEST(Canvas, HasValidLayoutOnceActivated) {
    UiGame game(
        R"({"name": "Canvas", "active": false, "components": [{"class": "Canvas"}, {"class": "VerticalLayout"}],
        "children": [{"name": "A", "components": [{"class": "RectTransform", "sizeDelta": [50, 100]}]},
                     {"name": "B", "components": [{"class": "RectTransform", "sizeDelta": [50, 100]}]}]})");
    SceneObject* canvas = nullptr;
    for (SceneObject* root : Scenes::active().roots())
        if (root->name() == "Canvas") canvas = root;
    const auto& second = static_cast<RectTransform&>(canvas->children()[1]->transform());
    EXPECT_EQ(*second.localPoint({640, 360}, nullptr), Vector2(0, 0));  // works even while it is off
    canvas->setActive(true);
    EXPECT_EQ(second.position(), Vector3(25, 720 - 150, 0));
}

TEST(Canvas, FadesAndMasksItsContents) {
    UiGame game(R"({"name": "Canvas", "components": [{"class": "Canvas"}], "children": [
        {"name": "Group", "components": [{"class": "RectTransform", "sizeDelta": [200, 200]}, {"class": "CanvasGroup", "alpha": 0.5},
                                         {"class": "Mask"}],
         "children": [{"name": "Inner", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]},
             {"class": "CanvasGroup", "alpha": 0.5}, {"class": "Image"}]}]}]})");
    const auto at = [&](int x, int y) {
        const Bitmap picture = Picture::screen().read();
        return int(picture.pixels[(size_t(y) * picture.width + x) * 4]);
    };
    EXPECT_NEAR(at(640, 360), 64, 2);
    EXPECT_NEAR(at(738, 360), 64, 2);
    EXPECT_EQ(at(742, 360), 0);
    game.the<CanvasGroup>("Canvas/Group").alpha = 1;
    game.object("Canvas/Group").transform().setLocalEuler({0, 0, 45});  // the corner of a rotated mask
    game.frames();
    EXPECT_NEAR(at(640, 360), 128, 2);
    EXPECT_NEAR(at(640 + 68, 360 + 68), 128, 2);
    EXPECT_EQ(at(640 + 74, 360 + 74), 0);
}

TEST(Canvas, ShowsThePicturesOfAPageThatWasClosedMeanwhile) {
    UiGame game(R"({"name": "Canvas", "components": [{"class": "Canvas"}], "children": [
        {"name": "Page", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]}, {"class": "Image"}]}]})");
    SceneObject& page = game.object("Canvas/Page");
    const std::vector<uint8_t> white(400 * 400 * 4, 255);
    for (int i = 0; i < 3; ++i) {  // each gets the memory of the one before
        auto* picture = new Texture(400, 400, TextureFormat::Colour, white.data());
        page.get<Image>()->sprite = picture;
        page.setActive(true);
        game.frames();
        EXPECT_EQ(Picture::screen().read().pixels[(360 * 1280 + 640) * 4], 255) << i;
        page.setActive(false);
        destroy(picture);
        game.frames();
    }
}

TEST(Canvas, InsideAGroupObeysIt) {
    const std::string content = R"({"name": "Button", "components": [{"class": "RectTransform"}, {"class": "Image"},
            {"class": "Button", "colours": {"normal": "#ff0000", "disabled": "#00ff00", "fadeTime": 0}}]},
        {"name": "Sign", "components": [{"class": "RectTransform", "anchoredPosition": [0, 200]},
            {"class": "CanvasGroup", "fadesAlone": true}, {"class": "Image", "catchesPointer": false}]})";
    UiGame game(canvas("Canvas", R"("mode": "Overlay")",
                       filled(R"(
        {"name": "Page", "components": [{"class": "RectTransform"}, {"class": "CanvasGroup"}], "children": [
            {"name": "Plain", "components": [{"class": "RectTransform", "anchoredPosition": [-200, 0]}], "children": [$1]},
            {"name": "Raised", "components": [{"class": "RectTransform", "anchoredPosition": [200, 0]},
                {"class": "Canvas", "sortsItself": true}, {"class": "GraphicRaycaster"}], "children": [$1]}]})",
                              content)));
    auto& group = game.the<CanvasGroup>("Canvas/Page");
    const auto colourOf = [&](const std::string& path) {
        const Vector2 middle = game.middle(path);
        const Bitmap picture = Picture::screen().read();
        const uint8_t* pixel = &picture.pixels[(size_t(middle.y) * picture.width + size_t(middle.x)) * 4];
        return Vector3(pixel[0], pixel[1], pixel[2]);
    };
    for (const std::string place : {"Canvas/Page/Plain", "Canvas/Page/Raised"}) {
        SCOPED_TRACE(place);
        group.interactable = group.blocksPointer = true;
        group.alpha = 1;
        game.frames();
        EXPECT_EQ(colourOf(place + "/Button"), Vector3(255, 0, 0));
        EXPECT_FALSE(game.events().hits(game.middle(place + "/Button")).empty());
        group.interactable = group.blocksPointer = false;
        game.frames();
        EXPECT_EQ(colourOf(place + "/Button"), Vector3(0, 255, 0));
        EXPECT_TRUE(game.events().hits(game.middle(place + "/Button")).empty());
        group.alpha = 0;
        game.frames();
        EXPECT_EQ(colourOf(place + "/Button"), Vector3(0));
        EXPECT_EQ(colourOf(place + "/Sign"), Vector3(255));
    }
}

TEST(Canvas, ShowsNothingOfAPictureThatIsGone) {
    UiGame game(R"({"name": "Canvas", "components": [{"class": "Canvas"}], "children": [
        {"name": "Raw", "components": [{"class": "RectTransform", "anchoredPosition": [-300, 0]}, {"class": "RawImage"}]},
        {"name": "Image", "components": [{"class": "RectTransform", "anchoredPosition": [300, 0]}, {"class": "Image"}]}]})");
    const auto brightness = [&](int x) {
        game.frames();
        const Bitmap picture = Picture::screen().read();
        return int(picture.pixels[(size_t(360) * picture.width + size_t(x)) * 4]);
    };
    auto texture = std::make_unique<Texture>(Bitmap{4, 4, std::vector<uint8_t>(64, 200)});
    game.the<RawImage>("Canvas/Raw").texture = texture.get();
    game.the<Image>("Canvas/Image").sprite = texture.get();
    for (const int x : {340, 940}) EXPECT_GT(brightness(x), 100);
    texture.reset();
    for (const int x : {340, 940}) EXPECT_EQ(brightness(x), 0) << "no white box";
}

TEST(Canvas, RoundMaskHidesCornersFromTaps) {
    UiGame game(
        R"({"name": "Canvas", "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}], "children": [
        {"name": "Mask", "components": [{"class": "RectTransform", "sizeDelta": [200, 200]},
            {"class": "Image", "isRound": true}, {"class": "Mask", "byShape": true}],
         "children": [{"name": "Inner", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]}, {"class": "Image"}]}]}]})");
    EXPECT_EQ(game.events().hits({640, 360}).size(), 2u);
    EXPECT_EQ(game.events().hits({640, 455}).size(), 2u);
    EXPECT_TRUE(game.events().hits({735, 455}).empty());
}

TEST(Canvas, ShowsWhatPassesTheViewOfItsCamera) {
    UiGame game(R"({"name": "Camera", "components": [{"class": "Camera", "viewport": [0.25, 0, 0.5, 1]}]},
        {"name": "Canvas", "components": [{"class": "Canvas", "mode": "Camera", "camera": "Camera"},
                                          {"class": "GraphicRaycaster"}], "children": [
            {"name": "Night", "components": [{"class": "RectTransform", "anchoredPosition": [300, 0], "sizeDelta": [200, 100]},
                {"class": "CanvasGroup"}, {"class": "Image", "colour": "#ff0000"}]}]})");
    const auto seen = [&] {
        game.frames();
        return redArea(Picture::screen().read());
    };
    const auto isHit = [&](float x) { return !game.events().hits({x, 360}).empty(); };
    EXPECT_EQ(seen(), (Rect{840, 310, 120, 100}));
    EXPECT_TRUE(isHit(950) && !isHit(970)) << "what isn't seen takes no taps";
    game.the<CanvasGroup>("Canvas/Night").passesView = true;
    EXPECT_EQ(seen(), (Rect{840, 310, 200, 100}));
    EXPECT_TRUE(isHit(950) && isHit(970));
    game.object("Canvas").add<Mask>();
    EXPECT_EQ(seen(), (Rect{840, 310, 120, 100})) << "a mask still hides it";
    EXPECT_TRUE(isHit(950) && !isHit(970));
    game.the<Camera>("Camera").setEnabled(false);
    EXPECT_FALSE(isHit(950));
}
