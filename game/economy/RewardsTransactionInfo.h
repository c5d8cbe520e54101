/*
 * Plain data that travels with a claim and tells RewardsClaim::Grant what was paid, where the
 * claim came from and by how much to multiply.
 */
#pragma once
#include <optional>
#include <variant>

#include "game/core/ResourceType.h"

namespace game {

enum class UserAction { Undefined = -1, Close, Claim, SpeedUp, RV, Double, Play, PlayPowerUp };

struct RewardsTransactionMetadataRV {
  std::string TrackingId;    // of the video's button
  std::string ImpressionId;  // of the advert
  std::optional<ResourceData> PaymentResource;
};

struct RewardsTransactionMetadataResourcePayment {
  ResourceData PaymentResource;
};

using RewardsTransactionMetadata = std::variant<std::monostate, RewardsTransactionMetadataRV, RewardsTransactionMetadataResourcePayment>;

// How rewards are being claimed.
struct RewardsTransactionInfo {
  game::UserAction UserAction = game::UserAction::Undefined;
  // Above 1, Grant makes a second transaction for the extra amount and takes no payment from
  // Metadata.
  float RewardsMultiplier = 1;
  // Grant uses a video's details only with UserAction::RV, and a resource payment only with other
  // actions.
  RewardsTransactionMetadata Metadata = {};
};

}  // namespace game
