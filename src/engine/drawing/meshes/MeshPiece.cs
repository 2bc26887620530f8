namespace Lanternloft.Engine;

/// <summary>One part of a mesh, moved by a matrix, as <see cref="Mesh.Combine"/> takes it.</summary>
public readonly record struct MeshPiece(Mesh Mesh, int Part, Matrix4x4 Matrix);
