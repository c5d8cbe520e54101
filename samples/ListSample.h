#pragma once
#include "engine/ui/Image.h"
#include "game/ui/CalendarWidget.h"
#include "game/ui/DynamicScrollView.h"
#include "game/ui/RadialDotWidget.h"

namespace samples {
using namespace engine;

class ListSampleRow : public UIComponent, public game::IListingItem<int> {
public:
  void Init(int place) override;
  void Describe(Fields& fields) override { fields(NAMED(m_place))(NAMED(m_name))(NAMED(m_points))(NAMED(m_medal))(NAMED(m_flag)); }

private:
  Ref<Text> m_place, m_name, m_points;
  Ref<Image> m_medal, m_flag;  // the first three have a medal in place of their number
};

// A thousand players.
class ListSample : public game::DynamicScrollView<ListSampleRow, int> {
  void OnStarted() override;
};

class CalendarSample : public Component {  // begins with today
  void OnStarted() override { Get<game::CalendarWidget>()->Initialize(object->GetBelow<game::DatePickerUI>(), DateTime::UtcNow()); }
};

class DotsSample : public Component {  // one dot more with every tap
public:
  void Describe(Fields& fields) override { fields.Operation<&DotsSample::Add>("Add"); }

private:
  void OnStarted() override { Add(); }
  void Add() { Get<game::RadialDotWidget>()->Initialize(m_count = m_count % 7 + 1, 7); }
  int m_count = 3;
};

}  // namespace samples
