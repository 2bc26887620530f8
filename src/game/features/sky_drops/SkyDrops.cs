namespace Lanternloft.Features;

/// <summary>Pictures that drift down across a layer, just for fun: rent one, have it show something, and let it fall.</summary>
/// <param name="template">Has a <see cref="SkyDrop"/> on its root.</param>
public sealed class SkyDrops(RectNode layer, Template template)
{
    const int MaxDrops = 24;

    // A drop begins and ends out of sight, also where the screen is taller than the layer.
    const float Overscan = 400, Reach = 0.75f, Cutout = 180, SideOverscan = 100;

    readonly List<SkyDrop> _drops = [];

    /// <summary>None while the sky is full.</summary>
    public SkyDrop? Rent()
    {
        if (_drops.Find(static drop => !drop.SceneObject.ActiveSelf) is { } idle) return idle;
        if (_drops.Count >= MaxDrops) return null;

        _drops.Add(Obj.InstantiateDeactivated(template, layer).Get<SkyDrop>()!);
        return _drops[^1];
    }

    public void Fall(SkyDrop drop)
    {
        RectF area = layer.LocalRect;
        Rng rng = Rng.Shared;
        float x = rng.Float(area.Min.X - SideOverscan, area.Max.X + SideOverscan);
        float pace = rng.Float(4.5f, 6), tilt = rng.Float(-20, 20), spin = rng.Float(-60, 60);

        float margin = MathF.Max(drop.Size * Reach + Cutout, Overscan);
        float seconds = pace * (area.Height + 2 * margin) / (area.Height + 2 * Overscan);
        drop.Drift(new(x, area.Max.Y + margin), area.Min.Y - margin, seconds, tilt, spin);
    }

    public void Clear()
    {
        foreach (SkyDrop drop in _drops)
            if (drop.IsAlive()) drop.SceneObject.SetActive(false);
    }
}
