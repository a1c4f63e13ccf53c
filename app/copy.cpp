/*
 * Forks the process, runs a function in the child and gathers what it says, its standard error and
 * how it ended. Two pipes carry the texts; the parent reads them to their end before it waits for
 * the child, then removes the child's folder.
 */
#include "app/copy.h"

#include <poll.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <stdexcept>
#include <utility>

#include "host/files.h"

namespace {

struct Pipe {
  Pipe() {
    if (pipe(ends) != 0) throw std::runtime_error("no pipe");
  }
  ~Pipe() {
    Close(0);
    Close(1);
  }
  Pipe(const Pipe&) = delete;
  Pipe& operator=(const Pipe&) = delete;
  void Close(int end) {
    // The -1 makes a second Close harmless, so the destructor can follow an explicit one.
    if (ends[end] >= 0) close(std::exchange(ends[end], -1));
  }

  int ends[2] = {-1, -1};
};

// Reads both pipes until the copy closes them.
void Listen(Pipe* const (&pipes)[2], std::string* const (&texts)[2]) {
  while (pipes[0]->ends[0] >= 0 || pipes[1]->ends[0] >= 0) {
    pollfd waiting[] = {{pipes[0]->ends[0], POLLIN, 0}, {pipes[1]->ends[0], POLLIN, 0}};
    // poll ignores a negative descriptor, so a pipe already closed is passed over while the other
    // is read.
    poll(waiting, 2, -1);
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
}

}  // namespace

CopyReport TryInCopy(const std::function<void(const std::function<void(const std::string&)>& say)>& function,
                     int longest) {
  Pipe said, errors;
  // Text left in the buffer would be copied by the fork and might appear twice.
  std::cout << std::flush;
  const std::filesystem::path folder = host::WritablePath() / "copy";  // its own folder to write to
  const pid_t copy = fork();
  if (copy < 0) throw std::runtime_error("this process can't be copied");
  if (copy == 0) {
    dup2(errors.ends[1], STDERR_FILENO);
    // Counts computing time, not waiting. The soft limit sends SIGXCPU.
    const rlimit time{static_cast<rlim_t>(longest), static_cast<rlim_t>(longest + 5)};
    setrlimit(RLIMIT_CPU, &time);
    host::SetWritablePath(folder);
    function([&](const std::string& text) {
      for (std::size_t sent = 0; sent < text.size();) {
        const ssize_t count = write(said.ends[1], text.data() + sent, text.size() - sent);
        if (count <= 0) _exit(2);
        sent += count;
      }
    });
    _exit(0);
  }
  // While the parent holds a writing end, reading would never come to an end.
  said.Close(1);
  errors.Close(1);
  CopyReport report;
  Listen({&said, &errors}, {&report.said, &report.errors});
  int status = 0;
  waitpid(copy, &status, 0);
  std::filesystem::remove_all(folder);
  report.whole = WIFEXITED(status) && WEXITSTATUS(status) == 0;
  if (WIFSIGNALED(status)) {
    report.death =
        WTERMSIG(status) == SIGXCPU ? "it takes too long" : std::string("it died: ") + strsignal(WTERMSIG(status));
  }
  return report;
}
