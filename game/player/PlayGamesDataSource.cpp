/*
 * Keeps the game's persistent values in one cloud save, written as a JSON list of entries.
 * OpenSaveFile opens and reads the save, SavedGameData parses it, and AddSource hands the result
 * to the Ledger as a data source. From then on values are read and written in memory, and
 * SaveChanges opens the save again to commit the whole list. Opening and reading answer through
 * callbacks, so nothing is loaded yet when OpenSaveFile returns.
 */
#include "game/player/PlayGamesDataSource.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Time.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "game/core/AndroidPopup.h"
#include "game/core/Ledger.h"
#include "game/core/LogChannels.h"

namespace game {

using sdk::SavedGame;
using sdk::SavedGames;

// ---- The content: [[kind, key, time, value], ...]

template <size_t Kind = 0> static StoredValue FromJsonOf(size_t kind, const Json& json) {
  // Turns the kind, known only at run time, into a type by counting Kind up from 0: for kind 2 the
  // calls for 0 and 1 pass it on and the third reads the value. The order of StoredValue's
  // alternatives is thus part of the saved format.
  if constexpr (Kind < std::variant_size_v<StoredValue>) {
    using T = std::variant_alternative_t<Kind, StoredValue>;
    if (kind != Kind) return FromJsonOf<Kind + 1>(kind, json);
    if constexpr (std::is_same_v<T, RecordText>)
      return RecordText{json.get<std::string>()};
    else
      return json.get<T>();
  }
  // Reached when the number is beyond the last alternative. The error leaves SavedGameData's
  // constructor and is caught in OpenSaveFile.
  throw Error("A saved value is of no known kind");
}

// Texts and records both become plain JSON strings here, so the kind has to be stored beside the
// value.
static Json ToJsonOf(const StoredValue& value) {
  return std::visit(
      [](const auto& held) -> Json {
        if constexpr (std::is_same_v<std::decay_t<decltype(held)>, RecordText>)
          return held.text;
        else
          return held;
      },
      value);
}

SavedGameData::SavedGameData(Duration totalTimePlayed, const std::string& data) : m_totalTimePlayed(totalTimePlayed) {
  // An entry that is too short or of the wrong type throws, so a damaged save is refused as a
  // whole. Of two entries with the same kind and key the later one stays.
  for (const Json& entry : ParseJson(data))
    Set(entry.at(1).get<std::string>(), {entry.at(2).get<int64_t>(), FromJsonOf(entry.at(0).get<size_t>(), entry.at(3))});
}

std::string SavedGameData::ToBytes() const {
  Json entries = Json::array();
  // The order must match the positions that the constructor reads: kind, key, time, value.
  for (const auto& [place, timed] : m_values) entries.push_back({place.first, place.second, timed.timestamp, ToJsonOf(timed.value)});
  return JsonText(entries);
}

// Only the kind of ofKind counts, not its value. The same key can hold a number and a text side by
// side, and each is found only by its own kind.
const SavedGameData::Timed* SavedGameData::Find(const std::string& key, const StoredValue& ofKind) const {
  const auto found = m_values.find({ofKind.index(), key});
  return found == m_values.end() ? nullptr : &found->second;
}

std::string SavedGameData::Display() const {
  // In the order of StoredValue's alternatives, as the kind is the index.
  static constexpr const char* Kinds[] = {"Boolean", "Int32", "Int64", "Single", "String", "Record"};
  std::string text;
  // A number that no kind has, so that the first entry also gets its heading. The map is sorted by
  // kind first, which gives one heading for each kind.
  size_t kind = std::size(Kinds);
  for (const auto& [place, timed] : m_values) {
    if (place.first != kind) text += "\n\t- TypedContainer<" + std::string(Kinds[kind = place.first]) + "> : ";
    const Json value = ToJsonOf(timed.value);
    text += Format("\n\t\t- {0} = {1}", place.second, value.is_string() ? value.get<std::string>() : JsonText(value));
  }
  return text;
}

// m_totalTimePlayed stays as it was loaded, so saving repeatedly doesn't count the same time
// twice: with 100 s loaded and Time::Real at 30.7, the result is 130 s.
Duration SavedGameData::TotalTimePlayed() const { return m_totalTimePlayed + Duration::FromSeconds(std::floor(Time::Real())); }

// ---- The source

int64_t PlayGamesDataSource::Read(const std::string& key, StoredValue& value) {
  // On entry value tells which kind is wanted; it is replaced only when something is found. -1
  // means nothing is held, and Write stores no time below 0.
  const SavedGameData::Timed* timed = m_data.Find(key, value);
  if (!timed) return -1;
  value = timed->value;
  return timed->timestamp;
}

void PlayGamesDataSource::SaveChanges() {
  // The callback holds a pointer to the source and reads m_data only when it runs, so values
  // written in the meantime are saved too.
  SavedGames::Open(FILE_NAME, [self = Ptr<PlayGamesDataSource>(this)](SavedGames::Status status, SavedGame game) {
    // The values stay in memory, so a later SaveChanges can still store them.
    if (status != SavedGames::Status::Success) return;
    game.timePlayed = self->m_data.TotalTimePlayed();
    SavedGames::Commit(game, self->m_data.ToBytes());
  });
}

// ---- Opening it

static std::string RestartMessage() {
  static const std::map<std::string, std::string> TRANSLATIONS{
      {"French", "Votre progression précédente dans le jeu a été chargée depuis le cloud. Réouvrez le jeu pour continuer à jouer."},
      {"Spanish", "Se ha cargado tu progreso anterior en el juego desde la nube. Vuelve a abrir el juego para seguir jugando."},
      {"Portuguese", "O seu progresso anterior no jogo foi carregado a partir da nuvem. Reabra o jogo para continuar a jogar."},
      {"Italian", "Il tuo progresso di gioco precedente è stato caricato dal cloud. Riapri il gioco per continuare a giocare."},
      {"German", "Ihr vorheriger Spielfortschritt wurde aus der Cloud geladen. Öffnen Sie das Spiel erneut, um fortzufahren."},
      {"Chinese", "您的上次游戏进度已从云端加载。重新打开游戏以继续游戏。"},
      {"Chinese (traditional)", "您的上次遊戲進度已從雲端載入。重新打開遊戲以繼續遊戲。"},
      {"Japanese", "以前のゲームの進行状況がクラウドから読み込まれました。ゲームを再度開いてプレイを続けてください。"},
      {"Russian", "Ваш предыдущий игровой прогресс был загружен из облака. Перезапустите игру, чтобы продолжить играть."}};
  // The table lists the simplified script as plain "Chinese". Languages that aren't in it get the
  // English text below.
  const auto found = TRANSLATIONS.find(Device::language == "Chinese (simplified)" ? "Chinese" : Device::language);
  if (found != TRANSLATIONS.end()) return found->second;
  return "Your previous game progress has been loaded from the cloud. Reopen the game to continue playing.";
}

void PlayGamesDataSourceRegisterer::OpenSaveFile() {
  SavedGames::Open(PlayGamesDataSource::FILE_NAME, [](SavedGames::Status status, SavedGame game) {
    // This source starts empty and skips AddSource, so no relaunch is asked for. After other
    // failures no source is added.
    if (status == SavedGames::Status::InternalError) Ledger::AddDataSource(Make<PlayGamesDataSource>(SavedGameData()));
    if (status != SavedGames::Status::Success) return;
    SavedGames::Read(game, [game](SavedGames::Status readStatus, const std::string& bytes) {
      if (readStatus != SavedGames::Status::Success) return;
      try {
        // A save without content is new and isn't parsed.
        AddSource(bytes.empty() ? SavedGameData() : SavedGameData(game.timePlayed, bytes));
      } catch (const std::exception& error) {  // adding it all the same would overwrite the player's copy
        LogChannels::Persistence.LogError(std::string("The saved game in the cloud can't be read: ") + error.what());
      }
    });
  });
}

// The source is added on each call, but only the first one can lead to a restart: the preference
// is set even when that load changed nothing. The Ledger is saved before the message appears,
// because its button quits the game.
void PlayGamesDataSourceRegisterer::AddSource(SavedGameData data) {
  constexpr const char* RelaunchKey = "relaunch_upon_data_load";  // asked for once
  const bool hasChanged = Ledger::AddDataSource(Make<PlayGamesDataSource>(std::move(data)));
  if (Preferences::GetInt(RelaunchKey) != 0) return;
  Preferences::Set(RelaunchKey, 1);
  if (!hasChanged) return;
  Ledger::SaveChanges();
  AndroidPopup::ShowMessage("", RestartMessage(), "OK", [] { Application::Quit(); });
}

}  // namespace game
