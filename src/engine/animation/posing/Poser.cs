namespace Lanternloft.Engine;

/// <summary>
/// Puts a pose together from clips and writes it to an object: <see cref="Begin"/>, for each layer some <see cref="Mix"/> and
/// one <see cref="EndLayer"/>, then <see cref="Apply"/>. Only the first use of a clip allocates.
/// </summary>
sealed class Poser(SceneObject root)
{
    readonly OrderedDictionary<ClipTarget, PoseChannel> _channels = [];
    readonly Dictionary<AnimationClip, PoseChannel[]> _channelsOfTracks = [];

    public void Begin()
    {
        foreach (var (_, channel) in _channels) channel.Begin();
    }

    public void Mix(AnimationClip? clip, double seconds, float weight)
    {
        if (clip is null || weight <= 0) return;

        float time = clip.TimeWithin(seconds);
        PoseChannel[] channels = _channelsOfTracks.GetValueOrDefault(clip) ?? Bind(clip);
        for (int i = 0; i < channels.Length; i++) channels[i].Mix(clip.Tracks[i].Evaluate(time), weight);
    }

    public void EndLayer()
    {
        foreach (var (_, channel) in _channels) channel.EndLayer();
    }

    /// <param name="restoresUndriven">Puts back, once, what the last pose drove and this one does not.</param>
    public void Apply(ClipNews news, bool restoresUndriven = false)
    {
        // By index: switching an object on runs callbacks, which may pose again and so add channels.
        for (int i = 0; i < _channels.Count; i++) _channels.GetAt(i).Value.Apply(news, restoresUndriven);
    }

    PoseChannel[] Bind(AnimationClip clip)
    {
        foreach (ClipTrack track in clip.Tracks) _channels.TryAdd(track.Target, new(root, track.Target));
        return _channelsOfTracks[clip] = Array.ConvertAll(clip.Tracks, track => _channels[track.Target]);
    }
}
