using System.Reflection;
using System.Reflection.Emit;

namespace Lanternloft.Engine;

/// <summary>
/// A template field, or a value inside one such as "color.a", that clips read and write each frame without boxing. Each
/// accessor is compiled when it is first asked for, so keep the path.
/// </summary>
sealed class FieldPath
{
    readonly Type _owner;
    readonly FieldMember[] _steps;
    Delegate? _getter;
    Delegate? _setter;

    FieldPath(Type owner, FieldMember[] steps) => (_owner, _steps) = (owner, steps);

    /// <summary>The type at the end of the path, which is the type argument of its accessors.</summary>
    public Type Type => _steps[^1].Type;

    /// <summary>None where the class has no such field.</summary>
    public static FieldPath? Find(Type owner, string path)
    {
        List<FieldMember> steps = [];
        foreach (string name in path.Split('.'))
        {
            Type holder = steps is [.., var last] ? last.Type : owner;
            if (Nullable.GetUnderlyingType(holder) is not null || FieldShape.Of(holder).Find(name) is not { } step) return null;
            steps.Add(step);
        }
        return new(owner, [.. steps]);
    }

    public Func<object, T> Getter<T>() => (Func<object, T>)(_getter ??= Compile<Func<object, T>>(Type, [], ReadLastStep));

    public Action<object, T> Setter<T>() =>
        (Action<object, T>)(_setter ??= Compile<Action<object, T>>(null, [Type], WriteAllSteps));

    void ReadLastStep(ILGenerator code, LocalBuilder[] holders)
    {
        LoadHolder(code, holders[^1]);
        Read(code, _steps[^1]);
    }

    // A changed struct is a changed copy, so each step is written back into the one that holds it.
    void WriteAllSteps(ILGenerator code, LocalBuilder[] holders)
    {
        for (int i = _steps.Length - 1; i >= 0; i--)
        {
            LoadHolder(code, holders[i]);
            if (i == _steps.Length - 1) code.Emit(OpCodes.Ldarg_1);
            else code.Emit(OpCodes.Ldloc, holders[i + 1]);
            Write(code, _steps[i]);
        }
    }

    /// <param name="finish">Goes on where one local for each step holds the object or struct in which that step lies.</param>
    TDelegate Compile<TDelegate>(Type? result, Type[] arguments, Action<ILGenerator, LocalBuilder[]> finish)
        where TDelegate : Delegate
    {
        var method = new DynamicMethod(_steps[^1].Name, result, [typeof(object), .. arguments], restrictedSkipVisibility: true);
        ILGenerator code = method.GetILGenerator();
        LocalBuilder[] holders = [code.DeclareLocal(_owner), .. _steps[..^1].Select(step => code.DeclareLocal(step.Type))];

        code.Emit(OpCodes.Ldarg_0);
        code.Emit(OpCodes.Castclass, _owner);
        code.Emit(OpCodes.Stloc, holders[0]);
        for (int i = 1; i < holders.Length; i++)
        {
            LoadHolder(code, holders[i - 1]);
            Read(code, _steps[i - 1]);
            code.Emit(OpCodes.Stloc, holders[i]);
        }

        finish(code, holders);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<TDelegate>();
    }

    static void LoadHolder(ILGenerator code, LocalBuilder holder) =>
        code.Emit(holder.LocalType.IsValueType ? OpCodes.Ldloca : OpCodes.Ldloc, holder);

    static void Read(ILGenerator code, FieldMember member)
    {
        if (member.Info is FieldInfo field) code.Emit(OpCodes.Ldfld, field);
        else Call(code, ((PropertyInfo)member.Info).GetMethod!);
    }

    static void Write(ILGenerator code, FieldMember member)
    {
        if (member.Info is FieldInfo field) code.Emit(OpCodes.Stfld, field);
        else Call(code, ((PropertyInfo)member.Info).SetMethod!);
    }

    static void Call(ILGenerator code, MethodInfo accessor) =>
        code.Emit(accessor.DeclaringType!.IsValueType ? OpCodes.Call : OpCodes.Callvirt, accessor);
}
