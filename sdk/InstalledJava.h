#pragma once

namespace sdk {

void InstallJava();  // the few classes that the game asks for on this computer

}  // namespace sdk
