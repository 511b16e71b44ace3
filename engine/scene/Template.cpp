/*
 * Loading a template only puts it on a waiting list. Its object is built from the file by the
 * first call of object(), or by step(), which works through the list frame by frame. The build
 * fills a Scene of the template's own, whose roots the destructor deletes. The stage tells
 * references that lead back here during a build from later ones, and isUsed() subtracts the
 * references that the object's own components hold.
 */
#include "engine/scene/Template.h"

#include <functional>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneReader.h"

namespace Engine {

namespace {
// Pointers without ownership. A template enters in read() and leaves when it is made or destroyed.
std::vector<Template*> unmade;
}

Template::~Template() {
    std::erase(unmade, this);
    for (SceneObject* root : objects.roots_) delete root;
}

bool Template::isIn(const std::string& file) {
    std::string text = Files::readPath(file).value_or("");
    if (text.find("\"Template\"") == text.npos) return false;  // as most others, which needn't be parsed
    // The word can also stand deeper in the file, so the class at the top level decides.
    try {
        const Json content = Reader(file).parse(std::move(text));
        return content.is_object() && content.value("class", Json()) == className;
    } catch (const std::runtime_error&) {  // whoever loads it is told why
        return false;
    }
}

/// The content isn't kept: few templates are made in the frame in which they are loaded.
void Template::read(Reader&, const Json&) {
    // The stage stays InFile, and makeObject() finds the file again by the address.
    unmade.push_back(this);
}

void Template::step() {
    if (Time::frame() > 1 && !unmade.empty()) unmade.back()->object();
}

const SceneObject& Template::object() const {
    if (isWaiting()) const_cast<Template*>(this)->makeObject();
    return *objects.roots().front();
}

void Template::makeObject() {
    // Set before anything is read, so that a reference back to this template doesn't start a
    // second build.
    stage = Stage::BeingMade;
    std::erase(unmade, this);
    const std::string file = Assets::fileOf(address());
    Reader reader(file);
    try {
        auto text = Files::readPath(file);
        if (!text) throw std::runtime_error("it cannot be read");
        const Json content = reader.parse(std::move(*text));
        if (!content.contains("object")) throw std::runtime_error("a template needs an \"object\"");
        SceneReader(objects, reader).read(content["object"]);
        if (objects.roots_.size() > 1) reader.warn("a template has one object, so only the first of these is made");
    } catch (const std::exception& error) {
        // Errors end here as warnings. Roots made before them stay, and the stage still becomes
        // Made, so a faulty file isn't read again.
        reader.warn(error.what());
    }
    if (objects.roots_.empty()) SceneReader(objects, reader).read(Json::object());  // callers expect one
    stage = Stage::Made;
}

/// Assets can refer to the object, too.
Object* Template::meantBy(const Class& target) {
    if (&target != &classOf<SceneObject>()) return Asset::meantBy(target);
    // For example, A's file needs B, and B's names A before A has a root. object() would then call
    // front() on an empty list.
    if (isBeingMade() && objects.roots().empty())
        throw std::runtime_error("\"" + address() +
                                 "\" is made from a template that needs this file, so it can't be named here");
    return const_cast<SceneObject*>(&object());
}

namespace {

/// How many references to the object are in these fields.
uint32_t countReferences(const Fields& fields, const void* owner, const Object& object) {
    using Kind = FieldType::Kind;
    // A std::function, because the lambda calls itself for the items of a list.
    const std::function<uint32_t(const FieldType&, void*)> countIn = [&](const FieldType& type, void* value) {
        uint32_t count = type.kind == Kind::Reference && type.get(value) == &object;
        if (type.kind == Kind::Record) count = countReferences(type.fields(), value, object);
        if (type.kind == Kind::List)
            for (size_t i = 0; i < type.count(value); ++i) count += countIn(*type.item(), type.at(value, i));
        if (Object* owned = type.kind == Kind::Owned ? type.get(value) : nullptr)
            count = countReferences(owned->type().fields(), owned->type().cast(owned), object);
        return count;
    };
    uint32_t count = 0;
    for (const Field& field : fields) count += countIn(*field.type(), field.in(const_cast<void*>(owner)));
    return count;
}

}

/// What its own parts refer to doesn't keep it.
bool Template::isUsed() const {
    // A waiting template without references is unused, and one being made is in use. Only a made
    // one gets to the count, so object() can't start a build below.
    if (isReferredTo() || stage != Stage::Made) return isReferredTo() || isBeingMade();
    uint32_t own = 1;  // each object has one itself
    // If two parts refer to the object, own becomes 3. A count of 3 then means unused, and a
    // fourth reference from elsewhere makes it used.
    for (Component* part : object().getAllBelow<Component>(true))
        own += countReferences(part->type().fields(), part->type().cast(part), object());
    return lifeOf(&object())->references > own;
}

}
