/*
 * Builds scene objects from XML templates. Expand fills in parameters and styles and dissolves
 * used templates and named elements until only objects and components are left, Check refuses
 * unknown names, and StepsFor turns the tree into functions that Instantiate runs for each new
 * object. Finished templates stay in `loaded`, where null marks one that can't be used or is just
 * being read. Meanwhile OnPhase reads waiting files little by little, so that a screen opened
 * later finds them done.
 */
#include "runtime/templates/Templates.h"

#include <filesystem>
#include <fmt/format.h>
#include <set>

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/templates/RectAttribute.h"
#include "runtime/templates/Theme.h"

namespace pino {

namespace {

// What every object understands; everything else is a parameter of its element.
const std::set<std::string, std::less<>> objectAttributes = {"name",     "rect",  "pivot",   "active",
                                                             "position", "scale", "rotation", "slot"};

// What an element says about its room in a group, and the setting of LayoutElement that it stands for.
const std::map<std::string, std::string, std::less<>> layoutAttributes = {
    {"width", "preferredWidth"},    {"height", "preferredHeight"},  {"minWidth", "minWidth"},
    {"minHeight", "minHeight"},     {"flexWidth", "flexibleWidth"}, {"flexHeight", "flexibleHeight"},
    {"ignoresLayout", "ignoresLayout"}, {"touch", "touch"}};

// Moves them into the component, which a nested template may have already.
void MakeLayoutElement(TemplateNode& node) {
    // The short names leave the node here, as Check would refuse them on an object. Settings
    // written where a template is used win over its own: a preferredWidth of 120 inside and a
    // width of 200 outside make 200.
    TemplateNode element{"LayoutElement", {}, {}, node.place};
    for (const auto& [shortName, setting] : layoutAttributes)
        if (node.Find(shortName)) element.Set(setting, node.Take(shortName));
    if (element.attributes.empty()) return;
    const auto before = std::ranges::find(node.children, "LayoutElement", &TemplateNode::tag);
    if (before == node.children.end()) return void(node.children.insert(node.children.begin(), std::move(element)));
    for (auto& [setting, value] : element.attributes) before->Set(setting, std::move(value));
}

std::string FileOf(const std::string& path) {
    return "templates/" + path + ".xml";
}

// "{icon}" and "{width|40}" become the parameter's value. False when one without a default is missing.
template <class Parameters>
bool FillIn(std::string& text, const Parameters& parameters,
            std::set<std::string, std::less<>>* used = nullptr) {
    std::size_t open = 0;
    // Without a width, "{width|40}" becomes "40"; with a width of 200 it becomes "200". A brace
    // that is never closed stays as it stands.
    while ((open = text.find('{', open)) != text.npos) {
        const std::size_t close = text.find('}', open);
        if (close == text.npos) break;
        const std::string inner = text.substr(open + 1, close - open - 1);
        const std::size_t bar = inner.find('|');
        const std::string name = inner.substr(0, bar);
        if (used) used->insert(name);
        const auto found = parameters.find(name);
        // The text may be half filled by now; callers drop it.
        if (found == parameters.end() && bar == inner.npos) return false;
        const std::string value = found == parameters.end() ? inner.substr(bar + 1) : found->second;
        text.replace(open, close - open + 1, value);
        // Goes on behind the value, so braces in it are not filled in again.
        open += value.size();
    }
    return true;
}

// Mistakes are told with the place where an element is used, then the one in its definition.
void SetUser(TemplateNode& node, const std::string& user) {
    node.place = user + ", " + node.place;
    for (TemplateNode& child : node.children) SetUser(child, user);
}

void CollectParameters(const TemplateNode& node, std::set<std::string, std::less<>>& names) {
    for (const auto& [name, value] : node.attributes) {
        std::string rest = value;
        // Each name ends at its bar or closing brace. Conditions in "if" count too, being
        // attributes like others.
        for (std::size_t open; (open = rest.find('{')) != rest.npos; rest = rest.substr(open + 1))
            names.insert(rest.substr(open + 1, rest.find_first_of("|}", open) - open - 1));
    }
    for (const TemplateNode& child : node.children) CollectParameters(child, names);
}

void CollectUsed(const TemplateNode& node, std::vector<std::string>& paths) {
    // A path with a parameter in it is known only once Expand has filled it in; Load then reads
    // that template on the spot.
    if (const std::string* path = node.tag == "use" ? node.Find("template") : nullptr; path && path->find('{') == path->npos) paths.push_back(*path);
    for (const TemplateNode& child : node.children) CollectUsed(child, paths);
}

} // namespace

Templates::Templates(World& aWorld) : WorldSystem(aWorld) {
    RegisterDrawingTypes(types);
    RegisterTextTypes(types);
    RegisterLayoutTypes(types);
    RegisterInputTypes(types);
    RegisterMotionTypes(types);
    for (TemplateNode& element : LoadXml("elements.xml").children) {
        // Taken out, as it is the key of the element and not a name for the objects made from it.
        // Of two elements with one name the first stays.
        const std::string name = element.Take("name");
        elements.emplace(name, std::move(element));
    }
}

bool Templates::Exists(const std::string& path) {
    const auto known = loaded.find(path);
    return known == loaded.end() ? std::filesystem::exists(AssetPath(FileOf(path))) : known->second != nullptr;
}

const Templates::Template* Templates::Load(const std::string& path) {
    // The null entry comes first: a template that uses itself, even by way of others, finds it and
    // fails in Expand instead of being read without end. It also stays after a failed read, so
    // Load doesn't try the file again.
    const auto [entry, isNew] = loaded.try_emplace(path);
    if (isNew) {
        Guarded("template", [&] { loaded[path] = Read(LoadXml(FileOf(path))); });
    }
    return loaded[path].get();
}

std::unique_ptr<Templates::Template> Templates::Read(const TemplateNode& written) {
    auto made = std::make_unique<Template>(Template{Expand(written, {})});
    // StepsFor relies on this: it looks up component types and attributes without asking whether
    // they exist.
    Check(made->node);
    // The steps keep references into made->node, so the tree must be in its final place by now and
    // must not change or move afterwards.
    made->steps = StepsFor(made->node);
    return made;
}

// --- Ahead

void Templates::LoadAhead() {
    // What comes first after the start is read first.
    for (const char* folder : {"Game_Popups", "Game_Templates", "Application_Popups", "Application_Templates", "Lobby_Popups",
                               "Lobby_Templates"}) {
        std::error_code error;
        const std::filesystem::path top = AssetPath("templates");
        // ReadNext takes from the back, so the folders named last come first: the lobby before the
        // game. A missing folder sets `error` and is passed over.
        for (const auto& file : std::filesystem::recursive_directory_iterator(top / folder, error))
            if (file.path().extension() == ".xml")
                ahead.push_back({file.path().lexically_relative(top).replace_extension().generic_string()});
    }
}

void Templates::OnPhase(Phase phase) {
    if (phase != Phase::INPUT || ahead.empty()) return;
    using Time = std::chrono::steady_clock;
    // Looked at between two reads only, so a long one can take more than this half millisecond.
    const auto end = Time::now() + std::chrono::microseconds(500);
    while (!ahead.empty() && Time::now() < end) ReadNext();
}

// Those that it uses come before, each by itself: all at once would hold up the frame.
void Templates::ReadNext() {
    Ahead next = std::move(ahead.back());
    ahead.pop_back();
    if (loaded.contains(next.path)) return;
    try {
        if (next.written) {
            loaded[next.path] = Read(*next.written);
            return;
        }
        next.written = LoadXml(FileOf(next.path));
        std::vector<std::string> used;
        CollectUsed(*next.written, used);
        // Goes back on the list beneath what it uses, now with its tree, which marks it as
        // visited. On the second visit it is expanded.
        ahead.push_back(std::move(next));
        // One that is listed with its tree already waits for others: if A uses B and B uses A,
        // adding A again would never end.
        for (std::string& path : used)
            if (!loaded.contains(path) && !std::ranges::any_of(ahead, [&](const Ahead& each) { return each.written && each.path == path; }))
                ahead.push_back({std::move(path)});
    } catch (const std::exception&) {
        loaded.erase(next.path); // told when somebody opens it: developers' screens lack their components without their tools
    }
}

double Templates::NextTime() const {
    // 0 has long passed, so there is something due as long as files wait.
    return ahead.empty() ? WorldSystem::NextTime() : 0;
}

// --- From what is written to plain objects and components

TemplateNode Templates::Expand(const TemplateNode& written, const Parameters& parameters) {
    TemplateNode node{written.tag, {}, {}, written.place};
    // An attribute whose parameter is missing and has no default is left out altogether, so a
    // component isn't set to an empty text.
    for (auto [name, value] : written.attributes)
        if (FillIn(value, parameters)) node.Set(name, std::move(value));
    const Theme& theme = world.System<Theme>();
    if (const std::string style = node.Take("style"); !style.empty()) theme.ApplyStyle(node, style);
    theme.ApplyStyle(node, {});
    for (const TemplateNode& child : written.children) {
        if (const std::string* condition = child.Find("if")) {
            std::string value = *condition;
            // With "{icon}" as its condition, a child is dropped when no icon is given, when it is
            // empty and when it is "false". That comes before expanding, so templates used inside
            // aren't loaded for it.
            if (!FillIn(value, parameters) || value.empty() || value == "false") continue;
        }
        TemplateNode wanted = child;
        wanted.Take("if");
        node.children.push_back(Expand(wanted, parameters));
    }
    if (node.tag == "use") {
        const std::string path = node.Take("template");
        const Template* other = Load(path);
        if (!other) throw TemplateError(node, fmt::format("template \"{}\" can't be used", path));
        // A copy, for the cached tree serves other users too. Attributes of the use replace those
        // on the template's root, but don't reach its parameters: these were filled with their
        // defaults when it was read.
        TemplateNode copy = other->node;
        for (auto& [name, value] : node.attributes) copy.Set(name, std::move(value));
        MakeLayoutElement(copy);
        return copy;
    }
    if (node.IsComponent()) return node;
    MakeLayoutElement(node);
    const auto element = elements.find(node.tag);
    return element == elements.end() ? node : ExpandElement(std::move(node), element->second);
}

TemplateNode Templates::ExpandElement(TemplateNode use, const TemplateNode& element) {
    Parameters parameters;
    std::set<std::string, std::less<>> known;
    CollectParameters(element, known);
    TemplateNode result{"object", {}, {}, use.place};
    // Object attributes go to the new object; others must be parameters that the definition
    // mentions, so a mistyped one is reported.
    for (auto& [name, value] : use.attributes) {
        if (objectAttributes.contains(name) || name == "slot")
            result.Set(name, value);
        else if (!known.contains(name))
            throw TemplateError(use, fmt::format("<{}> has no attribute \"{}\"", use.tag, name));
        parameters[name] = value; // an element may hand on an object's attribute too
    }
    TemplateNode body = element;
    // Otherwise Expand would take the definition's root for whatever its own tag says.
    body.tag = "object";
    // What is written inside the element lands in its slot, or behind its own parts.
    body = Expand(body, parameters);
    SetUser(body, use.place);
    // What the use says wins; the definition only fills the gaps.
    for (auto& [name, value] : body.attributes)
        if (!result.Find(name)) result.Set(name, std::move(value));
    result.children = std::move(body.children);
    const auto findSlot = [](const auto& self, TemplateNode& node) -> TemplateNode* {
        for (TemplateNode& child : node.children) {
            if (child.Find("slot")) return &child;
            if (TemplateNode* found = self(self, child)) return found;
        }
        return nullptr;
    };
    for (const TemplateNode& child : use.children) {
        if (!child.IsComponent()) continue;
        // Only components on the element's root are compared, by tag. The LayoutElement that width
        // and height were turned into is merged here as well.
        const auto same = std::find_if(result.children.begin(), result.children.end(),
                                       [&](const TemplateNode& c) { return c.tag == child.tag; });
        if (same == result.children.end()) {
            result.children.push_back(child);
            continue;
        }
        // More settings for a component that the element already has.
        for (const auto& [name, value] : child.attributes) same->Set(name, value);
        for (const TemplateNode& inner : child.children) same->children.push_back(inner);
    }
    // Sought only now: adding components above can move the children, and a pointer found earlier
    // would dangle.
    TemplateNode* slot = findSlot(findSlot, result);
    // Taken off once it is found, or an element around this one would come upon it in place of its
    // own. A slot written at the use itself went to the result's root and stays for that outer
    // element.
    if (slot) slot->Take("slot");
    for (TemplateNode& child : use.children)
        if (!child.IsComponent()) (slot ? *slot : result).children.push_back(std::move(child));
    return result;
}

void Templates::Check(const TemplateNode& node) const {
    if (node.IsComponent()) {
        const auto* type = types.Find(node.tag);
        if (!type) throw TemplateError(node, fmt::format("unknown component <{}>", node.tag));
        for (const auto& [name, value] : node.attributes)
            if (!type->attributes.contains(name))
                throw TemplateError(node, fmt::format("<{}> has no attribute \"{}\"", node.tag, name));
        if (!node.children.empty() && !type->content)
            throw TemplateError(node, fmt::format("<{}> has no content", node.tag));
        // What stands inside is the component's own content, for its reader to judge.
        return;
    }
    // Expand has turned the elements it knows into objects, so another tag here is a mistake.
    if (node.tag != "object") throw TemplateError(node, fmt::format("unknown element <{}>", node.tag));
    for (const auto& [name, value] : node.attributes)
        if (!objectAttributes.contains(name))
            throw TemplateError(node, fmt::format("an object has no attribute \"{}\"", name));
    for (const TemplateNode& child : node.children) Check(child);
}

// --- From there to the scene

namespace {

// A mistake is told with the place where it was written.
template <class F>
auto At(const TemplateNode& node, const std::string& attribute, F use) {
    try {
        return use();
    } catch (const std::invalid_argument& error) {
        // Only invalid_argument is given a place here; a TemplateError passes through unchanged.
        throw TemplateError(node, fmt::format("{}: {}", attribute, error.what()));
    }
}

} // namespace

std::vector<Templates::Step> Templates::StepsFor(const TemplateNode& node) const {
    std::vector<Step> steps;
    ReadPlace(node, steps);
    for (const TemplateNode& child : node.children) {
        if (child.IsComponent()) {
            steps.push_back(ReadComponent(child));
            continue;
        }
        steps.push_back([name = child.Get("name"), inner = StepsFor(child)](SceneObject& object) {
            SceneObject& made = object.AddChild(name);
            for (const Step& step : inner) step(made);
        });
    }
    return steps;
}

void Templates::ReadPlace(const TemplateNode& node, std::vector<Step>& steps) const {
    const auto read = [&](const char* attribute, auto value, auto use) {
        const std::string* text = node.Find(attribute);
        if (!text) return;
        // Parsed once, when the template is read. `value` comes in holding the default, which
        // matters for the z that two numbers leave alone in a Vec3.
        At(node, attribute, [&] { ParseAttribute(*text, world, value); });
        use(value);
    };
    const auto set = [&]<class V>(const char* attribute, V value, void (SceneObject::*setter)(V)) {
        read(attribute, value, [&](V known) { steps.push_back([=](SceneObject& object) { (object.*setter)(known); }); });
    };
    if (const std::string* text = node.Find("rect")) {
        RectSettings rect = At(node, "rect", [&] { return ParseRect(*text); });
        read("pivot", Vec2(), [&](Vec2 pivot) {
            // The offsets are held while the pivot changes, so the rectangle keeps its edges. A
            // pivot is read only beside a rect.
            const Vec2 min = rect.OffsetMin(), max = rect.OffsetMax();
            rect.pivot = pivot;
            rect.SetOffsets(min, max);
        });
        steps.push_back([rect](SceneObject& object) { object.SetRectangle(rect); });
    }
    set("position", Vec3(), &SceneObject::SetPosition);
    set("rotation", Vec3(), &SceneObject::SetRotation);
    set("scale", Vec3(1, 1, 1), &SceneObject::SetScale);
    set("active", true, &SceneObject::SetActive);
}

Templates::Step Templates::ReadComponent(const TemplateNode& node) const {
    const ComponentTypes::Type& type = *types.Find(node.tag);
    std::vector<ComponentTypes::Setting> settings;
    // settings[i] belongs to node.attributes[i]; the step below counts on that to name the
    // attribute in an error.
    for (const auto& [name, value] : node.attributes)
        settings.push_back(At(node, name, [&] { return type.attributes.find(name)->second(value, world); }));
    const ComponentTypes::Setting content = type.content ? type.content(node) : nullptr;
    // Mistakes can still turn up when the step runs, as pictures are looked up only then; hence
    // the second At.
    return [&type, &node, settings = std::move(settings), content](SceneObject& object) {
        Component& component = type.add(object);
        for (std::size_t i = 0; i < settings.size(); ++i)
            At(node, node.attributes[i].first, [&] { settings[i](component); });
        if (content) content(component);
    };
}

SceneObject* Templates::Instantiate(const std::string& path, SceneObject* parent, std::string name) {
    const Template* known = Load(path);
    if (!known) return nullptr;
    SceneObject* made = nullptr;
    Guarded("template", [&] {
        made = &world.Build(parent, {}, [&](SceneObject& root) {
            for (const Step& step : known->steps) step(root);
        });
    });
    // A name from the caller goes before the one in the file. If building failed there is nothing
    // to name, and null is returned.
    if (made) made->SetName(name.empty() ? known->node.Get("name") : std::move(name));
    return made;
}

} // namespace pino
