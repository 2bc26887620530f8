using Lanternloft.GameRules;

namespace Lanternloft.Content;

public enum TrackLook : byte { Normal, Hard }

public enum GradeLook : byte { G1, G2, G3 }

/// <summary>The states that templates have for tracks and grades.</summary>
public static class NonogramLooks
{
    public static TrackLook Look(this NonogramMainTrack track) => track.IsNormal() ? TrackLook.Normal : TrackLook.Hard;

    public static GradeLook Look(this AscensionGrade grade) => grade != AscensionGrade.None
        ? (GradeLook)(grade - AscensionGrade.G1)
        : throw new ArgumentOutOfRangeException(nameof(grade), "A standard play has no grade to show.");
}
