// Files: those that come with the game, and the writable path of the device.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace host {

// ---- What a host brings: host/stand_ins/files.cpp ----

const std::filesystem::path& DataFolder();  // where the game's own files lie

// All files data/<feature>/<prefix>*<extension>, in a fixed order; the prefix may hold a folder, whose
// sub-folders are searched, too. The data folder is only searched once: newer files are found after ForgetDataFiles.
std::vector<std::filesystem::path> FindDataFiles(const std::string& prefix, const std::string& extension);
void ForgetDataFiles();

std::string ReadFile(const std::filesystem::path& path);  // one of these, or a written one; throws when it can't

// ---- Names and written files ----

void WriteFile(const std::filesystem::path& path, std::string_view bytes);

// True for a plain file name: not empty, no separators, not "." or "..". Use a name from outside in a path only after
// this check.
bool IsPlainFileName(std::string_view name);

// Where the device lets the game write; unless it is set, a temporary folder of each process's own.
std::filesystem::path WritablePath();
void SetWritablePath(const std::filesystem::path& path);
void RemoveTemporaryFolders();  // when the program ends

}  // namespace host
