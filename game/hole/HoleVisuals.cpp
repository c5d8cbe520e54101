/*
 * Dresses the hole and turns its effects. The remote art style, read through Style(), decides
 * which cap and tube meshes, material and x-ray circle are shown when the components are created
 * or started. Other components work in each frame: an effect turns to the main camera, and a skull
 * turns its head to a target and draws lines to it from its eyes. The skull's reveal is a routine
 * that Enable starts and Disable stops.
 */
#include "game/hole/HoleVisuals.h"

#include "engine/render/Camera.h"
#include "game/system/ABTestLoader.h"

namespace game {

static Ptr<GameplayArtStyleConfig> Style() { return ABTestLoader::GetRemoteConfig<GameplayArtStyleConfig>(); }

void HoleGeometrySelector::Describe(Fields& f) { f(NAMED(m_holeGeometryMeshesByID))(NAMED(m_capMeshFilter))(NAMED(m_tubeMeshFilter)); }

void HoleGeometrySelector::HoleGeometryMeshes::Describe(Fields& f) { f(NAMED(CapMesh))(NAMED(TubeMesh)); }

void HoleGeometrySelector::OnStarted() { UpdateMeshFilters(Style()->DefaultHoleVariantV234); }

void HoleGeometrySelector::UpdateMeshFilters(DefaultHoleVariant variant) {
  const HoleGeometryMeshes* meshes = m_holeGeometryMeshesByID.Find(variant);
  if (!meshes) return;
  m_capMeshFilter->mesh = meshes->CapMesh;
  m_tubeMeshFilter->mesh = meshes->TubeMesh;
}

// Steps on from the configured variant and wraps after J2: if J2 itself is configured, the first
// call gives 0. A variant without meshes still uses up a step, but the hole keeps its look.
void HoleGeometrySelector::DebugNextGeometry() {
  constexpr int Count = int(DefaultHoleVariant::J2) + 1;
  UpdateMeshFilters(DefaultHoleVariant((int(Style()->DefaultHoleVariantV234) + ++m_debugGeometryConfigOffset) % Count));
}

void HoleDefaultSkinVisualMutation::OnStarted() {
  if (!Style()->HoleVisualsRevampV241) return;
  m_capMeshRenderer->mesh = m_holeCapMesh;
  m_tubeMeshRenderer->mesh = m_holeTubeMesh;
  m_look->SetCapDepth(HoleCapScaleY);
  for (const Ref<MeshRenderer>& part : {m_capMeshRenderer, m_tubeMeshRenderer}) part->materials = {m_holeTubeAndCapMaterial};
}

void HoleDefaultSkinVisualMutation::Describe(Fields& f) {
  f(NAMED(m_look))(NAMED(m_holeTubeAndCapMaterial))(NAMED(m_holeCapMesh));
  f(NAMED(m_holeTubeMesh))(NAMED(m_capMeshRenderer))(NAMED(m_tubeMeshRenderer));
}

void HoleXrayManager::Describe(Fields& f) { f(NAMED(m_XrayCircleStrong))(NAMED(m_XrayCircleSubtle)); }

void HoleXrayManager::OnCreated() {
  if (!m_XrayCircleStrong || !m_XrayCircleSubtle) return;
  m_XrayCircleSubtle->SetActive(Style()->CurrentHoleSilhouette == HoleSilhouette::Subtle);
  m_XrayCircleStrong->SetActive(Style()->CurrentHoleSilhouette == HoleSilhouette::Strong);
}

static void TurnTo(Transform& transform, Vec3 place) {
  const Vec3 way = place - transform.Position();
  // A place straight above or below gives a direction parallel to the up vector, from which no
  // rotation follows, so the old one is kept.
  if (glm::length(Vec2(way.x, way.z)) > 1e-4f) transform.SetRotation(glm::quatLookAtLH(glm::normalize(way), Vec3(0, 1, 0)));
}

void HoleVFXLookAtMainCamera::OnCreated() {
  if (const Ref<Camera> camera = Camera::Main()) m_camera = camera->transform;
}

void HoleVFXLookAtMainCamera::OnFrame() {
  if (m_camera) TurnTo(*transform, m_camera->Position());
}

void SkullEye::Describe(Fields& f) { f(NAMED(_head))(NAMED(_eyes))(NAMED(_lineRenderers)); }

void SkullEye::Enable(Ref<Transform> target) {
  _target = target;
  // A second call during the reveal only changes the target; the delays don't start again.
  if (!m_revealing.IsRunning()) m_revealing = Start(*this, Reveal());
}

void SkullEye::Disable() {
  // Without this, a reveal that is still waiting would switch the eyes on after they were hidden.
  m_revealing.Stop();
  _target = {};
  for (const Ref<LineRenderer>& line : _lineRenderers) line->SetEnabled(false);
  for (const Ref<SceneObject>& eye : _eyes) eye->SetActive(false);
}

// With two eyes, they appear after 0.3 and 0.4 seconds, and the lines after 0.5.
Routine SkullEye::Reveal() {
  co_await Delay(0.3);
  for (const Ref<SceneObject>& eye : _eyes) {
    eye->SetActive(true);
    co_await Delay(0.1);
  }
  for (const Ref<LineRenderer>& line : _lineRenderers) line->SetEnabled(true);
}

void SkullEye::OnLateFrame() {
  if (!_target) return;
  const Vec3 seen = _target->Position();
  // The target's height is replaced by the head's own, so the head turns sideways but doesn't nod.
  TurnTo(*_head, {seen.x, _head->Position().y, seen.z});
  for (size_t i = 0; i < std::min(_eyes.size(), _lineRenderers.size()); ++i)
    _lineRenderers[i]->points = {_eyes[i]->transform->Position(), seen};
}

void HoleOutline::Describe(Fields& f) { f(NAMED(spriteRenderer)); }

}  // namespace game
