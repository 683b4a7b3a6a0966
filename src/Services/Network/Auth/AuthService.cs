/*
 * Keeps the player signed in through one background loop that the value of _state drives.
 * AuthorizeAsync stores the settings and starts the loop, which sleeps while the state is None or
 * Authenticated and otherwise runs the step for that state; each step sends one command and, if it
 * gets a usable answer, sets the next state. Other methods steer the loop by changing the state,
 * and whoever waits takes the next value of _authResults. AuthorizeAsync has to come first,
 * because the device id and the profiles cannot be had without the settings. Credentials and
 * profiles are stored encrypted in the preferences.
 */
using System.Linq;
using System.Reactive.Threading.Tasks;
using Engine;
using Engine.Streams;
using Newtonsoft.Json;
using SVCore;
using Varnholt.Tools;

namespace Services.Network;

/// <summary>
/// The player's account on the game server. The first start creates it, later ones sign in, and while the server does not answer, further
/// attempts follow in the background. Whoever waits for an answer always gets one.
/// </summary>
public sealed class AuthService : FacadeGroupNode, IAuthService
{
    /// <summary>
    /// Changing a key hides what is stored under it: without readable credentials, the next start
    /// creates an account instead of signing in.
    /// </summary>
    const string CredentialsKey = "l8_asHS-dfsp", ProfilesKey = "gNs02_gj2s", LoginCounterKey = "mjLHdd72sA";
    const int FirstDelayPower = 2, LastDelayPower = 6;   // 4 to 64 seconds

    readonly NetworkService _network;
    /// <summary>
    /// Shown to the outside, but also the loop's instruction. Set it last, after the fields that
    /// the next step reads, because the change wakes the loop.
    /// </summary>
    readonly ReactiveValue<AuthState> _state = new(AuthState.None);
    readonly Emitter<bool> _authResults = new();
    readonly ReactiveValue<string> _accountId = new(""), _apiToken = new("");
    readonly ReactiveValue<SocialProfiles?> _profiles = new(null);
    readonly ISocialProvider[] _providers;
    /// <summary>
    /// Null means that there is no account to sign in to, so that one has to be created.
    /// </summary>
    AccountCredentials? _credentials;
    NetworkSessionSettings? _settings;
    bool _isLoopRunning;
    bool _isPausing;   // the server is given time to recover
    /// <summary>
    /// Failed steps in a row; the first step that succeeds sets it back to 0.
    /// </summary>
    int _retryAttempt;

    public AuthService(NetworkService network)
    {
        _network = network;
        // The providers get the check as a function, so the address counts that is known when they
        // are asked. In this constructor there is none yet.
        _providers = Array.ConvertAll((SocialNetwork[])[SocialNetwork.AppleSignIn, SocialNetwork.GooglePlay, SocialNetwork.Facebook],
            ISocialProvider (at) => new DesktopSocialProvider(at, IsServerOnThisMachine));
    }

    public new IReadOnlyReactiveValue<AuthState> State => _state;

    /// <summary>Tells after each attempt to sign in whether it has succeeded.</summary>
    public IObservable<bool> AuthResults => _authResults;

    public IReadOnlyReactiveValue<string> AccountId => _accountId;

    public IReadOnlyReactiveValue<string> ApiToken => _apiToken;

    public IReadOnlyReactiveValue<SocialProfiles?> Profiles => _profiles;

    public ProfileMode ProfileMode { get; private set; }

    public bool IsNetworkAvailable(SocialNetwork network) => FindProvider(network)?.IsAvailable == true;

    /// <returns>Whether the player is signed in. While the server is given time to recover, the answer is no at once.</returns>
    public Task<bool> AuthorizeAsync(NetworkSessionSettings settings)
    {
        // A caller who is signed in already must not wait, since no further result may come for a
        // long time.
        if (_state.Value == AuthState.Authenticated)
            return Task.FromResult(true);
        if (_isPausing)
            return Task.FromResult(false);
        // Subscribed before the loop starts, because the loop runs at once up to its first real
        // wait and a result sent by then would be missed.
        var result = NextResultAsync();
        if (!_isLoopRunning)
        {
            // Settings passed while the loop is running are ignored; it keeps those it began with.
            _settings = settings;
            RunAuthLoopAsync(settings).Forget();
        }
        return result;
    }

    /// <summary>Fetches a new token, because the server has refused the present one.</summary>
    public void InvalidateToken()
    {
        // In any other state the loop already has work to do, and a late refusal must not replace
        // that with a mere refresh.
        if (_state.Value == AuthState.Authenticated)
            _state.Value = AuthState.TokenOutdated;
    }

    public void SetProfileMode(ProfileMode mode)
    {
        if (mode is not (ProfileMode.Social or ProfileMode.Anonymous))
            throw new ArgumentOutOfRangeException(nameof(mode), mode, null);
        var becomesAnonymous = mode == ProfileMode.Anonymous;
        // Only the change between anonymous and not anonymous counts, so a stored mode of Unknown
        // is treated like Social. Before the first AuthorizeAsync there are no profiles and
        // nothing happens.
        if (LoadProfiles() is not { } profiles || (profiles.Mode == ProfileMode.Anonymous) == becomesAnonymous)
            return;
        // Both ways leave only this device in the set. Identities at outside services are dropped,
        // so FindIdentity cannot lead the server back to the former account through them.
        SaveProfiles(becomesAnonymous
            ? SocialProfiles.CreateAnonymous(DeviceId(regenerate: true))
            : SocialProfiles.CreateSocial(DeviceId()));
        // FindIdentity also looks into the credentials, so they have to be gone before the state
        // wakes the loop.
        _credentials = null;
        ProfileMode = mode;
        _state.Value = AuthState.AccountCreationRequired;
    }

    public async Task<bool> SwitchToProfileAsync(SocialProfile profile)
    {
        // The answer to a request that is under way would be taken for the answer to this one, so that one has to end first.
        if (_settings == null || !await AuthorizeAsync(_settings) || !_isLoopRunning)
            return false;
        // These three are changed before the server has agreed, and are put back together if it
        // does not.
        var formerCredentials = _credentials;
        var formerProfiles = _profiles.Value;
        var formerMode = ProfileMode;
        CountLogin();
        // Only set in memory, not saved. CreateAccountAsync stores the profiles once the server
        // has accepted the identity.
        _profiles.Value = SocialProfiles.CreateSocial(DeviceId()).WithProfile(profile);
        _credentials = null;
        ProfileMode = ProfileMode.Social;
        var result = NextResultAsync();
        _state.Value = AuthState.AccountCreationRequired;
        if (await result)
            return true;
        // Without going back, the loop would go on trying and change the account when nobody expects it any more.
        _credentials = formerCredentials;
        _profiles.Value = formerProfiles;
        ProfileMode = formerMode;
        // The loop takes this up after its pause and signs in to the former account again.
        _state.Value = formerCredentials == null ? AuthState.AccountCreationRequired : AuthState.AuthRequired;
        return false;
    }

    public async Task<LinkAccountResult> LinkAsync(SocialNetwork network)
    {
        // Profiles not loaded yet (null) and a service that is linked already both end here,
        // before the player is asked to sign in anywhere.
        if (LoadProfiles()?.HasNetwork(network) != false || FindProvider(network) is not { } provider)
            return new(LinkAccountResultEnum.Failed, null);
        if (await LoginAsync(provider) is not { } profile)
            return new(LinkAccountResultEnum.Failed, null);
        // The packet names the service that was asked for, whatever the provider wrote into the
        // profile.
        var reply = await _network.SendAsync(new CommandLinkAccount(profile.ToPacket() with { Network = network }));
        if (reply.IsFailed)
            return new(LinkAccountResultEnum.Failed, null);
        if (reply.Result == LinkAccountResultEnum.Success)
        {
            CountLogin();
            // The server's list replaces the whole set, and a missing list leaves it empty.
            SaveProfiles(new(ProfileMode.Social, reply.Profiles ?? []));
        }
        // The profile goes back even when the server declines, so the caller can still hand it to
        // SwitchToProfileAsync.
        return new(reply.Result, profile);
    }

    public async Task<LinkAccountResultEnum> UnlinkAsync(SocialNetwork network)
    {
        if (LoadProfiles()?.HasNetwork(network) != true)
            return LinkAccountResultEnum.Failed;
        var reply = await _network.SendAsync(new CommandUnlinkAccount(network));
        if (reply.IsFailed)
            return LinkAccountResultEnum.Failed;
        if (reply.Result == LinkAccountResultEnum.Success)
            SaveProfiles(new(ProfileMode.Social, reply.Profiles ?? []));
        return reply.Result;
    }

    public override void Tick(float delta, float unscaledDelta)
    {
        foreach (var provider in _providers)
            provider.Tick();
    }

    protected override void OnConstruct()
    {
        RegisterInParent<IAuthService>(this);
        RegisterInParent(this);
    }

    /// <summary>
    /// Ends only by cancellation or an unexpected exception; a failed step merely leads to a pause.
    /// After the end, the next AuthorizeAsync can start it anew.
    /// </summary>
    async Task RunAuthLoopAsync(NetworkSessionSettings settings)
    {
        _isLoopRunning = true;
        try
        {
            var token = ActiveToken;
            _credentials = LoadCredentials();
            _state.Value = _credentials != null ? AuthState.AuthRequired : AuthState.AccountCreationRequired;
            // Comes before the first step, so that an identity won here already goes along when an
            // account is created.
            await TryAutoLoginAsync(settings);
            while (true)
            {
                await Wait.Until(() => _state.Value is not (AuthState.None or AuthState.Authenticated), token);
                if (await StepAsync(settings))
                {
                    _retryAttempt = 0;
                    continue;
                }
                // Set before the result goes out: whoever asks again on hearing it gets a no at
                // once instead of waiting through the pause.
                _isPausing = true;
                _authResults.OnNext(false);
                // The wait doubles with each failure: attempt 0 gives power 2 and 4 seconds,
                // attempt 1 gives 8, attempt 4 gives power 6 and 64 seconds, and there it stays.
                var delayPower = Math.Min(FirstDelayPower + _retryAttempt, LastDelayPower);
                _retryAttempt++;
                await Wait.RealSeconds(1 << delayPower, token);
                _isPausing = false;
            }
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
        finally
        {
            // The flags fall before the last result goes out, so that a caller who reacts to it
            // with AuthorizeAsync starts a new loop. The result itself frees those who would
            // otherwise wait for a loop that is gone.
            _isLoopRunning = false;
            _isPausing = false;
            _authResults.OnNext(false);
        }
    }

    /// <returns>False when the server has to be given time.</returns>
    Task<bool> StepAsync(NetworkSessionSettings settings) => _state.Value switch
    {
        AuthState.AccountCreationRequired => CreateAccountAsync(settings),
        AuthState.AuthRequired => OpenAccountAsync(settings),
        _ => RefreshTokenAsync(),
    };

    async Task<bool> CreateAccountAsync(NetworkSessionSettings settings)
    {
        var reply = await _network.SendRawAsync(new CommandCreateAccount(DeviceId(), NetworkService.PlatformName, FindIdentity()));
        // An answer without an account id or token counts as a failure and is tried again after
        // the pause.
        if (reply.IsFailed || reply.Data is not { AccountId: not "", ApiToken: not "" } account)
            return false;
        // Bind reads the identities from this field, so it has to be set first.
        _credentials = account;
        Bind(settings, account.AccountId);
        SaveProfiles(LoadProfiles()!.WithPackets(account.Social ?? []));
        SaveCredentials();
        // Comes last, because it releases the waiters, who should find everything bound and saved.
        SignIn(account.AccountId, account.ApiToken);
        return true;
    }

    /// <summary>The identity at an outside service by which the server can find an account that the player has already.</summary>
    SocialProfilePacket? FindIdentity()
    {
        var profiles = LoadProfiles()!;
        if (profiles.Mode == ProfileMode.Anonymous)
            return null;
        if (profiles.FirstSocial is { } profile)
            return profile.ToPacket();
        // Reached when the profiles hold no outside identity. After the server has disowned an
        // account, its credentials are still here, and their first identity is sent without a
        // token. No credentials or an empty list give null.
        return _credentials?.Social is [var first, ..] ? first with { Token = null } : null;
    }

    async Task<bool> OpenAccountAsync(NetworkSessionSettings settings)
    {
        if (_credentials == null)
        {
            // Returning true sends the loop straight to the next step, without a pause.
            _state.Value = AuthState.AccountCreationRequired;
            return true;
        }
        var command = new CommandAuth(_credentials.AccountId, _credentials.AccessToken, NetworkService.PlatformName);
        var reply = await _network.SendRawAsync(command);
        if (IsUnknownToServer(reply))
        {
            // Waiters get a no although the loop goes on at once to create an account. As no pause
            // begins, a new AuthorizeAsync waits for that outcome.
            _authResults.OnNext(false);
            _state.Value = AuthState.AccountCreationRequired;
            return true;
        }
        if (reply.IsFailed || reply.Data is not { ApiToken: not "" } token)
            return false;
        Bind(settings, token.AccountId);
        SignIn(token.AccountId, token.ApiToken);
        // Signing in does not wait for this; the profiles are brought up to date whenever the
        // answer comes.
        _network.SendRaw(new CommandGetProfiles(), OnProfilesReceived);
        return true;
    }

    async Task<bool> RefreshTokenAsync()
    {
        var reply = await _network.SendRawAsync(new CommandRefreshToken(_apiToken.Value));
        if (IsUnknownToServer(reply))
        {
            // The stored credentials may still be good, so the loop signs in with them. No result
            // is sent, and waiters go on waiting for that step.
            _state.Value = AuthState.AuthRequired;
            return true;
        }
        if (reply.IsFailed || reply.Data is not { ApiToken: not "" } token)
            return false;
        SignIn(token.AccountId, token.ApiToken);
        return true;
    }

    /// <summary>
    /// True while the server does not know the account. A command that was cancelled here has the same status, but says nothing about the
    /// account.
    /// </summary>
    static bool IsUnknownToServer<T>(TransportResult<T> reply) where T : class =>
        reply.Status == HttpStatus.PreconditionFailed && reply.Error != NetworkError.Cancelled;

    void Bind(NetworkSessionSettings settings, string accountId)
    {
        // Needs credentials. With the identities Local "d1" and Facebook "f1", the device is bound
        // as having an outside identity, with "d1" as its name; without a Local entry that name is
        // null.
        var identities = _credentials!.Social ?? [];
        var hasSocial = identities.Any(static packet => packet.Network > SocialNetwork.Local);
        if (hasSocial)
            ProfileMode = ProfileMode.Social;
        var device = identities.FirstOrDefault(static packet => packet.Network == SocialNetwork.Local);
        settings.DeviceIdProvider.BindAccount(hasSocial, accountId, device?.UserId);
    }

    void SignIn(string accountId, string apiToken)
    {
        _accountId.Value = accountId;
        _apiToken.Value = apiToken;   // before the state, with which waiting commands start that need it
        _state.Value = AuthState.Authenticated;
        _authResults.OnNext(true);
    }

    void OnProfilesReceived(TransportResult<CommandGetProfiles.Response> reply)
    {
        // A failed or empty answer leaves the known identities as they are.
        if (reply.IsSuccess && reply.Data!.Profiles is { Count: > 0 } packets)
            SaveProfiles(LoadProfiles()!.WithPackets(packets));
    }

    async Task TryAutoLoginAsync(NetworkSessionSettings settings)
    {
        var provider = _providers.FirstOrDefault(static each => each.SupportsAutoLogin);
        if (provider == null || LoadProfiles()!.HasAnySocial())
            return;
        // The counter also rises when the player links or switches, so TryOnce does nothing after
        // those either. An unknown policy throws, which ends the loop.
        var isWanted = settings.AutoLoginPolicy switch
        {
            SocialAutoLoginPolicy.NoAuth => false,
            SocialAutoLoginPolicy.TryOnce => Preferences.GetInt(LoginCounterKey) == 0,
            SocialAutoLoginPolicy.TryAlways => true,
            var policy => throw new ArgumentOutOfRangeException(nameof(settings), policy, null),
        };
        if (!isWanted)
            return;
        var profile = await LoginAsync(provider);
        // Counted even if the login failed: the counter goes from 0 to 1, and TryOnce does not try
        // at the next start.
        CountLogin();
        SaveProfiles(LoadProfiles()!.WithProfile(profile));
    }

    static Task<SocialProfile?> LoginAsync(ISocialProvider provider)
    {
        var login = new TaskCompletionSource<SocialProfile?>();
        // A second call of the callback has no effect. If the provider never calls back, the task
        // never ends.
        provider.Login((isSignedIn, profile) => login.TrySetResult(isSignedIn ? profile : null));
        return login.Task;
    }

    Task<bool> NextResultAsync() => _authResults.Take(1).ToTask();

    ISocialProvider? FindProvider(SocialNetwork network) => Array.Find(_providers, provider => provider.Network == network);

    bool IsServerOnThisMachine() => Uri.TryCreate(_settings?.ServerAddress, UriKind.Absolute, out var server) && server.IsLoopback;

    string DeviceId(bool regenerate = false) => _settings!.DeviceIdProvider.GetDeviceId(regenerate);

    static void CountLogin()
    {
        Preferences.Set(LoginCounterKey, Preferences.GetInt(LoginCounterKey) + 1);
        Preferences.Save();
    }

    AccountCredentials? LoadCredentials() => Load<AccountCredentials>(CredentialsKey);

    void SaveCredentials() => StoreSecret(CredentialsKey, _credentials!);

    /// <summary>All identities of the player; null before the first <see cref="AuthorizeAsync"/>.</summary>
    SocialProfiles? LoadProfiles()
    {
        // Without settings there is no device id from which a first set could be made.
        if (_profiles.Value != null || _settings == null)
            return _profiles.Value;
        if (Load<SocialProfiles>(ProfilesKey) is { } profiles)
            _profiles.Value = profiles;
        else
            SaveProfiles(SocialProfiles.CreateSocial(DeviceId()));
        return _profiles.Value;
    }

    void SaveProfiles(SocialProfiles profiles)
    {
        // Set first, so that this run has the new set even if storing it fails.
        _profiles.Value = profiles;
        StoreSecret(ProfilesKey, profiles);
    }

    static T? Load<T>(string key) where T : class
    {
        var text = Preferences.GetText(key);
        if (text == "")
            return null;
        try
        {
            // Texts of the older form are read as well, and the next StoreSecret under the same
            // key writes the present one.
            return JsonConvert.DeserializeObject<T>(CredentialCipher.DecryptString(text));
        }
        catch (Exception error)
        {
            // Its message could quote what was read.
            Prod.LogError($"[Network] {typeof(T).Name} cannot be read and begins anew: {error.GetType().Name}");
            // Damaged text is treated like none: the caller then creates an account or a fresh set
            // of profiles.
            return null;
        }
    }

    static void StoreSecret(string key, object value)
    {
        try
        {
            Preferences.Set(key, CredentialCipher.EncryptString(JsonConvert.SerializeObject(value)));
            Preferences.Save();
        }
        catch (Exception error) when (error is System.IO.IOException or UnauthorizedAccessException)
        {
            // A disk error is only logged, so signing in goes on with the values in memory. Other
            // exceptions reach the caller.
            Prod.LogError($"[Network] {value.GetType().Name} could not be stored: {error.Message}");
        }
    }
}
