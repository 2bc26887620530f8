using System.Runtime.CompilerServices;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tower;

/// <summary>Empties the rooms of their cats and bubbles while anybody holds it.</summary>
public sealed class CatActorHideFlag : IDisposable
{
    readonly HoldCount _holds = new(nameof(CatActorHideFlag));
    readonly TowerActor _tower;
    readonly BubbleDeactivate _bubbleDeactivate;
    readonly UserData _userData;
    Hold? _bubblesDown;

    public CatActorHideFlag(TowerActor tower, BubbleDeactivate bubbleDeactivate, UserData userData)
    {
        (_tower, _bubbleDeactivate, _userData) = (tower, bubbleDeactivate, userData);
        _holds.Changed += Apply;
    }

    public bool IsOn => _holds.Any;

    public Hold Hide([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _holds.Take(member, file);

    public void Dispose() => _holds.Dispose();

    public override string ToString() => _holds.ToString();

    void Apply()
    {
        _bubblesDown?.Dispose();
        _bubblesDown = IsOn ? _bubbleDeactivate.Hide() : null;

        foreach (CatActor cat in _tower.Cats)
        {
            if (IsOn) cat.Vanish();
            else if (!_userData.LanternWorld.Out[cat.Type]) cat.Appear();
        }
    }
}
