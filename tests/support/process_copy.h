#pragma once

#include <functional>
#include <string>

namespace vyn {

// Does the work in a copy of this process, and answers what it answers or throws. A crash or a hang
// is told as well, and leaves this process as it was.
std::string inCopyOfProcess(const std::function<std::string()>& work);

// Until all work in the background has come to its end. Answers whether it did.
bool outwaitOtherThreads();

}  // namespace vyn
