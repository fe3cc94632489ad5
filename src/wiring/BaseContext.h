#pragma once
#include <functional>
#include <memory>

#include "wiring/BaseRoot.h"
#include "wiring/Binding.h"
#include "wiring/CommandBinder.h"
#include "wiring/ContextModel.h"
#include "wiring/EventDispatcher.h"
#include "wiring/MediationBinder.h"
#include "wiring/PopupBinder.h"

namespace pino {

class SceneObject;
class SharedWiring;
class World;

// The wiring of a scene: which commands run at an event, which mediators views get, what is injected.
class BaseContext : public std::enable_shared_from_this<BaseContext> {
public:
    virtual ~BaseContext();
    BaseContext(const BaseContext&) = delete;

    CommandBinder commandBinder{*this};
    MediationBinder mediationBinder{*this};
    PopupBinder popupBinder{*this};
    EventDispatcher dispatcher{*this};

    // Binding a type again replaces. Several types can share one binding and its object:
    // Bind<IGameModel, IPinoGameModel>().To<PinoGameModel>().ToSingleton()
    template <class... Keys>
    BindingBuilder<Keys...> Bind() {
        return BindingBuilder<Keys...>(AddBinding({TypeKey::Of<Keys>()...}));
    }
    template <class T>
    void Unbind() {
        Unbind(TypeKey::Of<T>());
    }
    // These end with this context; what was bound by CrossContext() alone stays.
    template <class T, class Implementation = T>
    void BindCrossContextSingleton() {
        Bind<T>().template To<Implementation>().ToSingleton().CrossContext();
        ownShared.push_back(TypeKey::Of<T>());
    }
    // Shares all events of an enumeration with the other contexts as long as this one exists.
    template <class E>
    void RegisterCrossContextEvents() {
        ShareEvents(TypeKey::Of<E>());
    }
    void ShareEvents(TypeKey enumeration);

    // Fills the object's Inject members. It must not outlive the context.
    void Inject(Injectable& object);
    // What a member of this type would get.
    template <class T>
    std::shared_ptr<T> GetInstance() {
        return std::static_pointer_cast<T>(Require(TypeKey::Of<T>()));
    }
    // Makes and injects an object that no binding knows.
    template <class T>
    std::unique_ptr<T> Create() {
        auto made = std::make_unique<T>();
        Inject(*made);
        return made;
    }

    ContextType Type() const { return ownType; }
    SceneObject* Root() const; // none once it is destroyed
    World& GetWorld() const { return *world; }
    SharedWiring* Shared() const { return shared; } // none once the world ends
    bool IsDestroyed() const { return isDestroyed; }

protected:
    explicit BaseContext(ContextType aType) : ownType(aType) {}
    virtual void mapBindings() {}
    // The features' functions, which take the context. None may rely on another: tests shuffle them.
    template <class C, class... F>
    static void MapFeatures(C& context, F... features) {
        context.MapInAnyOrder({[&context, features] { std::invoke(features, context); }...});
    }

private:
    template <class T, class... Args>
    friend T& StartContext(BaseRoot& root, Args&&... args);
    friend Binding;
    friend class BaseView;
    friend BaseRoot;
    friend InjectMember;
    friend SharedWiring;

    void Start(BaseRoot& root);
    void RegisterViews(SceneObject& below);
    void Register(BaseView& view);
    void Destroy();
    void Clear();
    void MapInAnyOrder(std::vector<std::function<void()>> features);
    Binding& AddBinding(std::initializer_list<TypeKey> keys);
    void ShareBinding(const Binding& binding, TypeKey key);
    void Unbind(TypeKey key);
    Provided Provide(TypeKey key);
    std::shared_ptr<void> Require(TypeKey key);

    const ContextType ownType;
    World* world = nullptr;
    SharedWiring* shared = nullptr;
    Ref<BaseRoot> root;
    BindingTable bindings;
    std::vector<std::shared_ptr<void>> singletons; // in the order in which they were made
    std::vector<TypeKey> ownEnumerations, ownShared;
    bool isListed = false, isDestroyed = false;
};

// Makes a context and runs its whole start: its bindings, the views already below the root, then the event START.
template <class T, class... Args>
T& StartContext(BaseRoot& root, Args&&... args) {
    const auto context = std::make_shared<T>(std::forward<Args>(args)...);
    static_cast<BaseContext&>(*context).Start(root);
    return *context;
}

} // namespace pino
