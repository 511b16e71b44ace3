/*
 * Makes random actions for tests by walking the described fields of a class and writing a drawn
 * value into each chosen one. A test may take single actions from any() or let fill() write a
 * list, which also makes its endings lead forward. Records and lists are written recursively, and
 * references get a loaded asset or a component of the open scenes. Since all draws come from one
 * generator, the seed and the order of calls decide the result.
 */
#pragma once
#include <random>
#include <vector>

#include "engine/core/Labels.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/ActionsManager.h"

/// Writes random action lists: any class, with anything in any field.
class Author {
public:
    explicit Author(unsigned seed) : numbers(seed) {}

    // A test may put in values of its own, but neither of the two lists may be empty: below(0)
    // would divide by zero.
    std::vector<float> floats{-1.0f, 0.0f, 0.01f, 0.05f, 1.0f, 1e9f};
    std::vector<int> integers{-7, -1, 0, 0, 1, 1, 2, 3, 5, 12, 101};
    bool isThorough = false;  // sets most fields, and all references for which something fits

    int below(int limit) { return int(numbers() % unsigned(limit)); }
    // Takes a vector as well as an initializer_list, as it needs only begin() and size(). Values
    // that stand twice are drawn twice as often.
    template <class List>
    auto oneOf(const List& all) {
        return all.begin()[below(int(all.size()))];
    }

    // Needs a running game whose actions manager knows at least one action.
    std::shared_ptr<Vek::Action> any() {
        const auto& types = Vek::KickStarter::actionsManager().AllActions;
        return any(types[size_t(below(int(types.size())))].fileName);
    }
    std::shared_ptr<Vek::Action> any(std::string_view className) {
        const auto made = Vek::Action::CreateNew(className);
        write(made->type().cast(made.get()), made->type().fields());
        // Comes after the fields are written, so an action is upgraded with the random values in
        // it.
        made->Upgrade();
        return made;
    }
    void fill(Vek::ActionList& list) {
        for (int i = 0, count = 1 + below(6); i < count; ++i) {
            list.actions.push_back(any());
            // The action must already be in the list, because leadOn() finds it there by its
            // index.
            leadOn(list, i);
        }
    }
    /// Avoids endless loops: ten thousand actions per frame would take too long.
    void leadOn(Vek::ActionList& list, int i) {
        for (Vek::ActionEnd& ending : list.actions[size_t(i)]->endings) {
            // From action 2 it goes on with 3, 4 or 5, even if the list ends before that.
            ending.skipAction = i + 1 + below(3);
            ending.skipActionActual = nullptr;
            if (ending.linkedCutscene == &list) ending.linkedCutscene = nullptr;
        }
    }

private:
    void write(void* object, const Engine::Fields& fields) {
        // Three of four fields are written when thorough, otherwise one of two.
        for (const Engine::Field& field : fields)
            if (below(isThorough ? 4 : 2)) write(field.in(object), *field.type());
    }
    void write(void* value, const Engine::FieldType& type) {
        using Kind = Engine::FieldType::Kind;
        switch (type.kind) {
            case Kind::Bool:
                *static_cast<bool*>(value) = below(2);
                break;
            case Kind::Int:
                *static_cast<int*>(value) = oneOf(integers);
                break;
            case Kind::Enumeration:  // files and parameters can't contain other values
                // A drawn number from 0 to 7 that has no label changes nothing.
                if (const int any = below(8); !Engine::labelOfValue(type.name, any).empty())
                    *static_cast<int*>(value) = any;
                break;
            case Kind::Float:
                *static_cast<float*>(value) = oneOf(floats);
                break;
            // The type is spelled out because a template parameter such as List can't be deduced
            // from bare braces.
            case Kind::Text:
                *static_cast<std::string*>(value) = oneOf(std::initializer_list<const char*>{
                    "", "1_1_LastTram", "[var:101]", "[param:0]", "2 % 0", "|:"});
                break;
            case Kind::Record:
                write(value, type.fields());
                break;
            case Kind::List:
                type.resize(value, size_t(below(4)));
                for (size_t i = 0; i < type.count(value); ++i) write(type.at(value, i), *type.item());
                break;
            case Kind::Reference:
                refer(value, type);
                break;
            default:
                break;
        }
    }
    void refer(void* reference, const Engine::FieldType& type) {
        const Engine::Class* target = Engine::Classes::all().find(*type.target);
        std::vector<Engine::Object*> fitting{nullptr};
        if (target && target->isAsset) {
            for (Engine::Asset* asset : Engine::Assets::allLoaded())
                if (target->cast(asset)) fitting.push_back(asset);
        } else if (target) {
            for (const Engine::Transform* place : Engine::Scenes::findAll<Engine::Transform>(true))
                if (Engine::Object* found = place->object().get(*target)) fitting.push_back(found);
        }
        // Null stands first and goes only if something else is left to choose, so the draw never
        // meets an empty list.
        if (isThorough && fitting.size() > 1) fitting.erase(fitting.begin());
        Engine::Object* chosen = fitting[size_t(below(int(fitting.size())))];
        // Here chosen can be set only if target is, as nothing but null is collected without a
        // target.
        type.set(reference, chosen, chosen ? target->cast(chosen) : nullptr);
    }

    std::mt19937 numbers;
};
