#pragma once
#include "practice/Accounts.h"
#include "practice/Database.h"
#include "practice/Desk.h"
#include "practice/Ledger.h"
#include "practice/Options.h"
#include "practice/Outbox.h"
#include "practice/People.h"
#include "practice/Sessions.h"
#include "practice/login/Hasher.h"
#include "practice/social/Relations.h"

namespace pino::practice {

// What every feature of the service works with. Include it in the feature's .cpp; `struct House;` is enough in the header.
struct House {
    House(const Clock& aClock, PracticeOptions someOptions) : clock(aClock), options(std::move(someOptions)) {}

    const Clock& clock;
    const PracticeOptions options;
    PracticeSwitches switches;

    Database database{options.accounts};
    Ledger ledger{database, clock};
    Hasher hasher{options.worksAside};
    Accounts accounts{database, ledger, hasher};
    Relations relations{database};
    Sessions sessions{clock};
    Outbox outbox{options.accounts.empty() ? std::filesystem::path() : options.accounts.parent_path() / "mails"};
    Desk desk;
    People people{clock, accounts, desk};
};

} // namespace pino::practice
