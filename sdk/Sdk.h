#pragma once

namespace sdk {

void RegisterSdk();  // the classes that content names

}  // namespace sdk
