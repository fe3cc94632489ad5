/*
 * Starts the wiring of a scene, answers what its objects ask for, and takes it down again. Start
 * joins the SharedWiring, fills the tables, then injects the root and registers the views below it
 * before START goes out. Provide looks a type up in the context's own table first and then in the
 * one shared by all contexts. Destroy withdraws the context from what is shared, while Clear frees
 * its singletons; in between it can live on, held by its views or by a shared binding.
 */
#include "wiring/BaseContext.h"

#include <fmt/format.h>
#include <stdexcept>

#include "base/Log.h"
#include "runtime/World.h"
#include "wiring/BaseView.h"
#include "wiring/SharedWiring.h"

namespace pino {

BaseContext::~BaseContext() {
    Clear();
}

SceneObject* BaseContext::Root() const {
    return root ? &root->Object() : nullptr;
}

// --- Life

void BaseContext::Start(BaseRoot& aRoot) {
    root = &aRoot;
    aRoot.ownContext = shared_from_this();
    world = &aRoot.GetWorld();
    shared = &world->System<SharedWiring>();
    shared->Join(shared_from_this());

    dispatcher.AddTriggerable(commandBinder);
    dispatcher.AddTriggerable(popupBinder);
    // These come before mapBindings, so that a context which binds one of the types again gets its
    // own: the last binding holds.
    Bind<BaseContext>().ToValue(*this);
    Bind<EventDispatcher>().ToValue(dispatcher);
    Bind<ContextModel>().ToValue(shared->contextModel);
    Bind<HeldCommands>().ToValue(shared->heldCommands);
    Bind<World>().ToValue(*world);
    Bind<Clock>().ToValue(world->GetClock());
    Bind<Random>().ToValue(world->GetRandom());
    Bind<MainQueue>().ToValue(world->Queue());
    mapBindings();

    Guarded(NameOf(typeid(aRoot)), [&] { Inject(aRoot); });
    RegisterViews(aRoot.Object());
    dispatcher.Dispatch(ContextEvent::START);
    // A command at START may have ended the scene. Listing it now would leave an entry behind,
    // since Destroy has already run and found isListed false.
    if (isDestroyed) return;
    isListed = true;
    shared->contextModel.Add(ownType);
}

void BaseContext::Destroy() {
    if (isDestroyed) return;
    isDestroyed = true;
    const auto alive = shared_from_this();
    commandBinder.Clear();
    popupBinder.Clear();
    if (isListed) shared->contextModel.Remove(ownType);
    for (const TypeKey enumeration : ownEnumerations) shared->UnshareEvents(enumeration);
    for (auto& [key, list] : shared->bindings) {
        const bool toRemove = std::find(ownShared.begin(), ownShared.end(), key) != ownShared.end();
        std::erase_if(list, [&](const auto& binding) { return toRemove && binding->context == this; });
        // A binding shared by CrossContext() alone stays, and its singleton is made and owned by
        // this context, so the binding now keeps the context alive. That is no cycle, for
        // ShareBinding has moved it out of the own table.
        for (const auto& binding : list)
            if (binding->context == this) binding->lastingHome = alive;
    }
}

// Singletons go one by one from the last made to the first; clearing the vector would leave the
// order open.
void BaseContext::Clear() {
    dispatcher.listeners.clear();
    bindings.clear();
    while (!singletons.empty()) singletons.pop_back();
}

// --- Events

void BaseContext::ShareEvents(TypeKey enumeration) {
    shared->ShareEvents(enumeration);
    ownEnumerations.push_back(enumeration);
}

// --- Features

void BaseContext::MapInAnyOrder(std::vector<std::function<void()>> features) {
    if (shared->arrangeFeatures) shared->arrangeFeatures(features);
    for (const auto& map : features) map();
}

// --- Injection

Binding& BaseContext::AddBinding(std::initializer_list<TypeKey> keys) {
    const auto binding = std::make_shared<Binding>();
    binding->context = this;
    for (const TypeKey key : keys) bindings[key].push_back(binding);
    return *binding;
}

Binding& Binding::CrossContext() {
    for (const Key& key : keys) context->ShareBinding(*this, key.type);
    return *this;
}

void BaseContext::ShareBinding(const Binding& binding, TypeKey key) {
    auto &own = bindings[key], &all = shared->bindings[key];
    const auto found =
        std::find_if(own.begin(), own.end(), [&](const auto& b) { return b.get() == &binding; });
    if (found == own.end()) return;
    // Bindings left by destroyed contexts make way for the new one; those of living contexts stay
    // beneath it and hold again after Unbind.
    std::erase_if(all, [](const auto& old) { return old->lastingHome != nullptr; });
    all.push_back(*found);
    own.erase(found);
}

// Takes back one binding per call, the own ones first: with two own and one shared, the third call
// removes the shared one.
void BaseContext::Unbind(TypeKey key) {
    for (BindingTable* table : {&bindings, &shared->bindings}) {
        auto& list = (*table)[key];
        if (list.empty()) continue;
        list.pop_back();
        return;
    }
}

void BaseContext::Inject(Injectable& object) {
    object.injection.context = this;
    // Pooled commands are injected again at each run, so what the last run was given goes first.
    object.injection.owned.clear();
    for (const InjectMember* member = object.injection.first; member; member = member->next) member->LookUp();
    object.OnInjected();
}

void Binding::SetValue(void* value, const Tracked* tracked) {
    isSingleton = true;
    object = value;
    // Whether the object still exists is told by its life. A plain value gets a token that lasts
    // as long as its binding.
    if (!tracked) token = std::make_shared<char>();
    life = tracked ? tracked->Life() : token;
}

Provided BaseContext::Provide(TypeKey key) {
    std::shared_ptr<Binding> binding;
    for (BindingTable* table : {&bindings, shared ? &shared->bindings : nullptr}) {
        if (!table || binding) continue;
        const auto found = table->find(key);
        if (found != table->end() && !found->second.empty()) binding = found->second.back();
    }
    if (!binding) return {};
    const auto isWanted = [&](const Binding::Key& candidate) { return candidate.type == key; };
    const auto converter = std::find_if(binding->keys.begin(), binding->keys.end(), isWanted);
    if (converter == binding->keys.end()) throw std::logic_error(key.Name() + " is bound to nothing");

    if (!binding->isSingleton) {
        const Binding::Made made = binding->create();
        const std::shared_ptr<void> owned(made.object, made.destroy);
        // A new object is filled by the context that asks, a singleton below by the one that bound
        // it, whoever asks first.
        if (made.injectable) Inject(*made.injectable);
        return {converter->convert(made.object), owned, owned};
    }
    if (!binding->object) {
        const Binding::Made made = binding->create();
        // Known before its own members are filled, for singletons may refer to each other.
        binding->object = made.object;
        binding->life = binding->context->singletons.emplace_back(made.object, made.destroy);
        if (made.injectable) binding->context->Inject(*made.injectable);
    }
    return {converter->convert(binding->object), binding->life, nullptr};
}

std::shared_ptr<void> BaseContext::Require(TypeKey key) {
    const Provided provided = Provide(key);
    if (provided.life.expired()) throw std::runtime_error("nothing is bound for " + key.Name());
    // For a singleton owned is null, so the pointer returned keeps nothing alive.
    return {provided.owned, provided.object}; // the singletons are the context's
}

// --- Views

void ThrowBoundTwice(const std::string& what, std::source_location first, std::source_location second) {
    const auto name = [](std::source_location place) {
        const std::string_view file = place.file_name();
        return fmt::format("{}:{}", file.substr(file.rfind('/') + 1), place.line());
    };
    throw std::logic_error(fmt::format("{} is bound twice: {} and {}", what, name(first), name(second)));
}

MediatorFactories& MediationBinder::Add(const std::type_info& view, std::source_location place) {
    const auto [bound, isNew] = bindings.try_emplace(view, place);
    if (!isNew) ThrowBoundTwice(NameOf(view), bound->second.place, place);
    context.Shared()->mediatedIn[view] = NameOf(typeid(context));
    return bound->second.factories;
}

const MediatorFactories* MediationBinder::Find(const std::type_info& view) const {
    const auto found = bindings.find(view);
    return found == bindings.end() ? nullptr : &found->second.factories;
}

// Works from the deepest children up. The components are held by Ref because registering one view
// may destroy another, whose Ref then yields null and is skipped.
void BaseContext::RegisterViews(SceneObject& below) {
    for (SceneObject* child : below.Children()) RegisterViews(*child);
    std::vector<Ref<Component>> components;
    for (const auto& component : below.Components())
        if (component->IsInstantiated()) components.emplace_back(component.get());
    for (const auto& component : components)
        if (auto* view = dynamic_cast<BaseView*>(component.Get())) view->OnRegister();
}

void BaseContext::Register(BaseView& view) {
    const std::string name = NameOf(typeid(view));
    view.registration.context = shared_from_this();
    // Set before the first step, so that a view destroyed on the way is still unregistered and the
    // loop below stops.
    view.registration.isDone = true;
    Guarded(name, [&] { Inject(view); });
    Guarded(name, [&] { view.UpdateListeners(true); });
    const auto* found = mediationBinder.Find(typeid(view));
    if (const auto other = shared->mediatedIn.find(typeid(view)); !found && other != shared->mediatedIn.end())
        log::Error("{} has no mediator in {}, only in {}", name, NameOf(typeid(*this)), other->second);
    for (const MediatorFactory create : found ? *found : MediatorFactories()) {
        if (!view.registration.isDone) return;
        Guarded("mediator of " + name, [&] {
            // Kept in the list before its first step, so that OnUnregister reaches it even if a
            // later step throws.
            MediatorBase& mediator = *view.registration.mediators.emplace_back(create(view));
            mediator.baseView = &view;
            mediator.OnInstantiate();
            Inject(mediator);
            mediator.UpdateListeners(true);
            mediator.OnJoined();
            mediator.OnRegister();
        });
    }
}

} // namespace pino
