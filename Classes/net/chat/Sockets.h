// Sockets in one call each. What can fail takes a buffer of the caller's for a one-line error text (or null);
// results are a descriptor or 0, and -1 for failure. Hosts are dotted IPv4 addresses or names; buffers for an
// address hold kAddressSize characters.
#pragma once

#include <sys/types.h>

#include <cstddef>

constexpr size_t kSocketErrorSize = 256;
constexpr size_t kAddressSize = 16;

extern "C" {

int anetTcpConnect(char* err, const char* host, int port);
int anetTcpNonBlockConnect(char* err, const char* host, int port);  // may still be connecting
int anetUnixConnect(char* err, const char* path);
int anetUnixNonBlockConnect(char* err, const char* path);
int anetUnixGenericConnect(char* err, const char* path, int flags);  // bit 0: non-blocking

int anetNonBlock(char* err, int fd);
int anetEnableTcpNoDelay(char* err, int fd);
int anetDisableTcpNoDelay(char* err, int fd);
int anetSetSendBuffer(char* err, int fd, int size);
int anetTcpKeepAlive(char* err, int fd);
int anetKeepAlive(char* err, int fd, int interval);  // seconds until the first probe

int anetResolve(char* err, const char* host, char* ipbuf);

// Go on until `count` bytes are through; fewer when the stream ends or the socket takes none, -1 on an error.
// Writing to a closed connection is an error, never a signal.
ssize_t anetRead(int fd, char* buf, size_t count);
ssize_t anetWrite(int fd, const char* buf, size_t count);

int anetTcpServer(char* err, int port, const char* bindaddr);  // null: every address
int anetUnixServer(char* err, const char* path, mode_t perm);  // 0 leaves the permissions alone
int anetTcpAccept(char* err, int fd, char* ipbuf, int* port);  // the peer's, unless null
int anetUnixAccept(char* err, int fd);
int anetPeerToString(int fd, char* ipbuf, int* port);  // "?" and 0 when there is none
int anetSockName(int fd, char* ipbuf, int* port);
}
