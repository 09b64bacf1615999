#include "platform/Link.h"

#include <algorithm>
#include <cerrno>
#include <poll.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <system_error>
#include <thread>

#include "platform/LinkSocket.h"
#include "platform/Processes.h"

namespace platform {

namespace {

using std::chrono::milliseconds;
using TLinkClock = std::chrono::steady_clock;

constexpr std::uint64_t OwnEventKey = 0;  // a server's listener, a client's bell

void WatchReading(const THandle& events, const THandle& watched) {
  epoll_event event{.events = EPOLLIN, .data = {.u64 = OwnEventKey}};
  if (::epoll_ctl(events.Get(), EPOLL_CTL_ADD, watched.Get(), &event) != 0) {
    throw std::system_error(errno, std::generic_category(), "The link to other programs can't be watched");
  }
}

RLinkFrame MakeFrame(TLinkFrameKind kind, const RLinkItem& item, TLinkBlock block) {
  return {.Kind = kind, .Item = item, .Block = TBytes(block.begin(), block.end())};
}

}  // namespace

TLinkEnd::TLinkEnd() : FEvents(::epoll_create1(EPOLL_CLOEXEC)) {}

TLinkServer::TLinkServer(TProgram program, TLinkHandler& handler) : FHandler(handler) {
  const TLinkFolder folder;
  FName = folder.TakeName(program);
  FListener = folder.Listen(program);
  WatchReading(FEvents, FListener);
}

TLinkServer::~TLinkServer() = default;

void TLinkServer::Serve(milliseconds patience) {
  epoll_event events[32];
  const int count = ::epoll_wait(FEvents.Get(), events, std::ssize(events), static_cast<int>(patience.count()));
  for (int i = 0; i < count; ++i) {
    const std::uint64_t key = events[i].data.u64;
    key == OwnEventKey ? Accept() : ServeClient(TConnectionId{key});
  }
  if (FFailure) std::rethrow_exception(std::exchange(FFailure, nullptr));
}

void TLinkServer::Accept() {
  THandle socket(::accept4(FListener.Get(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC));
  if (!socket || !IsOwnUser(socket)) return;
  const TConnectionId client{++FLastId};
  FClients[client] = std::make_unique<TLinkSocket>(std::move(socket), FEvents.Get(), FLastId);
  CallHandler([&] { FHandler.OnOpen(client); });
}

void TLinkServer::ServeClient(TConnectionId client) {
  if (TLinkSocket* socket = Find(client)) socket->Transfer();
  while (TLinkSocket* socket = Find(client)) {
    if (const std::optional<RLinkFrame> frame = socket->TakeFrame()) {
      Answer(client, *frame);
    } else if (socket->HasEnded()) {
      FClients.erase(client);
      CallHandler([&] { FHandler.OnClose(client); });
    } else {
      break;
    }
  }
}

void TLinkServer::Answer(TConnectionId client, const RLinkFrame& frame) {
  if (frame.Kind == TLinkFrameKind::Post) return CallHandler([&] { FHandler.OnPost(client, frame.Item, frame.Block); });
  if (frame.Kind != TLinkFrameKind::Request && frame.Kind != TLinkFrameKind::Poke) return CloseLink(client);
  // A client that has given up waiting has told its user that it wasn't done.
  if (TLinkSocket* socket = Find(client); socket && socket->HasPeerLeft()) return;

  std::optional<TBytes> reply;
  CallHandler([&] {
    if (frame.Kind == TLinkFrameKind::Request) {
      reply = FHandler.OnProcessGet(client, frame.Item, frame.Block);
    } else if (FHandler.OnProcessPut(client, frame.Item, frame.Block)) {
      reply.emplace();
    }
  });
  RLinkFrame answer{TLinkFrameKind::Refusal, frame.Transaction};
  if (reply && reply->size() <= LinkBlockLimit)
    answer = {TLinkFrameKind::Reply, frame.Transaction, {}, std::move(*reply)};
  if (TLinkSocket* socket = Find(client)) socket->Send(answer);
}

void TLinkServer::CallHandler(const std::function<void()>& call) try { call(); } catch (const std::exception&) {
  if (!FFailure) FFailure = std::current_exception();
}

TLinkSocket* TLinkServer::Find(TConnectionId client) const {
  const auto found = FClients.find(client);
  return found == FClients.end() ? nullptr : found->second.get();
}

void TLinkServer::Post(TConnectionId client, const RLinkItem& item, TLinkBlock block) {
  TLinkSocket* socket = Find(client);
  if (socket && !socket->HasEnded()) socket->Send(MakeFrame(TLinkFrameKind::Post, item, block));
}

void TLinkServer::CloseLink(TConnectionId client) {
  if (TLinkSocket* socket = Find(client)) socket->End();
}

TLinkClient::TLinkClient(TWhileWaiting whileWaiting)
    : FWhileWaiting(whileWaiting), FBell(::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {
  WatchReading(FEvents, FBell);
}

TLinkClient::~TLinkClient() = default;

bool TLinkClient::OpenLink(TProgram server) {
  CloseLink();
  THandle socket = TLinkFolder().Connect(server);
  if (!socket) return false;
  FSocket = std::make_unique<TLinkSocket>(std::move(socket), FEvents.Get(), OwnEventKey + 1);
  FOwesClose = true;
  return true;
}

// The started program may end because another one of its kind was quicker. Then that one is waited for.
bool TLinkClient::OpenLink(TProgram server, const TStartedProgram& started) {
  const auto deadline = TLinkClock::now() + FTimeout;
  while (!OpenLink(server)) {
    if (TLinkClock::now() >= deadline || (started.GetExitCode() && !IsRunning(server))) return false;
    std::this_thread::sleep_for(milliseconds(10));
  }
  return true;
}

bool TLinkClient::IsOpen() const {
  return FSocket != nullptr;
}

void TLinkClient::CloseLink() {
  FSocket.reset();
  FPosts.clear();
  Deliver();
}

std::optional<TBytes> TLinkClient::RequestBlock(const RLinkItem& item, TLinkBlock block) {
  return Transact(MakeFrame(TLinkFrameKind::Request, item, block));
}

bool TLinkClient::PokeBlock(const RLinkItem& item, TLinkBlock block, const std::function<void()>& meanwhile) {
  return Transact(MakeFrame(TLinkFrameKind::Poke, item, block), meanwhile).has_value();
}

void TLinkClient::Post(const RLinkItem& item, TLinkBlock block) {
  if (FSocket) FSocket->Send(MakeFrame(TLinkFrameKind::Post, item, block));
}

std::optional<TBytes> TLinkClient::Transact(RLinkFrame frame, const std::function<void()>& meanwhile) {
  constexpr milliseconds Interval(50);
  FHasTimedOut = false;
  if (!FSocket) return {};
  const std::uint32_t transaction = frame.Transaction = ++FLastTransaction;
  FSocket->Send(frame);
  FAwaited.push_back(transaction);

  const auto deadline = TLinkClock::now() + FTimeout;
  milliseconds left = FTimeout;
  while (FSocket && !FAnswers.contains(transaction) && left.count() > 0) {
    Receive(meanwhile ? Interval : left);
    if (FWhileWaiting == TWhileWaiting::DeliverPosts) Deliver();
    if (!meanwhile) {
      left = std::chrono::ceil<milliseconds>(deadline - TLinkClock::now());
    } else if (!FAnswers.contains(transaction)) {
      meanwhile();
    }
  }
  std::erase(FAwaited, transaction);
  if (!FPosts.empty() || (FOwesClose && !FSocket)) ::eventfd_write(FBell.Get(), 1);

  auto answer = FAnswers.extract(transaction);
  FHasTimedOut = !answer && FSocket;
  return answer ? std::move(answer.mapped()) : std::nullopt;
}

void TLinkClient::Serve(milliseconds patience) {
  Receive(FPosts.empty() && FSocket ? patience : milliseconds());
  Deliver();
}

void TLinkClient::Receive(milliseconds patience) {
  eventfd_t rings;
  ::eventfd_read(FBell.Get(), &rings);
  if (!FSocket) return;
  pollfd events{.fd = FEvents.Get(), .events = POLLIN};
  ::poll(&events, 1, static_cast<int>(patience.count()));

  FSocket->Transfer();
  while (std::optional<RLinkFrame> frame = FSocket->TakeFrame()) {
    if (frame->Kind == TLinkFrameKind::Post) {
      FPosts.emplace_back(std::move(frame->Item), std::move(frame->Block));
    } else if (frame->Kind != TLinkFrameKind::Reply && frame->Kind != TLinkFrameKind::Refusal) {
      FSocket->End();
    } else if (std::ranges::count(FAwaited, frame->Transaction)) {
      std::optional<TBytes>& answer = FAnswers[frame->Transaction];
      if (frame->Kind == TLinkFrameKind::Reply) answer = std::move(frame->Block);
    }
  }
  if (FSocket->HasEnded()) FSocket.reset();
}

void TLinkClient::Deliver() {
  while (!FPosts.empty()) {
    const auto [item, block] = std::move(FPosts.front());
    FPosts.pop_front();
    if (!FPosts.empty() || !FSocket) ::eventfd_write(FBell.Get(), 1);  // the rest comes even if OnPost throws or stays
    if (OnPost) OnPost(item, block);
  }
  if (!FSocket && std::exchange(FOwesClose, false) && OnClose) OnClose();
}

}  // namespace platform
