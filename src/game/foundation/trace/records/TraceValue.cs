namespace Lanternloft.Foundation;

/// <summary>A watched value. Texts are compared by identity, which keeps the test for a change cheap.</summary>
public readonly record struct TraceValue(TraceValue.Kinds Kind, double X, float Y = 0, float Z = 0, string? Text = null)
{
    public enum Kinds : byte { Number, Bool, Name, Vector }

    public static TraceValue Number(double value) => new(Kinds.Number, value);

    public static TraceValue Bool(bool value) => new(Kinds.Bool, value.Binary());

    public static TraceValue Vector(Vector3 value) => new(Kinds.Vector, value.X, value.Y, value.Z);

    public bool Equals(TraceValue other) =>
        (Kind, X, Y, Z).Equals((other.Kind, other.X, other.Y, other.Z)) && ReferenceEquals(Text, other.Text);

    public override int GetHashCode() => HashCode.Combine(Kind, X, Y, Z);
}
