/*
 * Turns the words of a play into objects, labels, numbers and field values, and throws where
 * nothing fits. Active objects are looked up by their exact path first, then by a looser one that
 * may leave out groups; the lookups for a tap and for a field start from that. Labels are matched
 * by their displayed text, with the help of translations if the game provides them. Several of the
 * errors also suggest what the scene does contain.
 */
#include "engine/play/Named.h"

#include <algorithm>
#include <stdexcept>

#include "engine/bodies/Collider3D.h"
#include "engine/core/Numbers.h"
#include "engine/core/Similar.h"
#include "engine/files/Assets.h"
#include "engine/play/Look.h"
#include "engine/scene/Place.h"
#include "engine/scene/Scenes.h"
#include "engine/shapes/TouchShape.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace Engine {

float Named::number(const std::string& word) {
    const auto value = numberOfText<float>(word);
    if (!value)
        throw std::runtime_error("\"" + word + "\" is not a number; a name with blanks needs quotation marks");
    return *value;
}

namespace {

/// Whether the object stands below all others that the path names, with any groups in between.
bool isBelow(const SceneObject& object, std::string_view path) {
    // Matches the path from its end while climbing from the object. Take "Room/Cup" and a Cup in
    // Room/Group/Shelf: Cup matches and end moves from 8 to 4, Shelf and Group are passed over,
    // then Room matches with begin at 0, so the answer is true.
    size_t end = path.size();
    for (const SceneObject* place = &object; place; place = place->parent()) {
        const size_t slash = path.rfind('/', end - 1), begin = slash == path.npos ? 0 : slash + 1;
        if (place->name() == path.substr(begin, end - begin)) {
            if (begin == 0) return true;
            end = slash;
        } else if (end == path.size()) {
            // The last name must be the object's own; names can be passed over only further up.
            return false;
        }
    }
    return false;
}

}

SceneObject& Named::object(const std::string& path) {
    if (SceneObject* object = Scenes::findObject(path)) return *object;
    // A slash after the first character means that a parent is named too. With a slash at the end,
    // the last name would be empty.
    if (path.find('/', 1) != path.npos && !path.ends_with('/'))  // plays outlive the groups of a screen
        for (const Transform* place : Scenes::findAll<Transform>())
            if (isBelow(place->object(), path)) return place->object();
    const std::string problem = "there is no active object \"" + path + "\"";
    Similar similar(path);
    for (const Transform* place : Scenes::findAll<Transform>()) {
        // Helps when a play gives the caption of a control where the name of its object belongs.
        if (says(place->object(), path))
            throw std::runtime_error(problem + ", but \"" + place->object().path() + "\" has this text");
        similar.add(place->object().path());
    }
    throw std::runtime_error(problem + similar.suggestion());
}

SceneObject& Named::touchable(const std::string& path) {
    const auto canBeTouched = [](const SceneObject& object) {
        return Canvas::around(&object) || object.getBelow<TouchShape>() || object.getBelow<Collider3D>();
    };
    // Throws if nothing has this name. After that there is always a result: the first object, if
    // no other of this name can be touched either.
    SceneObject& first = object(path);
    if (!canBeTouched(first))
        for (const Transform* place : Scenes::findAll<Transform>())
            if (isBelow(place->object(), path) && canBeTouched(place->object())) return place->object();
    return first;
}

SceneObject& Named::anyObject(const std::string& path) {
    // Active objects go first, so an inactive one with the same path doesn't hide them.
    if (SceneObject* object = Scenes::findObject(path)) return *object;
    for (const auto& scene : Scenes::loaded())
        for (SceneObject* root : scene->roots())
            if (SceneObject* found = root->findFromHere(path)) return *found;
    throw std::runtime_error("there is no object \"" + path + "\"");
}

SceneObject& Named::label(const std::string& text) {
    SceneObject* first = nullptr;
    for (const Label* label : Scenes::findAll<Label>()) {
        if (!isText(label->text, text)) continue;
        const auto* control = label->object().getAbove<Selectable>();
        // A label outside of any control is taken at once. One whose control is out of reach is
        // only remembered, as a later label with the same text may be better.
        if (!control || Look::isWithinReach(*control)) return label->object();
        if (!first) first = &label->object();
    }
    if (first) return *first;
    std::vector<std::string> seen = Look::texts();
    // Part of a text was given, so suggest the whole one.
    const auto others =
        std::ranges::stable_partition(seen, [&](const std::string& one) { return one.find(text) != one.npos; });
    // `others` are the texts that don't contain the searched one. For "Start", with "Start game"
    // and "Quit" displayed, Quit is dropped; if no text contains it, all of them stay as
    // suggestions.
    if (others.begin() != seen.begin()) seen.erase(others.begin(), seen.end());
    std::string instead;
    for (const std::string& one : seen) instead += (instead.empty() ? ", but \"" : ", \"") + one + "\"";
    throw std::runtime_error("nothing says \"" + text + "\"" + instead);
}

namespace {

// Reads the memory as the kind tells, so `value` must point to a field of exactly this type. Other
// kinds give nullopt, and Named::value() goes on with the next component.
std::optional<std::string> textOf(const FieldType& type, const void* value) {
    switch (type.kind) {
        case FieldType::Kind::Text:
            return *static_cast<const std::string*>(value);
        case FieldType::Kind::Bool:
            return *static_cast<const bool*>(value) ? "true" : "false";
        case FieldType::Kind::Int:
            return textOfNumber(*static_cast<const int*>(value));
        case FieldType::Kind::Reference: {
            const auto* asset = dynamic_cast<const Asset*>(type.get(value));
            return asset ? asset->address() : "";
        }
        default:
            return std::nullopt;
    }
}

}

std::string Named::value(const std::string& path, const std::string& property) {
    // "Label.text" gives 5, so the class is Label and the field text. Without a dot this is the
    // whole length, all components are skipped, and the error follows.
    const size_t dot = std::min(property.find('.'), property.size());
    const Class* type = Classes::all().find(property.substr(0, dot));
    for (const auto& component : object(path).components()) {
        if (!type || dot == property.size() || !type->cast(component.get())) continue;
        const std::string name = property.substr(dot + 1);
        // Numbers with an accessor are tried first. It fills an array of up to four floats, and
        // value.part tells which of them is meant.
        if (const Classes::Value value = Classes::all().value(*component, name); value.self) {
            float parts[4];
            value.accessor.get(value.self, parts);
            return textOfNumber(parts[value.part]);
        }
        const Class& own = component->type();
        // Searched in the component's own class, which may be derived from the one that the
        // property names.
        const Field* field = own.fields().find(name);
        const void* place = field ? field->in(own.cast(component.get())) : nullptr;
        if (auto text = field ? textOf(*field->type(), place) : std::nullopt) return *text;
    }
    throw std::runtime_error("\"" + path + "\" has no \"" + property + "\"");
}

bool Named::isText(const std::string& seen, const std::string& text) {
    // An empty std::function throws when called, so wordings is tested first; without it only the
    // exact text counts.
    return seen == text || (wordings && std::ranges::count(wordings(text), seen));
}

}
