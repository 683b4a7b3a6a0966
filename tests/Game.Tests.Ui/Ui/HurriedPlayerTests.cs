using System.Linq;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>Somebody who plays fast goes on for a moment with what he did, whatever has opened over it. Nothing of that may count as an answer.</summary>
public sealed class HurriedPlayerTests : StartedGameTest
{
    public enum Device
    {
        Mouse,
        Finger,
        Keys,
        Controller,
    }

    const float NoticeSeconds = 1;   // until anybody has seen that something else stands there
    const int Coins = 1000;

    static readonly Key[] _keys = [Key.Enter, Key.Escape, Key.Space, Key.Left, Key.Right, Key.Up, Key.Down];
    static readonly ControllerButton[] _buttons = [ControllerButton.South, ControllerButton.East, ControllerButton.Left, ControllerButton.Right, ControllerButton.Up, ControllerButton.Down];

    static readonly Vector2 _beside = new(20, 20);

    readonly System.Random _chance = new(1);

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    public static TheoryData<Device> Devices => [.. Enum.GetValues<Device>()];

    public static TheoryData<double> AllRhythms => [.. Rhythms];

    [Theory]
    [MemberData(nameof(Devices))]
    public void All_that_comes_after_a_lost_level_is_seen_before_it_takes_an_answer(Device device)
    {
        BeginLevel(LevelEndReason.RunOutMainTime);
        SeeInAHurry<LevelFailedWarningState>(device);
        WaitFor<SecondChanceState>();   // the warning goes by itself
    }

    [Theory]
    [MemberData(nameof(Devices))]
    public void A_second_chance_is_neither_bought_nor_refused_by_taps_for_the_room(Device device)
    {
        BeginLevel(LevelEndReason.RunOutMainTime);
        WaitFor<LevelFailedWarningState>();
        SeeInAHurry<SecondChanceState>(device);
        Press(Key.Escape);
        SeeInAHurry<LevelResultState>(device);
    }

    [Theory]
    [MemberData(nameof(Devices))]
    public void A_victory_is_seen_before_the_player_leaves_it(Device device)
    {
        BeginLevel(LevelEndReason.DebugAction);
        SeeInAHurry<LevelResultState>(device);
    }

    /// <summary>At the place where the price will stand, from the last moment of the level on.</summary>
    [Theory]
    [InlineData(0.25, 6)]
    [InlineData(0.9, 2)]
    public void Who_taps_on_and_on_at_a_table_buys_no_second_chance(double rhythm, double seconds)
    {
        BeginLevel(LevelEndReason.RunOutMainTime);
        var price = new Vector2(Screen.Width / 2f, Screen.Height * 0.34f);
        for (var offered = 0.0; offered < seconds; offered += CoreHub.States.Current is SecondChanceState ? rhythm : 0)
            Tap(price, rhythm);
        Assert.IsType<SecondChanceState>(CoreHub.States.Current);
        Assert.Equal(Coins, Purse.GetBalance(CurrencyTypeEnum.Soft));
        GameLoop.Play(1);
        Tap(price, 0.25);   // and this one is meant
        WaitFor<LevelState>();
        Assert.True(Purse.GetBalance(CurrencyTypeEnum.Soft) < Coins);
    }

    [Theory]
    [MemberData(nameof(AllRhythms))]
    public void A_second_chance_is_neither_bought_nor_refused_by_keys_that_go_on(double rhythm)
    {
        BeginLevel(LevelEndReason.RunOutMainTime);
        Key[] keys = [Key.Enter, Key.Escape, Key.Space];
        var pressed = 0;
        for (var offered = 0.0; offered < 2; offered += CoreHub.States.Current is SecondChanceState ? rhythm : 0)
        {
            Press(keys[pressed++ % keys.Length]);   // takes a tenth of a second
            GameLoop.Play(rhythm - 0.1);
        }
        Assert.IsType<SecondChanceState>(CoreHub.States.Current);
        Assert.Equal(Coins, Purse.GetBalance(CurrencyTypeEnum.Soft));
        GameLoop.Play(1);
        Press(Key.Escape);   // and this one is meant
        WaitFor<LevelResultState>();
    }

    [Theory]
    [InlineData(1.9)]
    [MemberData(nameof(AllRhythms))]
    public void The_kitchen_that_opens_over_Play_sells_nothing_to_taps_for_Play(double rhythm)
    {
        var play = PlaceOf(Window<UIMainMenuPlayButtonContext>().GetInChildren<Button>()!);
        BeginLevel(LevelEndReason.DebugAction);
        WaitFor<LevelResultState>();
        Window<UILevelCompletedContext>().ExitMenu();
        PlayUntil(static () => CoreHub.States.Current is EnhancementShopState, 0.02);
        var coins = Purse.GetBalance(CurrencyTypeEnum.Soft);
        for (var played = 0.0; played < 3; played += rhythm)
            Tap(play, rhythm);
        Assert.Equal(coins, Purse.GetBalance(CurrencyTypeEnum.Soft));
        Assert.IsType<EnhancementShopState>(CoreHub.States.Current);
        Tap(PlaceOf(Window<UIEnhancementShopContext>().GetAllInChildren<Button>().Find(static button => button.Name == "Buy")!), rhythm);
        Assert.True(Purse.GetBalance(CurrencyTypeEnum.Soft) < coins);
    }

    [Theory]
    [InlineData(0.15)]
    [InlineData(0.4)]
    public void A_double_click_on_Play_does_not_skip_the_goals(double rhythm)
    {
        var play = PlaceOf(Window<UIMainMenuPlayButtonContext>().GetInChildren<Button>()!);
        Tap(play, rhythm);
        Tap(play, 0.3);
        WaitFor<BriefingState>();
    }

    [Fact]
    public void Enter_pressed_on_in_the_menu_does_not_begin_a_level()
    {
        Press(Key.Down);
        Press(Key.Enter);
        WaitFor<BriefingState>();
        GameLoop.Play(0.5);
        Press(Key.Enter);
        Assert.True(StatesManager.IsSettledIn<BriefingState>());
        GameLoop.Play(0.7);
        Press(Key.Enter);   // and this one is meant
        WaitFor<LevelState>();
    }

    [Theory]
    [InlineData(LevelEndReason.DebugAction)]
    [InlineData(LevelEndReason.RunOutMainTime)]
    public void A_tap_beside_a_result_closes_it_when_the_player_has_read_it(LevelEndReason end)
    {
        BeginLevel(end);
        if (end != LevelEndReason.DebugAction)
        {
            WaitFor<SecondChanceState>();
            GameLoop.Play(3);
            Press(Key.Escape);
        }
        WaitFor<LevelResultState>();
        GameLoop.Play(1);
        Tap(_beside, 1.3);
        Assert.True(StatesManager.IsSettledIn<LevelResultState>());
        GameLoop.Play(2);
        Tap(_beside, 0.3);
        Assert.False(StatesManager.IsSettledIn<LevelResultState>());
    }

    /// <summary>The pause button can be touched for a moment while one window goes and the next one comes.</summary>
    [Fact]
    public void The_pause_opens_over_nothing_that_comes_after_a_lost_level()
    {
        BeginLevel(LevelEndReason.RunOutMainTime);
        WaitFor<LevelFailedWarningState>();
        Window<UIHUDTopbarContext>().DoPause();
        GameLoop.Play(0.5);
        Assert.IsType<LevelFailedWarningState>(CoreHub.States.Current);
        WaitFor<SecondChanceState>();
        Window<UIHUDTopbarContext>().DoPause();
        GameLoop.Play(0.5);
        Assert.IsType<SecondChanceState>(CoreHub.States.Current);
    }

    [Fact]
    public void A_present_that_comes_as_a_level_ends_is_shown_before_its_result()
    {
        BeginLevel(LevelEndReason.RunOutMainTime);
        WaitFor<SecondChanceState>();
        Window<UILevelSecondChanceContext>().Close();
        var coins = Window<DatabasesContext>().RewardsDB.GetCurrencyReward(CurrencyTypeEnum.Soft)!;
        RewardState.Show(new([new(new RewardAmount(coins, new IntRange(1, IntRange.StringVisibleMode.Empty)).Resolve())], RewardSource.Regular));
        WaitFor<RewardState>();
        GameLoop.Play(3);
        Window<UISingleRewardContext>().Close();
        WaitFor<LevelResultState>();
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_taps_on_and_on_beside_a_question_answers_nothing()
    {
        BeginLevel(LevelEndReason.RunOutMainTime);
        WaitFor<SecondChanceState>();
        for (var i = 0; i < 15; i++)
            Tap(_beside, 0.25);
        Assert.IsType<SecondChanceState>(CoreHub.States.Current);
        GameLoop.Play(2);
        Tap(_beside, 0.25);   // and this one is meant
        WaitFor<LevelResultState>();
    }

    [Theory]
    [InlineData(1, 2, false)]    // the first levels cost no life
    [InlineData(1, 5, true)]
    public void Nobody_leaves_a_level_without_knowing_what_it_costs(int restaurant, int level, bool isAsked)
    {
        StartLevel(restaurant, level);
        WaitForPlay();
        var lives = CoreHub.Models.Get<PlayerModel>().Lives.Value;
        Press(Key.Escape);
        WaitFor<PauseState>();
        Window<UIPauseContext>().ExitMenu();
        if (isAsked)
        {
            WaitFor<CustomDialogState>();
            Assert.Equal(lives, CoreHub.Models.Get<PlayerModel>().Lives.Value);
            Window<UICustomDialogContext>().GetAllInChildren<Button>().Last(static button => button.Name != "Close").OnSubmit();
        }
        WaitFor<LevelResultState>();
        Assert.Equal(isAsked ? lives - 1 : lives, CoreHub.Models.Get<PlayerModel>().Lives.Value);
        Assert.Empty(Errors);
    }

    void BeginLevel(LevelEndReason end)
    {
        StartLevel(1, 5);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel(nameof(HurriedPlayerTests), end);
        Purse.SetBalance(CurrencyTypeEnum.Soft, Coins, GenericOperationSource.Unknown);
    }

    /// <summary>The state comes, and stays, whatever the player does until he has noticed it.</summary>
    void SeeInAHurry<T>(Device device) where T : BaseState
    {
        for (var i = 0; i < 200 && CoreHub.States.Current is not T; i++)
            Hurry(device);
        Assert.IsType<T>(CoreHub.States.Current);
        var coins = Purse.GetBalance(CurrencyTypeEnum.Soft);
        for (var noticed = Time.UnscaledNow + NoticeSeconds; Time.UnscaledNow < noticed;)
            Hurry(device);
        GameLoop.Play(1);
        Assert.IsType<T>(CoreHub.States.Current);
        Assert.Equal(coins, Purse.GetBalance(CurrencyTypeEnum.Soft));
        Assert.Empty(Errors);
    }

    /// <summary>Taps somewhere or presses a key, and waits until the next time.</summary>
    void Hurry(Device device)
    {
        var place = new Vector2(Screen.Width * (0.2f + 0.6f * _chance.NextSingle()), Screen.Height * (0.1f + 0.8f * _chance.NextSingle()));
        if (_chance.Next(2) == 0)
            place = new(Screen.Width / 2f, Screen.Height * 0.17f);   // where most windows have the button that leads on
        var key = _keys[_chance.Next(_keys.Length)];
        var button = _buttons[_chance.Next(_buttons.Length)];
        var (down, up) = device switch
        {
            Device.Mouse => (new DeviceEvent(DeviceEventKind.MouseDown) { Position = place }, new DeviceEvent(DeviceEventKind.MouseUp) { Position = place }),
            Device.Finger => (new(DeviceEventKind.TouchDown) { Position = place }, new(DeviceEventKind.TouchUp) { Position = place }),
            Device.Keys => (new(DeviceEventKind.KeyDown) { Key = key }, new(DeviceEventKind.KeyUp) { Key = key }),
            _ => (new(DeviceEventKind.ButtonDown) { Button = button }, new(DeviceEventKind.ButtonUp) { Button = button }),
        };
        DeviceEvents.Add(down);
        GameLoop.Play(0.05);
        DeviceEvents.Add(up);
        GameLoop.Play(0.1);
    }
}
