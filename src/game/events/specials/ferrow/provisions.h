#pragma once

namespace vyn {

class BaseWindow;

// What a party carries to the lighthouse. It is paid in shells.
void openStall(BaseWindow& asker);
void openBag(BaseWindow& asker);

}  // namespace vyn
