namespace Lanternloft.Engine;

/// <summary>A world renderer's own props, one block for each part of its mesh.</summary>
public sealed class PropSlots
{
    readonly List<DrawProps> _blocks = [];

    /// <summary>Reading gives the renderer's own block. Assigning copies the values in, so one block can dress many renderers.</summary>
    public DrawProps this[int part]
    {
        get
        {
            while (_blocks.Count <= part) _blocks.Add(new());
            return _blocks[part];
        }
        set => this[part].CopyFrom(value);
    }

    internal DrawProps? Find(int part) => part < _blocks.Count ? _blocks[part] : null;
}
