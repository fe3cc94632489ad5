#pragma once
#include <memory>
#include <type_traits>

namespace pino {

// Base of what others may keep a Ref to.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

    const std::shared_ptr<const void>& Life() const {
        if (!life) life = std::make_shared<char>();
        return life;
    }

protected:
    ~Tracked() = default;
    // Lets an owner end all references before the destructors run.
    void EndLife() { life = nullptr; }

private:
    mutable std::shared_ptr<const void> life;
};

// A pointer that reads as none once its object is gone. T derives from Tracked.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : pointer(object) {
        if (object) life = object->Life();
    }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return life.expired() ? nullptr : pointer; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    T* pointer = nullptr;
    std::weak_ptr<const void> life;
};

} // namespace pino
