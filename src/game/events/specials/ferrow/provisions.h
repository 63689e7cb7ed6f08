#pragma once

namespace vyn {

class BaseWindow;

// What a party carries to the lighthouse. It is paid in shells.
constexpr const char* shellPicture = "windows/activities/1402/shell.png";
void openStall(BaseWindow& asker);
void openBag(BaseWindow& asker);

}  // namespace vyn
