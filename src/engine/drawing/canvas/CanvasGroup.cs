namespace Lanternloft.Engine;

/// <summary>Fades, locks or lets pointers through its object and everything below it.</summary>
public sealed class CanvasGroup : Component, IRaycastFilter
{
    /// <summary>From 0 to 1. Changing it rebuilds nothing.</summary>
    [TemplateField]
    public float Alpha { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    [TemplateField]
    public bool Interactable { get; set => Change(ref field, value); } = true;

    [TemplateField]
    public bool BlocksRaycasts { get; set => Change(ref field, value); } = true;

    [TemplateField]
    public bool IgnoreParentGroups { get; set => Change(ref field, value); }

    /// <summary>
    /// While it is half seen, what sorts with it is drawn into one picture first, so that nothing shows through what covers it.
    /// </summary>
    [TemplateField]
    public bool FadesAsOne
    {
        get;
        set
        {
            if (field != value) SceneObject?.NoteTreeChange();
            field = value;
        }
    }

    public bool IsLocationValid(Vector2 screen, Camera? camera) => BlocksRaycasts;

    /// <summary>The product of the groups at and above a node, and below <paramref name="end"/> if that is above it.</summary>
    internal static float AlphaAt(Node? node, Node? end = null)
    {
        float alpha = 1;
        for (; node is not null && node != end; node = node.Parent)
        {
            if (node.SceneObject.Get<CanvasGroup>() is not { Enabled: true } group) continue;
            alpha *= group.Alpha;
            if (group.IgnoreParentGroups) break;
        }
        return alpha;
    }

    private protected override void OnPresenceChanged() => SceneObject.SendDown(Callback.GroupChanged);

    void Change(ref bool flag, bool value)
    {
        if (flag == value) return;
        flag = value;
        if (SceneObject?.Scene is not null) SceneObject.SendDown(Callback.GroupChanged);
    }
}
