namespace Lanternloft.Foundation;

public sealed class PrefStr(IPref store, string key) : PrefCell<string>(store, key)
{
    protected override string Read() => Store.Get(Key, "");

    protected override void Write(string value) => Store.Set(Key, value);
}
