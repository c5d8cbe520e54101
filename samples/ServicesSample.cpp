/*
 * Tries out the adverts, privacy settings, sharing, native message, sign-in popup and debug
 * overlay, one method for each. Describe publishes the methods as named operations, through which
 * they can be called from outside the class. Adverts, the banner and the privacy settings answer
 * through callbacks that write to one shared text, so the latest answer replaces the one before.
 */
#include "samples/ServicesSample.h"

#include "engine/scene/Asset.h"
#include "game/core/ServiceLocator.h"
#include "game/home/LevelRewardScreen.h"
#include "game/ui/UIService.h"
#include "sdk/AdsManager.h"
#include "sdk/DebugOverlay.h"
#include "sdk/Java.h"
#include "sdk/NativeShare.h"
#include "sdk/Privacy.h"

namespace samples {

void ServicesSample::ShowAdvert() {
  // The callback holds a bare pointer to this component, which therefore has to live until the
  // answer comes.
  sdk::AdsManager::Interstitial.Show([this](bool shown) { m_answer->text = shown ? "The advert is over" : "There is no advert"; },
                                     "sample");
}

void ServicesSample::ShowReward() {
  sdk::AdsManager::RewardedVideo.Show([this](bool seen) { m_answer->text = seen ? "Seen to its end: a reward" : "No reward"; }, "sample");
}

void ServicesSample::SwitchBanner() {
  // A second call hides the banner and leaves the text as it was; only showing it reports a
  // height, cut to a whole number.
  if (sdk::AdsManager::Banner.IsShowing()) return sdk::AdsManager::Banner.Hide();
  sdk::AdsManager::Banner.Show([this](float height) { m_answer->text = "The banner is " + std::to_string(int(height)) + " high"; });
}

void ServicesSample::OpenPrivacy() {
  sdk::OpenPrivacySettings([this] { m_answer->text = "The privacy settings are closed"; });
}

// Expects the share component on the same object as this one.
void ServicesSample::Share() { Get<sdk::NativeShare>()->Share("Come and play", "Gulpix"); }

void ServicesSample::ShowMessage() {
  // The class and the method are looked up by these strings, so they have to match the Java side
  // exactly.
  sdk::JavaClass("com.marrowfen.nativepopup.PopupManager")
      ->Call("ShowMessagePopup", std::string("Progress"), std::string("It was loaded from your other device."), std::string("OK"));
}

void ServicesSample::TellSignedIn() {
  // Relies on a global container that already holds a UIService.
  game::ServiceLocator::Global()->Get<game::UIService>()->OpenScreen<game::GoogleSignedInPopup>(game::UILayer::Popups);
}

static void FillWithWidgets(Ref<RectTransform> page) {
  for (const char* widget : {"Label", "Separator", "Button", "Toggle", "Checkbox", "Radio", "Foldout"}) {
    const Ref<SceneObject> object = Instantiate(Assets::Load<SceneObject>(std::string("sdk/debugger/") + widget), {.parent = page});
    // Only empty texts get the widget's name; whatever a prefab already says is kept.
    for (const Ref<Text>& text : object->GetAllBelow<Text>())
      if (text->text.empty()) text->text = widget;
  }
}

void ServicesSample::OpenDebugger() {
  // The plus turns the lambda into a plain function pointer, which works only while it captures
  // nothing. The second page has no function to fill it.
  sdk::DebugOverlay::Open(+[]() -> std::vector<sdk::DebugPage> { return {{"Widgets", FillWithWidgets}, {"Empty", {}}}; });
}

void ServicesSample::Describe(Fields& fields) {
  fields(NAMED(m_answer));
  // The strings are the names by which the operations are found, so renaming a method here doesn't
  // require renaming its string.
  fields.Operation<&ServicesSample::ShowAdvert>("ShowAdvert").Operation<&ServicesSample::ShowReward>("ShowReward");
  fields.Operation<&ServicesSample::TellSignedIn>("TellSignedIn");
  fields.Operation<&ServicesSample::SwitchBanner>("SwitchBanner").Operation<&ServicesSample::OpenPrivacy>("OpenPrivacy");
  fields.Operation<&ServicesSample::Share>("Share").Operation<&ServicesSample::ShowMessage>("ShowMessage");
  fields.Operation<&ServicesSample::OpenDebugger>("OpenDebugger");
}

}  // namespace samples
