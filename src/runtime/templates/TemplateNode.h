#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace pino {

// An element of an XML data file, with its place for error messages.
struct TemplateNode {
    std::string tag;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<TemplateNode> children;
    std::string place; // "file:line"

    const std::string* Find(std::string_view attribute) const;
    std::string Get(std::string_view attribute, std::string_view otherwise = {}) const;
    std::string Take(std::string_view attribute); // and removes it
    void Set(std::string_view attribute, std::string value);
    // Lower-case tags are objects, upper-case ones components.
    bool IsComponent() const { return !tag.empty() && tag[0] >= 'A' && tag[0] <= 'Z'; }
};

// What is wrong in a data file, and where.
struct TemplateError : std::runtime_error {
    TemplateError(const TemplateNode& node, const std::string& what)
        : std::runtime_error(node.place + ": " + what) {}
    using std::runtime_error::runtime_error;
};

// Throws TemplateError, also when the file is missing. `path` below the assets folder.
TemplateNode LoadXml(const std::string& path);

} // namespace pino
