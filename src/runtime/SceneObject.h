#pragma once
#include <concepts>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "base/Ref.h"
#include "runtime/Component.h"
#include "runtime/Geometry.h"

namespace pino {

class World;

// Where a rectangle lies in its parent's: `anchorMin` and `anchorMax` are fractions of the parent, the
// offsets are the distances of its lower left and upper right corners from there.
struct RectSettings {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 anchoredPosition; // of the pivot, from the anchors
    Vec2 sizeDelta;        // the size beyond that of the anchors' area

    Vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    Vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (Vec2{1, 1} - pivot); }
    void SetOffsets(Vec2 min, Vec2 max) {
        sizeDelta = max - min;
        anchoredPosition = min + sizeDelta * pivot;
    }
    static RectSettings Stretched() { return {{0, 0}, {1, 1}, {0.5f, 0.5f}, {}, {}}; }
    friend bool operator==(const RectSettings&, const RectSettings&) = default;
};

// A named node of the scene tree: a place in space, optionally a rectangle, components and ordered children.
class SceneObject final : public Tracked {
public:
    ~SceneObject();

    World& GetWorld() const { return world; }
    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }

    // --- Tree. Children that were told to be destroyed are left out.
    SceneObject* Parent() const { return parent; }
    std::vector<SceneObject*> Children() const;
    std::size_t ChildCount() const;
    // Without a copy: `visit` must not change the tree.
    template <class F>
    void VisitChildren(F visit) const {
        for (const auto& child : children)
            if (!child->isDestroyed) visit(*child);
    }
    SceneObject& AddChild(std::string childName);
    // None makes it a root. It lands last, drawn in front of its siblings.
    void SetParent(SceneObject* newParent, bool keepWorldPlace = false);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void MoveToFront() { SetSiblingIndex(1 << 30); }

    bool IsActive() const { return isActive; }
    void SetActive(bool active);
    // Visible with all its ancestors, and none of them about to be destroyed.
    bool IsRunning() const { return isShown && !isDying; }
    bool IsDying() const { return isDying; }
    // At the end of the frame; until then it keeps working but no longer counts. See the architecture notes.
    void Destroy();
    void Destroy(double afterSeconds);
    // For scene roots: all hooks run before this returns.
    void DestroyNow();

    // --- Look-up by name: a direct child first, then depth first in each child. Hidden ones are found too.
    SceneObject* FindDeepChild(std::string_view childName) const;
    // Below this object, or else below the nearest one above it that has one.
    SceneObject* FindNearest(std::string_view itsName) const;

    // --- Components
    template <class T, class... Args>
    T& AddComponent(Args&&... args);
    void RemoveComponent(Component& component);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }
    template <class T>
    T* Get() const;
    template <class T>
    T& Require() const;
    template <class T>
    T* GetInChildren(bool withInactive = true) const; // this object first
    template <class T>
    std::vector<T*> GetAllInChildren(bool withInactive = true) const; // in the order of the tree
    template <class T>
    T* GetInParents() const; // this object first
    bool IsInside(const SceneObject& branch) const; // or the branch itself

    // --- Place in space
    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Vec3 Rotation() const { return rotation; } // degrees
    void SetRotation(Vec3 degrees);
    Vec3 Scale() const { return scale; }
    void SetScale(Vec3 factor);
    const Matrix& ToWorld() const;
    Vec3 WorldPosition() const { return ToWorld().place; }
    void SetWorldPosition(Vec3 position);
    void SetWorldRotation(Vec3 degrees);

    // --- Rectangle. Objects without one are points.
    bool HasRect() const { return rect != nullptr; }
    const RectSettings& Rectangle() const;
    void SetRectangle(const RectSettings& settings);
    Vec2 Size() const;
    Rect LocalRect() const; // around the pivot, in own units
    // Gives the size, whatever the anchors.
    void SetSize(Vec2 size);
    // What this object asks for, or how it arranges its children, may have changed: it is laid out when the
    // world settles. Size, activity, order and components tell it by themselves.
    void MarkLayout();

    // --- For whoever keeps a picture of the scene: see World::PictureNumber.
    // Something that can be seen changed: all of the branch looks different, or only what this very object draws.
    void MarkChanged(bool withBranch = true);
    std::uint32_t ChangedIn() const { return changedIn; }
    std::uint32_t BranchChangedIn() const { return branchChangedIn; } // it or anything below

private:
    friend class World;
    friend class LayoutSystem;
    SceneObject(World& aWorld, std::string aName) : world(aWorld), name(std::move(aName)) {}

    void Adopt(std::unique_ptr<Component> component, std::uint8_t hooks);
    std::unique_ptr<SceneObject> Detach();
    bool IsBuilding() const;
    void UpdateShown();
    void UpdateDying();
    void Hide();
    void Invalidate(bool sizeToo);
    void MarkParentLayout();
    void CallDestroyed();
    void EndLives();
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    Vec2 AnchoredPlace(const RectSettings& settings) const;

    World& world;
    std::string name;
    SceneObject* parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> children;
    std::vector<std::unique_ptr<Component>> components;

    Vec3 position, rotation, scale{1, 1, 1};
    std::unique_ptr<RectSettings> rect;
    mutable Matrix toWorld;
    mutable Vec2 size;
    mutable bool isPlaceKnown = false, isSizeKnown = false; // a known one implies the parent's
    std::uint32_t changedIn = 0, branchChangedIn = 0;

    bool isActive = true;
    bool isShown = false;     // it and its ancestors are active, and the shown hooks have run
    bool isDestroyed = false; // Destroy was called on this very object
    bool isDying = false;     // ... or on an ancestor
    bool isBuilding = false;  // the root of a branch whose hooks wait until it is complete

    bool isArranging = false;   // has layout groups or fitters
    bool isLayoutDirty = false; // then so is an arranging parent; all others know that something lies below
    bool isLayoutDirtyBelow = false;
};

// Which costly hooks a component type overrides.
enum ComponentHook : std::uint8_t {
    HOOK_FRAME = 1,
    HOOK_LATE_FRAME = 2,
    HOOK_RECT_CHANGED = 4
};

template <class T>
constexpr std::uint8_t HooksOf() {
    const auto overrides = []<class M>(M) { return !std::is_same_v<M, void (Component::*)()>; };
    return (overrides(&T::OnFrame) ? HOOK_FRAME : 0) | (overrides(&T::OnLateFrame) ? HOOK_LATE_FRAME : 0) |
           (overrides(&T::OnRectChanged) ? HOOK_RECT_CHANGED : 0);
}

template <class T, class... Args>
T& SceneObject::AddComponent(Args&&... args) {
    static_assert(std::derived_from<T, Component>);
    auto made = std::make_unique<T>(std::forward<Args>(args)...);
    T& component = *made;
    LayoutRole& role = static_cast<Component&>(component).layoutRole;
    if constexpr (std::is_base_of_v<ILayoutController, T>) role.controller = &component;
    if constexpr (std::is_base_of_v<ILayoutElement, T>) role.element = &component;
    if constexpr (std::is_base_of_v<LayoutElement, T>) role.written = &component;
    Adopt(std::move(made), HooksOf<T>());
    return component;
}

// The component as a T, or none. Making a screen asks thousands of times: the answer is kept for each type of component.
template <class T>
T* As(Component& component) {
    constexpr std::ptrdiff_t isNone = std::numeric_limits<std::ptrdiff_t>::min();
    thread_local std::unordered_map<const std::type_info*, std::ptrdiff_t> places; // of the T within the component
    const auto start = reinterpret_cast<char*>(&component);
    const auto known = places.find(&typeid(component));
    if (known != places.end()) return known->second == isNone ? nullptr : reinterpret_cast<T*>(start + known->second);
    T* const found = dynamic_cast<T*>(&component);
    places[&typeid(component)] = found ? reinterpret_cast<char*>(found) - start : isNone;
    return found;
}

template <class T>
T* SceneObject::Get() const {
    for (const auto& component : components)
        if (!component->isRemoved)
            if (T* found = As<T>(*component)) return found;
    return nullptr;
}

[[noreturn]] void ThrowMissing(const SceneObject& object, const char* type);

template <class T>
T& SceneObject::Require() const {
    if (T* found = Get<T>()) return *found;
    ThrowMissing(*this, typeid(T).name());
}

template <class T>
T* SceneObject::GetInChildren(bool withInactive) const {
    if (!withInactive && !isActive) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const auto& child : children)
        if (!child->isDestroyed)
            if (T* found = child->GetInChildren<T>(withInactive)) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAllInChildren(bool withInactive) const {
    std::vector<T*> found;
    const auto collect = [&](const auto& self, const SceneObject& object) -> void {
        if (!withInactive && !object.isActive) return;
        for (const auto& component : object.components)
            if (!component->isRemoved)
                if (T* match = As<T>(*component)) found.push_back(match);
        for (const auto& child : object.children)
            if (!child->isDestroyed) self(self, *child);
    };
    collect(collect, *this);
    return found;
}

template <class T>
T* SceneObject::GetInParents() const {
    for (const SceneObject* object = this; object; object = object->parent)
        if (T* found = object->Get<T>()) return found;
    return nullptr;
}

} // namespace pino
