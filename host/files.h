// Files: the data folder that the program reads, and the writable path of the device.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace host {

// The data folder: "data" below the working folder, or what GAME_DATA names.
const std::filesystem::path& DataFolder();

// All files data/<feature>/<prefix>*<extension>, in a fixed order; the prefix may hold a folder, whose
// sub-folders are searched, too. The data folder is only searched once: newer files are found after ForgetDataFiles.
std::vector<std::filesystem::path> FindDataFiles(const std::string& prefix, const std::string& extension);
void ForgetDataFiles();

std::string ReadFile(const std::filesystem::path& path);  // throws when it can't be read
void WriteFile(const std::filesystem::path& path, std::string_view bytes);

// True for a plain file name: not empty, no separators, not "." or "..". Use a name from outside in a path only after
// this check.
bool IsPlainFileName(std::string_view name);

// Where the device lets the game write; a separate folder for each process unless it is set.
std::filesystem::path WritablePath();
void SetWritablePath(const std::filesystem::path& path);

}  // namespace host
