namespace Lanternloft.Baker;

static class Program
{
    static int Main() => 0;
}
