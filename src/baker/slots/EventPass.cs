using System.Xml.Linq;
using Lanternloft.UI;

namespace Lanternloft.Baker;

/// <summary>Makes a button with an <c>event</c> mark report that code to the nearest handler above it that knows it.</summary>
sealed class EventPass : ITemplatePass
{
    public void Apply(AuthoredTemplate template, BakeContext context)
    {
        foreach (TemplateMark mark in template.MarksCalled("event")) context.Try(() => Wire(mark));
    }

    static void Wire(TemplateMark mark)
    {
        var (codes, name, handler) = mark.Attribute.Value.Split('.') is [var enumeration, var member]
            ? (ClassCatalog.FindEnum(enumeration, mark.Attribute), member, null)
            : FindHandler(mark);
        if (!Enum.GetNames(codes).Contains(name)) throw mark.Attribute.Unknown("event code", name, Enum.GetNames(codes));

        RecordDraft emitter = EmitterOf(mark);
        emitter["handler"] = handler;
        emitter["eventCode"] = EventCodes.Of((Enum)Enum.Parse(codes, name));
    }

    static RecordDraft EmitterOf(TemplateMark mark) =>
        mark.Component?.Class.IsAssignableTo(typeof(EventEmitter)) == true ? mark.Component
        : mark.Object.Get(typeof(Clickable)) is not null ? mark.Object.GetOrAdd(typeof(ClickEventEmitter))
        : throw mark.Attribute.Mistake($"'{mark.Object.Name}' has no Clickable, so nothing would raise its event.");

    static (Type Codes, string Name, RecordDraft? Handler) FindHandler(TemplateMark mark)
    {
        XAttribute code = mark.Attribute;
        List<string> known = [];
        for (ObjectDraft? above = mark.Object; above is not null; above = above.Parent)
        {
            foreach (RecordDraft component in above.Components)
            {
                if (component.Class.GetInterface(typeof(IEventHandler<>).Name)?.GenericTypeArguments is not [var codes]) continue;
                if (Enum.GetNames(codes).Contains(code.Value)) return (codes, code.Value, component);

                known.AddRange(Enum.GetNames(codes));
            }
        }

        throw known is []
            ? code.Mistake($"Nothing above is an IEventHandler<TCode>. For one further out write 'TheEnum.{code.Value}'.")
            : code.Unknown("event code", code.Value, known);
    }
}
