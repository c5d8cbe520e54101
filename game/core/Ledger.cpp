/*
 * Handles what concerns every container and data source at once, while the header's templates do
 * the work for each type. A source is stored first and then shown to the containers, which read
 * from it.
 */
#include "game/core/Ledger.h"

#include <algorithm>

#include "game/core/Signal.h"

namespace game {

Ledger::State::State() { Signal<Upkeep>::Register(SaveChanges); }

bool Ledger::AddDataSource(Ptr<IDataSource> dataSource) {
  State& state = *s_state;
  if (std::find(state.dataSources.begin(), state.dataSources.end(), dataSource) != state.dataSources.end()) return false;
  // Cleared before the containers run: a value that changes while synchronizing calls
  // WriteToAllDataSources, which sets it again.
  state.hasDataChanged = false;
  state.dataSources.push_back(dataSource);
  for (size_t i = 0; i < state.containers.size(); ++i) state.containers[i]->AcknowledgeNewDataSource(*dataSource);
  return state.hasDataChanged;
}

void Ledger::SaveChanges() {
  for (const Ptr<IDataSource>& dataSource : s_state->dataSources) dataSource->SaveChanges();
}

void Ledger::Reset() {
  State& state = *s_state;
  for (const Ptr<IDataSource>& dataSource : state.dataSources) dataSource->Reset();
  // Values that change here are written back to the sources as defaults.
  for (size_t i = 0; i < state.containers.size(); ++i) state.containers[i]->ResetAllValues();
}

bool Ledger::HasKey(const std::string& key) {
  const auto& containers = s_state->containers;
  return std::any_of(containers.begin(), containers.end(), [&](const ITypedContainer* container) { return container->HasKey(key); });
}

}  // namespace game
