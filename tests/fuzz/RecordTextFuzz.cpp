// Feeds damaged saves to the reader. It must either reject them or return a record that can be written and read
// again, and must never use more memory than a fixed multiple of their length.
//
//   record_text_fuzz [seconds] [seed]     damages valid saves at random; the tests run it for a few seconds
//
// For thorough testing, build with -DSANITIZE=ON and run it for hours, or use clang's fuzzer in the build folder:
//
//   clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -DLIBFUZZER -Iinclude/engine -Iinclude/vekworks
//       ../tests/fuzz/RecordTextFuzz.cpp ../vekworks/savetext/*.cpp ../engine/core/*.cpp -lpugixml -o fuzz
//   ./fuzz -max_len=65536 CORPUS_FOLDER
#include <malloc.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <new>
#include <random>

#include "engine/core/ClassOf.h"
#include "vekworks/save/records/SaveData.h"
#include "vekworks/save/records/SingleLevelData.h"
#include "vekworks/savetext/Base64.h"
#include "vekworks/savetext/RecordText.h"

using namespace Vek;

namespace {

size_t taken = 0, mostTaken = 0;

void check(bool holds, const char* what) {
    if (holds) return;
    std::fprintf(stderr, "%s\n", what);
    std::abort();
}

template <class T>
void feed(std::string_view text, bool isXml) {
    const size_t before = mostTaken = taken;
    T record;
    const Refusal refusal =
        isXml ? RecordText::readXml(text, &record, *Engine::typeOf<T>()) : RecordText::read(text, record);
    check(mostTaken - before < 64 * text.size() + 262144, "too much memory");
    if (refusal) return;
    const std::string again = RecordText::write(record);
    T same;
    check(!RecordText::read(again, same), "what was read can't be kept");
    check(RecordText::write(same) == again, "what was read changes when it is kept");
}

}

#ifndef LIBFUZZER  // libFuzzer has its own main()
void* operator new(size_t size) {
    void* block = std::malloc(size);
    if (!block) throw std::bad_alloc();
    taken += malloc_usable_size(block);
    mostTaken = std::max(mostTaken, taken);
    return block;
}
void operator delete(void* block) noexcept {
    taken -= malloc_usable_size(block);
    std::free(block);
}
void operator delete(void* block, size_t) noexcept {
    operator delete(block);
}
#endif

/// The first byte selects what the rest is read as.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    const std::string_view input(reinterpret_cast<const char*>(data) + 1, size - 1);
    switch (data[0] % 4) {
        case 0:
            feed<SaveData>(Base64::encode(input), false);
            break;
        case 1:
            feed<std::vector<SingleLevelData>>(Base64::encode(input), false);
            break;
        case 2:
            feed<SaveData>(input, true);
            break;
        case 3:  // usually no Base64 at all
            feed<std::vector<SingleLevelData>>(input, false);
            break;
    }
    return 0;
}

#ifndef LIBFUZZER
namespace {

std::vector<std::string> validSaves() {
    SaveData save;
    save.mainData.menuLockData = "3:1|4:0";
    save.mainData.persistentScriptData.resize(2);
    save.playerData.resize(2);
    save.playerData[1].playerScriptData.resize(1);
    std::vector<SingleLevelData> scenes(3);
    scenes[1].allScriptData.resize(3);
    scenes[1].allScriptData[1].data = "data";
    scenes[2].allTransformData.resize(2);
    return {
        std::string(1, '\0') + *Base64::decode(RecordText::write(save)),
        std::string(1, '\1') + *Base64::decode(RecordText::write(scenes)),
        "\x02<?xml version=\"1.0\"?><SaveData><mainData><timeScale>1</timeScale></mainData><playerData><PlayerData>"
        "<playerIdleAnim>a&amp;b</playerIdleAnim></PlayerData></playerData></SaveData>"};
}

void damage(std::string& save, const std::string& other, std::mt19937& random) {
    const auto below = [&](size_t end) { return size_t(random()) % std::max<size_t>(end, 1); };
    for (size_t changes = 1 + below(4); changes > 0 && save.size() > 8; --changes) {
        const size_t at = 1 + below(save.size() - 5), count = 1 + below(64);
        constexpr int32_t limits[] = {0, 1, -1, 2, 3, 4, 255, 256, INT32_MAX, INT32_MIN, 0x10000000};
        switch (below(6)) {
            case 0:
                save[at] = char(random());
                break;
            case 1:
                save[at] = char(below(15));
                break;
            case 2:
                std::memcpy(&save[at], &limits[below(std::size(limits))], 4);
                break;
            case 3:
                save.erase(at, count);
                break;
            case 4:
                save.insert(at, save, 1 + below(save.size() - 1), count);
                break;
            case 5:
                save.insert(at, other, 1 + below(other.size() - 1), count);
                break;
        }
    }
}

}

int main(int count, char** words) {
    const double seconds = count > 1 ? std::atof(words[1]) : 10;
    const auto seed = count > 2 ? unsigned(std::atol(words[2])) : std::random_device()();
    std::printf("seed %u\n", seed);
    std::fflush(stdout);
    std::mt19937 random(seed);
    const std::vector<std::string> valid = validSaves();
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    size_t fed = 0;
    for (; std::chrono::steady_clock::now() < end; ++fed) {
        std::string save = valid[random() % valid.size()];
        damage(save, valid[random() % valid.size()], random);
        LLVMFuzzerTestOneInput(reinterpret_cast<const uint8_t*>(save.data()), save.size());
    }
    std::printf("%zu saves\n", fed);
}
#endif
