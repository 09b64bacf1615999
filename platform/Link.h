#pragma once

#include <chrono>
#include <cstdint>
#include <deque>
#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Files.h"
#include "platform/Handle.h"
#include "platform/Programs.h"

// The link between the programs of one home. A program that others talk to has a TLinkServer; each of them has a
// TLinkClient. A client asks and waits for the answer; both ends can post without one. All arrives in order.
namespace platform {

class TLinkSocket;
class TStartedProgram;
struct RLinkFrame;

using TLinkBlock = std::span<const std::uint8_t>;

constexpr std::size_t LinkBlockLimit = 16 << 20;  // a longer block is refused with a std::length_error
constexpr std::chrono::milliseconds LinkTimeout = std::chrono::seconds(10);

constexpr int FlashMessage = 1246;   // posted to a program that is in the way of a starting one
constexpr int CancelMessage = 1650;  // posted by the league program to those that play for it

// What a block is about: a message's number or an item's name, of at most 255 characters.
struct RLinkItem {
  RLinkItem(int number = 0) : Number(number) {}
  RLinkItem(std::string_view name) : Name(name) {}
  RLinkItem(const char* name) : Name(name) {}
  bool operator==(const RLinkItem&) const = default;

  int Number = 0;
  std::string Name;
};

// What both ends have in common. Nothing arrives by itself: call Serve, or let a desktop::TLinkWatch do it.
class TLinkEnd {
public:
  virtual ~TLinkEnd() = default;

  int GetHandle() const { return FEvents.Get(); }  // readable while Serve has something to do; it never changes

  // Delivers everything that has arrived. If there is nothing yet, it waits this long.
  virtual void Serve(std::chrono::milliseconds patience = {}) = 0;

protected:
  TLinkEnd();
  THandle FEvents;
};

enum class TConnectionId : std::uint64_t {};  // never used twice by a server; none is 0

// Handles what a server's clients do. TLinkServer::Serve makes all calls; they must not open a box or run events. If a
// call throws, its request is refused, and Serve rethrows the exception after serving the other clients.
class TLinkHandler {
public:
  virtual ~TLinkHandler() = default;

  virtual void OnOpen(TConnectionId) {}
  virtual void OnClose(TConnectionId) {}  // once for each OnOpen, whichever end hung up
  // None, or false: it is refused.
  virtual std::optional<TBytes> OnProcessGet(TConnectionId, const RLinkItem&, TLinkBlock) { return {}; }
  virtual bool OnProcessPut(TConnectionId, const RLinkItem&, TLinkBlock) { return false; }
  virtual void OnPost(TConnectionId, const RLinkItem&, TLinkBlock) {}
};

// Listens under a program's name, for processes of the same user. It never waits for a client: one that lets 32 MB pile
// up is dropped. The handler must outlive the server, and isn't called when the server ends.
class TLinkServer final : public TLinkEnd {
public:
  TLinkServer(TProgram program, TLinkHandler& handler);  // throws an EFileError, also when a living server has the name
  ~TLinkServer() override;

  void Serve(std::chrono::milliseconds patience = {}) override;

  void Post(TConnectionId client, const RLinkItem& item, TLinkBlock block = {});  // ignored if the client is gone

  // Accepts nothing more from the client, but still sends what was posted and the answer in progress. Serve then calls
  // OnClose.
  void CloseLink(TConnectionId client);

private:
  TLinkSocket* Find(TConnectionId client) const;
  void Accept();
  void ServeClient(TConnectionId client);
  void Answer(TConnectionId client, const RLinkFrame& frame);
  void CallHandler(const std::function<void()>& call);

  TLinkHandler& FHandler;
  THandle FName, FListener;
  std::map<TConnectionId, std::unique_ptr<TLinkSocket>> FClients;
  std::uint64_t FLastId = 0;
  std::exception_ptr FFailure;  // the handler's first one, until Serve rethrows it
};

// While a client waits for an answer: whether it delivers posts and the end of the connection, or keeps them for Serve.
enum class TWhileWaiting { KeepPosts, DeliverPosts };

// One connection to a server at a time. While it waits for an answer, no window gets events.
class TLinkClient final : public TLinkEnd {
public:
  explicit TLinkClient(TWhileWaiting whileWaiting = TWhileWaiting::KeepPosts);
  ~TLinkClient() override;  // without OnClose

  std::function<void(const RLinkItem&, TLinkBlock)> OnPost;
  std::function<void()> OnClose;  // once for each connection, after its last post; also from CloseLink

  void SetTimeout(std::chrono::milliseconds timeout) { FTimeout = timeout; }

  bool OpenLink(TProgram server);                                  // closes the previous link; starts no program
  bool OpenLink(TProgram server, const TStartedProgram& started);  // waits until it listens, up to the timeout
  bool IsOpen() const;
  void CloseLink();  // posts that were kept are dropped

  // None, or false: refused, not answered in time, or the link isn't open any longer. A late answer is dropped. With
  // `meanwhile`, which is called again and again, the time is as long as the server lives.
  std::optional<TBytes> RequestBlock(const RLinkItem& item, TLinkBlock block = {});
  bool PokeBlock(const RLinkItem& item, TLinkBlock block = {}, const std::function<void()>& meanwhile = {});
  bool HasTimedOut() const { return FHasTimedOut; }  // the last of these two

  void Post(const RLinkItem& item, TLinkBlock block = {});

  void Serve(std::chrono::milliseconds patience = {}) override;

private:
  std::optional<TBytes> Transact(RLinkFrame frame, const std::function<void()>& meanwhile = {});
  void Receive(std::chrono::milliseconds patience);
  void Deliver();

  const TWhileWaiting FWhileWaiting;
  std::chrono::milliseconds FTimeout = LinkTimeout;
  THandle FBell;  // makes the handle readable while something is kept
  std::unique_ptr<TLinkSocket> FSocket;
  std::deque<std::pair<RLinkItem, TBytes>> FPosts;
  std::map<std::uint32_t, std::optional<TBytes>> FAnswers;  // by transaction, until the waiting call takes it
  std::vector<std::uint32_t> FAwaited;                      // several when OnPost asks something itself
  std::uint32_t FLastTransaction = 0;
  bool FOwesClose = false, FHasTimedOut = false;
};

}  // namespace platform
