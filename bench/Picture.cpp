// The cost of drawing, compared with plain GLES calls for the same triangles.
#include "engine/picture/Picture.h"
#include "engine/core/ClassOf.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <array>
#include <cmath>
#include <random>

#include "Content.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Feature.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Passes.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/Scenes.h"

using namespace Engine;

namespace {

// Together 2000 sprites and 20 * 76 = 1520 letters, which is 3520 quads. Both versions use these
// numbers, so a change here keeps them comparable.
constexpr int width = 1280, height = 720, spriteCount = 2000, lines = 20, letters = 76;

// Returns RGBA pixels. The lowest byte of `colour` is red: 0x3040ff gives red 255, green 64 and
// blue 48. Its highest byte is ignored, since alpha comes from the shape.
Bitmap disc(int side, uint32_t colour) {
    Bitmap image{side, side, std::vector<uint8_t>(size_t(side) * side * 4)};
    for (int at = 0; at < side * side; ++at) {
        // Measures from the middle of the pixel to the middle of the image. With a side of 32, the
        // first column is at -15.5 and the last at 15.5.
        const float x = float(at % side) - float(side) / 2 + 0.5f, y = float(at / side) - float(side) / 2 + 0.5f;
        // The distance to the rim, cut to 0 to 1, gives an edge that fades over one pixel. With a
        // radius of 16, a pixel 15.6 from the centre gets alpha 0.4, and one beyond 16 gets 0.
        const float alpha = clamp01(float(side) / 2 - std::sqrt(x * x + y * y));
        for (int part = 0; part < 3; ++part) image.pixels[size_t(at) * 4 + part] = uint8_t(colour >> part * 8);
        image.pixels[size_t(at) * 4 + 3] = uint8_t(alpha * 255);
    }
    return image;
}

struct Spot {
    float x, y;
};
std::vector<Spot> spots() {
    // The fixed seed gives the same places in every run and in both versions, so they cover the
    // same pixels.
    std::mt19937 random(1);
    std::vector<Spot> result;
    for (int at = 0; at < spriteCount; ++at) {
        const float x = float(random() % width), y = float(random() % height);
        result.push_back({x, y});
    }
    return result;
}

/// Draws letters as text does, with shapes that are built once.
class Page : public Renderer {
public:
    COMPONENT(Page)
    std::unique_ptr<Texture> atlas;
    // One shape for each line of text. They hold the address of the atlas, which therefore has to
    // stay alive as long as they do.
    std::vector<Shape> lineShapes;
    void onCreated() override {
        const std::vector<uint8_t> ink(256 * 256, 160);
        atlas = std::make_unique<Texture>(256, 256, TextureFormat::Alpha, ink.data());
        lineShapes.resize(lines);
        // The atlas is treated as a grid of 16 columns, each 16 texels wide. Letter 17 is in
        // column 1 and row 1, so its corner is at (1/16, 1/16); `letter / 16` has to stay an
        // integer division for this. placeLetters() repeats the same numbers.
        for (int line = 0; line < lines; ++line)
            for (int letter = 0; letter < letters; ++letter)
                lineShapes[line].quad(atlas.get(), {float(letter * 16 + 30), float(line * 34 + 20), 12, 18},
                                      {float(letter % 16) / 16, float(letter / 16) / 16, 12 / 256.0f, 18 / 256.0f});
    }
    void draw(Painter& painter) override {
        for (const Shape& line : lineShapes) painter.draw(line, transform().localToWorld());
    }
};

class Spin : public Component {
public:
    COMPONENT(Spin)
    void onFrame() override {
        // Turns the children and not its own object, so it belongs on the parent of the sprites.
        const auto& objects = object().children();
        // Adding the index gives each sprite an angle of its own, in radians. All transforms
        // change in every frame, so no result of the last frame can be reused for them.
        for (size_t at = 0; at < objects.size(); ++at)
            objects[at]->transform().setLocalRotation(glm::angleAxis(turn + float(at), Vector3(0, 0, 1)));
        turn += 0.02f;
    }
    float turn = 0;
};

void sprites(benchmark::State& state) {
    const Content content;
    const uint32_t colours[] = {0x3040ff, 0x40c0ff, 0xffa040, 0x80ff60};
    // Written before the loop exists, and loaded further down by the same names without the
    // extension.
    for (int at = 0; at < 4; ++at) content.write("disc" + std::to_string(at) + ".png", disc(32, colours[at]).png());
    Loop loop(content.settings(width, height));
    SceneObject& eye = SceneObject::make("camera");
    // Half the picture's height as orthographic size, with the eye at (640, 360), makes one unit
    // one pixel. The view then runs from (0, 0) to (1280, 720), the range of spots().
    eye.transform().setPosition({width / 2, height / 2, -10});
    Camera& camera = eye.add<Camera>();
    camera.orthographicSize = height / 2;
    camera.clear = Camera::Clear::Colour;
    SceneObject& all = SceneObject::make("sprites");
    all.add<Spin>();
    const auto places = spots();
    for (int at = 0; at < spriteCount; ++at) {
        SceneObject& object = SceneObject::make("sprite", &all);
        object.transform().setLocalPosition({places[at].x, places[at].y, 0});
        object.transform().setLocalScale({100, 100, 1});  // 100 pixels of a sprite are one unit, here they are 100
        // Neighbours in the list have different textures, so the engine has to cope with a mixed
        // order. The plain version has its sprites already grouped by texture.
        object.add<SpriteRenderer>().sprite = Assets::load<Sprite>("disc" + std::to_string(at % 4));
    }
    // The order 1 puts the letters after the sprites, as in the plain version, which draws them
    // last.
    SceneObject::make("page").add<Page>().sortingOrder = 1;
    // Loading and first-time setup happen in these frames and stay out of the measurement.
    loop.frames(3);
    for (auto _ : state) {
        loop.frame();
        // Waits until the drawing is done. Otherwise the time would only cover handing over the
        // commands.
        glFinish();
    }
    state.counters["calls"] = Picture::drawCalls();
}
// Counts the processor time of all threads, since a driver may draw on threads of its own, and
// chooses the number of iterations by real time.
BENCHMARK(sprites)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// ---- The same with plain GLES calls

struct Corner {
    // The offsets in bindBareBuffers() depend on this layout: the place at byte 0, the texture
    // coordinates at 8, the colour at 16, 20 bytes in all.
    float x, y, u, v;
    uint32_t colour;
};

// Leaves the program in use, and spritesBare() relies on that for all its draws. Places are in
// pixels: (640, 360) becomes (0, 0), the middle of the clip space. The sampler is not set, because
// uniforms start at 0, which is the texture unit in use.
void useBareProgram() {
    const auto compile = [](GLenum kind, const char* source) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        return shader;
    };
    const GLuint program = glCreateProgram();
    glAttachShader(program, compile(GL_VERTEX_SHADER, R"(#version 300 es
layout(location = 0) in vec2 place; layout(location = 1) in vec2 at; layout(location = 2) in vec4 tint;
uniform vec2 size; out vec2 uv; out vec4 colour;
void main() { gl_Position = vec4(place / size * 2.0 - 1.0, 0, 1); uv = at; colour = tint; })"));
    glAttachShader(program, compile(GL_FRAGMENT_SHADER, R"(#version 300 es
precision mediump float;
in vec2 uv; in vec4 colour; uniform sampler2D picture; out vec4 result;
void main() { result = texture(picture, uv) * colour; })"));
    glLinkProgram(program);
    glUseProgram(program);
    // Has to follow glUseProgram(), since it sets the uniform of the program in use.
    glUniform2f(glGetUniformLocation(program, "size"), width, height);
}

/// Four discs and the page of letters.
std::array<GLuint, 5> makeBareTextures() {
    std::array<GLuint, 5> textures{};
    glGenTextures(5, textures.data());
    const auto upload = [&](int at, GLenum stored, GLenum format, int side, const void* pixels) {
        glBindTexture(GL_TEXTURE_2D, textures[at]);
        glTexStorage2D(GL_TEXTURE_2D, 1, stored, side, side);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, side, side, format, GL_UNSIGNED_BYTE, pixels);
        // The default filter for shrinking reads mipmaps, and this storage has just one level.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    };
    // The temporary bitmap lives until the end of the whole statement, so its pixels are still
    // valid during the upload.
    for (int at = 0; at < 4; ++at) upload(at, GL_RGBA8, GL_RGBA, 32, disc(32, 0xffffff).pixels.data());
    const std::vector<uint8_t> ink(256 * 256, 160);
    // One byte per texel. Rows of 256 bytes fit the default row alignment of 4.
    upload(4, GL_R8, GL_RED, 256, ink.data());
    return textures;
}

// Leaves the vertex array and both buffers bound for the caller. Indices have 16 bits, so at most
// 16384 quads fit; the 3520 used here end at index 14079.
void bindBareBuffers(int quads) {
    std::vector<uint16_t> indices;
    // Two triangles per quad that share a diagonal. Quad 1 gives 4, 5, 6 and 4, 6, 7.
    for (int at = 0; at < quads; ++at)
        for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(at * 4 + corner));
    GLuint buffers[2], array;
    glGenVertexArrays(1, &array);
    // Bound before the rest, because it records the index buffer and the attributes that are set
    // from here on.
    glBindVertexArray(array);
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    for (int part = 0; part < 3; ++part) glEnableVertexAttribArray(part);
    // Attributes refer to the array buffer bound at this moment. It has no data yet; spritesBare()
    // fills it in each iteration.
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), reinterpret_cast<void*>(8));
    // GL_TRUE scales the bytes to the range 0 to 1, so ~0u arrives in the shader as opaque white.
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner), reinterpret_cast<void*>(16));
}

// Writes lines * letters * 4 = 6080 corners, for which the caller must have room. The order of
// corners fits the indices of bindBareBuffers().
void placeLetters(Corner* corner) {
    for (int line = 0; line < lines; ++line)
        for (int letter = 0; letter < letters; ++letter, corner += 4) {
            const float x = float(letter * 16 + 30), y = float(line * 34 + 20);
            const float u = float(letter % 16) / 16, v = float(letter / 16) / 16;
            corner[0] = {x, y, u, v, ~0u};
            corner[1] = {x, y + 18, u, v + 18 / 256.0f, ~0u};
            corner[2] = {x + 12, y + 18, u + 12 / 256.0f, v + 18 / 256.0f, ~0u};
            corner[3] = {x + 12, y, u + 12 / 256.0f, v, ~0u};
        }
}

void placeSprites(Corner* corner, const std::vector<Spot>& places, float turn) {
    for (size_t at = 0; at < places.size(); ++at, corner += 4) {
        // Half a side of the 32-pixel disc, turned by the sprite's angle. Each corner is the spot
        // plus or minus this vector and its perpendicular, so one sine and one cosine are enough.
        // At angle 0 this is (16, 0), and the corners lie 16 pixels from the spot in both
        // directions.
        const float x = std::cos(turn + float(at)) * 16, y = std::sin(turn + float(at)) * 16;
        const Spot spot = places[at];
        corner[0] = {spot.x - x + y, spot.y - y - x, 0, 0, ~0u};
        corner[1] = {spot.x - x - y, spot.y - y + x, 0, 1, ~0u};
        corner[2] = {spot.x + x - y, spot.y + y + x, 1, 1, ~0u};
        corner[3] = {spot.x + x + y, spot.y + y - x, 1, 0, ~0u};
    }
}

void spritesBare(benchmark::State& state) {
    const Content content;
    // Never runs a frame here. It is needed because the GL calls below require a context.
    Loop loop(content.settings(width, height));
    constexpr int quads = spriteCount + lines * letters;
    useBareProgram();
    const std::array<GLuint, 5> textures = makeBareTextures();
    bindBareBuffers(quads);
    std::vector<Corner> corners(quads * 4);
    // The letters stand still, so they are written once, behind the 8000 corners of the sprites.
    // The loop rewrites only the part before them.
    placeLetters(&corners[spriteCount * 4]);
    const auto places = spots();
    float turn = 0;
    RenderTexture target(width, height);
    for (auto _ : state) {
        placeSprites(corners.data(), places, turn);
        turn += 0.02f;
        glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer());
        glViewport(0, 0, width, height);
        glDisable(GL_SCISSOR_TEST);
        glClearColor(0.1f, 0.12f, 0.2f, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        // Sends all 14080 corners again, 281600 bytes. Replacing the whole store lets the driver
        // supply new memory instead of waiting for draws that still read the old.
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(Corner)), corners.data(), GL_STREAM_DRAW);
        int start = 0;
        for (int at = 0; at < 5; ++at) {
            // 500 sprites for each disc, then the 1520 letters. Together they have to make up
            // `quads`.
            const int count = at < 4 ? spriteCount / 4 : lines * letters;
            glBindTexture(GL_TEXTURE_2D, textures[at]);
            // The offset is in bytes: a quad has six indices of two bytes, so the second disc
            // starts at 500 * 12 = 6000.
            glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_SHORT, reinterpret_cast<void*>(size_t(start) * 12));
            start += count;
        }
        glFinish();
    }
}
BENCHMARK(spritesBare)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// ---- The border

/// The yardstick for PlayableArea.cpp: the least that its opaque border needs. Enlarge, blur in five passes, combine.
class Border : public Pass {
public:
    void execute(const PassTarget& target) override {
        // Fits only the 2400 by 1080 picture of borderChain(): 1920 pixels in the middle and 240
        // on each side.
        const Rect safe{240, 0, 1920, 1080};
        const Vector2 size = target.camera.targetSize();
        constexpr float enlarged = 1.25f;
        for (auto& texture : small) Passes::prepare(texture, 640, 360, Texture::Filter::Linear);
        // Keeps the enlargement centred on the safe area. Here it is 1200 * 0.25 / (1.25 * 2400) =
        // 0.1, and 0.1 for the height as well. With the scale 0.8, the copy reads from 0.1 to 0.9
        // of the picture.
        const Vector2 centre = Vector2(safe.centre()) * (enlarged - 1) / (enlarged * size);
        Passes::copy(target.colour, *small[0], Vector2(1 / enlarged), centre);
        int now = 0;
        // The two textures swap roles after each pass, since a pass cannot read the texture it
        // draws to. After five passes `now` is 1, and small[now] is the one drawn last.
        for (const float offset : {0.5f, 1.5f, 2.5f, 2.5f, 3.5f}) {
            Passes::setGlobal("_BlurOffset", offset);
            Passes::draw(*small[now], *small[1 - now], blur);
            now = 1 - now;
        }
        const Rect inside{safe.x / size.x, 0, safe.width / size.x, 1};
        // Corners and not a size, as fractions of the picture: (0.1, 0, 0.9, 1) for this safe
        // area.
        compose.set("_SafeArea", Vector4(inside.x, inside.y, inside.x + inside.width, inside.y + inside.height));
        compose.set("_GrayStrength", 0.3f);
        compose.set("_Alpha", 1.0f);
        Passes::setGlobal("_BlurTexture", small[now].get());
        Passes::draw(GraphicsDevice::white(), target.colour, compose, inside);
    }

private:
    // Empty until the first execute() prepares them, and then kept for the next ones.
    std::unique_ptr<RenderTexture> small[2];
    Material blur{Shader::find("shaders/blur")}, compose{Shader::find("shaders/border")};
};

void borderChain(benchmark::State& state) {
    const OwnFolder own;
    Loop loop(
        {.content = SOURCE_DIR "/content", .data = own.path, .width = 2400, .height = 1080, .headless = true});
    SceneObject& eye = SceneObject::make("camera");
    eye.transform().setPosition({0, 0, -10});
    Camera& camera = eye.add<Camera>();
    // This function keeps the ownership and hands over only the address, so the texture has to
    // outlive the frames that draw it.
    auto sheet = std::make_unique<Texture>(disc(1000, 0x40c0ff));
    SceneObject::make("disc").add<SpriteRenderer>().sprite = sheet.get();
    loop.frames(2);
    // Made after the loop has started, since its materials look up their shaders while it is
    // constructed.
    auto border = std::make_unique<Border>();
    for (auto _ : state) {
        // Runs only the pass, without a frame around it, on the picture that the two frames above
        // have left on the screen.
        border->execute({camera, Picture::screen()});
        glFinish();
    }
}
BENCHMARK(borderChain)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}
