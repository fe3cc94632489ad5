#pragma once
#include <memory>
#include <vector>

#include "wiring/TypeKey.h"

namespace pino {

class BaseContext;
class InjectMember;

// Base of everything with Inject members. Such objects are neither copied nor moved.
class Injectable {
public:
    Injectable(const Injectable&) = delete;
    Injectable& operator=(const Injectable&) = delete;

    virtual void OnInjected() {} // its members have just been filled

protected:
    Injectable();
    virtual ~Injectable(); // not in the header: there are hundreds of derived classes

private:
    friend BaseContext;
    friend InjectMember;
    // In one field, so that derived classes are free to name theirs.
    struct {
        BaseContext* context = nullptr;
        InjectMember *first = nullptr, *last = nullptr;
        std::vector<std::shared_ptr<void>> owned; // what was made for it alone
    } injection;
};

// An object that a context found for a type.
struct Provided {
    void* object = nullptr;
    std::weak_ptr<const void> life;
    std::shared_ptr<void> owned; // made for this injection only: the caller keeps it
};

class InjectMember {
protected:
    InjectMember(Injectable* anOwner, TypeKey aType);
    InjectMember(const InjectMember&) = delete;
    ~InjectMember();

    void* Find() const { return provided.life.expired() ? LookUp() : provided.object; }
    void* Require() const {
        void* found = Find();
        if (!found) ThrowMissing();
        return found;
    }

private:
    friend BaseContext;
    void* LookUp() const;
    [[noreturn]] void ThrowMissing() const;

    TypeKey type;
    Injectable* owner;
    InjectMember* next = nullptr;
    mutable Provided provided;
};

// Names what an object needs: Inject<IServer> server{this}; T may be declared only. What is missing is looked
// up again at each use, which throws while there is nothing.
template <class T>
class Inject : private InjectMember {
public:
    explicit Inject(Injectable* object) : InjectMember(object, TypeKey::Of<T>()) {}
    T* operator->() const { return static_cast<T*>(Require()); }
    T& operator*() const { return *static_cast<T*>(Require()); }
    T* Get() const { return static_cast<T*>(Find()); } // or none
    explicit operator bool() const { return Find() != nullptr; }
};

} // namespace pino
