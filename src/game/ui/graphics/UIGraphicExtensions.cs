namespace Lanternloft.UI;

public static class UIGraphicExtensions
{
    public static T NewGraphicChild<T>(this Node parent, string name) where T : UIGraphic, new() =>
        new SceneObject(name, parent, rect: true).Add<T>();

    extension(UIGraphic graphic)
    {
        public void SetMaterial(GraphicMaterialKind kind, Color color) => (graphic.material, graphic.color) = (kind, color);

        public void SetMaterialNormal(Color color) => graphic.SetMaterial(GraphicMaterialKind.Normal, color);

        public void SetMaterialSolid(Color color) => graphic.SetMaterial(GraphicMaterialKind.Solid, color);
    }

    extension(ElementRenderer renderer)
    {
        public void SetMaterials(ResolvedMaterial resolved, Texture? texture) => renderer.SetSlots(1, resolved, texture);

        /// <summary>For a mesh of two parts.</summary>
        public void SetMaterials(ResolvedMaterial first, ResolvedMaterial second, Texture? texture)
        {
            renderer.SetSlots(2, first, texture);
            renderer.Materials[1] = second.Material;
        }

        public Canvas? ResolveCanvas() => renderer.NearestUpwardsEnabled<Canvas>();

        void SetSlots(int count, ResolvedMaterial first, Texture? texture)
        {
            (renderer.MaterialCount, renderer.PopCount) = (count, first.Pop is null ? 0 : 1);
            (renderer.Materials[0], renderer.Texture) = (first.Material, texture);
            if (first.Pop is not null) renderer.PopMaterials[0] = first.Pop;
        }
    }
}
