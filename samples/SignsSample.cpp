/*
 * Turns a tap on a card into a page title and a banner that also carries the slider's value, while
 * moving the slider fills the road. Handlers are attached before the cards make their entrance,
 * which can be replayed as an operation.
 */
#include "samples/SignsSample.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace samples {

void SignsSample::OnStarted() {
  for (const Ref<Transform>& card : m_entrance->transform->Children())
    card->Get<Button>()->clicked.Add(this, [this, card] { Choose(card->object); });
  m_share->changed.Add(this, [this](float share) { m_road->fillAmount = share; });
  Enter();
}

void SignsSample::Choose(const Ref<SceneObject>& card) {
  std::string name = card->transform->FindChild("Icon")->Get<Image>()->sprite->name;
  // "birds/owl" becomes "owl" and then "Owl". Without a slash rfind gives npos, which wraps to 0
  // when 1 is added, so the whole name stays.
  name = name.substr(name.rfind('/') + 1);
  name[0] = char(std::toupper(name[0]));
  m_names->SetText(name);
  m_banner->ShowNotification(Make<game::NotificationContentAnimal>(name, m_share->Value()));
}

void SignsSample::Describe(Fields& f) {
  f(NAMED(m_names))(NAMED(m_banner))(NAMED(m_entrance))(NAMED(m_share))(NAMED(m_road)).Operation<&SignsSample::Enter>("Enter");
}

}  // namespace samples
