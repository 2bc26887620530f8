namespace Lanternloft.Tests.Engine;

public sealed class SecondStartTests : IDisposable
{
    readonly TempFolder _folder = new();

    [Fact]
    public async Task A_second_start_learns_whether_the_running_game_has_come_to_the_front()
    {
        var windows = new Queue<bool>([true, false, true]);
        using var closed = new CancellationTokenSource();
        Task game = SecondStart.AnswerAsync(_folder.Path, windows.Dequeue, closed.Token);

        bool[] answers = [await CallAsync(), await CallAsync(), await CallAsync()];
        closed.Cancel();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => game);

        Assert.Equal([true, false, true], answers);
        Assert.False(await SecondStart.ComeToFrontAsync(_folder.Path, patienceSeconds: 0.1));
    }

    public void Dispose() => _folder.Dispose();

    Task<bool> CallAsync() => SecondStart.ComeToFrontAsync(_folder.Path, patienceSeconds: 60);
}
