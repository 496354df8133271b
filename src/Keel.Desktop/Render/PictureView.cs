using System.Numerics;

namespace Keel.Desktop;

/// <summary>From where and how a picture is taken.</summary>
internal readonly record struct PictureView(Matrix4x4 ViewProjection, Vector3 Eye, uint Layers);
