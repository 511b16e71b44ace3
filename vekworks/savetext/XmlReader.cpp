/*
 * Fills a record in memory from XML text, guided by the FieldType that describes the record.
 * pugixml parses the whole text first; then XmlBinder walks the tree and the type side by side,
 * going deeper through records and lists and writing straight into the caller's record. The first
 * problem found is kept and turns later reads into no-ops, so a refused record can already be
 * partly filled. The JSON reader for a single SavedText stands at the end.
 */
#include <pugixml.hpp>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/core/Reader.h"
#include "engine/core/Split.h"
#include "vekworks/savetext/Allowance.h"
#include "vekworks/savetext/RecordText.h"
#include "vekworks/savetext/SavedText.h"

namespace Vek {

namespace {

using Engine::Field;
using Engine::FieldType;
using Kind = FieldType::Kind;

class XmlBinder {
public:
    explicit XmlBinder(size_t length) : allowance(length) {}

    void read(const pugi::xml_node& from, void* to, const FieldType& type) {
        // A nil mark counts under any namespace prefix, as in xsi:nil="true". Such an element
        // leaves its target as it was.
        const bool isMissing = std::ranges::any_of(from.attributes(), [](const pugi::xml_attribute& attribute) {
            return std::string_view(attribute.name()).ends_with(":nil") && attribute.as_bool();
        });
        if (isMissing || !problem.empty()) return;
        switch (type.kind) {
            case Kind::Bool:
                readBool(from, *static_cast<bool*>(to));
                break;
            case Kind::Int:
                readNumber(from, *static_cast<int*>(to));
                break;
            case Kind::Long:
                readNumber(from, *static_cast<int64_t*>(to));
                break;
            case Kind::Float:
                readNumber(from, *static_cast<float*>(to));
                break;
            case Kind::Double:
                readNumber(from, *static_cast<double*>(to));
                break;
            case Kind::Text:
                *static_cast<std::string*>(to) = textOf(from);
                break;
            case Kind::Enumeration:
                // The value is written through an int pointer, so an enumeration used as a field
                // must have the size of an int.
                if (const auto value = Engine::valueOfLabel(type.name, Engine::trimmed(textOf(from))))
                    *static_cast<int*>(to) = *value;
                else
                    refuse(from, "no known label");
                break;
            case Kind::Record:
                // Children that match no field are skipped, and fields without an element keep
                // their value. If an element is repeated, the later one is read over the earlier
                // one.
                for (const pugi::xml_node& child : from.children())
                    if (const Field* field = type.fields().find(child.name()))
                        read(child, field->in(to), *field->type());
                break;
            case Kind::List:
                readList(from, to, type);
                break;
            default:
                // SavedText has no kind of its own and is recognised by the address of its type.
                // Other types that get here are left unchanged without a problem being reported.
                if (&type == Engine::typeOf<SavedText>()) *static_cast<SavedText*>(to) = SavedText(textOf(from));
        }
    }

    std::string problem;

private:
    // Joins the direct text parts, because a comment or CDATA section can split them: "ab<!-- x
    // -->cd" gives "abcd".
    static std::string textOf(const pugi::xml_node& node) {
        std::string text;
        for (const pugi::xml_node& part : node.children()) text += part.value();
        return text;
    }

    void refuse(const pugi::xml_node& node, const char* what) {
        if (problem.empty()) problem = std::string("<") + node.name() + "> holds " + what;
    }

    void readBool(const pugi::xml_node& from, bool& to) {
        const std::string text = textOf(from);
        const std::string_view value = Engine::trimmed(text);
        to = value == "true" || value == "1";
        if (!to && value != "false" && value != "0") refuse(from, "neither true nor false");
    }

    template <class T>
    void readNumber(const pugi::xml_node& from, T& to) {
        if (const auto number = Engine::numberOfText<T>(textOf(from)))
            to = *number;
        else
            refuse(from, "no number");
    }

    void readList(const pugi::xml_node& from, void* to, const FieldType& type) {
        const FieldType& item = *type.item();
        const std::string name = RecordText::shortNameOf(item);
        const auto items = from.children(name.c_str());
        const auto count = size_t(std::distance(items.begin(), items.end()));
        // Paid for before the resize, so that a refused list allocates nothing: 1000 items of 64
        // bytes ask for 64000. Nested lists draw on the same allowance.
        if (!allowance.Spend(count * item.size)) {
            refuse(from, "more than its length can account for");
            return;
        }
        type.resize(to, count);
        size_t index = 0;
        for (const pugi::xml_node& child : items) read(child, type.at(to, index++), item);
    }

    Allowance allowance;
};

}

Refusal RecordText::readXml(std::string_view text, void* record, const FieldType& type) {
    pugi::xml_document document;
    // The parser drops a document type by default. It is kept here so that the loop below can find
    // and refuse it. The whitespace flag keeps a text that consists of spaces alone.
    const auto result = document.load_buffer(
        text.data(), text.size(), pugi::parse_default | pugi::parse_doctype | pugi::parse_ws_pcdata_single,
        pugi::encoding_utf8);
    if (!result) return {std::string(result.description()) + " (byte " + std::to_string(result.offset) + ")"};
    for (const pugi::xml_node& node : document.children())
        if (node.type() == pugi::node_doctype) return {"it contains a document type declaration"};
    const pugi::xml_node root = document.document_element();
    if (root.name() != shortNameOf(type)) return {"it holds no " + classNameOf(type), true};
    XmlBinder binder(text.size());
    binder.read(root, record, type);
    return {binder.problem};
}

}

// Null makes the text missing, while "" makes it present but empty. Any other kind of value
// returns false and leaves the target unchanged.
bool Engine::ValueText<Vek::SavedText>::read(Vek::SavedText& to, const Json& from, Reader&) {
    if (from.is_null())
        to = {};
    else if (from.is_string())
        to = from.get_ref<const std::string&>();
    else
        return false;
    return true;
}
