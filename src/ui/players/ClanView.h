#pragma once
#include "people/Clan.h"
#include "wiring/BaseView.h"

namespace pino {

// The picture of a clan, which tells more about it when it is clicked: the element `clan`.
class ClanView : public BaseView {
public:
    void Init(ClanInfoPtr newClan);
    void OnInstantiate() override;

private:
    ClanInfoPtr clan;
};

} // namespace pino
