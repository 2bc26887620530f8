using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>How those who are no cats appear in a dialogue: as a still portrait, as a figure that moves, or not at all.</summary>
public static class NpcPortraitLoader
{
    public static bool TryGetPortrait(NpcKey npcKey, out Address address, out DialogCharFacing drawn)
    {
        (address, drawn) = npcKey switch
        {
            NpcKey.Carpenter => (Address.Npc_00, DialogCharFacing.Right),
            NpcKey.GiftMerchant => (Address.Npc_01, DialogCharFacing.Right),
            _ => default((Address, DialogCharFacing)),
        };
        return address != default;
    }

    public static bool TryGetDialogChar(NpcKey npcKey, out Address address)
    {
        address = npcKey == NpcKey.PencilGuy ? Address.DialogChar_PencilGuy : default;
        return address != default;
    }

    public static DialogCharFacing PortraitFacing(NpcKey npcKey) =>
        TryGetPortrait(npcKey, out _, out DialogCharFacing drawn) ? drawn : throw NoPortrait(npcKey);

    public static Address TranslateAddress(NpcKey npcKey) =>
        TryGetPortrait(npcKey, out Address address, out _) ? address : throw NoPortrait(npcKey);

    public static IAssetOp<Sprite> LoadAsync(NpcKey npcKey) => B.Sprite(TranslateAddress(npcKey));

    static InvalidOperationException NoPortrait(NpcKey npcKey) => new($"NpcKey has no portrait: {npcKey}");
}

public enum DialogCharFacing : byte { Left = 1, Right }

/// <summary>For turning a speaker towards the middle of the screen.</summary>
public static class DialogCharFacings
{
    public static float InwardXSign(DialogCharFacing drawn) => drawn == DialogCharFacing.Right ? 1 : -1;

    public static Vector3 WithXSign(Vector3 scale, float sign) => scale with { X = Math.Abs(scale.X) * sign };
}
