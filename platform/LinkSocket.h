#pragma once

#include "platform/Link.h"

// The parts that both ends of the link are made of.
namespace platform {

enum class TLinkFrameKind : std::uint8_t { Request = 1, Poke, Reply, Refusal, Post };

// On the wire, little-endian: the block's length (4 bytes), the transaction (4), the item's number (4), the kind (1),
// the length of the item's name (1), that name, the block.
struct RLinkFrame {
  TLinkFrameKind Kind = TLinkFrameKind::Post;
  std::uint32_t Transaction = 0;
  RLinkItem Item;
  TBytes Block;
};

TBytes EncodeFrame(const RLinkFrame& frame);

// One side of a connection. It never blocks: data that the peer can't take yet waits here.
class TLinkSocket {
public:
  // Reports to the epoll descriptor `events`, under this key, whenever Transfer has something to do.
  TLinkSocket(THandle socket, int events, std::uint64_t key);
  ~TLinkSocket();

  void Send(const RLinkFrame& frame);
  void Transfer();                        // writes waiting data, and reads what has arrived
  std::optional<RLinkFrame> TakeFrame();  // a bad one ends the connection
  void End();                             // nothing more is taken

  bool HasEnded() const { return FHasEnded; }  // frames that came before the peer left can still be taken
  bool HasPeerLeft() const;                    // known at once, also while there are such frames

private:
  void Flush();
  void Watch(int operation);

  THandle FSocket;
  const int FEvents;
  const std::uint64_t FKey;
  TBytes FIn, FOut;
  std::size_t FTaken = 0, FWritten = 0;  // of these two
  bool FHasEnded = false, FWatchesWriting = false;
};

// The folder in the home that contains the servers' sockets. Only the user can open it.
class TLinkFolder {
public:
  TLinkFolder();

  THandle TakeName(TProgram program) const;  // reserved as long as the handle lives
  THandle Listen(TProgram program) const;
  THandle Connect(TProgram program) const;  // none if no program of this user is listening

private:
  std::filesystem::path FPath;
  THandle FFolder;
};

bool IsOwnUser(const THandle& socket);  // at the other end

}  // namespace platform
