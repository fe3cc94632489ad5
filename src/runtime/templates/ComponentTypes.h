#pragma once
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

#include "runtime/SceneObject.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

struct TemplateNode;
struct Term;

// How the text of an attribute becomes a value. Throws when it does not fit; the template loader adds file
// and line. Overload it for further types.
void ParseAttribute(const std::string& text, World& world, std::string& value);
void ParseAttribute(const std::string& text, World& world, float& value);
void ParseAttribute(const std::string& text, World& world, int& value);
void ParseAttribute(const std::string& text, World& world, bool& value); // true, false
void ParseAttribute(const std::string& text, World& world, Vec2& value); // "3 4", or "3" for both
void ParseAttribute(const std::string& text, World& world, Vec3& value);
void ParseAttribute(const std::string& text, World& world,
                    Border& value); // left bottom right top, or one for all
void ParseAttribute(const std::string& text, World& world, Color& value);     // a colour of the theme
void ParseAttribute(const std::string& text, World& world, SpritePtr& value); // a picture of the assets
void ParseAttribute(const std::string& text, World& world, Term& value);      // that has a text

// Enumerations are written by name: specialise with a table, such as
// template <> inline constexpr EnumName<Fit> enumNames<Fit>[] = {{"width", Fit::WIDTH}, {"height",
// Fit::HEIGHT}};
template <class E>
struct EnumName {
    std::string_view name;
    E value;
};
template <class E>
inline constexpr std::nullptr_t enumNames = nullptr; // must be seen wherever an attribute has the type

template <class E>
requires std::is_enum_v<E>
void ParseAttribute(const std::string& text, World&, E& value) {
    for (const auto& entry : enumNames<E>) {
        if (entry.name == text) {
            value = entry.value;
            return;
        }
    }
    throw std::invalid_argument("unknown value \"" + text + "\"");
}

// A table by names, which is asked for each attribute of each component that is made.
struct NameHash : std::hash<std::string_view> {
    using is_transparent = void;
};
template <class T>
using ByName = std::unordered_map<std::string, T, NameHash, std::equal_to<>>;

// The component types that templates may name, with the attributes each understands.
class ComponentTypes {
public:
    using Setting = std::function<void(Component&)>;
    struct Type {
        std::function<Component&(SceneObject&)> add;
        // Each reads its text once, for all components that are made of it.
        ByName<std::function<Setting(const std::string&, World&)>> attributes;
        std::function<Setting(const TemplateNode&)> content;
    };

    template <class T>
    class Entry {
    public:
        explicit Entry(Type& aType) : type(aType) {}
        // A setter with one argument, or a field.
        template <class C, class R, class V>
        Entry& Attribute(std::string name, R (C::*setter)(V)) {
            return Add<std::remove_cvref_t<V>>(
                std::move(name), [setter](T& c, V value) { (c.*setter)(std::move(value)); });
        }
        template <class C, class V>
        requires(!std::is_function_v<V>) Entry& Attribute(std::string name, V C::*field) {
            return Add<V>(std::move(name), [field](T& c, V value) { c.*field = std::move(value); });
        }

        // For settings that need elements of their own: `read` gets the component's whole element.
        template <class V>
        Entry& Content(V (*read)(const TemplateNode&), void (T::*setter)(V)) {
            type.content = [=](const TemplateNode& node) -> Setting {
                return [setter, value = read(node)](Component& component) { (static_cast<T&>(component).*setter)(value); };
            };
            return *this;
        }

    private:
        template <class V, class F>
        Entry& Add(std::string name, F set) {
            type.attributes[std::move(name)] = [set](const std::string& text, World& world) -> Setting {
                // Pictures are loaded when somebody shows them, and nobody else holds them.
                if constexpr (std::same_as<V, SpritePtr>)
                    return [=, &world](Component& component) { set(static_cast<T&>(component), Parse<V>(text, world)); };
                else
                    return [set, value = Parse<V>(text, world)](Component& component) { set(static_cast<T&>(component), value); };
            };
            return *this;
        }
        template <class V>
        static V Parse(const std::string& text, World& world) {
            V value{};
            ParseAttribute(text, world, value);
            return value;
        }
        Type& type;
    };

    // types.Register<Image>("Image").Attribute("sprite", &Image::SetSprite);
    template <class T>
    Entry<T> Register(std::string name) {
        Type& type = types[std::move(name)];
        type.add = [](SceneObject& object) -> Component& { return object.AddComponent<T>(); };
        return Entry<T>(type);
    }
    const Type* Find(std::string_view name) const {
        const auto found = types.find(name);
        return found == types.end() ? nullptr : &found->second;
    }

private:
    ByName<Type> types;
};

// Each package of the runtime enters its own.
void RegisterDrawingTypes(ComponentTypes& types);
void RegisterTextTypes(ComponentTypes& types);
void RegisterLayoutTypes(ComponentTypes& types);
void RegisterInputTypes(ComponentTypes& types);
void RegisterMotionTypes(ComponentTypes& types);

} // namespace pino
