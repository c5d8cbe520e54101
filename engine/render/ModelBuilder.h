#pragma once
#include <functional>

#include "engine/base/Json.h"
#include "engine/render/MeshData.h"

namespace engine {

// Makes a mesh of a recipe: a list of coloured solids. content/models/recipes.md tells what a recipe may say.
class ModelBuilder {
public:
  using Find = std::function<const Json&(const std::string& name)>;  // another recipe
  ModelBuilder(MeshDetail detail, Find find) : m_detail(detail), m_find(std::move(find)) {}
  MeshData Build(const Json& recipe);

private:
  struct Paint {
    Vec3 bottom{1}, top{1};
    float tint = 1, glow = 0;
    int part = 0;
  };
  struct Segment {  // of an outline that is turned about y
    Vec2 from, to;
  };
  void AddSolids(const Json& list, const Mat4& base, bool isGround);
  void AddOne(const Json& solid, const Mat4& at, const Paint&);
  void AddUsed(const Json& solid, const Mat4& at);
  void AddBox(const Mat4& at, Vec3 size, float round, Vec2 taper, Vec2 shift, const Paint&);
  void AddPlate(const Mat4& at, Vec3 size, float corner, float round, int sides, const Paint&);
  void AddDrum(const Json& solid, const Mat4& at, const Paint&);
  void AddBall(const Json& solid, const Mat4& at, const Paint&);
  void AddLathe(const Json& solid, const Mat4& at, const Paint&);
  void AddPanel(const Mat4& at, Vec2 size, const Paint&);
  void AddLetter(const Json& solid, const Mat4& at, const Paint&);
  void Turn(const Mat4& at, const std::vector<Segment>&, int sides, const Paint&, bool smooth, float low, float high);

  Paint ReadPaint(const Json& solid) const;
  void ReadColor(std::string text, Vec3& color, Paint&) const;
  int PartOf(const Json& solid, bool isMirrored);
  uint32_t Add(const Mat4& at, Vec3 position, Vec3 normal, const Paint&, float height);  // height: 0 to 1, between the paint's colours
  void AddTriangle(uint32_t a, uint32_t b, uint32_t c);                                  // turned by its normals; without area: none
  void AddQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d);
  void Split(std::vector<uint32_t>& indices);  // no long edges across the ground, or it couldn't bend

  bool IsFull() const { return m_detail == MeshDetail::Full; }
  int Sides(int wanted, int least) const { return std::max(least, IsFull() ? wanted : wanted / 2); }
  const MeshDetail m_detail;
  const Find m_find;
  MeshData m_mesh;
  Json m_palette;
  Vec3 m_tint{1};
  bool m_isGround = false, m_hasDarkFeet = true;
};

}  // namespace engine
