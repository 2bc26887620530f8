namespace Lanternloft.Engine;

/// <summary>The materials of an element. A slot without one draws with the default that suits the element's texture.</summary>
public sealed class MaterialSlots
{
    readonly ElementRenderer _owner;
    Material?[] _materials = [];

    internal MaterialSlots(ElementRenderer owner) => _owner = owner;

    public int Count
    {
        get;
        internal set
        {
            ArgumentOutOfRangeException.ThrowIfNegative(value);
            if (value == field) return;

            if (value > _materials.Length) Array.Resize(ref _materials, value);
            _materials.AsSpan(value).Clear();
            field = value;
            _owner.NoteChange();
        }
    }

    public Material? this[int slot]
    {
        get => _materials[Checked(slot)];
        set
        {
            if (_materials[Checked(slot)] == value) return;
            _materials[slot] = value;
            _owner.NoteChange();
        }
    }

    int Checked(int slot) => (uint)slot < Count
        ? slot
        : throw new ArgumentOutOfRangeException(nameof(slot), $"{_owner} has no slot {slot}; raise its count first.");
}
