// A picture's way from its file to the device, and off it again:
//   loadAtOnce()  reads only its size;
//   want()        lets another thread decode it, while the rest of the frame is collected;
//   makeRoom()    on the device, at once if it is drawn in this frame, else no sooner than its pixels are there;
//   finish()      writes these, just before the frame is painted.
#include <algorithm>
#include <cstring>
#include <map>
#include <stdexcept>
#include <tuple>
#include <utility>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "engine/picture/Pages.h"
#include "engine/picture/PictureSize.h"
#include "engine/picture/Texture.h"

namespace Engine {

namespace {

CompactBitmap premultiplied(CompactBitmap image) {
    std::vector<uint8_t>& pixels = image.colours.empty() ? image.pixels : image.colours;
    for (uint8_t *pixel = pixels.data(), *end = pixel + pixels.size(); pixel != end; pixel += 4) {
        const unsigned alpha = pixel[3];
        if (alpha == 255) continue;
        if (alpha == 0)
            std::memset(pixel, 0, 4);
        else
            for (int part = 0; part < 3; ++part) pixel[part] = uint8_t((pixel[part] * alpha + 127) / 255);
    }
    return image;
}

/// A chequered placeholder for a picture that can't be read, so that the fault is obvious.
CompactBitmap checks(int width, int height) {
    CompactBitmap image{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4, 255), {}};
    for (size_t at = 0; at < image.pixels.size() / 4; ++at)
        if ((at % size_t(width) / 16 + at / size_t(width) / 16) % 2) image.pixels[at * 4 + 1] = 60;
    return image;
}

std::map<int, Texture*> loaded;      // those from files whose pixels are on the device, by instance id
bool hasGrown = false;               // since forgetUnseen() last looked
std::vector<Texture*> beingDecoded;  // in the order in which they were wanted

}

Texture::Texture(Bitmap image) {
    width_ = image.width;
    height_ = image.height;
    makeRoom();
    onDevice.write(premultiplied({width_, height_, std::move(image.pixels), {}}));
}

Texture::~Texture() {
    if (decoding.isValid()) decoding.take();
    std::erase(beingDecoded, this);
    loaded.erase(instanceID());
}

// ---- To the device

/// Most pictures of a scene are shown late or never, so this only reads their size.
void Texture::loadAtOnce(const std::string& file) {
    if (const auto size = sizeOfPicture(Files::readPath(file).value_or(""))) {
        std::tie(width_, height_) = *size;
    } else {
        Asset::loadAtOnce(file);
    }
}

void Texture::want() const {
    auto& self = const_cast<Texture&>(*this);
    self.seen = Time::frame();
    if (hasRoom() || width_ <= 0 || decoding.isValid()) return;
    self.decoding = Jobs::start([&self, file = Assets::fileOf(address())] { self.decode(file); }, 1);
    beingDecoded.push_back(&self);
}

Texture& Texture::needed() const {
    want();
    auto& self = const_cast<Texture&>(*this);
    if (!hasRoom() && width_ > 0) self.makeRoom();
    return self;
}

void Texture::makeRoom() {
    onDevice.reserve(width_, height_);
    if (address().empty()) return;
    loaded[instanceID()] = this;
    hasGrown = true;
}

void Texture::decode(const std::string& file) {
    try {
        decoded = premultiplied(CompactBitmap::read(file));
        if (width_ > 0 && (decoded.width != width_ || decoded.height != height_))
            throw std::runtime_error("its size has changed since the game began to use it");
    } catch (const std::exception& error) {
        fault = error.what();
        decoded = width_ > 0 ? checks(width_, height_) : checks(64, 64);
    }
}

void Texture::awaitPixels() {
    for (Texture* one : std::vector(beingDecoded))
        if (one->hasRoom()) one->finish();
}

/// Bit by bit, so that no frame takes long.
void Texture::takeSomeWanted() {
    constexpr int atOnce = 1'000'000;  // pixels, or one larger picture
    int pixels = 0;
    for (Texture* next : std::vector(beingDecoded)) {
        if (next->hasRoom()) continue;
        const int more = next->width_ * next->height_;
        if (!next->decoding.isDone() || (pixels > 0 && pixels + more > atOnce)) return;
        next->finish();
        pixels += more;
    }
}

void Texture::finish() {
    std::erase(beingDecoded, this);
    if (decoding.isValid()) decoding.take();
    if (decoded.width < 1) throw std::runtime_error("a Texture is a picture's own file; a part of one is a Sprite");
    if (const std::string told = std::exchange(fault, {}); !told.empty())
        Log::warning("The picture \"" + address() + "\" can't be shown: " + told);
    width_ = decoded.width;
    height_ = decoded.height;
    if (!hasRoom()) makeRoom();
    onDevice.write(std::exchange(decoded, {}));
}

bool Texture::isAnyWanted() {
    return !std::ranges::all_of(beingDecoded, &Texture::hasRoom);
}

// ---- Off the device

void Texture::forgetUnseen(size_t mostBytes) {
    if (!std::exchange(hasGrown, false) && mostBytes > 0) return;
    std::erase_if(loaded, [](const auto& one) { return !one.second->hasRoom(); });
    std::vector<Texture*> large;
    for (const auto& [id, one] : loaded)
        if (std::max(one->width_, one->height_) > Pages::longestPicture) large.push_back(one);
    std::ranges::sort(large, std::ranges::greater(), &Texture::seen);
    size_t bytes = 0;
    for (Texture* one : large) {
        bytes += size_t(one->width_) * size_t(one->height_) * 4;
        if (bytes > mostBytes && one->seen < Time::frame()) one->onDevice.release();
    }
}

void Texture::forgetScene() {
    static int64_t begun = 0;
    forgetUnseen(0);
    for (const auto& [id, one] : loaded)
        if (one->seen < begun) one->onDevice.release();
    Pages::dropEmpty();
    begun = Time::frame();
}

}
