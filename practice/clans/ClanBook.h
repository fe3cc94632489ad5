#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Clock.h"
#include "people/Clan.h"
#include "practice/Accounts.h"

namespace pino::practice {

struct House;

// Why a clan's bank has more or less.
enum class ClanBooking {
    DONATION,
    DONATION_REQUEST,
    INVITATION,
    NEW_SLOT,
    LEAGUE_FEE,
    INTERNAL_LEAGUE_FEE,
    SLOT_SOLD,
    RENAMING
};

// All that is known of clans, their people and what these ask of one another. Whether they may is decided elsewhere.
class ClanBook {
public:
    explicit ClanBook(House& house);

    // --- Clans. `chips`, `members` and `numApplications` are counted for each answer, never stored.
    struct Clan {
        ClanInfo info;
        ClanData data;
    };
    std::optional<Clan> Find(int cid) const;
    std::vector<int> All() const;
    std::vector<int> Search(const std::string& text, std::size_t most) const; // in name or tag; all for an empty one
    // Throws when somebody else has the name or the tag.
    int Found(const std::string& name, const std::string& tag, int slots);
    void Rename(int cid, const std::string& name, const std::string& tag);
    void Save(const Clan& clan); // everything but name and tag
    void Dissolve(int cid);
    void SetPicture(int cid, const std::string& name, const std::string& png); // instead of the one it had
    std::string Picture(const std::string& name) const;

    // --- Members and guests
    struct Member {
        std::string uid;
        ClanRole role;
        std::int64_t active; // when he was last here, in Unix time
    };
    std::vector<Member> MembersOf(int cid) const; // the strongest role first
    struct Place {
        int cid;
        ClanRole role;
    };
    std::vector<Place> PlacesOf(std::string_view uid) const; // the own clan first
    std::optional<Place> OwnClanOf(std::string_view uid) const;
    std::optional<ClanRole> RoleOf(int cid, std::string_view uid) const;
    void SetRole(int cid, std::string_view uid, ClanRole role); // enters him if need be
    void Remove(int cid, std::string_view uid);
    void Complete(Account& account) const; // with what others see beside his name
    void Touch(std::string_view uid); // he was here

    // --- Applications and invitations, the oldest first
    struct Letter {
        int cid;
        std::string uid; // who applies, or is invited
        ClanRole role;   // that is offered
        std::int64_t written;
    };
    std::vector<Letter> ApplicationsTo(int cid) const;
    std::vector<Letter> Applications() const;
    bool HasApplied(int cid, std::string_view uid) const;
    void Apply(int cid, std::string_view uid);
    bool DropApplication(int cid, std::string_view uid);
    std::vector<Letter> InvitationsOf(std::string_view uid) const;
    std::vector<Letter> Invitations() const;
    void Invite(int cid, std::string_view uid, ClanRole role);
    void DropInvitation(int cid, std::string_view uid);
    void CloseInvitation(int cid, std::string_view uid); // whoever answers one clan as a member has answered all of them

    // --- The bank. Books `change` for the clan, and the opposite for the player when `isPaidByPlayer`. False when somebody
    // owns too little.
    [[nodiscard]] bool Book(const std::string& key, int cid, std::string_view uid, int change, ClanBooking reason,
                            bool isPaidByPlayer = false);
    struct Entry {
        std::string uid;
        ClanBooking reason;
        int change, total;
        Clock::WallTime time;
    };
    std::vector<Entry> Bookings(int cid, int first, int count) const; // the newest first
    int BookingCount(int cid) const;

    // --- What members are asked to give
    struct Request {
        int id, cid;
        std::string asker, message;
        int amount;
        bool isCompulsory;
        std::int64_t written;
    };
    void Ask(int cid, std::string_view asker, const ClanDonationData& donation);
    std::vector<Request> RequestsFor(std::string_view uid) const;
    std::vector<std::pair<Request, std::string>> OpenRequests() const; // with whom they wait for
    bool Answer(int request, std::string_view uid); // false when it doesn't wait for him
    // Monthly requests that are due again.
    void Renew(int cid);

    struct Result {
        std::int64_t date;
        int rank, score, rounds;
    };
    void AddResult(int cid, const Result& result);
    std::vector<Result> Results(int cid, int most) const;

private:
    void RefreshAccount(std::string_view uid);
    void RefreshAccounts(int cid);
    std::int64_t Now() const;

    House& house;
};

// The owner's name in the ledger.
inline std::string ClanOwner(int cid) { return "clan" + std::to_string(cid); }

} // namespace pino::practice
