/*
 * Errors reach LogException from the log's event or from direct callers, and are held back until
 * the crash client tells whether it started. OnClientStarted then settles the state and sends the
 * held errors through LogException again, which this time passes them on. After a failed start
 * they go to the log alone.
 */
#include "game/publisher/DeviceLoggerExceptionService.h"

#include "engine/base/Culture.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "game/system/Brindle.h"
#include "sdk/AnalyticsStorageHelper.h"
#include "sdk/CrashReportCore.h"

namespace game {

DeviceLoggerExceptionService::DeviceLoggerExceptionService() {
  Log::errorReported.Add(this, &DeviceLoggerExceptionService::LogException);
  sdk::CrashReportCore::initialised.Add(this, &DeviceLoggerExceptionService::OnClientStarted);
}

void DeviceLoggerExceptionService::Dispose() { Log::errorReported.RemoveAll(this); }

static void Write(std::exception_ptr error) {
  std::string text = "something that is no exception was thrown";
  try {
    std::rethrow_exception(error);
  } catch (const Error& known) {
    text = std::string(known.what()) + "\n" + known.Trace();
  } catch (const std::exception& other) {
    text = other.what();
  } catch (...) {
  }
  Log::Write(LogType::Exception, std::move(text));
}

void DeviceLoggerExceptionService::LogException(std::exception_ptr error) {
  // Copied out so that the reporting below runs without the lock; an error raised meanwhile can
  // then enter here again without a deadlock.
  State state;
  {
    const std::lock_guard lock(_lock);
    state = m_state;
    if (state == Waiting) _pendingExceptions.push_back(error);
  }
  if (state == Initialised) Brindle::LogException(error);
  if (state != Waiting) Write(error);
}

void DeviceLoggerExceptionService::OnClientStarted(bool succeeded) {
  if (succeeded) {
    // Set before the held errors are told, so that they too are reported with locale and user.
    Brindle::SetCrashReportingCustomData("locale", Culture::Current().name);
    Brindle::SetCrashReportingUserId(sdk::AnalyticsStorageHelper::GetUserId());
  } else {
    Brindle::TrackCustomEventWithContext("FirebaseInitialisationFailed", {});
  }
  std::vector<std::exception_ptr> pending;
  {
    const std::lock_guard lock(_lock);
    // State and list change under one lock: an error either is in the list taken here or sees the
    // new state, so none stays behind.
    m_state = succeeded ? Initialised : Failed;
    pending.swap(_pendingExceptions);
  }
  if (!succeeded && !pending.empty())
    Log::Write(LogType::Error,
               Format("Firebase Crashlytics failed to initialize, pending exceptions [{0}] will not be logged to Crashlytics.",
                      int(pending.size())));
  for (const std::exception_ptr& error : pending) LogException(error);
}

}  // namespace game
