using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class StoreModelTests
{
    static readonly GameDate _thursday = new(1), _saturday = new(3);

    readonly UserData _player = UserData.Newb(_thursday);

    [Fact]
    public void Without_a_piggy_bank_there_is_nothing_to_fill_or_open()
    {
        _player.PiggyBank.Advance(10, _thursday);

        Assert.Equal((false, false), (_player.PiggyBank.IsAccessible(), _player.PiggyBank.CanOpen()));
    }

    [Fact]
    public void A_piggy_bank_fills_is_on_sale_for_a_week_and_goes()
    {
        PiggyBankModel bank = _player.PiggyBank;
        Assert.True(bank.StartOrStopSale(_thursday));
        bank.Advance(49, _thursday);
        Assert.False(bank.CanOpen() || bank.StartOrStopSale(_thursday));
        bank.Advance(1, _thursday);
        Assert.True(bank.CanOpen());

        bank.Advance(250, _saturday);

        Assert.Equal((true, false), (bank.IsFull(), bank.StartOrStopSale(_saturday.AddDays(7))));
        Assert.Equal((true, true), (bank.StartOrStopSale(_saturday.AddDays(8)), bank.IsInaccessible()));
    }

    [Theory]
    [InlineData(701, false, false, WeekendPencilPassPitch.NonstopHours)]
    [InlineData(702, true, false, WeekendPencilPassPitch.Weekend)]
    [InlineData(704, true, true, WeekendPencilPassPitch.NonstopHours)]
    [InlineData(705, false, false, WeekendPencilPassPitch.NonstopHours)]
    public void The_weekend_sale_runs_from_friday_until_monday(ushort day, bool isOn, bool isLast, WeekendPencilPassPitch pitch)
    {
        GameDate today = new(day), monday = new(705);

        Assert.Equal((isOn, isLast), (WeekendPencilPassSale.IsOn(today), WeekendPencilPassSale.IsLastDay(today)));
        Assert.Equal((pitch, monday.StartOfDay()), (WeekendPencilPassSale.Pitch(today), WeekendPencilPassSale.End(today)));
    }

    [Fact]
    public void The_weekend_pass_is_offered_to_those_who_have_tried_infinite_pencils()
    {
        Assert.Equal(IAPProductType.InfinitePencil, _player.InfinitePencilOffer(_saturday));

        _player.NonogramSkinInven.Add(NonogramSkinKey.FlowerParty);
        Assert.Equal(IAPProductType.WeekendPencilPass, _player.InfinitePencilOffer(_saturday));
        Assert.Null(_player.InfinitePencilOffer(_thursday));

        _player.PencilState.StartInfiniteWithRefill(StandardTime.FarFuture);
        Assert.Null(_player.InfinitePencilOffer(_saturday));
    }

    [Fact]
    public void A_purchase_is_recorded_once_and_ends_its_promotion()
    {
        Assert.Equal(IAPProductType.WeekendPencilPass_Promotion, _player.WeekendPencilPassProduct());

        _player.IAPHistory.DebugRecordPurchase(IAPProductType.WeekendPencilPass_Promotion);
        _player.IAPHistory.DebugRecordPurchase(IAPProductType.WeekendPencilPass_Promotion);

        Assert.Equal(IAPProductType.WeekendPencilPass, _player.WeekendPencilPassProduct());
        IAPModel purchase = Assert.Single(_player.IAPHistory);
        Assert.Throws<InvalidOperationException>(() => _player.IAPHistory.Add(purchase));
    }
}
