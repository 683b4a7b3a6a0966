using System.IO;
using System.Linq;
using System.Threading;
using Engine;
using Game.Background;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

/// <summary>The process can be killed after any frame. What the player did is then on the disk with all that belongs to it, or not at all.</summary>
public sealed class KilledTests : MenuEventTest
{
    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    [Fact]
    public void A_chest_is_open_and_its_price_paid()
    {
        ComeOn("2030-06-11");
        LookFor<EndlessTreasureState>();
        CoreHub.Models.Get<EndlessTreasureModel>().SetCurrentTier(2);   // costs 60 coins
        Purse.SetBalance(CurrencyTypeEnum.Soft, 100, GenericOperationSource.DebugConsole);
        CoreHub.States.GoBack();
        LookFor<MainMenuState>();
        CoreHub.States.Open<EndlessTreasureState>();
        WaitFor<EndlessTreasureState>();
        KillAfterEachFrame(static () => CoreHub.States.Get<EndlessTreasureState>().GetData().NextElement!.BuyAction.Invoke(),
            static () => $"{CoreHub.Models.Get<EndlessTreasureModel>().CurrentTier} {Write()}");
    }

    [Theory]
    [InlineData(LevelEndReason.DebugAction)]   // won
    [InlineData(LevelEndReason.UserExit)]
    public void A_level_has_its_result(LevelEndReason end)
    {
        ComeOn("2030-06-04");
        LookFor<MainMenuState>();
        StartLevel(2, 6);
        WaitForPlay();
        KillAfterEachFrame(() => Window<GameSessionContext>().FinishLevel("test", end),
            static () => $"{CoreHub.Models.Get<ProgressModel>().Current} {Player.Lives} {CoreHub.Models.Get<BattlepassModel>().PendingMedals} {Write()}");
    }

    static string Write() => string.Join(" ", Enum.GetValues<CurrencyTypeEnum>().Select(static currency => Purse.GetBalance(currency) + Purse.GetPending(currency)));

    static void KillAfterEachFrame(Action act, Func<string> write)
    {
        var (file, today, before, disks) = (AppServicesHost.Storage.CatalogPath, Calendar.UtcNow, write(), new List<byte[]>());
        var saving = AppServicesHost.Storage.SaveAll();
        PlayUntil(() => saving.IsCompleted);
        act();
        for (var quietFrames = 0; quietFrames < 100 || (disks.Count == 1 && quietFrames < 5000); quietFrames++)   // the disk may be busy
        {
            GameLoop.Tick(1 / 60.0);
            Thread.Sleep(5);   // others write
            var disk = File.ReadAllBytes(file);
            if (disks.Count > 0 && disk.SequenceEqual(disks[^1]))
                continue;
            disks.Add(disk);
            quietFrames = 0;
        }
        var after = write();
        var found = disks.ConvertAll(disk =>
        {
            GameLoop.Reset();
            Calendar.Start = today;
            File.WriteAllBytes(file, disk);
            GameProgram.StartWithoutLessons();
            WaitForStart();
            return write();
        });
        Assert.Equal([before, after], found.Distinct());
    }
}
