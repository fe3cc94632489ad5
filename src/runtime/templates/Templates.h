#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "runtime/World.h"
#include "runtime/templates/ComponentTypes.h"
#include "runtime/templates/TemplateNode.h"

namespace pino {

// Makes branches of the scene from the XML files in assets/templates. See docs/templates.md.
class Templates : public WorldSystem {
public:
    explicit Templates(World& world);
    void OnPhase(Phase phase) override;
    double NextTime() const override;

    // Reads the program's files from now on, some with each frame, so that screens need only be put together.
    void LoadAhead();

    // The file `path` (without folder and extension) as a new branch, called `name` once its created hooks
    // have run. A file that is missing or wrong gives none and one line in the log.
    SceneObject* Instantiate(const std::string& path, SceneObject* parent, std::string name = {});
    bool Exists(const std::string& path);

    // From now on as if the file was missing: for tests of what must work without it.
    void Lose(const std::string& path) { loaded.insert_or_assign(path, nullptr); }

    // The features enter their views here.
    ComponentTypes& Types() { return types; }

private:
    using Parameters = std::map<std::string, std::string, std::less<>>;
    // Gives an object its place, a component or a child; all attributes were read before.
    using Step = std::function<void(SceneObject&)>;
    struct Template {
        TemplateNode node;
        std::vector<Step> steps = {};
    };

    const Template* Load(const std::string& path);
    std::unique_ptr<Template> Read(const TemplateNode& written);
    void ReadNext();
    TemplateNode Expand(const TemplateNode& node, const Parameters& parameters);
    TemplateNode ExpandElement(TemplateNode use, const TemplateNode& element);
    void Check(const TemplateNode& node) const;
    std::vector<Step> StepsFor(const TemplateNode& node) const;
    void ReadPlace(const TemplateNode& node, std::vector<Step>& steps) const;
    Step ReadComponent(const TemplateNode& node) const;

    ComponentTypes types;
    std::map<std::string, TemplateNode, std::less<>> elements;
    std::map<std::string, std::unique_ptr<Template>, std::less<>> loaded; // none: it failed, and was reported
    struct Ahead {
        std::string path;
        std::optional<TemplateNode> written = {}; // while those that it uses are read
    };
    std::vector<Ahead> ahead; // still to be read, the last one first
};

} // namespace pino
