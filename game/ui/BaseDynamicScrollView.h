/*
 * Shows a loading group while the content sits at alpha 0, then cross-fades the two when the list
 * reports a completed generation. OnCreated subscribes ShowContent to that event, and ShowContent
 * removes itself once it has run, so later listings touch neither group.
 */
#pragma once
#include "game/core/UIExtensions.h"
#include "game/ui/DynamicScrollView.h"

namespace game {

// Shows a loading group until the first listing is there.
template <class TCell, class TData> class BaseDynamicScrollView : public DynamicScrollView<TCell, TData> {
  using Base = DynamicScrollView<TCell, TData>;

public:
  bool Active() const { return this->object->IsActiveSelf(); }
  void SetActive(bool active) { this->object->SetActive(active); }
  void Describe(Fields& fields) override {
    fields(NAMED(_contentCanvasGroup))(NAMED(_loadingCanvasGroup));
    Base::Describe(fields);
  }

protected:
  void OnCreated() override {  // before any listing
    Base::OnCreated();
    // Each group is optional: a missing one is skipped and the other is still handled.
    if (_loadingCanvasGroup) CanvasGroupExtensions::Fade(*_loadingCanvasGroup, 1, {}, 0);
    if (_contentCanvasGroup) _contentCanvasGroup->alpha = 0;
    this->OnCompleteListingGeneration.Add(this, &BaseDynamicScrollView::ShowContent);
  }

private:
  void ShowContent(std::vector<Ref<TCell>>) {
    if (_loadingCanvasGroup) CanvasGroupExtensions::Fade(*_loadingCanvasGroup, 0);
    if (_contentCanvasGroup) CanvasGroupExtensions::Fade(*_contentCanvasGroup, 1);
    // Left subscribed, it would start both fades again at the next generation.
    this->OnCompleteListingGeneration.Remove(this, &BaseDynamicScrollView::ShowContent);
  }
  Ref<CanvasGroup> _contentCanvasGroup, _loadingCanvasGroup;
};

}  // namespace game
