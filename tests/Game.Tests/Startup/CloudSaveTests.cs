using System.IO;
using System.IO.Compression;
using System.Linq;
using Engine;
using Game.Background;
using Game.Config;
using Game.Models;
using Game.Shop;
using Game.Ui;
using GameServer;
using Newtonsoft.Json.Linq;
using Services.Network;
using SVCore;

namespace Game.Tests.Startup;

/// <summary>Somebody plays at two computers.</summary>
public sealed class CloudSaveTests : ServerTest
{
    readonly string _home, _office;

    public CloudSaveTests() => (_home, _office) = (DataFolders.Player, Path.Combine(DataFolders.Player, "office"));

    static ProgressModel Progress => CoreHub.Models.Get<ProgressModel>();

    static IAuthService Account => AppServicesHost.Network.Auth;

    [Theory]
    [InlineData(0, 8)]
    [InlineData(1, 10)]
    public void What_was_played_at_both_is_for_the_player_to_decide(int answer, int level)
    {
        StartServer();
        GoTo(_home);
        WaitFor(Account.LinkAsync(SocialNetwork.Facebook));
        Win(6);
        GoTo(_home);   // which brings the save to the server
        Assert.True(SocialAuthorizationReminderContext.IsSignedIn);

        GoTo(_office);
        Assert.Equal(LevelId.First, Progress.Current.Value);
        WaitFor(Account.SwitchToProfileAsync(WaitFor(Account.LinkAsync(SocialNetwork.Facebook)).Profile!));
        CoreHub.States.RestartGame();
        PlayUntil(static () => Progress.Current.Value.Level == 7);
        WaitForMenu();
        Win(9);
        GoTo(_office);

        NetworkSessionSettings.UsualServerAddress = "";
        GoTo(_home);
        Win(7);
        NetworkSessionSettings.UsualServerAddress = Server!.Address;
        GoTo(_home);
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        Assert.Equal(8, Progress.Current.Value.Level);
        var options = CoreHub.States.Get<CustomDialogState>().Data.Options;
        Assert.Equal(["HERE: 1-8", "THERE: 1-10"], options.Select(static option => option.Text));
        CoreHub.States.GoBack();
        options[answer].Callback!();
        PlayUntil(() => Server.Accounts.All.Any(account => account.Save?.Progress == 1000 + level) && Progress.Current.Value.Level == level);
    }

    [Fact]
    public void An_hour_in_which_no_level_was_won_is_not_given_up_without_a_word()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        GameLoop.Reset();
        PlayedFor(seconds: 3600);
        Announce(1008);
        GoTo(_home);
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        Assert.Equal(0, Downloads());
    }

    [Fact]
    public void An_hour_elsewhere_is_not_given_up_for_a_level_here()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        Progress.SetLevelCompleted(new(1, 7), true);
        GameLoop.Reset();
        Announce(1007, seconds: 3600);
        GoTo(_home);
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        Assert.Equal(1007, Server!.Accounts.All.Single().Save!.Progress);
    }

    [Fact]
    public void A_choice_that_was_made_elsewhere_is_not_undone_without_a_word()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        Announce(1003);
        GoTo(_home);
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        Assert.Equal(1003, Server!.Accounts.All.Single().Save!.Progress);
    }

    [Fact]
    public void A_save_that_was_taken_to_another_account_is_at_home_there()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        AppServicesHost.Storage.Get<AccountSettingsData>().BoundAccountId.Value = "the one before";
        Progress.SetLevelCompleted(new(1, 7), true);
        GameLoop.Reset();
        Announce(1012);
        GoTo(_home);
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        Assert.Equal(0, Downloads());
    }

    [Fact]
    public void Signing_in_to_another_account_does_not_write_over_what_it_has()
    {
        StartServer();
        GoTo(_home);
        WaitFor(Account.LinkAsync(SocialNetwork.Facebook));
        Win(6);
        GoTo(_home);

        GoTo(_office);
        Win(9);
        GoTo(_office);   // which brings the save to an account of its own
        WaitFor(Account.SwitchToProfileAsync(WaitFor(Account.LinkAsync(SocialNetwork.Facebook)).Profile!));
        CoreHub.States.RestartGame();
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        Assert.Equal([1007L, 1010L], Server!.Accounts.All.Select(static account => account.Save!.Progress));
        CoreHub.States.GoBack();
        CoreHub.States.Get<CustomDialogState>().Data.Options[0].Callback!();
        PlayUntil(() => Server.Accounts.All.All(static account => account.Save!.Progress == 1010));
    }

    [Fact]
    public void A_save_that_cannot_be_sent_does_not_keep_the_player_out()
    {
        Directory.CreateDirectory(Path.Combine(_home, "data.tmp"));   // where the copy for the server would be
        StartServer();
        GoTo(_home);
        Assert.Null(Server!.Accounts.All.Single().Save);
    }

    [Fact]
    public void What_the_disk_refuses_is_not_said_to_be_in_the_save()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        Directory.CreateDirectory(Path.Combine(_home, "data_temp"));   // where a new save would be written first
        Win(7);
        CoreHub.States.RestartGame();
        WaitForMenu();
        Assert.Equal(1007, Server!.Accounts.All.Single().Save!.Progress);
    }

    [Theory]
    [InlineData(1, 1)]   // it holds less than was said
    [InlineData(6, 0)]   // the player has won all that there is here
    public void A_save_of_levels_that_do_not_exist_here_is_not_fetched_again_and_again(int restaurant, int downloads)
    {
        StartServer();
        GoTo(_home);
        Progress.SetLevelCompleted(new(restaurant, CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.GetLevelsInRestaurant(restaurant)), true);
        GoTo(_home);
        var level = Progress.Current.Value;
        Announce(6999);
        GoTo(_home);
        Assert.Equal((level, downloads), (Progress.Current.Value, Downloads()));
    }

    [Fact]
    public void A_save_that_cannot_be_read_is_neither_taken_nor_welcomed()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        Announce(1020, [1, 2, 3]);
        GoTo(_home);
        for (var i = 0; i < 300; i++)
            GameLoop.Tick(1 / 60.0);
        Assert.IsNotType<CustomDialogState>(CoreHub.States.Current);
        Assert.Equal((7, 1), (Progress.Current.Value.Level, Downloads()));   // the menu does not fetch it again
    }

    [Fact]
    public void A_save_that_the_server_has_mixed_up_with_another_one_takes_no_progress()
    {
        StartServer();
        GoTo(_home);
        Win(2);
        GoTo(_home);
        var beginner = Server!.Accounts.ReadSave(Server.Accounts.All.Single())!;
        Win(6);
        GoTo(_home);
        Announce(2005, beginner);
        for (var start = 1; start <= 2; start++)
        {
            GoTo(_home);
            GameLoop.Play(5);
            Assert.Equal((7, start), (Progress.Current.Value.Level, Downloads()));
        }
    }

    [Fact]
    public void An_upload_whose_answer_was_lost_does_not_count_as_played_elsewhere()
    {
        StartServer();
        GoTo(_home);
        Server!.Troubles.Add(new("/cloud/upload", TroubleKind.DropLate));
        Win(6);
        PlayUntil(() => Server.Accounts.All.Single().Save is { Progress: 1007 });
        GoTo(_home);
        Assert.Equal(1007, Server.Accounts.All.Single().Save!.Progress);
        Progress.SetLevelCompleted(new(1, 7), true);
        Server.Troubles.Clear();
        GoTo(_home);
        Assert.Equal(1008, Server.Accounts.All.Single().Save!.Progress);
    }

    [Fact]
    public void A_save_that_is_the_same_at_both_is_known_as_such_when_one_of_them_goes_on()
    {
        StartServer();
        GoTo(_home);
        Server!.Troubles.Add(new("/cloud/upload", TroubleKind.DropLate));
        Win(6);
        PlayUntil(() => Server.Accounts.All.Single().Save is { Progress: 1007 });
        Server.Troubles.Clear();   // on a busy machine the player has played on for some seconds, and they are sent too
        GoTo(_home);
        PlayUntil(static () => Preferences.GetInt("cloud-save.level") == 1007);   // the menu compares both saves once more
        Announce(1009);
        GoTo(_home);
        Assert.Equal(1, Downloads());
    }

    [Fact]
    public void A_save_that_is_still_on_its_way_when_the_game_has_started_is_not_sent_again()
    {
        StartServer();
        GoTo(_home);
        Progress.SetLevelCompleted(new(1, 6), true);
        HttpTransport.Patience = 1;
        Server!.Troubles.Add(new("/cloud/upload", TroubleKind.Slow, 3, Times: 1));
        Server.ForgetRequests();
        GoTo(_home);
        PlayUntil(static () => Preferences.GetInt("cloud-save.level") == 1007);
        Assert.Single(Server.Requests, static path => path == "/cloud/upload");
    }

    [Theory]
    [InlineData("/cloud/meta")]
    [InlineData("/cloud/download")]
    public void What_is_bought_while_a_save_comes_from_the_server_is_not_taken_without_a_word(string slow)
    {
        PlayAtBoth();
        Server!.Troubles.Add(new(slow, TroubleKind.Slow, 1000));
        BeginIn(_home);
        PlayUntil(() => Server.Requests.Contains(slow));
        PlayUntil(() => Server.Requests.Count(path => path == slow) == 2, seconds: 1);   // the start gives up, and the menu waits
        WaitForMenu();
        Buy();
        Server.Recover();
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        GoTo(_home);   // the player closes the game without an answer
        Choose("HERE: 1-7");
        PlayUntil(() => Server.Accounts.All.Single().Save!.Progress == 1007);
        Assert.Equal(70, CoreHub.Models.Get<CurrencyModel>().GetBalance(CurrencyTypeEnum.Hard));
    }

    /// <summary>The player has never signed in.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]   // its answer says that there is a better save, but that does not come
    public void What_was_bought_while_the_server_was_of_no_use_is_not_taken_without_a_word(bool answers)
    {
        PlayAtBoth();
        if (answers)
            Server!.Troubles.Add(new("/cloud/download", TroubleKind.Drop));
        else
            NetworkSessionSettings.UsualServerAddress = "";
        GoTo(_home);
        Buy();
        GameLoop.Play(1);
        Server!.Troubles.Clear();
        NetworkSessionSettings.UsualServerAddress = Server.Address;
        GoTo(_home);
        Choose("HERE: 1-7");
        PlayUntil(() => Server.Accounts.All.Single().Save!.Progress == 1007);
        Assert.Equal(70, CoreHub.Models.Get<CurrencyModel>().GetBalance(CurrencyTypeEnum.Hard));
    }

    void BuyAndSaveAtServer()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        Buy();
        GameLoop.Play(1);
        GoTo(_home);   // which brings the save to the server
        PlayUntil(static () => Preferences.GetInt("cloud-save.purchases") == 1);
    }

    [Fact]
    public void What_both_saves_have_is_no_reason_to_ask()
    {
        BuyAndSaveAtServer();
        Announce(1009);
        GoTo(_home);
        Assert.Equal(1, Downloads());
    }

    [Fact]
    public void A_save_that_was_lost_comes_back_without_a_question()
    {
        BuyAndSaveAtServer();
        GameLoop.Reset();
        foreach (var file in Directory.GetFiles(_home, "data*"))
            File.Delete(file);
        GoTo(_home);
        Assert.Equal((7, 1), (Progress.Current.Value.Level, CoreHub.Models.Get<ShopModel>().PurchaseCount));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_bought_elsewhere_is_not_written_over_without_a_word(bool isBought)
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        GoToOfficeForTheFirstTime();
        if (isBought)
            Buy();
        GameLoop.Play(1);
        GoTo(_office);
        PlayUntil(() => Preferences.GetInt("cloud-save.purchases") == (isBought ? 1 : 0));
        GameLoop.Reset();
        Announce(1007, seconds: 60);   // the time that the player has spent there

        NetworkSessionSettings.UsualServerAddress = "";
        GoTo(_home);
        Win(7);
        NetworkSessionSettings.UsualServerAddress = Server!.Address;
        if (isBought)
        {
            Server.Troubles.Add(new("/cloud/download", TroubleKind.Drop));   // nobody knows what the save holds
            Server.ForgetRequests();
            GoTo(_home);
            PlayUntil(() => Downloads() > 0);
            GameLoop.Play(5);
            Assert.Equal(1007, Server.Accounts.All.Single().Save!.Progress);
            Server.Troubles.Clear();
            GoTo(_home);
            Choose("THERE: 1-7");
        }
        else
            GoTo(_home);
        var level = isBought ? 7 : 8;
        PlayUntil(() => Progress.Current.Value.Level == level && Server.Accounts.All.Single().Save!.Progress == 1000 + level);
    }

    [Fact]
    public void A_save_that_lies_damaged_at_the_server_does_not_keep_better_ones_away()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        GameLoop.Reset();
        var account = Server!.Accounts.All.Single();
        Server.Accounts.Keep(account, account.Save! with { ProgressStep = account.Save.ProgressStep + 60 }, [1, 2, 3]);
        NetworkSessionSettings.UsualServerAddress = "";
        GoTo(_home);
        Win(7);
        NetworkSessionSettings.UsualServerAddress = Server.Address;
        GoTo(_home);
        PlayUntil(() => Server.Accounts.All.Single().Save!.Progress == 1008);
    }

    [Fact]
    public void A_backup_that_the_player_has_chosen_does_not_give_way_to_the_server_without_a_word()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        Assert.True(WaitFor(AppServicesHost.Storage.SaveDirty()));
        var backup = File.ReadAllBytes(Path.Combine(_home, "data"));
        Win(9);
        GoTo(_home);
        File.WriteAllBytes(Path.Combine(_home, "data"), backup);
        Buy();
        Choose("THE OTHER: 1-7");
        Choose("HERE: 1-7");
        PlayUntil(() => Server!.Accounts.All.Single().Save!.Progress == 1007);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]   // it comes, but holds less than was said
    public void Whoever_has_chosen_the_save_of_the_server_is_told_when_it_is_of_no_use(bool isConnected)
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        Progress.SetLevelCompleted(new(1, 7), true);
        GameLoop.Reset();
        Announce(1012);
        if (!isConnected)
            Server!.Troubles.Add(new("/cloud/download", TroubleKind.Drop));
        GoTo(_home);
        Choose("THERE: 1-12");
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        Assert.Equal(LocKeys.UI.WindowSyncProgressUnknownError.Localize(), CoreHub.States.Get<CustomDialogState>().Data.Message);
        Assert.Equal(8, Progress.Current.Value.Level);
    }

    /// <summary>The player has won 1-6 here, and then three levels more at another computer.</summary>
    void PlayAtBoth()
    {
        StartServer();
        GoTo(_home);
        Win(6);
        GoTo(_home);
        GoToOfficeForTheFirstTime();
        Win(9);
        GoTo(_office);
        Server!.ForgetRequests();
    }

    /// <summary>The other computer begins with everything that this one has.</summary>
    void GoToOfficeForTheFirstTime()
    {
        GameLoop.Reset();
        Directory.CreateDirectory(_office);
        foreach (var file in Directory.GetFiles(_home))
            File.Copy(file, Path.Combine(_office, Path.GetFileName(file)));
        GoTo(_office);
    }

    static void Choose(string answer)
    {
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        var option = CoreHub.States.Get<CustomDialogState>().Data.Options.Single(option => option.Text.StartsWith(answer, StringComparison.Ordinal));
        CoreHub.States.GoBack();
        option.Callback!();
    }

    int Downloads() => Server!.Requests.Count(static path => path == "/cloud/download");

    /// <summary>The server says that its save is that far, and may have another one.</summary>
    void Announce(long progress, byte[]? save = null, int seconds = 0)
    {
        var account = Server!.Accounts.All.Single();
        save ??= Server.Accounts.ReadSave(account)!;
        Server.Accounts.Keep(account, account.Save! with { Progress = progress, ProgressStep = account.Save.ProgressStep + seconds, Hash = UploadFile.Sha256Hex(save) }, save);
    }

    void PlayedFor(int seconds)
    {
        var file = Path.Combine(_home, "data");
        JObject save;
        using (var packed = new StreamReader(new GZipStream(File.OpenRead(file), CompressionMode.Decompress)))
            save = JObject.Parse(packed.ReadToEnd());
        save["totalTime"] = (int)save["totalTime"]! + seconds;
        using var text = new StreamWriter(new GZipStream(File.Create(file), CompressionMode.Compress));
        text.Write(save.ToString());
    }

    /// <summary>Opens the game there.</summary>
    void GoTo(string folder)
    {
        BeginIn(folder);
        WaitForMenu();
    }

    static void BeginIn(string folder)
    {
        GameLoop.Reset();
        DataFolders.Player = folder;
        Preferences.Reload();
        BeginGame();
    }

    static void Buy()
    {
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Hard, 100, GenericOperationSource.Unknown);
        Assert.True(CoreHub.ContextManager.Get<PurchaseContext>().TryPay(new(CurrencyTypeEnum.Hard, 30), GenericOperationSource.Unknown, "a table"));
    }

    static void Win(int level)
    {
        Progress.SetLevelCompleted(new(1, level), true);
        GameLoop.Play(1);
    }
}
