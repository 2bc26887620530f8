using System.Globalization;
using System.Reflection;

namespace Lanternloft.Engine;

/// <summary>At its time, calls the public method of that name on every component of the animated object that has one.</summary>
/// <param name="argument">A text, a float, an asset or none.</param>
sealed class ClipEvent(float time, string method, object? argument)
{
    enum ArgumentKind : byte { None, Text, Number, Asset }

    readonly Dictionary<Type, Action<Component>?> _calls = [];

    public float Time => time;

    public string Method => method;

    public bool IsHeardBy(Type receiver) => CallOf(receiver) is not null;

    public void Raise(SceneObject owner)
    {
        using var receivers = Snapshot<Component>.Take();
        owner.GetAll(receivers.Items);
        foreach (Component receiver in receivers.Items)
            if (receiver.IsAlive()) Guarded.Run(CallOf(receiver.GetType()), receiver);
    }

    public void Write(AssetWriter writer)
    {
        writer.Write(time);
        writer.Write(method);
        switch (argument)
        {
            case string text: writer.WriteValue(ArgumentKind.Text); writer.Write(text); break;
            case float number: writer.WriteValue(ArgumentKind.Number); writer.Write(number); break;
            case Asset asset: writer.WriteValue(ArgumentKind.Asset); writer.WriteReference(asset); break;
            default: writer.WriteValue(ArgumentKind.None); break;
        }
    }

    public static ClipEvent Read(AssetReader reader) =>
        new(reader.ReadSingle(), reader.ReadString(), reader.ReadValue<ArgumentKind>() switch
        {
            ArgumentKind.None => null,
            ArgumentKind.Text => reader.ReadString(),
            ArgumentKind.Number => reader.ReadSingle(),
            ArgumentKind.Asset => reader.ReadReference<Asset>(),
            var unknown => throw new InvalidDataException($"An event has an argument of the unknown kind {unknown}."),
        });

    Action<Component>? CallOf(Type receiver)
    {
        if (_calls.TryGetValue(receiver, out Action<Component>? call)) return call;

        MethodInfo[] methods = receiver.GetMethods(BindingFlags.Instance | BindingFlags.Public);
        return _calls[receiver] = methods.Select(Bind).FirstOrDefault(bound => bound is not null);
    }

    Action<Component>? Bind(MethodInfo candidate)
    {
        if (candidate.Name != method) return null;

        var invoker = MethodInvoker.Create(candidate);
        return candidate.GetParameters() switch
        {
            [] when argument is null => receiver => invoker.Invoke(receiver),
            [var only] when ArgumentAs(only.ParameterType) is { } given => receiver => invoker.Invoke(receiver, given),
            _ => null,
        };
    }

    object? ArgumentAs(Type wanted) => argument switch
    {
        _ when wanted.IsInstanceOfType(argument) => argument,
        float number when wanted == typeof(int) => (int)number,
        string or float when wanted.IsEnum =>
            Enum.TryParse(wanted, Convert.ToString(argument, CultureInfo.InvariantCulture), out object? value) ? value : null,
        _ => null,
    };
}
