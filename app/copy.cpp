#include "app/copy.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <iostream>
#include <stdexcept>
#include <utility>

#include "host/files.h"

namespace {

struct Pipe {
  Pipe() {
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
  }
  ~Pipe() {
    Close(0);
    Close(1);
  }
  Pipe(const Pipe&) = delete;
  Pipe& operator=(const Pipe&) = delete;
  void Close(int end) {
    if (ends[end] >= 0) close(std::exchange(ends[end], -1));
  }

  int ends[2] = {-1, -1};
};

// Reads both pipes until the copy has closed them; false when that takes too long.
bool Listen(Pipe* const (&pipes)[2], std::string* const (&texts)[2], double longest) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(longest);
  while (pipes[0]->ends[0] >= 0 || pipes[1]->ends[0] >= 0) {
    pollfd waiting[] = {{pipes[0]->ends[0], POLLIN, 0}, {pipes[1]->ends[0], POLLIN, 0}};
    if (std::chrono::steady_clock::now() > end) return false;
    poll(waiting, 2, 100);
    for (int i = 0; i < 2; ++i) {
      if (!waiting[i].revents) continue;
      char bytes[4096];
      const ssize_t count = read(waiting[i].fd, bytes, sizeof(bytes));
      if (count > 0) {
        texts[i]->append(bytes, count);
      } else {
        pipes[i]->Close(0);
      }
    }
  }
  return true;
}

}  // namespace

CopyReport TryInCopy(const std::function<void(const std::function<void(const std::string&)>& say)>& function,
                     double longest) {
  Pipe said, errors;
  std::cout << std::flush;
  const pid_t copy = fork();
  if (copy < 0) throw std::runtime_error("no copy of this process");
  if (copy == 0) {
    dup2(errors.ends[1], STDERR_FILENO);
    host::SetWritablePath({});  // a folder of its own
    function([&](const std::string& text) {
      for (std::size_t sent = 0; sent < text.size();) {
        const ssize_t count = write(said.ends[1], text.data() + sent, text.size() - sent);
        if (count <= 0) _exit(2);
        sent += count;
      }
    });
    std::filesystem::remove_all(host::WritablePath());
    _exit(0);
  }
  said.Close(1);
  errors.Close(1);
  CopyReport report;
  const bool inTime = Listen({&said, &errors}, {&report.said, &report.errors}, longest);
  if (!inTime) {
    kill(copy, SIGKILL);
    report.errors += "it takes too long\n";
  }
  int status = 0;
  waitpid(copy, &status, 0);
  report.whole = inTime && WIFEXITED(status) && WEXITSTATUS(status) == 0;
  return report;
}
