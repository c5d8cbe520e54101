#include "game/meta/RevengePopups.h"

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/meta/PlayerAttackService.h"
#include "game/meta/RevengeService.h"
#include "game/player/PlayerProfileView.h"
#include "game/system/ITimeService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

void LabelMapUserView::Describe(Fields& f) { f(NAMED(m_uiStates)); }
void LabelMapUserView::Setup(const std::string& playerId) {
  const auto revenge = ServiceLocator::FindGlobal<RevengeService>();
  const Ptr<RevengeAttackData>* attack = revenge && revenge->IsActive() ? revenge->LastAttacks.Find(playerId) : nullptr;
  m_uiStates->SetState(attack && (*attack)->Data->LastAttackTimeUnix != 0 ? "revenge" : "normal");
}

void SwitchOpponentButton::OnStarted() {
  const auto revenge = ServiceLocator::FindGlobal<RevengeService>();
  object->SetActive(revenge && revenge->IsUnlocked());
}

// ---- Rows

void RevengeWidgetBase::Describe(Fields& f) {
  f(NAMED(m_playerProfileView))(NAMED(m_playerNameText))(NAMED(m_newLabel))(NAMED(m_lastAttackTime))(NAMED(m_lastAttackSecondsFields));
  f(NAMED(m_lastAttackSecondsPrecision))(NAMED(m_forcePrecission));
}

void RevengeWidgetBase::Initialize(RevengeAttackData& attack) {
  m_playerProfileView->Setup(attack.ProfileData);
  m_playerNameText->text = Text::Plain(attack.ProfileData.m_Name);
  m_lastAttackTime->object->SetActive(attack.Data->LastAttackTimeUnix != 0);
  m_newLabel->SetActive(attack.Data->IsNew);
  if (object->IsActive()) attack.Data->IsNew = false;
}

void RevengeWidgetBase::SetLastAttackTimeText(int64_t lastAttackSeconds) {
  const std::string time = TimeFormattingUtils::ToTimeString(double(lastAttackSeconds), TimeFormattingUtils::Format::WordsWithoutZeroValues,
                                                             m_lastAttackSecondsFields, m_lastAttackSecondsPrecision, m_forcePrecission, 0);
  m_lastAttackTime->Show("TXT_REVENGE_LAST_ATTACK_TIME", {time});
}

void RevengeAttackedWidget::Describe(Fields& f) {
  f(NAMED(m_attacksAmountText));
  RevengeWidgetBase::Describe(f);
}

void RevengeAttackedWidget::Initialize(RevengeAttackData& attack) {
  RevengeWidgetBase::Initialize(attack);
  if (object->IsActive()) attack.Data->SeenInPopupInfo = true;
  m_attacksAmountText->object->SetActive(attack.Data->AttackCount >= 1);
  m_attacksAmountText->Show("TXT_REVENGE_ATTACKED_AMOUNT", {std::to_string(attack.Data->AttackCount)});
}

void RevengeSwitchWidget::Describe(Fields& f) {
  f(NAMED(m_selectButton))(NAMED(m_states))(NAMED(m_revengeButtonText));
  RevengeWidgetBase::Describe(f);
}

void RevengeSwitchWidget::Initialize(RevengeAttackData& attack) {
  RevengeWidgetBase::Initialize(attack);
  m_profile = attack.ProfileData;
  const bool hasAttacked = attack.Data->LastAttackTimeUnix != 0;
  m_states->SetState(hasAttacked ? STATE_REVENGE : STATE_NORMAL);
  m_revengeButtonText->Show(hasAttacked ? REVENGE_TEXT : ATTACK_TEXT);
}

template <class Row> static Ref<Row> AddRow(Ref<SceneObject> model, Ref<Transform> parent, RevengeAttackData& attack) {
  const Ref<Row> row = Instantiate(model, {.parent = parent})->template Get<Row>();
  row->Initialize(attack);
  const auto clock = ServiceLocator::FindGlobal<ITimeService>();
  if (!clock) LogChannels::Debug.LogError("TimeService not found");
  if (clock && attack.Data->LastAttackTimeUnix != 0)
    row->SetLastAttackTimeText(std::max<int64_t>(clock->CurrentUnixTimeSeconds() - attack.Data->LastAttackTimeUnix, 60));
  return row;
}

static void Clear(Transform& content) {
  for (const Ref<Transform>& row : content.Children()) Destroy(row->object);
}

static void FitWindow(RectTransform& window, float heightWithoutRows, size_t rows) {
  constexpr float RowHeight = 178;
  window.SetSizeDelta({window.SizeDelta().x, heightWithoutRows + RowHeight * float(std::max<size_t>(rows, 1))});
}

// ---- Who was here

void RevengeAttackedPopup::Describe(Fields& f) {
  f(NAMED(m_attackedWidgetPrefab))(NAMED(m_opponentsContent))(NAMED(m_window))(NAMED(m_heightWithoutRows));
  UIPopup::Describe(f);
}

void RevengeAttackedPopup::OnOpenPreAnimation() {
  Clear(*m_opponentsContent);
  const auto revenge = ServiceLocator::FindGlobal<RevengeService>();
  if (!revenge) return;
  const RevengeService::Attacks attacks = revenge->GetSortedAttacksForAttackInfoPopup();
  for (const Ptr<RevengeAttackData>& attack : attacks) AddRow<RevengeAttackedWidget>(m_attackedWidgetPrefab, m_opponentsContent, *attack);
  FitWindow(*m_window, m_heightWithoutRows, attacks.size());
  revenge->SavePersistedData();  // what was seen
}

// ---- Whom to attack

void RevengeSwitchOpponentPopup::Describe(Fields& f) {
  f(NAMED(m_opponentTitle))(NAMED(m_opponentProfileView))(NAMED(m_labelMapUserView))(NAMED(m_switchOpponentWidgetPrefab));
  f(NAMED(m_opponentsContent))(NAMED(m_window))(NAMED(m_heightWithoutRows));
  UIPopupOf::Describe(f);
}

void RevengeSwitchOpponentPopup::OnConfigureWithParams() {
  const PlayerProfile& opponent = ScreenParams().PlayerProfile;
  m_opponentProfileView->Setup(opponent);
  m_opponentTitle->Show("TXT_REVENGE_SWITCH_POPUP_OPPONENT", {Text::Plain(opponent.m_Name)});
  m_labelMapUserView->Setup(opponent.m_Name);
}

void RevengeSwitchOpponentPopup::OnOpenPreAnimation() {
  const auto revenge = ServiceLocator::FindGlobal<RevengeService>();
  if (!revenge) return Log::Write(LogType::Error, "RevengeService not found");
  revenge->ClearAllAttacksEvent.RemoveAll(this);
  revenge->ClearAllAttacksEvent.Add(this, &RevengeSwitchOpponentPopup::ClearAttackers);
  DisplayAttackers();
}

void RevengeSwitchOpponentPopup::DisplayAttackers() {
  ClearAttackers();
  const RevengeService::Attacks attacks =
      ServiceLocator::Global()->Get<RevengeService>()->GetSortedAttacksForSwitchPopup(ScreenParams().PlayerProfile.m_Name);
  FitWindow(*m_window, m_heightWithoutRows, attacks.size());
  for (const Ptr<RevengeAttackData>& attack : attacks)
    AddRow<RevengeSwitchWidget>(m_switchOpponentWidgetPrefab, m_opponentsContent, *attack)
        ->SelectRequestedEvent.Add(this, &RevengeSwitchOpponentPopup::OnSelected);
}

void RevengeSwitchOpponentPopup::ClearAttackers() { Clear(*m_opponentsContent); }

void RevengeSwitchOpponentPopup::OnSelected(const PlayerProfile& profile) {
  if (ScreenParams().SelectedAction) ScreenParams().SelectedAction(profile);
  Close();
}

void RevengeSwitchOpponentPopup::OnClosePostAnimation() {
  if (const auto revenge = ServiceLocator::FindGlobal<RevengeService>()) revenge->ClearAllAttacksEvent.RemoveAll(this);
  ClearAttackers();
}

}  // namespace game
