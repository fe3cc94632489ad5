#pragma once
#include "base/Json.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/backend/IBackend.h"
#include "connection/backend/Payments.h"
#include "events/AppEvent.h"
#include "wiring/Command.h"

namespace pino {

struct LoginData;

// A command that asks the backend for something, and is open until the answer is here: released by it, failed
// by an error, which ends its sequence. The player has then seen the error.
//
//     void Execute() override { Send(ClanLeaveParameters{.cid = Data<int>()}); }
//     void OnComplete(const Json& answer) override { ...; BackendRequestCommand::OnComplete(answer); }
class BackendRequestCommand : public Command {
protected:
    void Send(const BackendRequest& request, BackendErrors errors = BackendErrors::SHOWN) {
        // What he wanted to change is nothing to the next player, nor is its failure.
        request.action.IsCovered() ? Retain(Until::LOGOUT) : Retain();
        backend->Send(request, Answer(), Failure(), errors);
    }
    // For what costs something, perhaps out of the bank of the clan `cid`: see Payments.
    void Pay(const BackendRequest& request, int cid = 0) {
        Retain(Until::LOGOUT);
        payments->Send(request, Answer(), Failure(), cid);
    }
    virtual void OnComplete(const Json& answer) {
        (void)answer;
        Release();
    }
    virtual void OnError(int errorCode) {
        (void)errorCode;
        Fail();
        dispatcher->Dispatch(AppEvent::REQUEST_FAILED, TriggeringEvent().Key());
    }
    // For a success that lacks what was asked for.
    void RejectAnswer() {
        dispatcher->Dispatch(BackendResponseEvent::ERROR);
        OnError(-1);
    }
    BackendAnswer Answer() { return {this, &BackendRequestCommand::OnComplete}; }
    BackendFailure Failure() { return {this, &BackendRequestCommand::OnError}; }

    Inject<IBackend> backend{this};
    Inject<LoginData> loginData{this};
    Inject<Payments> payments{this};
};

} // namespace pino
