namespace Lanternloft.Engine;

/// <summary>
/// A run of a mesh's indices that is drawn with one material. <paramref name="BaseVertex"/> is added to each of them.
/// </summary>
/// <param name="FirstVertex">The lowest index that the run may hold, before the base vertex is added.</param>
/// <param name="VertexCount">How many vertices it may use from there on.</param>
public readonly record struct MeshPart(
    int IndexStart, int IndexCount, int BaseVertex = 0, int FirstVertex = 0, int VertexCount = 0, Box3 Bounds = default);
