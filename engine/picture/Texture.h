#pragma once
#include <string>

#include "engine/frame/Job.h"
#include "engine/picture/DevicePixels.h"

namespace Engine {

/// A picture file, a texture made at run time, or a render target. It can be used wherever a sprite is expected, and
/// then shows all of itself.
class Texture : public Sprite {
public:
    OBJECT_CLASS(Texture)

    enum class Filter : uint8_t { Point, Linear };

    Texture() = default;
    /// Rows go from bottom to top, without padding. Without pixels it is transparent.
    Texture(int width, int height, TextureFormat format = TextureFormat::Colour, const void* pixels = nullptr);
    explicit Texture(Bitmap image);
    ~Texture() override;

    int width() const { return width_; }
    int height() const { return height_; }
    /// Replaces a part. Only for textures made at run time: one from a file loses it when it is loaded again.
    void update(int x, int y, int width, int height, const void* pixels);
    void setFilter(Filter filter);
    Bitmap read() const;

    const Texture* picture() const override { return this; }
    void decode(const std::string& file) override;
    void loadAtOnce(const std::string& file) override;
    void finish() override;

    // For drawing code only.
    /// The pixels may still be on their way: call awaitPixels() before drawing them.
    DevicePixels::Place place() const;
    static void awaitPixels();
    /// Begins to load what will be drawn later. Call takeSomeWanted() once a frame.
    void want() const;
    static void takeSomeWanted();
    static bool isAnyWanted();  // and hasn't arrived yet
    /// The handle of a texture with only this picture. If it was on a shared page, it leaves that.
    unsigned handle() const;
    /// Unloads the large pictures that were drawn longest ago until the others need no more than this. Each is loaded
    /// again when it is next drawn.
    static void forgetUnseen(size_t mostBytes);
    /// Also unloads the small ones that weren't drawn in the scene that is over. There, a page is emptied as a whole.
    static void forgetScene();

protected:
    void allocate(int width, int height, TextureFormat format, const void* pixels);

private:
    /// What is drawn in this frame has room on the device before its pixels are there; what is only wanted, never.
    bool hasRoom() const { return !onDevice.isEmpty(); }
    void makeRoom();
    /// Itself, wanted and with room. Loading doesn't change what it shows, so it happens to const ones, too.
    Texture& needed() const;

    int width_ = 0, height_ = 0;
    TextureFormat format = TextureFormat::Colour;
    DevicePixels onDevice;
    int64_t seen = 0;  // the last frame in which it was drawn or wanted

    Job<void> decoding;     // its file, until finish()
    CompactBitmap decoded;  // the result, and what was wrong with it
    std::string fault;
};

}
