namespace Lanternloft.UI;

/// <summary>What a screen tells its <see cref="ListView"/>: how an item is shown in a cell.</summary>
/// <typeparam name="T">The component on the root of the item template.</typeparam>
public interface IListViewItemFactory<in T> where T : class
{
    /// <summary>Replace it where cells need injection.</summary>
    SceneObject Instantiate(Template template, RectNode content) => Obj.Instantiate(template, content);

    /// <summary>Once for each new cell.</summary>
    void Init(T cell) { }

    /// <summary>The cell may have shown any other item before. It runs while scrolling, so it should not allocate.</summary>
    void Present(T cell, int index, bool isNew);

    /// <summary>The cell stops showing its item.</summary>
    void Purge(T cell) { }
}

/// <summary>A component beside a <see cref="ListView"/> that hears of every item after the factory has presented it.</summary>
public interface IListViewListener
{
    void OnItemPresented(SceneObject item, int index, bool isNew);
}

/// <summary>Lets a screen change the paddings whenever its list is laid out, as to make room for a header.</summary>
public interface IListViewPadding
{
    (float Start, float End) Pad(float start, float end);
}

/// <summary>A factory as the list sees it, which knows only objects.</summary>
interface ICells
{
    SceneObject Make(Template template, RectNode content);

    void Init(SceneObject item);

    void Present(SceneObject item, int index, bool isNew);

    void Purge(SceneObject item);
}

public sealed class Cells<T>(IListViewItemFactory<T> factory) : ICells where T : class
{
    readonly Dictionary<SceneObject, T> _cells = [];

    public IListViewItemFactory<T> Factory { get; internal set; } = factory;

    public T Of(SceneObject item) => _cells[item];

    SceneObject ICells.Make(Template template, RectNode content)
    {
        SceneObject item = Factory.Instantiate(template, content);
        _cells[item] = item.Get<T>() ?? throw new InvalidOperationException($"The item '{item.Name}' has no {typeof(T).Name}.");
        return item;
    }

    void ICells.Init(SceneObject item) => Factory.Init(Of(item));

    void ICells.Present(SceneObject item, int index, bool isNew) => Factory.Present(Of(item), index, isNew);

    void ICells.Purge(SceneObject item) => Factory.Purge(Of(item));
}
