#include <csignal>
#include <gmock/gmock.h>
#include <poll.h>
#include <set>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/Link.h"
#include "platform/LinkSocket.h"
#include "tests/platform/TestFolder.h"

namespace platform {
namespace {

using namespace std::chrono_literals;

constexpr TProgram Name = TProgram::League;

std::string ToText(TLinkBlock block) {
  return {block.begin(), block.end()};
}

// A server that does what the item's name says.
class TObliging final : public TLinkHandler {
public:
  [[noreturn]] void Run() {
    for (;;) try {
        FServer.Serve(1s);
      } catch (const std::runtime_error&) {
      }
  }

private:
  void OnOpen(TConnectionId client) override { FOpen.insert(client); }
  void OnClose(TConnectionId client) override { FOpen.erase(client); }
  bool OnProcessPut(TConnectionId, const RLinkItem& item, TLinkBlock) override { return item == 1125; }
  void OnPost(TConnectionId, const RLinkItem& item, TLinkBlock block) override {
    for (const TConnectionId client : FOpen) FServer.Post(client, item, block);
  }

  std::optional<TBytes> OnProcessGet(TConnectionId client, const RLinkItem& item, TLinkBlock block) override {
    if (item == "unknown") return {};
    if (item == "who") return ToBytes(std::to_string(static_cast<int>(client)));
    if (item == "tally") return ToBytes(std::to_string(++FTally));
    if (item == "count") return ToBytes(std::to_string(FOpen.size()));
    if (item == "throw") throw std::runtime_error("No.");
    if (item == "stand") raise(SIGSTOP);
    if (item == "die") raise(SIGKILL);
    if (item == "post" || item == "goodbye") {
      for (const int number : {1, 2, 3}) FServer.Post(client, number);
    }
    if (item == "goodbye") FServer.CloseLink(client);
    if (item == "flood") {
      for (const TConnectionId other : FOpen) {
        if (other != client) FServer.Post(other, 0, TBytes(LinkBlockLimit));
      }
    }
    return TBytes(block.begin(), block.end());
  }

  std::set<TConnectionId> FOpen;
  int FTally = 0;
  TLinkServer FServer{Name, *this};
};

// A client that writes down what it is told.
struct RListener {
  explicit RListener(TWhileWaiting whileWaiting = TWhileWaiting::KeepPosts) : Link(whileWaiting) {
    Link.OnPost = [this](const RLinkItem& item, TLinkBlock block) {
      Heard += std::to_string(item.Number) + ToText(block);
    };
    Link.OnClose = [this] { Heard += "."; };
    Link.SetTimeout(200s);
    while (!Link.OpenLink(Name)) usleep(1000);
  }
  std::string Ask(const char* item, std::string_view text = "") {
    const auto reply = Link.RequestBlock(item, ToBytes(text));
    return reply ? ToText(*reply) : "none";
  }
  void AwaitCount(const char* count) {
    while (Ask("count") != count) usleep(1000);
  }
  bool HasNews() const {
    pollfd handle{.fd = Link.GetHandle(), .events = POLLIN};
    return poll(&handle, 1, 0) == 1;
  }

  TLinkClient Link;
  std::string Heard;
};

class Link : public testing::Test {
protected:
  Link() {
    setenv("YOLT_HOME", (FFolder / std::string(200, 'h')).c_str(), 1);  // too long for the path of a socket
    StartServer();
  }
  ~Link() override { Kill(FServer); }

  void StartServer() {
    if ((FServer = fork()) == 0) TObliging().Run();
  }
  static void Kill(pid_t process) {
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
  }

  static TBytes ReadBytes(const THandle& socket, std::size_t count) {  // fewer: the connection has ended
    TBytes bytes;
    std::uint8_t byte;
    pollfd handle{.fd = socket.Get(), .events = POLLIN};
    while (bytes.size() < count && poll(&handle, 1, -1) == 1 && read(socket.Get(), &byte, 1) == 1)
      bytes.push_back(byte);
    return bytes;
  }
  static void WriteBytes(const THandle& socket, TLinkBlock bytes) {
    ASSERT_EQ(send(socket.Get(), bytes.data(), bytes.size(), MSG_NOSIGNAL), std::ssize(bytes));
  }

  TTestFolder FFolder;
  pid_t FServer = 0;
};

TEST_F(Link, GivesEachClientHisOwnReplies) {
  RListener clients[3];
  for (int turn = 0; turn < 9; ++turn) {
    EXPECT_EQ(clients[turn % 3].Ask("echo", std::to_string(turn)), std::to_string(turn));
    EXPECT_EQ(clients[turn % 3].Ask("who"), std::to_string(turn % 3 + 1));
  }
  clients[0].Link.CloseLink();
  EXPECT_EQ(clients[0].Heard, ".");
  EXPECT_EQ(clients[0].Ask("echo"), "none");
  EXPECT_EQ(RListener().Ask("who"), "4");
}

TEST_F(Link, CarriesBlocksOfEverySize) {
  RListener client;
  for (const std::size_t size : {std::size_t{0}, std::size_t{1}, LinkBlockLimit}) {
    TBytes block(size);
    for (std::size_t i = 0; i < size; i += 1001) block[i] = static_cast<std::uint8_t>(i + 1);
    EXPECT_TRUE(client.Link.RequestBlock("echo", block) == block) << size;
  }
  EXPECT_THROW(client.Link.RequestBlock("echo", TBytes(LinkBlockLimit + 1)), std::length_error);
  EXPECT_EQ(client.Ask("echo", "on"), "on");
}

TEST_F(Link, TellsWhatIsRefused) {
  RListener client;
  EXPECT_TRUE(client.Link.PokeBlock(1125));
  EXPECT_FALSE(client.Link.PokeBlock(1126));
  EXPECT_EQ(client.Ask("unknown"), "none");
  EXPECT_EQ(client.Ask("throw"), "none");
  EXPECT_FALSE(client.Link.HasTimedOut());
  EXPECT_EQ(client.Ask("echo", "on"), "on");
}

TEST_F(Link, FindsFramesHoweverTheyAreCut) {
  const RListener waitsForTheServer;
  const THandle socket = TLinkFolder().Connect(Name);
  const TBytes request = EncodeFrame({TLinkFrameKind::Request, 7, "echo", {1, 2}});
  const TBytes reply = EncodeFrame({TLinkFrameKind::Reply, 7, {}, {1, 2}});
  for (const std::uint8_t& byte : request) {
    WriteBytes(socket, {&byte, 1});
    usleep(1000);
  }
  EXPECT_EQ(ReadBytes(socket, reply.size()), reply);

  TBytes two = request;
  two.insert(two.end(), request.begin(), request.end());
  WriteBytes(socket, two);
  EXPECT_EQ(ReadBytes(socket, reply.size()), reply);
  EXPECT_EQ(ReadBytes(socket, reply.size()), reply);
}

TEST_F(Link, EndsOnlyTheConnectionOfABadFrame) {
  RListener other;
  const struct {
    const char* What;
    std::size_t Offset;
    std::uint8_t Value;
  } cases[] = {{"too long", 3, 2}, {"of kind 0", 12, 0}, {"of kind 6", 12, 6}, {"a reply to nothing", 12, 3}};
  for (const auto& c : cases) {
    const THandle socket = TLinkFolder().Connect(Name);
    TBytes frame = EncodeFrame({TLinkFrameKind::Request, 1, "echo"});
    frame[c.Offset] = c.Value;
    WriteBytes(socket, frame);
    EXPECT_EQ(ReadBytes(socket, 1), TBytes()) << c.What;
    EXPECT_EQ(other.Ask("count"), "1") << c.What;
  }
}

TEST_F(Link, KeepsOrDeliversThePostsBeforeAReply) {
  RListener keeps, delivers(TWhileWaiting::DeliverPosts);
  EXPECT_EQ(delivers.Ask("post", "a"), "a");
  EXPECT_EQ(delivers.Heard, "123");

  EXPECT_EQ(keeps.Ask("post", "b"), "b");
  EXPECT_EQ(keeps.Ask("echo", "c"), "c");
  EXPECT_EQ(keeps.Heard, "");
  EXPECT_TRUE(keeps.HasNews());
  keeps.Link.Serve();
  EXPECT_EQ(keeps.Heard, "123");
  keeps.Link.Serve();
  EXPECT_FALSE(keeps.HasNews());

  delivers.Link.Post(4, ToBytes("x"));
  while (keeps.Heard == "123") keeps.Link.Serve(1s);
  EXPECT_EQ(keeps.Heard, "1234x");
}

TEST_F(Link, LetsAPostAskWhileAnotherAnswerIsAwaited) {
  RListener client(TWhileWaiting::DeliverPosts);
  client.Link.OnPost = [&](const RLinkItem& item, TLinkBlock) {
    const std::string number = std::to_string(item.Number);
    EXPECT_EQ(client.Ask("echo", number), number);
  };
  EXPECT_EQ(client.Ask("post", "outer"), "outer");
}

TEST_F(Link, DeliversAllThatCameBeforeTheServerClosed) {
  RListener client;
  EXPECT_EQ(client.Ask("goodbye", "a"), "a");
  EXPECT_EQ(client.Ask("echo", "b"), "none");
  EXPECT_TRUE(client.HasNews());
  client.Link.Serve();
  EXPECT_EQ(client.Heard, "123.");
  EXPECT_EQ(RListener().Ask("count"), "1");
}

TEST_F(Link, DropsALateReply) {
  RListener client;
  client.Link.SetTimeout(20ms);
  EXPECT_EQ(client.Ask("stand", "late"), "none");
  EXPECT_TRUE(client.Link.HasTimedOut());
  waitpid(FServer, nullptr, WUNTRACED);
  kill(FServer, SIGCONT);
  client.Link.SetTimeout(200s);
  EXPECT_EQ(client.Ask("echo", "next"), "next");
}

TEST_F(Link, DoesNothingForWhoHasGivenUpWaiting) {
  RListener patient;
  {
    RListener hasty;
    patient.AwaitCount("2");
    kill(FServer, SIGSTOP);
    waitpid(FServer, nullptr, WUNTRACED);
    hasty.Link.SetTimeout(1ms);
    EXPECT_EQ(hasty.Ask("tally"), "none");
  }
  kill(FServer, SIGCONT);
  patient.AwaitCount("1");
  EXPECT_EQ(patient.Ask("tally"), "1");
}

TEST_F(Link, NoticesAKilledServerWhoseNameIsThenFree) {
  RListener asks, idles;
  EXPECT_THROW(TObliging(), EFileError);
  EXPECT_EQ(asks.Ask("die"), "none");
  EXPECT_FALSE(asks.Link.IsOpen());
  Kill(FServer);
  idles.Link.Post(1);  // raises no signal
  while (idles.Link.IsOpen()) idles.Link.Serve(1s);
  EXPECT_EQ(idles.Heard, ".");
  EXPECT_FALSE(TLinkClient().OpenLink(Name));

  StartServer();
  EXPECT_EQ(RListener().Ask("echo", "again"), "again");
  EXPECT_TRUE(TLinkClient().OpenLink(Name));
}

TEST_F(Link, NoticesAKilledClient) {
  RListener client;
  const pid_t other = fork();
  if (other == 0) {
    const RListener stays;
    pause();
  }
  client.AwaitCount("2");
  Kill(other);
  client.AwaitCount("1");
}

TEST_F(Link, DropsAClientWhoNeverReads) {
  RListener client;
  const RListener deaf;
  client.AwaitCount("2");
  for (int i = 0; i < 4; ++i) EXPECT_EQ(client.Ask("flood", "on"), "on");
  client.AwaitCount("1");
}

}  // namespace
}  // namespace platform
