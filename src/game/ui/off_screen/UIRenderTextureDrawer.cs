namespace Lanternloft.UI;

/// <summary>
/// Freezes a tree of graphics into one picture. Clippers, groups and the tints of renderers play no part in it.
/// </summary>
public static class UIRenderTextureDrawer
{
    /// <summary>The picture holds all that is drawn and the root's origin. It belongs to the caller.</summary>
    /// <param name="pivot">Where the root's origin lies in the picture, from 0 to 1.</param>
    /// <param name="padding">A clear margin, in the root's units.</param>
    /// <param name="downscaleFactor">How many of the root's units a texel covers.</param>
    /// <returns>None where there is nothing to draw.</returns>
    public static RenderTexture? CreateRenderTexture(Node root, out Vector2 pivot, int padding = 0, int downscaleFactor = 1)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(downscaleFactor, 1);
        RebuildAll(root);

        using var _ = ListPool<Draw>.Rent(out List<Draw> draws);
        Collect(root, root.WorldToLocal, draws);
        RectF bounds = default;
        foreach (Draw draw in draws)
            bounds = bounds.Encapsulate(new Matrix2x3(draw.ToRoot).MultiplyAABB(draw.Renderer.Mesh.Bounds.Front));

        pivot = new(0.5f);
        if (bounds.Size == Vector2.Zero) return null;

        // Without the slack, the rounding of the matrices would add a texel to whole sizes.
        int width = (bounds.Width - 0.01f).Ceil() + 2 * padding, height = (bounds.Height - 0.01f).Ceil() + 2 * padding;
        Vector2 size = Vector2.Max(new(width, height), Vector2.One);
        RenderTexture picture = TextureUtils.CreateDefaultRT(width / downscaleFactor, height / downscaleFactor);
        DrawAll(GraphicsUtils.GetSharedCommandBufferWithRenderTextureClearOrthoSetup(picture, bounds.Center, size), draws);
        pivot -= bounds.Center / size;
        return picture;
    }

    static bool IsDrawn(UIGraphic graphic) =>
        graphic.IsActive && graphic is not (UIHitArea or UIParticle or UIRuntimeTextureImage { Texture: null });

    // Twice, since a text that outgrows its font's texture spoils the meshes of those before it.
    static void RebuildAll(Node root)
    {
        using var _ = ListPool<UIGraphic>.Rent(out List<UIGraphic> graphics);
        root.SceneObject.GetAllDown(graphics, Search.ActiveAndEnabled);
        for (int round = 0; round < 2; round++)
        {
            foreach (UIGraphic graphic in graphics)
                if (IsDrawn(graphic)) UIRebuildQueue.Guard(graphic, static each => each.RebuildEvenIfCulled());
        }
    }

    static void Collect(Node node, in Matrix4x4 worldToRoot, List<Draw> draws)
    {
        ElementRenderer? renderer = node.GetEnabled<UIGraphic>() is { } graphic && IsDrawn(graphic) ? graphic.Renderer : null;
        bool hasMesh = renderer is { Mesh.PartCount: > 0 };
        Matrix4x4 toRoot = node.LocalToWorld * worldToRoot;

        if (hasMesh) draws.Add(new(renderer!, renderer!.Materials, toRoot));
        foreach (Node child in node) Collect(child, worldToRoot, draws);
        if (hasMesh && renderer!.PopCount > 0) draws.Add(new(renderer, renderer.PopMaterials, toRoot));
    }

    static void DrawAll(DrawList commands, List<Draw> draws)
    {
        foreach ((ElementRenderer renderer, MaterialSlots materials, Matrix4x4 toRoot) in draws)
        {
            DrawProps props = GraphicsUtils.GetSharedUIPropertyBlock(renderer.Texture ?? Texture.White);
            props.Set(ShaderProp.AlphaTex, renderer.AlphaTexture);
            for (int slot = 0; slot < Math.Min(materials.Count, renderer.Mesh.PartCount); slot++)
                commands.Draw(renderer.Mesh, toRoot, materials[slot] ?? Material.DefaultUI, slot, props);
        }
        commands.Run();
    }

    readonly record struct Draw(ElementRenderer Renderer, MaterialSlots Materials, Matrix4x4 ToRoot);
}
