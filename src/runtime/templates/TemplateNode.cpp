/*
 * Reads an XML file into a tree of TemplateNodes and gives access to their attributes. LoadXml
 * parses the text and Convert copies it element by element, so nothing refers to the parser's
 * document afterwards. Each node keeps the line it came from for messages.
 */
#include "runtime/templates/TemplateNode.h"

#include <fmt/format.h>
#include <pugixml.hpp>

#include "base/AssetFiles.h"

namespace pino {

const std::string* TemplateNode::Find(std::string_view attribute) const {
    // The result points into the node: adding or removing attributes can invalidate it.
    for (const auto& [name, value] : attributes)
        if (name == attribute) return &value;
    return nullptr;
}

std::string TemplateNode::Get(std::string_view attribute, std::string_view otherwise) const {
    const std::string* found = Find(attribute);
    return found ? *found : std::string(otherwise);
}

std::string TemplateNode::Take(std::string_view attribute) {
    // Copied before it is erased; a missing attribute and an empty one both give an empty text.
    std::string value = Get(attribute);
    std::erase_if(attributes, [&](const auto& entry) { return entry.first == attribute; });
    return value;
}

void TemplateNode::Set(std::string_view attribute, std::string value) {
    // Replaces in place or appends, so a name doesn't come to stand twice.
    for (auto& entry : attributes) {
        if (entry.first == attribute) {
            entry.second = std::move(value);
            return;
        }
    }
    attributes.emplace_back(attribute, std::move(value));
}

namespace {

std::string PlaceOf(const std::string& path, const std::string& text, std::ptrdiff_t offset) {
    return fmt::format(
        "{}:{}", path,
        std::count(text.begin(), text.begin() + std::max<std::ptrdiff_t>(offset, 0), '\n') + 1);
}

TemplateNode Convert(const pugi::xml_node& xml, const std::string& path, const std::string& text) {
    TemplateNode node{xml.name(), {}, {}, PlaceOf(path, text, xml.offset_debug())};
    for (const auto& attribute : xml.attributes()) {
        // The parser itself lets duplicates pass, and Find would see only the first.
        if (node.Find(attribute.name()))
            throw TemplateError(node, fmt::format("attribute \"{}\" stands twice", attribute.name()));
        node.attributes.emplace_back(attribute.name(), attribute.value());
    }
    // Comments and text between elements are dropped.
    for (const auto& child : xml.children())
        if (child.type() == pugi::node_element) node.children.push_back(Convert(child, path, text));
    return node;
}

} // namespace

TemplateNode LoadXml(const std::string& path) {
    const auto text = ReadFile(AssetPath(path));
    if (!text) throw TemplateError(path + ": no such file");
    pugi::xml_document document;
    const auto result = document.load_buffer(text->data(), text->size());
    if (!result)
        throw TemplateError(fmt::format("{}: {}", PlaceOf(path, *text, result.offset), result.description()));
    return Convert(document.document_element(), path, *text);
}

} // namespace pino
