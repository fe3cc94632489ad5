/*
 * Keeps the scene tree and what follows from a change in it. Each object is owned by its parent's
 * child list or by the world's roots, and points back up with a plain pointer. Places and sizes
 * are cached: a change drops them down the branch, and the next question computes them again from
 * the parent. Marks for the picture and the layout travel the other way, up to the ancestors.
 * Destroy and RemoveComponent just set flags and queue the object or component with the world, so
 * loops and hooks under way still find it.
 */
#include "runtime/SceneObject.h"

#include <fmt/format.h>
#include <stdexcept>

#include "base/Log.h"
#include "runtime/World.h"

namespace pino {

SceneObject::~SceneObject() = default;

void ThrowMissing(const SceneObject& object, const char* type) {
    throw std::runtime_error(fmt::format("\"{}\" has no component {}", object.Name(), type));
}

// --- Tree

std::vector<SceneObject*> SceneObject::Children() const {
    // Callers may move children while they go through this copy, as UpdateShown has to expect from
    // hooks.
    std::vector<SceneObject*> result;
    result.reserve(children.size());
    VisitChildren([&](SceneObject& child) { result.push_back(&child); });
    return result;
}

std::size_t SceneObject::ChildCount() const {
    return std::count_if(children.begin(), children.end(),
                         [](const auto& child) { return !child->isDestroyed; });
}

SceneObject& SceneObject::AddChild(std::string childName) {
    // The constructor is private, so make_unique cannot reach it.
    return world.Insert(this, std::unique_ptr<SceneObject>(new SceneObject(world, std::move(childName))));
}

// The list that owns this object, including siblings already told to be destroyed.
std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    return parent ? parent->children : world.roots;
}

std::unique_ptr<SceneObject> SceneObject::Detach() {
    auto& siblings = Siblings();
    const auto found =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& s) { return s.get() == this; });
    // Ownership is taken out first, or erasing the entry would delete this object.
    auto self = std::move(*found);
    siblings.erase(found);
    if (parent) parent->MarkChanged(false);
    parent = nullptr;
    // MarkChanged stops at the first object that already bears the current number. If this one was
    // marked earlier in the same picture, its new ancestors would not be told.
    branchChangedIn = 0; // its next parents do not know
    return self;
}

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPlace) {
    // Setting the same parent again changes nothing, not even the order among siblings.
    if (newParent == parent) return;
    for (const SceneObject* above = newParent; above; above = above->parent)
        if (above == this) throw std::logic_error(fmt::format("\"{}\" cannot lie below itself", name));
    // Read before detaching, while the old ancestors still count.
    const Matrix place = ToWorld();
    MarkParentLayout();
    auto self = Detach();
    parent = newParent;
    Siblings().push_back(std::move(self));
    // Anchors refer to the parent, so a new one can change the size as well as the place.
    Invalidate(true);
    MarkParentLayout();
    if (keepWorldPlace) {
        // Below a parent at x = 10, an object at x = 12 in the world gets the local x = 2. Scale
        // and rotation can be written directly, because Invalidate has just dropped the matrix and
        // nothing has computed it since.
        const Matrix local = parent ? parent->ToWorld().Inverse() * place : place;
        scale = local.Scale();
        rotation = local.Rotation();
        SetPosition(local.place);
    }
    // Must precede UpdateShown, which shows nothing that is dying. Moving out of a dying branch
    // revives an object unless it was itself told to be destroyed.
    UpdateDying();
    UpdateShown();
}

// Counts destroyed siblings that are still listed, so it can differ from the position in
// Children().
int SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    return std::find_if(siblings.begin(), siblings.end(), [&](const auto& s) { return s.get() == this; }) -
           siblings.begin();
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    const auto from = siblings.begin() + SiblingIndex();
    // Clamping lets MoveToFront pass a huge index. In a b c d, moving b to 3 gives a c d b, and
    // moving d to 1 gives a d b c: the others keep their order.
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    MarkChanged();
    MarkParentLayout();
}

// Only the flag of the topmost object counts for the whole tree below it.
bool SceneObject::IsBuilding() const {
    const SceneObject* top = this;
    while (top->parent) top = top->parent;
    return top->isBuilding;
}

// --- Life

void SceneObject::SetActive(bool active) {
    if (isActive == active) return;
    isActive = active;
    MarkChanged();
    MarkParentLayout();
    UpdateShown();
}

// Brings isShown in line with activity, from the top down: an object's own components come before
// its children. Hiding is also possible while dying; showing is not.
void SceneObject::UpdateShown() {
    const bool toShow = isActive && !isBuilding && (!parent || parent->isShown);
    if (toShow == isShown) return;
    if (!toShow) return Hide();
    if (isDying || IsBuilding()) return;
    isShown = true;
    MarkChanged();
    // A hook may hide the object again or add components, hence the index and the repeated look at
    // isShown.
    for (std::size_t i = 0; i < components.size() && isShown; ++i) world.ShowFirst(*components[i]);
    for (SceneObject* child : Children())
        if (isShown && child->parent == this) child->UpdateShown();
}

// Goes from the bottom up, the reverse of showing. The flag falls first, so a hook that hides the
// object again returns at once. Children told to be destroyed are included, for they too must hear
// that they are hidden.
void SceneObject::Hide() {
    if (!isShown) return;
    isShown = false;
    MarkChanged();
    std::vector<SceneObject*> all;
    for (const auto& child : children) all.push_back(child.get());
    for (SceneObject* child : all) child->Hide();
    for (std::size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.isInstantiated && !component.isRemoved)
            Guarded("OnHidden", [&] { component.OnHidden(); });
        component.StopRoutines();
    }
}

// Stops where the flag is already right, since everything below then agrees with it. Works in both
// directions, as SetParent needs.
void SceneObject::UpdateDying() {
    const bool dying = isDestroyed || (parent && parent->isDying);
    if (dying == isDying) return;
    isDying = dying;
    MarkChanged();
    for (const auto& child : children) child->UpdateDying();
}

void SceneObject::Destroy() {
    // Keeps the object from being queued twice.
    if (isDestroyed) return;
    isDestroyed = true;
    MarkParentLayout();
    UpdateDying();
    world.toDestroy.push_back(this);
}

void SceneObject::Destroy(double afterSeconds) {
    // Sets no flag: with a frame time of 12 and 3 seconds to go, it notes 15 and the object still
    // counts as a child.
    world.destroyLater.emplace_back(world.clock.FrameTime() + afterSeconds, this);
}

void SceneObject::DestroyNow() {
    isDestroyed = true;
    UpdateDying();
    world.Remove(*this);
}

void SceneObject::CallDestroyed() {
    // Children hear of their end before their parent does. Components that never had OnInstantiate
    // get no farewell, and each hook has its own guard, so that a failing OnUnregister does not
    // cost OnDestroyed.
    for (std::size_t i = 0; i < children.size(); ++i) children[i]->CallDestroyed();
    for (std::size_t i = 0; i < components.size(); ++i) {
        if (!components[i]->isInstantiated) continue;
        Guarded("OnUnregister", [&] { components[i]->OnUnregister(); });
        Guarded("OnDestroyed", [&] { components[i]->OnDestroyed(); });
    }
}

void SceneObject::EndLives() {
    EndLife();
    for (const auto& component : components) component->EndLife();
    for (const auto& child : children) child->EndLives();
}

void SceneObject::MarkChanged(bool withBranch) {
    world.MarkChanged();
    const std::uint32_t now = world.PictureNumber();
    if (withBranch) changedIn = now;
    // An object with the current number has ancestors with it too, so the climb can end there.
    // When two siblings change in one picture, the second marks itself and stops at the parent.
    for (SceneObject* above = this; above && above->branchChangedIn != now; above = above->parent)
        above->branchChangedIn = now;
}

// --- Look-up

bool SceneObject::IsInside(const SceneObject& branch) const {
    const SceneObject* each = this;
    while (each && each != &branch) each = each->Parent();
    return each;
}

SceneObject* SceneObject::FindDeepChild(std::string_view childName) const {
    // All direct children are compared before any grandchild. This asks for isDestroyed, not
    // isDying, so a search from within a dying branch still works.
    for (const auto& child : children)
        if (!child->isDestroyed && child->name == childName) return child.get();
    for (const auto& child : children)
        if (!child->isDestroyed)
            if (SceneObject* found = child->FindDeepChild(childName)) return found;
    return nullptr;
}

// Each step up searches that whole branch again. A root is not found from below, as just children
// are compared.
SceneObject* SceneObject::FindNearest(std::string_view itsName) const {
    SceneObject* found = FindDeepChild(itsName);
    return found || !Parent() ? found : Parent()->FindNearest(itsName);
}

// --- Components

void SceneObject::Adopt(std::unique_ptr<Component> made, std::uint8_t hooks) {
    Component& component = *made;
    component.object = this;
    components.push_back(std::move(made));
    world.Watch(component, hooks);
    MarkChanged();
    // Has to be known before MarkLayout and later changes of the children, which ask it to decide
    // how far a mark goes.
    isArranging |= component.layoutRole.controller != nullptr;
    MarkLayout();
    // In a branch still being built the hooks wait; the component is merely listed and watched.
    if (IsBuilding()) return;
    component.isInstantiated = true;
    component.OnInstantiate();
    world.toRegister.push_back(&component);
    if (isShown) world.ShowFirst(component);
}

void SceneObject::RemoveComponent(Component& component) {
    if (component.isRemoved) return;
    // It stays in the list, where Get and Hide skip it, until the world takes it out. Indices in
    // running loops thus remain valid.
    component.isRemoved = true;
    MarkChanged();
    MarkLayout();
    component.StopRoutines();
    world.toRemove.push_back(&component);
}

// --- Place

void SceneObject::Invalidate(bool sizeToo) {
    MarkChanged();
    // A childless object without a rectangle has no size that could change, so the world's sizes
    // need not become dirty for it.
    sizeToo = sizeToo && (rect || !children.empty());
    if (sizeToo && isArranging) MarkLayout();
    // If what is to be dropped is unknown here, it was dropped below as well. Moving an object ten
    // times without asking for its place walks the branch once.
    if (!isPlaceKnown && (!sizeToo || !isSizeKnown)) return;
    isPlaceKnown = false;
    if (sizeToo) {
        isSizeKnown = false;
        world.areSizesDirty = true;
    }
    for (const auto& child : children) child->Invalidate(sizeToo);
}

// The point that anchoredPosition counts from, in the parent's units. In a parent of 200 x 100
// with a centred pivot, both anchors at (1, 1) give (100, 50). Without a parent it is the origin.
Vec2 SceneObject::AnchoredPlace(const RectSettings& settings) const {
    const Rect area = parent ? parent->LocalRect() : Rect();
    const Vec2 anchor = settings.anchorMin + (settings.anchorMax - settings.anchorMin) * settings.pivot;
    return area.Min() + area.Size() * anchor;
}

// With a rectangle, x and y follow from the anchors, and just z is read from the field.
Vec3 SceneObject::Position() const {
    return rect ? Vec3(AnchoredPlace(*rect) + rect->anchoredPosition, position.z) : position;
}

void SceneObject::SetPosition(Vec3 newPosition) {
    if (rect) {
        // The reverse of Position: for anchors at (100, 50), a position of (90, 50) is kept as
        // (-10, 0).
        const Vec2 anchored = newPosition.XY() - AnchoredPlace(*rect);
        if (rect->anchoredPosition == anchored && position.z == newPosition.z) return;
        rect->anchoredPosition = anchored;
    } else if (position == newPosition) {
        return;
    }
    position = newPosition;
    Invalidate(false);
}

void SceneObject::SetRotation(Vec3 degrees) {
    if (rotation == degrees) return;
    rotation = degrees;
    Invalidate(false);
}

void SceneObject::SetScale(Vec3 factor) {
    if (scale == factor) return;
    scale = factor;
    // Sizes are in own units and do not depend on scale.
    Invalidate(false);
}

const Matrix& SceneObject::ToWorld() const {
    if (!isPlaceKnown) {
        const Matrix local = Matrix::Make(Position(), rotation, scale);
        // Asking the parent first makes its matrix known too, which Invalidate relies on to stop
        // early.
        toWorld = parent ? parent->ToWorld() * local : local;
        isPlaceKnown = true;
    }
    return toWorld;
}

void SceneObject::SetWorldPosition(Vec3 place) {
    SetPosition(parent ? parent->ToWorld().Inverse().Point(place) : place);
}

void SceneObject::SetWorldRotation(Vec3 degrees) {
    if (!parent) return SetRotation(degrees);
    // Both matrices are made without scale and place, so that neither disturbs the angles. Below a
    // parent turned by 30 degrees about z, a wanted 90 becomes 60.
    const Matrix wanted = Matrix::Make({}, degrees, {1, 1, 1});
    const Matrix above = Matrix::Make({}, parent->ToWorld().Rotation(), {1, 1, 1});
    SetRotation((above.Inverse() * wanted).Rotation());
}

// --- Layout

void SceneObject::MarkLayout() {
    if (isLayoutDirty) return;
    isLayoutDirty = true;
    // An arranging parent places its children by what they ask for, so it must be laid out again
    // itself, and it passes the mark on.
    if (parent && parent->isArranging) return parent->MarkLayout();
    for (SceneObject* above = parent; above; above = above->parent) {
        // Whoever is marked has already told those above.
        if (above->isLayoutDirty || above->isLayoutDirtyBelow) return;
        above->isLayoutDirtyBelow = true;
    }
}

// Also joins a branch that is dirty itself to what is above.
void SceneObject::MarkParentLayout() {
    if (parent) parent->MarkLayout();
}

// --- Rectangle

const RectSettings& SceneObject::Rectangle() const {
    static const RectSettings none;
    return rect ? *rect : none;
}

void SceneObject::SetRectangle(const RectSettings& settings) {
    bool hasNewSize = true;
    if (!rect) {
        rect = std::make_unique<RectSettings>(settings);
    } else {
        if (*rect == settings) return;
        // Compared before the old settings are overwritten. Pivot and anchoredPosition change
        // places, also those of the children, but no sizes.
        hasNewSize = rect->sizeDelta != settings.sizeDelta || rect->anchorMin != settings.anchorMin ||
                     rect->anchorMax != settings.anchorMax;
        *rect = settings;
    }
    Invalidate(hasNewSize); // lists move every frame: nothing in them is laid out for that
    if (hasNewSize && parent && parent->isArranging) parent->MarkLayout();
}

Vec2 SceneObject::Size() const {
    if (!isSizeKnown) {
        size = {};
        if (rect) {
            const Vec2 area = parent ? parent->Size() : Vec2();
            // Stretched over a parent of 200 x 100 with a sizeDelta of (-20, -10), this gives 180
            // x 90. A parent without a rectangle counts as 0 x 0.
            size = area * (rect->anchorMax - rect->anchorMin) + rect->sizeDelta;
        }
        isSizeKnown = true;
    }
    return size;
}

Rect SceneObject::LocalRect() const {
    const Vec2 own = Size();
    // The pivot is the origin: 200 x 100 with the pivot (0.5, 0) begins at (-100, 0).
    const Vec2 min = own * Rectangle().pivot * -1;
    return {min.x, min.y, own.x, own.y};
}

void SceneObject::SetSize(Vec2 newSize) {
    // An object without a rectangle goes on even for size zero, and so gets one.
    if (rect && newSize == Size()) return;
    RectSettings settings = Rectangle();
    const Vec2 area = parent ? parent->Size() : Vec2();
    // Solves the sum in Size for sizeDelta: 180 wide in a stretched 200 needs -20. The anchors
    // stay, so the object still follows its parent later.
    settings.sizeDelta = newSize - area * (settings.anchorMax - settings.anchorMin);
    SetRectangle(settings);
}

} // namespace pino
