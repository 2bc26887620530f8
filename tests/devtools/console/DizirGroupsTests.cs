using System.Reflection;
using Lanternloft.Devtools;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class DizirGroupsTests
{
    [Fact]
    public void Every_command_can_be_found_made_and_guarded()
    {
        using var stage = HomeStage.WithTower();

        Assert.NotEmpty(DizirGroups.All);
        foreach (Dizir dizir in DizirGroups.Every())
        {
            Type type = dizir.Method.DeclaringType!;
            Assert.Equal(dizir, DizirGroups.Find(dizir.Name));
            Assert.NotNull(stage.Scopes.Home.Instantiate(type));
            if (dizir.Attr.Guard is { } guard)
                Assert.NotNull(type.GetMethod(guard, BindingFlags.Instance | BindingFlags.NonPublic));
        }
    }

    [Fact]
    public void The_list_tells_how_to_call_a_command()
    {
        DizirInfo info = DizirGroups.Infos().Single(info => info.name == "Gold_Add");

        Assert.Equal("""{"name":"Gold_Add","label":"Gold / Add","params":["[amount: Int32]"],"confirm":false,"agent":true}""",
            PlainJson.Write(info));
        Assert.Equal("no Dizir named 'gold_add' — `dizir-list` names them",
            Assert.Throws<DizirArgsException>(() => DizirGroups.Find("gold_add")).Message);
    }
}
