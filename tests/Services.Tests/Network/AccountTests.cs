/*
 * Follows a player's account through linking, switching, failed sign-ins, separation and damaged
 * storage, with the server of NetworkTest on the other side. The tests act through NetworkService
 * and its Auth, wait for the tasks with Play, and compare what the game believes (State,
 * AccountId, Profiles) with the accounts that the server holds. A second device is a matter of
 * replacing ThisDevice and the folder of the preferences between two games. Troubles added to the
 * server stay until they are cleared, so tests that go on to a recovery clear them first.
 */
using Engine;
using GameServer;
using Newtonsoft.Json;
using Services.Network;

namespace Services.Tests.Network;

public sealed class AccountTests : NetworkTest
{
    [Fact]
    public void A_player_finds_the_account_on_a_second_device()
    {
        var network = Connect();
        var account = network.AccountId.Value;
        Assert.Equal(LinkAccountResultEnum.Success, Play(network.Auth.LinkAsync(SocialNetwork.Facebook)).Result);
        Assert.True(network.Auth.Profiles.Value!.HasAnySocial());
        End(network);

        BeginOnAnotherDevice();
        network = Connect();
        Assert.NotEqual(account, network.AccountId.Value);
        // The profile already belongs to the first account, so linking is refused, but the result
        // carries the profile that the switch below needs.
        var link = Play(network.Auth.LinkAsync(SocialNetwork.Facebook));
        Assert.Equal(LinkAccountResultEnum.LinkedToAnotherAccount, link.Result);
        // Just then the token becomes too old, and a new one is on its way.
        Server.Accounts.EndTokens();
        // Nobody awaits this command. It only makes the service notice that its token has ended
        // and leave the Authenticated state, so that the switch starts in the middle of an
        // exchange.
        network.Send(new CommandSaveGameMetaGet());
        Play(Wait.Until(() => network.State.Value != NetworkState.Authenticated));
        PlayFrames(2);
        Assert.True(Play(network.Auth.SwitchToProfileAsync(link.Profile!)));
        Assert.Equal((account, ProfileMode.Social), (network.AccountId.Value, network.Auth.ProfileMode));
        Assert.Equal(LinkAccountResultEnum.Success, Play(network.Auth.UnlinkAsync(SocialNetwork.Facebook)));
        Assert.False(network.Auth.Profiles.Value!.HasAnySocial());
    }

    [Fact]
    public void A_switch_that_fails_leaves_the_player_with_the_former_account()
    {
        var network = Connect();
        var account = network.AccountId.Value;
        Server.Troubles.Add(new("/identity/createAccount", TroubleKind.Fail, 500));
        Assert.False(Play(network.Auth.SwitchToProfileAsync(new(SocialNetwork.Facebook, "anna", "Anna", "secret"))));
        // The profile that was to be switched to must not be kept after the failure.
        Assert.False(network.Auth.Profiles.Value!.HasAnySocial());
        Server.Troubles.Clear();
        GameLoop.Play(5);   // until the next attempt
        Play(Wait.Until(() => network.State.Value == NetworkState.Authenticated));
        Assert.Equal(account, network.AccountId.Value);
        Assert.Single(Server.Accounts.All);
    }

    [Fact]
    public void Attempts_come_ever_more_seldom_until_one_succeeds()
    {
        Server.Troubles.Add(new("/identity", TroubleKind.Fail, 500));
        var network = StartGame();
        Assert.False(Play(network.InitializeNetworkAsync(Settings())));
        // The pause doubles from 4 to 64 seconds and then stays there. For 8, playing 7.5 seconds
        // must bring no request, and 0.6 more, 8.1 in all, must bring one.
        foreach (var seconds in (int[])[4, 8, 16, 32, 64, 64])
        {
            var before = Server.Requests.Count;
            GameLoop.Play(seconds - 0.5);
            Assert.Equal(before, Server.Requests.Count);
            GameLoop.Play(0.6);
            Play(Wait.Until(() => Server.Requests.Count > before));
            // The failure has to be reported before the next pause can be measured.
            PlayUntilAnswered();
        }
        Server.Troubles.Clear();
        // The longest pause has to pass once more before the attempt that succeeds.
        GameLoop.Play(64);
        Play(Wait.Until(() => network.State.Value == NetworkState.Authenticated));

        void PlayUntilAnswered()
        {
            var known = Fatal.Count;
            Play(Wait.Until(() => Fatal.Count > known));
        }
    }

    [Fact]
    public void Who_wants_to_stay_apart_gets_an_account_of_its_own_once()
    {
        var network = Connect();
        var (account, device) = (network.AccountId.Value, ThisDevice.Id);
        network.Auth.SetProfileMode(ProfileMode.Social);   // as it is already
        Assert.Equal(NetworkState.Authenticated, network.State.Value);
        network.Auth.SetProfileMode(ProfileMode.Anonymous);
        // Asking twice in a row must not make two accounts, hence the count of two below: the
        // first one and a single new one.
        network.Auth.SetProfileMode(ProfileMode.Anonymous);
        Play(Wait.Until(() => network.State.Value == NetworkState.Authenticated));
        Assert.NotEqual((account, device), (network.AccountId.Value, ThisDevice.Id));
        Assert.Equal(2, Server.Accounts.All.Count);
    }

    [Theory]
    [InlineData("l8_asHS-dfsp")]
    [InlineData("gNs02_gj2s")]
    public void A_stored_secret_that_was_changed_begins_anew(string key)
    {
        End(Connect());
        var text = Preferences.GetText(key);
        // Replaces the character at index 20 by a letter that surely differs, A by B and anything
        // else by A. Length and alphabet stay the same, so only the content is damaged. The stored
        // text has to be longer than 20 characters.
        Preferences.Set(key, text[..20] + (text[20] == 'A' ? 'B' : 'A') + text[21..]);
        Connect();
        Assert.Contains(Errors, static error => error.Contains("cannot be read and begins anew"));
        Assert.Single(Server.Accounts.All);   // the server knows the device
    }

    /// <summary>A space was a plus sign once.</summary>
    [Fact]
    public void Secrets_of_earlier_versions_are_read() =>
        Assert.Equal("""{"accountId":"anna-2"}""", CredentialCipher.DecryptString("YoE1uLQYtjY0YfxwbBIefJ4cVn96WrkZjdMV9TjYPgQaB4mStWXb6e2qB7v m8eG"));

    [Fact]
    public void A_profile_takes_the_place_of_the_one_at_the_same_service()
    {
        var profiles = JsonConvert.DeserializeObject<SocialProfiles>("""{"m":1,"p":[{"n":5,"uid":"old","un":"","t":""},{"n":0,"uid":"abc","un":"","t":""}]}""")!;
        // Even without a profile to add, the mode turns Social; in the text below m goes from 1 to
        // 2.
        Assert.Equal(ProfileMode.Social, profiles.WithProfile(null).Mode);
        profiles = profiles.WithProfile(new(SocialNetwork.Facebook, "new", null, "secret"));
        // The profile at service 5 is replaced, not doubled, and the new one stands at the end,
        // behind the untouched one at service 0.
        Assert.Equal("""{"m":2,"p":[{"n":0,"uid":"abc","un":"","t":""},{"n":5,"uid":"new","un":null,"t":"secret"}]}""", JsonConvert.SerializeObject(profiles));
        // The token is part of the JSON but must stay out of ToString, which could end up in a
        // log.
        Assert.DoesNotContain("secret", profiles.ToString());
    }

    /// <summary>
    /// Call it between End and the next Connect. The new Device brings a new id, and Reload has to
    /// follow the change of folder, so that nothing of the first device's preferences remains in
    /// memory.
    /// </summary>
    void BeginOnAnotherDevice()
    {
        ThisDevice = new();
        DataFolders.Player = System.IO.Path.Combine(Folder, "second");
        Preferences.Reload();
    }
}
