using Lanternloft.Server;

namespace Lanternloft.Tests.Server;

public sealed class DeviceLineTests
{
    static readonly DeviceAnswer _done = new([1], "text/plain");

    readonly DeviceLine _line = new();

    [Fact]
    public async Task Commands_are_handed_out_in_turn_and_answered_by_name()
    {
        Task<DeviceAnswer?> first = _line.SendAsync([1], default), second = _line.SendAsync([2], default);

        DeviceCommand taken = (await _line.TakeAsync(default))!;
        _line.Answer("another", _done);
        _line.Answer(taken.Id, _done);
        Assert.Same(_done, await first);

        Assert.Equal([2], (await _line.TakeAsync(default))!.Body);
        Assert.False(second.IsCompleted);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_command_that_may_have_arrived_is_never_handed_out_again(bool mayHaveArrived)
    {
        Task<DeviceAnswer?> answer = _line.SendAsync([1], default);
        DeviceCommand taken = (await _line.TakeAsync(default))!;
        taken.IsSent = mayHaveArrived;

        Task<DeviceCommand?> next = _line.TakeAsync(default);

        if (!mayHaveArrived)
        {
            Assert.Same(taken, await next);
            return;
        }
        Assert.Null(await answer);
        Assert.False(next.IsCompleted);
    }

    [Fact]
    public async Task A_waiting_device_gets_the_next_command_unless_it_has_asked_again_or_the_sender_has_left()
    {
        using var gone = new CancellationTokenSource();
        Task<DeviceAnswer?> takenBack = _line.SendAsync([1], gone.Token);
        gone.Cancel();
        Task<DeviceAnswer?> tooLate = _line.SendAsync([1], gone.Token);
        Task<DeviceCommand?> old = _line.TakeAsync(default), current = _line.TakeAsync(default);

        Task<DeviceAnswer?> _ = _line.SendAsync([2], default);

        Assert.Null(await old);
        Assert.Equal([2], (await current)!.Body);
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => takenBack);
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => tooLate);
    }
}
