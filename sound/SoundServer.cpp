#include "sound/SoundServer.h"

namespace sound {

class TSoundServer::TConnection final : public TEngineClient {
public:
  TConnection(TSoundServer& server, platform::TConnectionId id) : FServer(server), FId(id) {}
  virtual ~TConnection() { FServer.FEngine.DropClient(*this); }

  void SendNotify(int message, const RNotice& notice) override {
    platform::TBytes body(RNotice::Size);
    storage::WriteRecord(notice, body);
    FServer.FLink.Post(FId, message, body);
  }

private:
  TSoundServer& FServer;
  const platform::TConnectionId FId;
};

TSoundServer::TSoundServer(TSoundEngine& engine, TServerObserver& observer, bool isForClients)
    : FEngine(engine), FObserver(observer), FIsForClients(isForClients) {}

TSoundServer::~TSoundServer() = default;

void TSoundServer::OnClose(platform::TConnectionId id) {
  if (FClients.erase(id) == 0) return;
  FObserver.OnRequest();
  if (FIsForClients && FClients.empty()) FObserver.OnNotNeeded();
}

std::optional<platform::TBytes> TSoundServer::OnProcessGet(platform::TConnectionId id, const platform::RLinkItem& item,
                                                           platform::TLinkBlock body) {
  std::unique_ptr<TConnection>& client = FClients[id];
  if (!client) client = std::make_unique<TConnection>(*this, id);
  const auto message = static_cast<TSoundMessage>(item.Number);
  if (message == TSoundMessage::Close) {
    if (FEngine.GetProductions().GetCount() == 0) FObserver.OnNotNeeded();
    return PackNumber(0);
  }
  const std::optional<int> answer = FEngine.Answer(*client, message, body);
  FObserver.OnRequest();
  return answer ? std::optional(PackNumber(*answer)) : std::nullopt;
}

void TSoundServer::OnPost(platform::TConnectionId, const platform::RLinkItem& item, platform::TLinkBlock body) {
  if (item.Number == platform::FlashMessage) FObserver.OnSecondStart();
  if (item.Number == static_cast<int>(TSoundMessage::ShowOrHide)) {
    FObserver.OnShowOrHide(UnpackNumber(body).value_or(0) != 0);
  }
}

}  // namespace sound
