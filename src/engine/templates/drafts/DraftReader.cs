using System.Collections;
using System.Runtime.CompilerServices;

namespace Lanternloft.Engine;

/// <summary>Makes the sleeping tree or the record that a <see cref="DraftWriter"/> wrote.</summary>
sealed class DraftReader(AssetReader reader)
{
    readonly List<EngineObject> _parts = [];

    /// <exception cref="InvalidDataException">Whatever went wrong, also in a setter that was given nonsense.</exception>
    public static T Read<T>(AssetReader reader, Func<DraftReader, T> read)
    {
        try
        {
            return read(new(reader));
        }
        catch (Exception error) when (error is not InvalidDataException)
        {
            throw new InvalidDataException(error.Message, error);
        }
    }

    public SceneObject ReadTree()
    {
        SceneObject root = ReadObject(parent: null);
        foreach (EngineObject part in _parts)
            if (part is Component) ReadFields(part);
        return root;
    }

    public object ReadRecord(Type declared)
    {
        string className = reader.ReadString();
        object record = FieldShape.Of(className == "" ? declared : ClassNames.Find(className, declared)).NewRecord();
        ReadFields(record);
        return record;
    }

    SceneObject ReadObject(Node? parent)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        var made = SceneObject.Asleep(reader.ReadString(), parent, rect: reader.ReadBoolean(), active: reader.ReadBoolean());
        made.Layer = reader.ReadByte();
        _parts.Add(made);
        _parts.Add(made.Node);

        for (int left = reader.ReadCount(); left > 0; left--)
            _parts.Add(made.AddAsleep(ClassNames.Find(reader.ReadString(), typeof(Component))));
        for (int left = reader.ReadCount(); left > 0; left--)
            ReadObject(made.Node);
        return made;
    }

    void ReadFields(object owner)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        var shape = FieldShape.Of(owner.GetType());
        for (int left = reader.ReadCount(); left > 0; left--)
        {
            string name = reader.ReadString();
            FieldMember member = shape.Find(name) ?? throw new InvalidDataException($"{shape.Type.Name} has no field '{name}'.");
            member.Set(owner, ReadValue(member.Shape));
        }
    }

    object? ReadValue(FieldShape shape) => shape.MayBeNull && !reader.ReadBoolean() ? null : shape.Kind switch
    {
        FieldKind.Plain => ReadPlain(shape.Type.TypeHandle),
        FieldKind.Text => reader.ReadString(),
        FieldKind.List => ReadList(shape),
        FieldKind.Record => ReadRecord(shape.Type),
        FieldKind.Asset => Checked(reader.ReadReference<Asset>(), shape.Type),
        _ => Checked(ReadPart(), shape.Type),
    };

    IList ReadList(FieldShape shape) => shape.NewList(reader.ReadCount(), _ => ReadValue(shape.Item));

    object? ReadPlain(RuntimeTypeHandle type)
    {
        Span<byte> bytes = stackalloc byte[RuntimeHelpers.SizeOf(type)];
        reader.ReadExactly(bytes);
        return RuntimeHelpers.Box(ref bytes[0], type);
    }

    EngineObject ReadPart()
    {
        int number = reader.Read7BitEncodedInt();
        return _parts.ElementAtOrDefault(number - 1) ?? throw new InvalidDataException($"It has no part number {number}.");
    }

    static EngineObject? Checked(EngineObject? target, Type wanted) => target is null || wanted.IsInstanceOfType(target)
        ? target
        : throw new InvalidDataException($"It needs a {wanted.Name}, but refers to {target}.");
}
