using System.Threading;
using Binding;
using Engine;
using Game.Background;
using Game.Level;
using Services.Network;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>The services at which the player can sign in, and where he has done so.</summary>
public sealed class UISocialAuthorizationContext : ReturningContext
{
    [InjectMark] readonly GameSessionContext _session = null!;

    static readonly (SocialNetwork Network, string Name)[] _offered =
        [(SocialNetwork.Facebook, "Facebook"), (SocialNetwork.GooglePlay, "Google"), (SocialNetwork.AppleSignIn, "Apple")];

    readonly BoolProperty _isSignedInAny = new();
    readonly ListProperty<NetworkElement> _networks = new();
    bool _isInitialized;

    static NetworkService Network => AppServicesHost.Network;

    static IAuthService Auth => Network.Auth;

    static bool HasInternetConnection => Network.State.Value != NetworkState.None;

    public sealed class NetworkElement : BaseListElementData
    {
        readonly StringProperty _name = new("");
        readonly IntProperty _network = new();   // chooses the icon
        readonly BoolProperty _isSupported = new(), _isSignedIn = new();

        public SocialNetwork Network => (SocialNetwork)_network.Value;

        public NetworkElement Of(SocialNetwork network, string name)
        {
            _network.Value = (int)network;
            _name.Value = name;
            return this;
        }

        /// <summary>Says whether this computer knows the service. Otherwise it cannot be chosen.</summary>
        public void SetSupported(bool isSupported) => _isSupported.Value = isSupported;

        public void SetSignedIn(bool isSignedIn) => _isSignedIn.Value = isSignedIn;
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        if (!_isInitialized)
            InitializeNetworks();
        foreach (var element in _networks)
            element.SetSupported(Auth.IsNetworkAvailable(element.Network));
    }

    void InitializeNetworks()
    {
        _isInitialized = true;
        foreach (var (network, name) in _offered)
        {
            var element = new NetworkElement().Of(network, name);
            element.OnClick += _ => SwitchNetwork(network);
            _networks.Add(element);
        }
        Auth.Profiles.Subscribe(profiles =>
        {
            _isSignedInAny.Value = profiles?.HasAnySocial() ?? false;
            foreach (var element in _networks)
                element.SetSignedIn(profiles?.HasNetwork(element.Network) ?? false);
        }).AddTo(OnDestroyDisposables);
    }

    void SwitchNetwork(SocialNetwork network)
    {
        if (IsStatesBusy || !Auth.IsNetworkAvailable(network))
            return;
        var token = GetOnDestroyCancellationToken();
        if (!HasInternetConnection)
            Dialogs.TellAsync(LocKeys.UI.WindowSyncProgressNetworkError, token: token).Forget();
        else if (Auth.Profiles.Value?.HasNetwork(network) == true)
            Auth.UnlinkAsync(network).Forget();
        else
            LinkNetworkAsync(network, token).Forget();
    }

    async Task LinkNetworkAsync(SocialNetwork network, CancellationToken token)
    {
        var (result, profile) = await Auth.LinkAsync(network).WaitAsync(token);
        switch (result)
        {
            case LinkAccountResultEnum.Success or LinkAccountResultEnum.NetworkUsed:
                await Dialogs.TellAsync(LocKeys.UI.WindowSyncProgressLogInSuccess, token: token);
                break;
            case LinkAccountResultEnum.LinkedToAnotherAccount:
                string[] answers = [LocKeys.Common.No.Localize(), LocKeys.Common.Yes.Localize()];
                var question = LocKeys.UI.WindowSyncProgressSwitchAccountConfirmation.Localize();
                if (await Dialogs.AskAsync(question, answers, recommended: 1, token: token) == 1)
                    await SwitchToAnotherAccountAsync(profile!, token);
                break;
            default:
                await Dialogs.TellAsync(LocKeys.UI.WindowSyncProgressUnknownError, token: token);
                break;
        }
    }

    async Task SwitchToAnotherAccountAsync(SocialProfile profile, CancellationToken token)
    {
        bool isDone;
        using (CoreHub.Input.Disable(this, reason: "the server changes the account"))
            isDone = await Auth.SwitchToProfileAsync(profile).WaitAsync(token);
        if (!isDone || Auth.Profiles.Value?.HasAnySocial() != true)
        {
            await Dialogs.TellAsync(LocKeys.UI.WindowSyncProgressUnknownError, token: token);
            return;
        }
        await Dialogs.TellAsync(LocKeys.UI.WindowSyncProgressRestartWarning, showCloseButton: false, token: token);
        _session.StopSession();
        CoreHub.States.RestartGame();
    }
}
