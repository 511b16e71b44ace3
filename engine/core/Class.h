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

/// The argument of an operation that is called by name.
using Argument = std::variant<std::monostate, float, std::string, Ref<Object>>;
template <>
struct ValueText<Argument> {  // nothing, a number or a text; true and false are read as 1 and 0
    static bool read(Argument& to, const Json& from, Reader& reader);
};

/// What the engine knows of a class: how to create an object, its fields, and which callbacks it overrides.
class Class {
public:
    const char* name;
    const std::type_info* pointerType;
    std::unique_ptr<Object> (*make)() = nullptr;  // null for an abstract class
    const Fields& (*fields)() = nullptr;
    void* (*cast)(Object*) = nullptr;       // to this class; null if the object is of another one
    int order = 0;                          // lower ones get their callbacks first
    int createdOrder = 0;                   // the same, but only for onCreated
    uint8_t callbacks = 0;                  // a bit for each one that the class overrides (see Component)
    bool isAsset = false;                   // referred to by address, not by path
    const Class& (*transform)() = nullptr;  // for a component: the kind of Transform that its object must have
};

/// The classes that authored data can name, and the operations it can call on them. Each folder registers its own
/// in one table: `void registerMotion(Classes& classes) { classes.add<Spin>(); … }`.
class Classes {
public:
    template <class T>
    class Entry {
    public:
        explicit Entry(Classes& classes) : classes(classes) {}
        /// Lets buttons, lists and timelines call this operation by name.
        template <class R, class Owner, class... A>
        Entry& operation(const char* name, R (Owner::*function)(A...)) {
            static_assert(sizeof...(A) <= 1);
            classes.addOperation(name, classOf<T>(), [function](Object& object, const Argument& argument) {
                T& self = *static_cast<T*>(classOf<T>().cast(&object));
                (self.*function)(convert<std::decay_t<A>>(argument)...);
            });
            return *this;
        }
        /// Lets animations and the like change a value by name although it is no plain field:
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

    /// Add an abstract class too if fields refer to it.
    template <class T>
    Entry<T> add() {
        add(classOf<T>());
        return Entry<T>(*this);
    }

    /// The name may begin with a namespace: "Motion.Spin".
    const Class* find(std::string_view name) const;
    const Class* find(const std::type_info& pointerType) const;

    /// Calls the operation on the object; false when its class has none of that name.
    bool call(Object& object, std::string_view operation, const Argument& argument = {}) const;

    /// A value of an object by its name in data: a property or authored field, "colour", or one number of it,
    /// "colour.a". Without an accessor, the object has no such value.
    struct Value {
        void* self = nullptr;
        Accessor accessor;
        int part = 0, parts = 0;  // which of the accessor's numbers it covers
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
