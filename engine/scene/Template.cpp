#include "engine/scene/Template.h"

#include <functional>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/files/Files.h"
#include "engine/scene/SceneReader.h"

namespace Engine {

Template::~Template() {
    for (SceneObject* root : objects.roots_) delete root;
}

bool Template::isIn(const std::string& file) {
    const std::string text = Files::readPath(file).value_or("");
    size_t at = text.find_first_not_of(" \t\r\n{");
    while (at != text.npos && text.compare(at, 2, "//") == 0)
        at = text.find_first_not_of(" \t\r\n{", text.find('\n', at));
    return at != text.npos && std::string_view(text).substr(at).starts_with("\"class\": \"Template\"");
}

void Template::need() const {
    if (isWaiting()) const_cast<Template*>(this)->readFile();
}

bool Template::isComplete() const {
    need();
    return complete;
}

bool Template::hasObject() const {
    need();
    return !objects.roots().empty();
}

const SceneObject& Template::object() const {
    need();
    return *objects.roots().front();
}

namespace {

/// How many references to the object are in these fields.
uint32_t countReferences(const Fields& fields, const void* owner, const Object& object) {
    using Kind = FieldType::Kind;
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
    if (isReferredTo() || isWaiting()) return isReferredTo();
    uint32_t own = 1;  // each object has one itself
    for (Component* part : object().getAllBelow<Component>(true))
        own += countReferences(part->type().fields(), part->type().cast(part), object());
    return lifeOf(&object())->references > own;
}

void Template::readFile() {
    Reader reader(file);
    const auto text = Files::readPath(std::exchange(file, ""));
    try {
        if (!text) throw std::runtime_error("it cannot be read");
        read(reader, reader.parse(*text));
    } catch (const std::exception& error) {
        reader.warn(error.what());
        if (objects.roots_.empty()) SceneReader(objects, reader).read(Json::object());  // callers expect one object
        complete = true;
    }
}

void Template::read(Reader& reader, const Json& from) {
    const auto object = from.find("object");
    if (object == from.end()) throw std::runtime_error("a template needs an \"object\"");
    SceneReader(objects, reader).read(*object);
    if (objects.roots_.empty()) throw std::runtime_error("a template needs an \"object\"");
    if (objects.roots_.size() > 1) reader.warn("a template has one object, so only the first of these is made");
    complete = true;
}

}
