// One frame of the street during play, with all its screens, compared with its plain draw calls: the graphics calls
// of that frame are recorded and repeated. It should need at most 1.5 times their processor time.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <dlfcn.h>

#include <algorithm>
#include <ctime>
#include <functional>
#include <vector>

#include "OwnFolder.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Picture.h"
#include "engine/scene/Scenes.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "vekworks/Classes.h"

namespace {
using Tape = std::vector<std::function<void()>>;
Tape* tape = nullptr;  // set while recording
}

// Wraps the graphics functions that the engine calls.
#define TAPED(name, parameters, ...)                                                           \
    extern "C" void name parameters {                                                          \
        static const auto device = reinterpret_cast<decltype(&name)>(dlsym(RTLD_NEXT, #name)); \
        if (tape) tape->push_back([=] { device(__VA_ARGS__); });                               \
        device(__VA_ARGS__);                                                                   \
    }
// Each wrapper carries the name of a library function, so the engine's call lands here, and
// RTLD_NEXT finds the real function behind it, once, at the first call. The arguments are copied
// into the tape. For the two functions with a pointer only the address is kept, which suffices
// while it is an offset into a bound buffer. A function missing from this list is not recorded, so
// a new one used in the frame must be added.
TAPED(glActiveTexture, (GLenum unit), unit)
TAPED(glBindBuffer, (GLenum target, GLuint buffer), target, buffer)
TAPED(glBindFramebuffer, (GLenum target, GLuint framebuffer), target, framebuffer)
TAPED(glBindTexture, (GLenum target, GLuint texture), target, texture)
TAPED(glBindVertexArray, (GLuint array), array)
TAPED(glBlendFunc, (GLenum from, GLenum to), from, to)
TAPED(glClear, (GLbitfield what), what)
TAPED(glClearColor, (GLfloat r, GLfloat g, GLfloat b, GLfloat a), r, g, b, a)
TAPED(glColorMask, (GLboolean r, GLboolean g, GLboolean b, GLboolean a), r, g, b, a)
TAPED(glDepthFunc, (GLenum test), test)
TAPED(glDepthMask, (GLboolean writes), writes)
TAPED(glDisable, (GLenum what), what)
TAPED(glDrawArrays, (GLenum kind, GLint first, GLsizei count), kind, first, count)
TAPED(glDrawElements, (GLenum kind, GLsizei count, GLenum type, const void* at), kind, count, type, at)
TAPED(glEnable, (GLenum what), what)
TAPED(glEnableVertexAttribArray, (GLuint part), part)
TAPED(glScissor, (GLint x, GLint y, GLsizei width, GLsizei height), x, y, width, height)
TAPED(glStencilFunc, (GLenum test, GLint value, GLuint mask), test, value, mask)
TAPED(glStencilMask, (GLuint mask), mask)
TAPED(glStencilOp, (GLenum fails, GLenum isBehind, GLenum passes), fails, isBehind, passes)
TAPED(glUniform1f, (GLint at, GLfloat x), at, x)
TAPED(glUniform1i, (GLint at, GLint x), at, x)
TAPED(glUniform2f, (GLint at, GLfloat x, GLfloat y), at, x, y)
TAPED(glUniform3f, (GLint at, GLfloat x, GLfloat y, GLfloat z), at, x, y, z)
TAPED(glUniform4f, (GLint at, GLfloat x, GLfloat y, GLfloat z, GLfloat w), at, x, y, z, w)
TAPED(glUseProgram, (GLuint program), program)
TAPED(glVertexAttrib4f, (GLuint part, GLfloat x, GLfloat y, GLfloat z, GLfloat w), part, x, y, z, w)
TAPED(glVertexAttribPointer, (GLuint part, GLint size, GLenum type, GLboolean whole, GLsizei step, const void* at),
      part, size, type, whole, step, at)
TAPED(glViewport, (GLint x, GLint y, GLsizei width, GLsizei height), x, y, width, height)
#undef TAPED

extern "C" void glBufferData(GLenum target, GLsizeiptr size, const void* data, GLenum use) {
    static const auto device = reinterpret_cast<decltype(&glBufferData)>(dlsym(RTLD_NEXT, "glBufferData"));
    const auto* bytes = static_cast<const char*>(data);
    // Written out because the bytes must be copied: the caller's memory need only last for this
    // call, while the tape is played many times later. The copy is made only while recording.
    if (tape)
        tape->push_back(
            [=, kept = std::vector<char>(bytes, bytes + size)] { device(target, size, kept.data(), use); });
    device(target, size, data, use);
}

namespace {

template <class Work>
double processorTime(const Work& work) {
    const auto now = [] {
        timespec time{};
        // Counts the processor time of all threads of the process, but not the time spent waiting.
        // 2 s and 500,000,000 ns give 2.5.
        clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    };
    const double begun = now();
    work();
    // Graphics calls may only be queued when they return. Without this, their work could fall into
    // the next measurement.
    glFinish();
    return now() - begun;
}

void streetFrame(benchmark::State& state) {
    using namespace Engine;
    Vek::registerClasses();
    registerGame();
    const OwnFolder own;
    Loop loop({.content = SOURCE_DIR "/content", .data = own.path, .headless = true});
    Qarn::Bootup::Bootup::PassBy();
    Scenes::open("1_1_EndOfTheLine_Search");
    loop.frames(300);  // the fade-in is over, and Mara stands still
    Tape calls;
    // Records a single frame, which is also drawn as usual. The tape must be taken away before the
    // loop below, or the timed frames would be recorded too and pay for it.
    tape = &calls;
    loop.frame();
    tape = nullptr;
    glFinish();
    // Larger than any real time, so the first iteration replaces both.
    double frame = 1e9, bare = 1e9;
    for (auto _ : state) {
        const double time = processorTime([&] { loop.frame(); });
        frame = std::min(frame, time);
        // The frame and its bare calls are timed in turn, so a change in the processor's speed
        // affects both. The least of each is kept because disturbances only add time. The tape
        // names textures, buffers and programs by number, so the loop and its scene must stay open
        // while it is played.
        bare = std::min(bare, processorTime([&] {
                            for (const auto& call : calls) call();
                        }));
        // The reported time is the mean processor time of the frames; the counters below use the
        // least times instead.
        state.SetIterationTime(time);
    }
    state.counters["calls"] = Picture::drawCalls();
    state.counters["bare ms"] = 1000 * bare;
    // A frame of 3 ms over bare calls of 2 ms gives 1.5.
    state.counters["times its calls"] = frame / bare;
}
BENCHMARK(streetFrame)->UseManualTime()->Iterations(200)->Unit(benchmark::kMillisecond);

}
