#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>

#include "engine/core/Accessor.h"
#include "engine/core/Object.h"

namespace Engine {

/// What an operation called by name may be given.
using Argument = std::variant<std::monostate, float, std::string, Ref<Object>>;
template <>
struct ValueText<Argument> {  // none, a number, a text, or true and false for 1 and 0
    static bool read(Argument& to, const Json& from, Reader& reader);
};

/// What the engine knows of a class: how one is made, its fields, and which callbacks it really has.
class Class {
public:
    const char* name;
    const std::type_info* pointerType;
    std::unique_ptr<Object> (*make)() = nullptr;  // none for an abstract class
    const Fields& (*fields)() = nullptr;
    void* (*cast)(Object*) = nullptr;       // to the class if the object is one, else none
    int order = 0;                          // lower ones get start, frame, after-frame and physics callbacks first
    int createdOrder = 0;                   // the same for the created callback
    uint8_t callbacks = 0;                  // bits of those the class overrides (see Component)
    bool isAsset = false;                   // referred to by address, not by path
    const Class& (*transform)() = nullptr;  // of a component: the kind of Transform that its object has to have
};

/// The classes that authored data can name, and the operations it can call on them.
/// Each folder fills its part in one table: `void registerMotion(Classes& classes) { classes.add<Spin>(); … }`.
class Classes {
public:
    template <class T>
    class Entry {
    public:
        explicit Entry(Classes& classes) : classes(classes) {}
        /// Makes an operation callable by name from buttons, lists and timelines.
        template <class R, class Owner, class... A>
        Entry& operation(const char* name, R (Owner::*function)(A...)) {
            static_assert(sizeof...(A) <= 1);
            classes.addOperation(name, classOf<T>(), [function](Object& object, const Argument& argument) {
                T& self = *static_cast<T*>(classOf<T>().cast(&object));
                (self.*function)(convert<std::decay_t<A>>(argument)...);
            });
            return *this;
        }
        /// A value that is no plain field but can be named like one, by what changes it over time:
        /// `property<&Transform::localScale, &Transform::setLocalScale>("scale")`.
        template <auto reader, auto writer>
        Entry& property(const char* name) {
            classes.addProperty(name, classOf<T>(), Accessor::of<T, reader, writer>());
            return *this;
        }

    private:
        template <class A>
        static A convert(const Argument& argument) {
            if constexpr (std::is_same_v<A, std::string>) {
                return textOf(argument);
            } else if constexpr (std::is_pointer_v<A>) {
                const Ref<Object>* object = std::get_if<Ref<Object>>(&argument);
                return object ? dynamic_cast<A>(object->get()) : nullptr;
            } else {
                return static_cast<A>(numberOf(argument));
            }
        }
        Classes& classes;
    };

    static Classes& all();

    /// Abstract classes are added too where fields refer to them.
    template <class T>
    Entry<T> add() {
        add(classOf<T>());
        return Entry<T>(*this);
    }

    /// By its name, before which its namespace may stand: "Motion.Spin".
    const Class* find(std::string_view name) const;
    const Class* find(const std::type_info& pointerType) const;

    /// Calls the operation on the object; false when its class has none of that name.
    bool call(Object& object, std::string_view operation, const Argument& argument = {}) const;

    /// A value of an object that data names: a property or an authored field, "colour", or a part of one,
    /// "colour.a". It has no accessor when the object has none of that name.
    struct Value {
        void* self = nullptr;
        Accessor accessor;
        int part = 0, parts = 0;  // of the accessor's numbers
    };
    Value value(Object& object, std::string_view name) const;

private:
    using Operation = std::function<void(Object&, const Argument&)>;
    struct Data;

    Classes();
    void add(const Class& type);
    void addOperation(const char* name, const Class& owner, Operation operation);
    void addProperty(const char* name, const Class& owner, Accessor accessor);
    static std::string textOf(const Argument& argument);
    static float numberOf(const Argument& argument);

    std::unique_ptr<Data> data;
};

}
