#pragma once
#include <memory>

// FACTORY(CreateNew, timeToPause, willWait) declares
//
//     static std::shared_ptr<Self> CreateNew(decltype(timeToPause) timeToPause, decltype(willWait) willWait);
//
// which creates a Self, sets these fields and leaves all others at their defaults.
#define FACTORY(name, ...)                                                                          \
    static std::shared_ptr<Self> name(FACTORY_EACH(FACTORY_ARGUMENT, FACTORY_COMMA, __VA_ARGS__)) { \
        auto made = std::make_shared<Self>();                                                       \
        FACTORY_EACH(FACTORY_SET, FACTORY_NOTHING, __VA_ARGS__)                                     \
        return made;                                                                                \
    }

#define FACTORY_ARGUMENT(field) decltype(field) field
#define FACTORY_SET(field) made->field = field;
#define FACTORY_COMMA() ,
#define FACTORY_NOTHING()

// A macro can't expand itself, so each step leaves the next one unexpanded for a later pass of the preprocessor.
#define FACTORY_EACH(each, between, ...) __VA_OPT__(FACTORY_PASSES(FACTORY_NEXT(each, between, __VA_ARGS__)))
#define FACTORY_NEXT(each, between, first, ...) \
    each(first) __VA_OPT__(between() FACTORY_AGAIN FACTORY_LATER(each, between, __VA_ARGS__))
#define FACTORY_AGAIN() FACTORY_NEXT
#define FACTORY_LATER ()
#define FACTORY_PASSES(...) FACTORY_PASSES_3(FACTORY_PASSES_3(FACTORY_PASSES_3(__VA_ARGS__)))
#define FACTORY_PASSES_3(...) FACTORY_PASSES_2(FACTORY_PASSES_2(FACTORY_PASSES_2(__VA_ARGS__)))
#define FACTORY_PASSES_2(...) __VA_ARGS__
