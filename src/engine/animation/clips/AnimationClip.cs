using System.Runtime.CompilerServices;

namespace Lanternloft.Engine;

/// <summary>Values of an object and its children over time, and events on the way. See docs/animation.md.</summary>
public sealed class AnimationClip : Asset, IStoredAsset<AnimationClip>
{
    ConditionalWeakTable<SceneObject, Poser>? _sampled;

    internal AnimationClip(float length, bool loops, ClipTrack[] tracks, ClipEvent[] events)
    {
        Length = length;
        Loops = loops && length > 0;
        Tracks = tracks;
        Events = [.. events.OrderBy(happening => happening.Time)];
    }

    /// <summary>In seconds; of a looping clip, one round.</summary>
    public float Length { get; }

    public bool Loops { get; }

    internal ClipTrack[] Tracks { get; }

    internal ClipEvent[] Events { get; }

    /// <summary>Poses the object as it is that many seconds into the clip. No event is raised.</summary>
    public void Sample(SceneObject target, float time)
    {
        Poser poser = (_sampled ??= []).GetValue(target, static target => new Poser(target));
        using var news = ClipNews.Take();
        poser.Begin();
        poser.Mix(this, time, weight: 1);
        poser.EndLayer();
        poser.Apply(news);
    }

    public void Write(AssetWriter writer)
    {
        writer.Write(Length);
        writer.Write(Loops);
        writer.WriteList(Tracks, track => track.Write(writer));
        writer.WriteList(Events, happening => happening.Write(writer));
    }

    public static AnimationClip Read(AssetReader reader) => new(reader.ReadSingle(), reader.ReadBoolean(),
        reader.ReadList(() => ClipTrack.Read(reader)), reader.ReadList(() => ClipEvent.Read(reader)));

    internal float TimeWithin(double seconds) =>
        (float)(Loops ? seconds - Math.Floor(seconds / Length) * Length : Math.Min(seconds, Length));
}
