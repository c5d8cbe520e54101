/*
 * Drives one inventory transaction at a time from the keyboard, with the placement, context and
 * resource taken from fields that Describe exposes. The open transaction is held in m_transaction,
 * and the keys that change or finish it are ignored while that is null.
 */
#include "game/devtools/InventoryInspectorTests.h"

#include "engine/base/Json.h"
#include "engine/device/Input.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"

namespace game {

void InventoryInspectorTests::Describe(Fields& f) {
  f(NAMED(m_placement))(NAMED(m_subPlacement))(NAMED(m_placementId))(NAMED(m_context))(NAMED(m_resource));
}

void InventoryInspectorTests::StartTransaction() {
  if (m_transaction)
    return LogChannels::Inventory.LogError("A transaction is already started. Please finish it before starting a new one.");
  Json context;
  for (auto [key, value] : m_context) context[key] = value;
  m_transaction = ServiceLocator::Global()->Get<InventoryService>()->StartTransaction(m_placement, m_subPlacement, m_placementId, context);
}

void InventoryInspectorTests::OnFrame() {
  if (Input::WentDown(Key::P)) StartTransaction();
  if (!m_transaction) return;
  if (Input::WentDown(Key::I)) m_transaction->AddResource(m_resource);
  if (Input::WentDown(Key::U)) m_transaction->RemoveResource(m_resource);
  // The member is emptied before the transaction finishes, so P can start another one afterwards.
  if (Input::WentDown(Key::O)) std::exchange(m_transaction, nullptr)->FinishTransaction();
}

}  // namespace game
