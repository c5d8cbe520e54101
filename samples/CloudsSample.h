#pragma once
#include "game/app/CloudTransitionService.h"

namespace samples {
using namespace engine;

// Clouds close over the screens and leave again.
class CloudsSample : public Component {
public:
  void OnStarted() override;
  void Describe(Fields& fields) override { fields(NAMED(m_clouds)); }

private:
  void Close();
  Ref<game::CloudTransitionService> m_clouds;
};

}  // namespace samples
