#include "platform/LinkSocket.h"

#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <poll.h>
#include <sys/epoll.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include "platform/Installation.h"

namespace platform {

namespace {

constexpr std::size_t FrameHeadSize = 14, ItemNameLimit = 255;
constexpr std::size_t BacklogLimit = 32 << 20;

void AppendFrameNumber(TBytes& bytes, std::size_t number) {
  for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<std::uint8_t>(number >> shift));
}

std::uint32_t ReadFrameNumber(TLinkBlock bytes) {
  return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | static_cast<std::uint32_t>(bytes[3]) << 24;
}

// A socket's path has at most 107 bytes, and a home may have more: so the way leads through the open folder.
sockaddr_un GetSocketAddress(const THandle& folder, TProgram program) {
  sockaddr_un address{.sun_family = AF_UNIX};
  std::snprintf(address.sun_path, sizeof address.sun_path, "/proc/self/fd/%d/%s", folder.Get(),
                std::string(GetProgram(program).File).c_str());
  return address;
}

THandle MakeSocket() {
  return THandle(::socket(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
}

}  // namespace

TBytes EncodeFrame(const RLinkFrame& frame) {
  const std::string& name = frame.Item.Name;
  if (frame.Block.size() > LinkBlockLimit || name.size() > ItemNameLimit) {
    throw std::length_error("The message is too long to be sent to another program.");
  }
  TBytes bytes;
  AppendFrameNumber(bytes, frame.Block.size());
  AppendFrameNumber(bytes, frame.Transaction);
  AppendFrameNumber(bytes, static_cast<std::uint32_t>(frame.Item.Number));
  bytes.push_back(static_cast<std::uint8_t>(frame.Kind));
  bytes.push_back(static_cast<std::uint8_t>(name.size()));
  bytes.insert(bytes.end(), name.begin(), name.end());
  bytes.insert(bytes.end(), frame.Block.begin(), frame.Block.end());
  return bytes;
}

TLinkSocket::TLinkSocket(THandle socket, int events, std::uint64_t key)
    : FSocket(std::move(socket)), FEvents(events), FKey(key) {
  Watch(EPOLL_CTL_ADD);
}

TLinkSocket::~TLinkSocket() {
  Watch(EPOLL_CTL_DEL);
}

void TLinkSocket::Watch(int operation) {
  epoll_event event{.events = FWatchesWriting ? EPOLLIN | EPOLLOUT : EPOLLIN, .data = {.u64 = FKey}};
  ::epoll_ctl(FEvents, operation, FSocket.Get(), &event);
}

void TLinkSocket::Send(const RLinkFrame& frame) {
  const TBytes bytes = EncodeFrame(frame);
  if (FOut.size() - FWritten >= BacklogLimit) return End();
  FOut.insert(FOut.end(), bytes.begin(), bytes.end());
  Flush();
}

void TLinkSocket::Flush() {
  while (FWritten < FOut.size()) {
    const ssize_t count = ::send(FSocket.Get(), &FOut[FWritten], FOut.size() - FWritten, MSG_NOSIGNAL);
    if (count < 0 && errno == EAGAIN) break;
    FWritten = count < 0 ? FOut.size() : FWritten + static_cast<std::size_t>(count);  // reading tells that he is gone
  }
  if (FWritten >= FOut.size() / 2) {
    FOut.erase(FOut.begin(), FOut.begin() + static_cast<std::ptrdiff_t>(std::exchange(FWritten, 0)));
  }
  if (std::exchange(FWatchesWriting, !FOut.empty()) != FWatchesWriting) Watch(EPOLL_CTL_MOD);
}

// One piece at a time: a peer that sends without end doesn't keep the others waiting.
void TLinkSocket::Transfer() {
  Flush();
  if (FHasEnded) return;
  FIn.erase(FIn.begin(), FIn.begin() + static_cast<std::ptrdiff_t>(std::exchange(FTaken, 0)));
  std::uint8_t piece[1 << 16];
  const ssize_t count = ::recv(FSocket.Get(), piece, sizeof piece, 0);
  if (count > 0) FIn.insert(FIn.end(), piece, piece + count);
  FHasEnded = count == 0 || (count < 0 && errno != EAGAIN);
}

std::optional<RLinkFrame> TLinkSocket::TakeFrame() {
  const TLinkBlock bytes = TLinkBlock(FIn).subspan(FTaken);
  if (bytes.size() < FrameHeadSize) return {};
  const std::size_t blockSize = ReadFrameNumber(bytes), nameSize = bytes[13];
  RLinkFrame frame{static_cast<TLinkFrameKind>(bytes[12]), ReadFrameNumber(bytes.subspan(4)),
                   static_cast<int>(ReadFrameNumber(bytes.subspan(8)))};
  if (blockSize > LinkBlockLimit || frame.Kind < TLinkFrameKind::Request || frame.Kind > TLinkFrameKind::Post) {
    End();
    return {};
  }
  const TLinkBlock body = bytes.subspan(FrameHeadSize);
  if (body.size() < nameSize + blockSize) return {};
  const TLinkBlock name = body.first(nameSize), block = body.subspan(nameSize, blockSize);
  frame.Item.Name.assign(name.begin(), name.end());
  frame.Block.assign(block.begin(), block.end());
  FTaken += FrameHeadSize + nameSize + blockSize;
  return frame;
}

void TLinkSocket::End() {
  FHasEnded = true;
  FTaken = FIn.size();
  ::shutdown(FSocket.Get(), SHUT_RD);  // which makes it readable, so that its owner comes to look
}

bool TLinkSocket::HasPeerLeft() const {
  pollfd peer{.fd = FSocket.Get()};
  return ::poll(&peer, 1, 0) == 1 && (peer.revents & POLLHUP) != 0;
}

TLinkFolder::TLinkFolder() : FPath(GetHomeFolder() / "Link") {
  GetDisk().CreateFolder(GetHomeFolder());
  if (::mkdir(FPath.c_str(), S_IRWXU) != 0 && errno != EEXIST) ThrowFileError(FPath, errno);
  FFolder = THandle(::open(FPath.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
  struct stat status {};
  if (!FFolder || ::fstat(FFolder.Get(), &status) != 0) ThrowFileError(FPath, errno);
  const bool isOpenToOthers = status.st_mode & (S_IRWXG | S_IRWXO);
  if (isOpenToOthers && ::fchmod(FFolder.Get(), S_IRWXU) != 0) ThrowFileError(FPath, errno);
}

THandle TLinkFolder::TakeName(TProgram program) const {
  const std::string name = std::string(GetProgram(program).File) + ".lock";
  THandle lock(::openat(FFolder.Get(), name.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR));
  if (!lock) ThrowFileError(FPath / name, errno);
  if (::flock(lock.Get(), LOCK_EX | LOCK_NB) != 0) ThrowFileError(FPath / GetProgram(program).File, EADDRINUSE);
  return lock;
}

THandle TLinkFolder::Listen(TProgram program) const {
  const sockaddr_un address = GetSocketAddress(FFolder, program);
  ::unlink(address.sun_path);  // that of the last server
  THandle socket = MakeSocket();
  if (!socket || ::bind(socket.Get(), reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0 ||
      ::listen(socket.Get(), SOMAXCONN) != 0) {
    ThrowFileError(FPath / GetProgram(program).File, errno);
  }
  return socket;
}

THandle TLinkFolder::Connect(TProgram program) const {
  const sockaddr_un address = GetSocketAddress(FFolder, program);
  THandle socket = MakeSocket();
  const bool isConnected = ::connect(socket.Get(), reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
  return isConnected && IsOwnUser(socket) ? std::move(socket) : THandle();
}

bool IsOwnUser(const THandle& socket) {
  ucred peer{};
  socklen_t size = sizeof peer;
  return ::getsockopt(socket.Get(), SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0 && peer.uid == ::geteuid();
}

}  // namespace platform
