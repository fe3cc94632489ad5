#pragma once
#include <memory>
#include <vector>

#include "base/Callback.h"

namespace pino {

// A list of callbacks that can change while it is being walked: a walk sees the list as it was when it began.
template <class... Args>
class CallbackList {
public:
    using Item = Callback<Args...>;

    void Add(Item item) {
        auto& list = Edit();
        // Some signals outlive thousands of listeners and are hardly ever raised.
        if (list.size() == list.capacity()) std::erase_if(list, [](const Item& each) { return each.IsGone(); });
        list.push_back(std::move(item));
    }
    bool RemoveLast(const Item& item) {
        for (std::size_t i = Size(); i-- > 0;) {
            if ((*items)[i] == item) {
                auto& list = Edit();
                list.erase(list.begin() + i);
                return true;
            }
        }
        return false;
    }
    void Clear() { items = nullptr; }
    std::size_t Size() const { return items ? items->size() : 0; }

    void Call(Args... args) {
        Visit([&](const Item& item) { item(args...); });
    }
    template <class F>
    void Visit(F visit) {
        if (!items) return;
        const auto walked = items;
        bool anyGone = false;
        for (const Item& item : *walked) {
            anyGone |= item.IsGone();
            visit(item);
        }
        if (anyGone && items) std::erase_if(Edit(), [](const Item& item) { return item.IsGone(); });
    }

private:
    std::vector<Item>& Edit() {
        if (!items)
            items = std::make_shared<std::vector<Item>>();
        else if (items.use_count() > 1)
            items = std::make_shared<std::vector<Item>>(*items);
        return *items;
    }
    std::shared_ptr<std::vector<Item>> items;
};

// A typed notification. Listeners run in the order of adding; a listener added twice runs twice.
template <class... Args>
class Signal {
public:
    Signal() = default;
    Signal(const Signal&) = delete;
    Signal& operator=(const Signal&) = delete;

    template <class T, class F>
    void AddListener(T* receiver, F function) {
        listeners.Add({receiver, function});
    }
    // Runs at the next dispatch only.
    template <class T, class F>
    void AddOnce(T* receiver, F function) {
        onceListeners.Add({receiver, function});
    }
    // Removes the last registration of this listener.
    template <class T, class F>
    void RemoveListener(T* receiver, F function) {
        listeners.RemoveLast({receiver, function});
    }
    template <class T, class F>
    void UpdateListener(bool toAdd, T* receiver, F function) {
        if (toAdd)
            AddListener(receiver, function);
        else
            RemoveListener(receiver, function);
    }

    void Dispatch(Args... args) {
        listeners.Call(args...);
        onceListeners.Call(args...);
        onceListeners.Clear();
    }

private:
    CallbackList<Args...> listeners;
    CallbackList<Args...> onceListeners;
};

} // namespace pino
