namespace Lanternloft.Engine;

/// <summary>The groups that sources play through, "Master/Bgm" and "Master/Sfx", and their levels.</summary>
public sealed class AudioMixer
{
    readonly AudioGroup[] _groups;

    internal AudioMixer() => _groups = [Master = new("Master"), new("Master/Bgm"), Effects = new("Master/Sfx")];

    internal AudioGroup Master { get; }

    internal AudioGroup Effects { get; }

    public AudioGroup Find(string path) =>
        Array.Find(_groups, group => group.Path == path) ?? throw new ArgumentException($"The mixer has no group '{path}'.");

    /// <param name="name">"MasterVolume", "BgmVolume" or "SfxVolume".</param>
    public bool TrySet(string name, float decibels)
    {
        if (!float.IsFinite(decibels) || GroupOf(name) is not { } group) return false;

        group.Decibels = decibels;
        return true;
    }

    public bool TryGet(string name, out float decibels)
    {
        AudioGroup? group = GroupOf(name);
        decibels = group?.Decibels ?? 0;
        return group is not null;
    }

    AudioGroup? GroupOf(string parameter)
    {
        foreach (AudioGroup group in _groups)
            if (group.Parameter == parameter) return group;
        return null;
    }
}

public sealed class AudioGroup
{
    public const float SilentDecibels = -80;

    internal AudioGroup(string path) => (Path, Parameter) = (path, path[(path.LastIndexOf('/') + 1)..] + "Volume");

    public string Path { get; }

    internal string Parameter { get; }

    internal float Gain { get; private set; } = 1;

    internal float Decibels
    {
        get;
        set => (field, Gain) = (value, value <= SilentDecibels ? 0 : MathF.Pow(10, value / 20));
    }
}
