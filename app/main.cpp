#include <unistd.h>

#include <cstring>
#include <iostream>
#include <string>

#include "app/client.h"
#include "app/screen.h"
#include "game/startup/bootstrap.h"
#include "host/host.h"

namespace {

int Play(bool newRole) {
  const std::string problem = StartSampleGame(newRole);
  if (!problem.empty()) {
    std::cerr << problem << "\n";
    return 1;
  }
  const bool person = isatty(STDIN_FILENO);
  std::cout << (person ? Print(TakePicture()) + "\nhelp lists the commands.\n" : "");
  Client client;
  int number = 0;
  for (std::string line; !client.IsOver();) {
    if (person) std::cout << "> " << std::flush;
    if (!std::getline(std::cin, line)) break;
    ++number;
    if (!person) std::cout << "> " << line << "\n";
    const Client::Result result = client.Execute(line);
    std::cout << result.text << std::flush;
    if (!result.ok && !person) {
      std::cerr << "stopped at line " << number << ": " << line << "\n";
      return 1;
    }
  }
  return 0;
}

}  // namespace

int main(int argc, char** argv) {
  const bool newRole = argc == 2 && std::strcmp(argv[1], "--new-role") == 0;
  if (argc > 1 && !newRole) {
    std::cerr << "usage: " << argv[0] << " [--new-role]\n";
    return 2;
  }
  const int status = Play(newRole);
  host::Reset();
  bootstrap::Exit();
  return status;
}
