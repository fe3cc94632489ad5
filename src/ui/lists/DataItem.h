#pragma once
#include <map>
#include <memory>
#include <string>
#include <typeinfo>

#include "core/assets/AssetIds.h"

namespace pino {

class SceneObject;

// What a list can show: a player, an invitation, a tournament.
class IDataItem {
public:
    virtual ~IDataItem() = default;
    virtual bool IsPlaceholder() const { return false; } // it only fills an empty place
    // The same player or tournament, perhaps with newer facts. A list whose items are the same goes on under a finger.
    virtual bool IsSame(const IDataItem& other) const { return this == &other; }
};
using DataItemPtr = std::shared_ptr<const IDataItem>;

inline DataItemPtr PlaceholderItem() {
    struct Placeholder : IDataItem {
        bool IsPlaceholder() const override { return true; }
    };
    static const DataItemPtr instance = std::make_shared<Placeholder>();
    return instance;
}

// Components that show one.
class IDataItemView {
public:
    virtual void SetData(DataItemPtr item) = 0;
    virtual DataItemPtr GetData() const = 0;

protected:
    ~IDataItemView() = default;
};

// How high the cells of a template are: the least height that it asks for, or what it would like when it names none.
class TemplateHeights {
public:
    float Of(TemplateId id, SceneObject& parent);

private:
    std::map<TemplateId, float> known;
};

std::string PathOf(TemplateId id);

} // namespace pino
