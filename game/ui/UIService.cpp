#include "game/ui/UIService.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "engine/scene/Asset.h"
#include "engine/scene/TypeList.h"
#include "game/core/LogChannels.h"
#include "game/system/Brindle.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIScreensDatabase.h"
#include "game/ui/UIServiceSettings.h"

namespace game {

UIService::UIService(Ref<UIServiceSettings> settings)
    : m_settings(std::move(settings)), m_screensDatabase(Assets::Make<UIScreensDatabase>()) {
  MergeDatabases();
  m_lifetimeCts.emplace();
  UIRoot = Instantiate(m_settings->UIRootTemplate);
  UIRoot->object->KeepAcrossLoads();
}

void UIService::MergeDatabases() {
  for (const Ref<UIScreensDatabase>& database : m_settings->ScreenDatabases) {
    if (!database) {  // the log has told why: what it lists can't be opened, all else can
      LogChannels::UI.LogError("A list of screens can't be read");
      continue;
    }
    for (auto [type, reference] : database->m_screenAssetsByType) {
      if (!FindType(type))
        LogChannels::UI.LogError("The screen " + type + " isn't registered: its room's list lacks it, or it is misspelt");
      if (!m_screensDatabase->m_screenAssetsByType.Add(type, {reference.key, {}}))
        LogChannels::UI.LogError(Format("Duplicate screen asset found for screen type {0} in the union of databases.", type));
    }
  }
}

Token UIService::OperationToken(const Token& own) const {
  if (!m_lifetimeCts) return own;
  return own.Signal() ? CancelSource({own, *m_lifetimeCts}) : *m_lifetimeCts;
}

Ref<LoadingOverlay> UIService::LoadingOverlay() const { return UIRoot->LoadingOverlay(); }

void UIService::Dispose() {
  if (m_lifetimeCts) std::exchange(m_lifetimeCts, std::nullopt)->Cancel();
  ClearAllScreens();
  if (UIRoot) Destroy(UIRoot->object);
  if (m_screensDatabase) Destroy(m_screensDatabase);
}

// ---- Loaded screens

Ref<IUIScreen> UIService::GetScreen(const Type& screenType) const {
  const Ref<IUIScreen>* screen = m_loadedScreens.Find(&screenType);
  return screen ? *screen : nullptr;
}

bool UIService::IsScreenOpen(const Type& screenType) const {
  const Ref<IUIScreen> screen = GetScreen(screenType);
  return screen && screen->IsOpen();
}

std::vector<Ref<IUIScreen>> UIService::LoadedScreens() const {
  std::vector<Ref<IUIScreen>> screens;
  for (auto [type, screen] : m_loadedScreens) screens.push_back(screen);
  return screens;
}

std::vector<Ref<IUIScreen>> UIService::GetScreensInLayer(UILayer layer) const {
  std::vector<Ref<IUIScreen>> screens = LoadedScreens();
  std::erase_if(screens, [&](const Ref<IUIScreen>& screen) { return screen->Layer() != layer; });
  return screens;
}

Task<Ref<IUIScreen>> UIService::LoadScreenAsync(const Type& screenType, UILayer layer, Token token) {
  if (Ref<IUIScreen> loaded = GetScreen(screenType)) co_return loaded;
  AssetReference* reference = nullptr;
  if (!m_screensDatabase->TryGetAssetReferenceForScreen(screenType, reference)) co_return nullptr;
  Loading load = reference->Start();
  if (!load.IsValid()) {
    LogChannels::UI.LogError(Format(
        "Screen load task is not valid for screen {0} at address \"{1}\".\nProbably already loading the asset. Ignoring load request.",
        screenType.name, reference->key));
    co_return nullptr;
  }
  const Token operation = OperationToken(token);
  if (co_await Quietly(load.Finished(operation))) {
    reference->Release();  // or every later load would be refused
    throw Cancelled();
  }
  if (!load.IsValid()) co_return nullptr;  // all were cleared meanwhile
  if (!load.Succeeded()) {
    LogChannels::UI.LogError(
        Format("Couldn't load screen {0} at address \"{1}\"\nPlease make sure the prefab exists, it's mark as addressable "
               "and it's properly referenced in the {2}.",
               screenType.name, reference->key, "UIScreensDatabase"));
    reference->Release();
    co_return nullptr;
  }
  const Ref<IUIScreen> screen = Place(screenType, *reference, layer);
  if (!screen) co_return nullptr;
  co_await NextFrame(operation);
  co_return GetScreen(screenType) == screen&& load.IsValid() ? screen : nullptr;  // none: all were cleared meanwhile
}

Ref<IUIScreen> UIService::Place(const Type& screenType, AssetReference& reference, UILayer layer) {
  const Ref<SceneObject> copy = Instantiate(reference.load.Result<SceneObject>(), {.parent = UIRoot->GetLayerRoot(layer)});
  const Ref<IUIScreen> screen = copy->GetBelow<IUIScreen>();
  if (!screen) {
    LogChannels::UI.LogError("The prefab for screen " + screenType.name + " doesnt contain a component of type " + screenType.name + ".");
    Destroy(copy);
    reference.Release();
    return {};
  }
  m_loadedScreens[&screenType] = screen;
  screen->Initialize();
  screen->SetLayer(layer);
  screen->GetSceneObject()->SetActive(false);
  return screen;
}

// ---- Opening

Task<Ref<IUIScreen>> UIService::OpenScreenAsync(const Type& screenType, Configure configure, UILayer layer, Token token) {
  struct Opening {  // until the request ends, however it ends
    std::set<const Type*>& types;
    const Type* type;
    ~Opening() { types.erase(type); }
  };
  struct Blocking {
    UIService& ui;
    bool wasBlocked = ui.BlockUI(true, "UI Service: Loading a screen");
    ~Blocking() {
      if (!wasBlocked) ui.BlockUI(false, "UI Service: Loading a screen");
    }
  };
  const Token operation = OperationToken(token);
  Brindle::LogCrashReportingMessage("screen_open requested: " + screenType.name);
  m_openingScreens.insert(&screenType);
  Ref<IUIScreen> target = GetScreen(screenType);
  {
    const Opening opening{m_openingScreens, &screenType};
    if (target) {
      MoveScreenToLayer(*target, layer);
    } else {
      const Blocking blocking{*this};  // a second tap would ask for it again
      target = co_await LoadScreenAsync(screenType, layer, operation);
    }
    if (!target) co_return nullptr;

    const bool isToPlay = !target->IsOpen(), isToFocus = !target->IsFocused() && TakesFocus(layer);
    if (configure && !configure(*target)) {
      LogChannels::UI.LogError("The screen " + screenType.name + " doesn't take these parameters.");
      co_return nullptr;
    }
    const Task<> open = isToPlay ? PlayOpen(target, operation) : Task<>();
    if (isToFocus && target->IsOpen()) FocusScreen(target);
    co_await open;
  }
  if (!target) co_return nullptr;
  if (!target->IsOpen()) {  // closed while it opened: the others stay as they are
    if (target->State() == UIScreenState::Closed) FocusFirstScreenInBackground();
    co_return target;
  }
  if (target->CloseOtherScreensOnOpen()) CloseOtherScreens(*target);
  if (!CurrentScreen) FocusScreen(target);
  target->NotifyReady();
  co_return target;
}

Task<Ref<IUIScreen>> UIService::OpenScreenAsync(const Type& screenType, UILayer layer, Token token) {
  return OpenScreenAsync(screenType, With(UIScreenEmptyParameters()), layer, std::move(token));
}

static Task<> Forget(Task<Ref<IUIScreen>> request) { co_await request; }

void UIService::StartRequest(Task<Ref<IUIScreen>> request) { Start(Forget(std::move(request))); }

void UIService::OpenScreen(const Type& screenType, UILayer layer) { StartRequest(OpenScreenAsync(screenType, layer)); }

Task<> UIService::OpenScreenAndWaitForCloseAsync(const Type& screenType, Configure configure, UILayer layer, Token token) {
  const Token operation = OperationToken(token);
  const Ref<IUIScreen> screen = co_await OpenScreenAsync(screenType, std::move(configure), layer, operation);
  if (screen) co_await Until([&] { return !screen || screen->State() == UIScreenState::Closed; }, operation);
}

Task<> UIService::PlayOpen(Ref<IUIScreen> screen, Token token) {
  const std::string source = "UI Service: Opening screen " + screen->ScreenId();
  BlockUI(true, source);
  const Task<> open = screen->NotifyOpenAsync();
  Guard("ScreenOpened", [&] { ScreenOpened.Raise(screen); });
  const bool cancelled = co_await Quietly(Attach(open, token));
  BlockUI(false, source);
  if (cancelled) throw Cancelled();
}

bool UIService::TakesFocus(UILayer layer) const { return !CurrentScreen || layer >= CurrentScreen->Layer(); }

void UIService::MoveScreenToLayer(IUIScreen& screen, UILayer layer) {
  screen.SetLayer(layer);
  const Ref<Transform> root = UIRoot->GetLayerRoot(layer), place = screen.GetSceneObject()->transform;
  if (place->Parent() != root) place->SetParent(root, false);
}

// ---- Focus

void UIService::FocusScreen(Ref<IUIScreen> newScreen) {
  DropCurrentFocus();
  CurrentScreen = newScreen;
  newScreen->NotifyGetFocus();
  if (CurrentScreen != newScreen) return;  // it closed itself, or opened another one
  Brindle::TrackCustomEvent("screen_view", {{"screen_name", newScreen->ScreenId()}, {"screen_type", Classes::nameOf(*newScreen.Base())}});
  ScreenGotFocus.Raise(newScreen);
  ScreenChanged.Raise(LastFocusedScreen, newScreen);
}

void UIService::DropCurrentFocus() {
  if (!CurrentScreen) return;
  LastFocusedScreen = CurrentScreen;
  CurrentScreen->NotifyLoseFocus();
  CurrentScreen = nullptr;
  ScreenLostFocus.Raise(LastFocusedScreen);
}

void UIService::FocusFirstScreenInBackground() {
  if (CurrentScreen || IsAScreenOpening()) return;  // who opens takes the focus itself
  if (const Ref<IUIScreen> screen = FindFirstScreenInBackground()) return FocusScreen(screen);
  LogChannels::UI.LogWarning("No screens in background to automatically restore. Current screen set to \"none\".");
}

Ref<IUIScreen> UIService::FindFirstScreenInBackground() const {
  const auto place = [](const Ref<IUIScreen>& screen) {
    return std::pair(screen->Layer(), screen->GetSceneObject()->transform->SiblingIndex());
  };
  Ref<IUIScreen> first;
  for (const Ref<IUIScreen>& screen : LoadedScreens())
    if (screen->State() == UIScreenState::Background && (!first || place(screen) > place(first))) first = screen;
  return first;
}

// ---- Closing

static bool IsToClose(const IUIScreen& screen) { return screen.IsOpen(); }

Task<> UIService::CloseScreenAsync(Ref<IUIScreen> screen, Token token) {
  if (!IsToClose(*screen)) co_return;
  const bool wasFocused = screen->IsFocused();
  const std::string source = "UI Service: Closing screen " + screen->ScreenId();
  if (wasFocused) {
    DropCurrentFocus();
    BlockUI(true, source);
  }
  const Token operation = OperationToken(token);
  const int frame = Time::frame;
  const bool cancelled = co_await Quietly(Attach(screen->NotifyCloseAsync(), operation));
  if (wasFocused) BlockUI(false, source);
  if (cancelled) throw Cancelled();
  if (!screen || screen->IsOpen()) co_return;  // cleared, or opened again: it has the focus that it should have
  ScreenClosed.Raise(screen);
  if (!wasFocused) co_return;
  if (Time::frame == frame) co_await NextFrame(operation);
  FocusFirstScreenInBackground();
}

Task<> UIService::CloseScreenAsync(const Type& screenType, Token token) {
  const Ref<IUIScreen> screen = GetScreen(screenType);
  return screen ? CloseScreenAsync(screen, std::move(token)) : Task<>();
}

void UIService::CloseOtherScreens(const IUIScreen& target) {
  for (const Ref<IUIScreen>& screen : LoadedScreens())
    if (IsToClose(*screen) && screen->ScreenId() != target.ScreenId()) CloseScreen(screen);
}

void UIService::CloseAllScreens() {
  for (const Ref<IUIScreen>& screen : LoadedScreens())
    if (screen->IsOpen()) CloseScreen(screen);
}

void UIService::ClearAllScreens() {
  DropCurrentFocus();
  LastFocusedScreen = nullptr;
  for (const Ref<IUIScreen>& screen : LoadedScreens()) {
    if (!screen) continue;
    try {
      if (screen->IsOpen()) Start(screen->NotifyCloseAsync());
      screen->Dispose();
      Destroy(screen->GetSceneObject());
    } catch (const MissingReference&) {  // half of it is gone already
    }
  }
  m_loadedScreens.Clear();
  m_openingScreens.clear();
  if (m_screensDatabase) m_screensDatabase->ReleaseAllAssets();
}

// ---- Input

bool UIService::BlockUI(bool block, const std::string& /*source*/) {
  if (!UIRoot) return false;
  const bool wasBlocked = IsUIBlocked();
  UIRoot->UIBlocker()->SetActive(block);
  return wasBlocked;
}

bool UIService::IsUIBlocked() const { return UIRoot && UIRoot->UIBlocker()->IsActiveSelf(); }

}  // namespace game
