/*
 * Puts a practice service behind a layer that spoils a share of what it sends. Game messages pass
 * through Connection and web answers through Service::Answer. Both ask the owner whether this one
 * is next and let it swap a single value, while what the client sends goes through unchanged. All
 * draws come from the owner's one Random, so the seed and the order of the traffic decide what is
 * spoiled. The share is read anew for each message and can be changed during a run.
 */
#include "soak/ConfusedServers.h"

#include <nlohmann/json.hpp>

#include "net/InProcessTransport.h"
#include "practice/House.h"
#include "practice/PracticeService.h"
#include "protocol/Codec.h"

namespace pino {

namespace {

// One of ten values with equal chance, whatever kind stood there before: nothing at all, empty
// containers, an endless word or numbers at the edge.
Value SomeNonsense(Random& random) {
    switch (random.Below(10)) {
        case 0: return {};
        case 1: return TypedArray();
        case 2: return TypedObject();
        case 3: return Utf("");
        case 4: return Utf(std::string(5000, 'W'));
        case 5: return Int(-1);
        case 6: return Int(std::numeric_limits<int>::max());
        case 7: return true;
        case 8: return IntArray();
        default: return UtfArray();
    }
}

// The same kind, as careless servers would send it.
Value Distort(const Value& value, Random& random) {
    const bool isLow = random.Below(2);
    if (value.As<TypedArray>()) return TypedArray();
    if (value.As<IntArray>()) return IntArray();
    if (value.As<ByteArray>()) return ByteArray();
    if (value.As<UtfArray>()) return UtfArray();
    if (value.As<Byte>()) return isLow ? Byte(-1) : std::numeric_limits<Byte>::max();
    if (value.As<Short>()) return isLow ? Short(-1) : std::numeric_limits<Short>::max();
    if (value.As<Int>()) return isLow ? std::numeric_limits<Int>::min() : std::numeric_limits<Int>::max();
    if (value.As<Long>()) return isLow ? Long(-1) : std::numeric_limits<Long>::max();
    if (value.As<double>()) return isLow ? -1.0 : 1e300;
    // Either empty, or the Unicode sign that reverses the direction of writing, followed by a tag
    // that is never closed.
    if (value.As<Utf>()) return Utf(isLow ? "" : "\u202e<b>");
    return SomeNonsense(random);
}

// Counts the value itself and all it contains: {a: 1, b: [2, 3]} gives 5. Replace has to visit
// values in the same order and depth for its index to fit.
int CountValues(const Value& value) {
    int count = 1;
    if (const auto* array = value.As<TypedArray>())
        for (const Value& each : *array) count += CountValues(each);
    if (const auto* object = value.As<TypedObject>())
        for (const auto& [name, each] : *object) count += CountValues(each);
    return count;
}

// Its value number `index`, itself being the first, becomes another one.
Value Replace(const Value& value, int& index, Random& random) {
    // Each visited value takes one from the index, and the one that finds 0 is replaced. With 3 in
    // {a: 1, b: [2, 3]}, the object, a and the list count down, and the 2 is hit. After that the
    // index stays negative, so the rest is only copied.
    if (index-- == 0) return random.Below(2) ? Distort(value, random) : SomeNonsense(random);
    if (const auto* array = value.As<TypedArray>()) {
        TypedArray changed;
        for (const Value& each : *array) changed.Add(Replace(each, index, random));
        return changed;
    }
    if (const auto* object = value.As<TypedObject>()) {
        TypedObject changed;
        for (const auto& [name, each] : *object) changed.Set(name, Replace(each, index, random));
        return changed;
    }
    return value;
}

void ListValues(nlohmann::json& json, std::vector<nlohmann::json*>& found) {
    found.push_back(&json);
    if (json.is_structured())
        for (auto& each : json) ListValues(each, found);
}

} // namespace

std::string ConfusedServers::Confuse(const std::string& message) {
    const Value whole = Decode(message);
    // Starts at 1 because the outermost value must remain an object for Encode. With 5 values this
    // gives 1 to 4. An empty object gives 1, which hits nothing, and the message stays as it was.
    int index = 1 + random.Below(std::max(CountValues(whole) - 1, 1));
    return Encode(*Replace(whole, index, random).As<TypedObject>());
}

std::string ConfusedServers::ConfuseJson(const std::string& answer) {
    auto json = nlohmann::json::parse(answer, nullptr, false);
    // What is not JSON goes on unchanged.
    if (json.is_discarded()) return answer;
    std::vector<nlohmann::json*> values;
    // The pointers lead into the parsed tree and hold because only one value is overwritten, after
    // the list is complete. The root is among them, so the whole answer can be replaced.
    ListValues(json, values);
    const nlohmann::json nonsense[] = {nullptr, "", "x", -1, 1e300, true, std::int64_t(1) << 62, nlohmann::json::array(), nlohmann::json::object()};
    *values[random.Below(int(values.size()))] = nonsense[random.Below(std::size(nonsense))];
    return json.dump();
}

class ConfusedServers::Connection : public IGameConnection {
public:
    Connection(ConfusedServers& itsOwner, std::unique_ptr<IGameConnection> aReal) : owner(itsOwner), real(std::move(aReal)) {}
    void Send(std::string message) override { real->Send(std::move(message)); }
    void Cut() override { real->Cut(); }
    bool HasEvent() const override { return real->HasEvent(); }
    std::optional<ConnectionEvent> NextEvent() override {
        auto event = real->NextEvent();
        // Only messages draw a random number; other events pass untouched.
        if (event && event->kind == ConnectionEvent::MESSAGE && owner.IsNext()) event->message = owner.Confuse(event->message);
        return event;
    }

private:
    ConfusedServers& owner;
    const std::unique_ptr<IGameConnection> real;
};

class ConfusedServers::Service : public Servers, public IGameTransport {
public:
    Service(ConfusedServers& itsOwner, const Clock& clock) : owner(itsOwner), service(clock, {.chips = 100000}) {}
    std::unique_ptr<IGameConnection> Connect(const std::string& host, int port) override {
        return std::make_unique<Connection>(owner, game.Connect(host, port));
    }
    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return *this; }
    PracticeService* Practice() override { return &service; }
    void Step() override {
        service.Step();
        game.Step();
        web.Step();
    }

private:
    std::optional<HttpResponse> Answer(const HttpRequest& request) {
        auto response = service.OnHttp(request);
        if (response && response->IsOk() && owner.IsNext()) response->body = owner.ConfuseJson(response->body);
        return response;
    }
    ConfusedServers& owner;
    // Stands before the transport and the web client, which are built from it.
    PracticeService service;
    InProcessTransport game{service};
    InProcessHttpClient web{[this](const HttpRequest& request) { return Answer(request); }, &service.House().clock};
};

OtherServers ConfusedServers::Connect() {
    // The servers made here keep a reference to this object, so it must outlive them.
    return OtherServers([this](World& world) { return std::make_unique<Service>(*this, world.GetClock()); });
}

} // namespace pino
