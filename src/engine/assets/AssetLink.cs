namespace Lanternloft.Engine;

/// <summary>Where a referenced asset lies: the id of its bundle and its entry there.</summary>
readonly record struct AssetLink(ushort Bundle, string Entry);
