#pragma once

namespace engine {

void RegisterClasses();  // the platform's, so that content can name them

}  // namespace engine
