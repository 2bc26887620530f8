namespace Lanternloft.Devtools;

/// <summary>A copy to look at. There is no player here to inject it with, so whatever asks for services never wakes.</summary>
static class Specimen
{
    public static SceneObject Of(Template template, Node parent)
    {
        SceneObject copy = Obj.InstantiateDeactivated(template, parent);
        List<IInjectable> asking = [];
        copy.GetAllDown(asking, Search.Any);
        foreach (IInjectable component in asking) ((Component)component).DestroyNow();
        copy.SetActive(template.Root.ActiveSelf);
        return copy;
    }
}
