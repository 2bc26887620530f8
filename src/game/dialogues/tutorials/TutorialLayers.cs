namespace Lanternloft.Dialogues;

/// <summary>The sorting orders in which a tutorial stacks its parts.</summary>
public sealed record TutorialLayers(int Block, int Dim, int Lifted, int Dialog, int Guide)
{
    public static readonly TutorialLayers Home = new(Block: 14, Dim: 15, Lifted: 16, Dialog: 20, Guide: 15);
    public static readonly TutorialLayers OverPopup = new(Block: 31, Dim: 32, Lifted: 33, Dialog: 34, Guide: 35);
}
