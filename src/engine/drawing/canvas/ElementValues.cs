namespace Lanternloft.Engine;

/// <summary>
/// What the vertex shader reads for each element, as five texels. All zeros squeeze the element to a point: that hides
/// it without taking it out of its batch.
/// </summary>
/// <param name="WorldX">Its dot product with a local point (x, y, z, 1) is the world's x.</param>
/// <param name="Clip">Left, bottom, right and top in the root canvas.</param>
/// <param name="SoftnessAndGroup">The clip's softness in x and y, and the alpha of the groups in z.</param>
readonly record struct ElementValues(Vector4 WorldX, Vector4 WorldY, Vector4 Color, Vector4 Clip, Vector4 SoftnessAndGroup);
