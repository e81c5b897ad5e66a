/*
 * Wraps the POSIX socket calls so that connecting, listening or accepting is one call that gives a
 * descriptor or -1. Connecting and listening share their steps: anetMakeSocket makes the
 * descriptor, tcpAddress or unixAddress fills in the address, and connectSocket or anetBindListen
 * joins the two. A step that fails once the descriptor exists closes it, so the caller owns one
 * only when it is returned. The option setters and anetNonBlock work on the caller's descriptor
 * and leave it open on failure.
 */
#include "Classes/net/chat/Sockets.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdarg>
#include <cstdio>
#include <cstring>

namespace {

constexpr int kBacklog = 511;
// Callers of anetUnixGenericConnect pass this bit as a plain number, so its value is part of the
// interface.
constexpr int kNonBlocking = 1;

// Writes the error text and gives the result of a failure.
[[gnu::format(printf, 2, 3)]] int anetErrorText(char* err, const char* format, ...) {
  if (err) {
    va_list args;
    va_start(args, format);
    // Cuts a longer text to 255 characters and ends it with a zero, so the caller's buffer must
    // have the full kSocketErrorSize.
    std::vsnprintf(err, kSocketErrorSize, format, args);
    va_end(args);
  }
  return -1;
}

// Callers build the error text as an argument, so errno is read before close can change it.
int closeAfter(int fd, int failure) {
  close(fd);
  return failure;
}

int setOption(char* err, int fd, int level, int option, int value, const char* name, const char* end = "") {
  if (setsockopt(fd, level, option, &value, sizeof value) == 0) return 0;
  return anetErrorText(err, "setsockopt %s: %s%s", name, std::strerror(errno), end);
}

int anetMakeSocket(char* err, int family) {
  const int fd = socket(family, SOCK_STREAM, 0);
  if (fd < 0) return anetErrorText(err, "creating socket: %s", std::strerror(errno));
  // SO_REUSEADDR lets a restarted server bind its port while old connections still linger in
  // TIME_WAIT.
  return setOption(err, fd, SOL_SOCKET, SO_REUSEADDR, 1, "SO_REUSEADDR") == 0 ? fd : closeAfter(fd, -1);
}

template <class Address>
int connectSocket(char* err, int fd, const Address& address, int flags) {
  // Must come before connect, which would otherwise block until the peer answers or the attempt
  // fails.
  if (flags & kNonBlocking && anetNonBlock(err, fd) != 0) return closeAfter(fd, -1);
  if (connect(fd, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return fd;
  // The attempt goes on in the background. The caller has to wait until the descriptor is writable
  // and then read SO_ERROR to learn how it ended.
  if (flags & kNonBlocking && errno == EINPROGRESS) return fd;
  return closeAfter(fd, anetErrorText(err, "connect: %s", std::strerror(errno)));
}

template <class Address>
int anetBindListen(char* err, int fd, const Address& address) {
  if (bind(fd, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
    return closeAfter(fd, anetErrorText(err, "bind: %s", std::strerror(errno)));
  if (listen(fd, kBacklog) != 0)
    return closeAfter(fd, anetErrorText(err, "listen: %s", std::strerror(errno)));
  return fd;
}

// Takes the first IPv4 address found and copies it out before the list is freed. A failure of
// getaddrinfo has its own codes outside errno, so callers name just the host in their text.
bool resolve(const char* host, in_addr& address) {
  addrinfo hints{}, *found = nullptr;
  hints.ai_family = AF_INET;
  hints.ai_socktype = SOCK_STREAM;
  if (getaddrinfo(host, nullptr, &hints, &found) != 0) return false;
  address = reinterpret_cast<sockaddr_in*>(found->ai_addr)->sin_addr;
  freeaddrinfo(found);
  return true;
}

sockaddr_in tcpAddress(in_addr host, int port) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  // Ports must lie within 0 to 65535, since the cast keeps the low 16 bits: 65537 would become 1.
  address.sin_port = htons(static_cast<uint16_t>(port));
  address.sin_addr = host;
  return address;
}

sockaddr_un unixAddress(const char* path) {
  sockaddr_un address{};
  address.sun_family = AF_UNIX;
  // Copies one byte less than the field holds; as the address starts zeroed, the path always ends
  // with a zero. A longer path is cut.
  std::strncpy(address.sun_path, path, sizeof address.sun_path - 1);
  return address;
}

int anetConnectTcp(char* err, const char* host, int port, int flags) {
  const int fd = anetMakeSocket(err, AF_INET);
  if (fd < 0) return -1;
  in_addr address{};
  // The lookup blocks even for a non-blocking connect, because the flag takes effect only in
  // connectSocket.
  if (!resolve(host, address)) return closeAfter(fd, anetErrorText(err, "can't resolve: %s", host));
  return connectSocket(err, fd, tcpAddress(address, port), flags);
}

int acceptOn(char* err, int fd) {
  int peer;
  // A signal can interrupt the wait without anything being wrong with the listener, so accept is
  // tried again.
  do peer = accept(fd, nullptr, nullptr);
  while (peer < 0 && errno == EINTR);
  return peer >= 0 ? peer : anetErrorText(err, "accept: %s", std::strerror(errno));
}

// Serves both ends of a connection, as getpeername and getsockname have the same signature. A Unix
// socket answers with another family and so counts as unknown. Both outputs may be null.
int describe(int (*ask)(int, sockaddr*, socklen_t*), int fd, char* ipbuf, int* port) {
  sockaddr_in address{};
  socklen_t size = sizeof address;
  const bool known =
      ask(fd, reinterpret_cast<sockaddr*>(&address), &size) == 0 && address.sin_family == AF_INET;
  if (ipbuf && !known) std::strcpy(ipbuf, "?");
  if (ipbuf && known) inet_ntop(AF_INET, &address.sin_addr, ipbuf, kAddressSize);
  if (port) *port = known ? ntohs(address.sin_port) : 0;
  return known ? 0 : -1;
}

// Repeats `step(done)` until `count` bytes are through.
template <class Step>
ssize_t repeat(size_t count, Step step) {
  // With 10 bytes to move and steps of 4, 4 and 2, done goes 4, 8, 10 and the loop ends. A step of
  // 0 ends it early with the smaller count. An error gives -1 even after some bytes went through,
  // so the caller can't tell how many did.
  size_t done = 0;
  while (done < count) {
    const ssize_t moved = step(done);
    if (moved < 0 && errno == EINTR) continue;
    if (moved < 0) return -1;
    if (moved == 0) break;
    done += static_cast<size_t>(moved);
  }
  return static_cast<ssize_t>(done);
}

}  // namespace

int anetTcpConnect(char* err, const char* host, int port) { return anetConnectTcp(err, host, port, 0); }
int anetTcpNonBlockConnect(char* err, const char* host, int port) {
  return anetConnectTcp(err, host, port, kNonBlocking);
}
int anetUnixConnect(char* err, const char* path) { return anetUnixGenericConnect(err, path, 0); }
int anetUnixNonBlockConnect(char* err, const char* path) {
  return anetUnixGenericConnect(err, path, kNonBlocking);
}
int anetUnixGenericConnect(char* err, const char* path, int flags) {
  const int fd = anetMakeSocket(err, AF_UNIX);
  return fd < 0 ? -1 : connectSocket(err, fd, unixAddress(path), flags);
}

int anetNonBlock(char* err, int fd) {
  const int flags = fcntl(fd, F_GETFL);
  if (flags < 0) return anetErrorText(err, "fcntl(F_GETFL): %s", std::strerror(errno));
  if (fcntl(fd, F_SETFL, flags | O_NONBLOCK) == 0) return 0;
  return anetErrorText(err, "fcntl(F_SETFL,O_NONBLOCK): %s", std::strerror(errno));
}

int anetEnableTcpNoDelay(char* err, int fd) {
  return setOption(err, fd, IPPROTO_TCP, TCP_NODELAY, 1, "TCP_NODELAY");
}
int anetDisableTcpNoDelay(char* err, int fd) {
  return setOption(err, fd, IPPROTO_TCP, TCP_NODELAY, 0, "TCP_NODELAY");
}
int anetSetSendBuffer(char* err, int fd, int size) {
  return setOption(err, fd, SOL_SOCKET, SO_SNDBUF, size, "SO_SNDBUF");
}
int anetTcpKeepAlive(char* err, int fd) {
  return setOption(err, fd, SOL_SOCKET, SO_KEEPALIVE, 1, "SO_KEEPALIVE");
}
int anetKeepAlive(char* err, int fd, int interval) {
  // The first option that fails stops the chain. An interval of 60 means a first probe after 60
  // idle seconds, then one every 20, and the connection is given up after 3 without an answer. The
  // minimum of 1 matters below 3, where the division gives 0, which the system refuses.
  return anetTcpKeepAlive(err, fd) == 0 &&
                 setOption(err, fd, IPPROTO_TCP, TCP_KEEPIDLE, interval, "TCP_KEEPIDLE", "\n") == 0 &&
                 setOption(err, fd, IPPROTO_TCP, TCP_KEEPINTVL, std::max(1, interval / 3), "TCP_KEEPINTVL",
                           "\n") == 0
             ? setOption(err, fd, IPPROTO_TCP, TCP_KEEPCNT, 3, "TCP_KEEPCNT", "\n")
             : -1;
}

int anetResolve(char* err, const char* host, char* ipbuf) {
  in_addr address{};
  if (!resolve(host, address)) return anetErrorText(err, "can't resolve: %s", host);
  inet_ntop(AF_INET, &address, ipbuf, kAddressSize);
  return 0;
}

ssize_t anetRead(int fd, char* buf, size_t count) {
  return repeat(count, [&](size_t done) { return read(fd, buf + done, count - done); });
}
ssize_t anetWrite(int fd, const char* buf, size_t count) {
  // MSG_NOSIGNAL turns the SIGPIPE of a closed connection into the error EPIPE; the signal would
  // end the process by default.
  return repeat(count, [&](size_t done) { return send(fd, buf + done, count - done, MSG_NOSIGNAL); });
}

int anetTcpServer(char* err, int port, const char* bindaddr) {
  in_addr address{};
  // Checked before there is a socket, so nothing needs closing. With null the address stays zero,
  // which is INADDR_ANY.
  if (bindaddr && inet_aton(bindaddr, &address) == 0) return anetErrorText(err, "invalid bind address");
  const int fd = anetMakeSocket(err, AF_INET);
  return fd < 0 ? -1 : anetBindListen(err, fd, tcpAddress(address, port));
}
int anetUnixServer(char* err, const char* path, mode_t perm) {
  const int made = anetMakeSocket(err, AF_UNIX);
  const int fd = made < 0 ? -1 : anetBindListen(err, made, unixAddress(path));
  // Goes through unixAddress again so that chmod gets the very name that bind used, even if the
  // path was cut.
  if (fd >= 0 && perm) chmod(unixAddress(path).sun_path, perm);
  return fd;
}
int anetTcpAccept(char* err, int fd, char* ipbuf, int* port) {
  const int peer = acceptOn(err, fd);
  if (peer >= 0) anetPeerToString(peer, ipbuf, port);
  return peer;
}
int anetUnixAccept(char* err, int fd) { return acceptOn(err, fd); }
int anetPeerToString(int fd, char* ipbuf, int* port) { return describe(getpeername, fd, ipbuf, port); }
int anetSockName(int fd, char* ipbuf, int* port) { return describe(getsockname, fd, ipbuf, port); }
