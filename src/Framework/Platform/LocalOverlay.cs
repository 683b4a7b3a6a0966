using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Stands in for a platform: the player is the user of this computer, and has no friends here.</summary>
public sealed class LocalOverlay : IPlatformOverlay
{
    readonly LocalPlayerProfile _player = new();

    public bool IsInitialized { get; private set; }

    public IPlatformProfile LocalPlayer => _player;

    public IReadOnlyList<IPlatformProfile> Friends => [];

    public string ErrorText => "Something going wrong!";

    public bool Initialize()
    {
        IsInitialized = true;
        _player.SignedIn = true;
        try
        {
            _player.Avatar = null;
            _player.Name = Environment.UserName;
            _player.Id = (ulong)_player.Name.GetHashCode();   // another number in each run of the program
            PlatformOverlay.PlayerLoaded.Invoke();
            return true;
        }
        catch (Exception error)
        {
            Prod.LogError("Overlay init failed: " + error.Message);
            Shutdown();
            return false;
        }
    }

    public void Shutdown()
    {
        IsInitialized = false;
        _player.SignedIn = false;
    }

    public void SetAvatar(Sprite? avatar) { }

    public void Tick() { }
}

public sealed class LocalPlayerProfile : IPlatformProfile
{
    public bool SignedIn { get; set; } = true;

    public ulong Id { get; set; }

    public string Name { get; set; } = "";

    public Sprite? Avatar { get; set; }

    /// <summary>This is always 0.</summary>
    public int State
    {
        get => 0;
        set => Prod.LogWarning("IPS4Player>state: set not allowed!");
    }
}

public sealed class LocalFriendProfile(ulong id) : IPlatformProfile
{
    /// <summary>The id of a friend, which cannot be changed.</summary>
    public ulong Id
    {
        get => id;
        set => Prod.LogWarning("IPS4Friend>id: set not allowed!");
    }

    public string Name { get; set; } = "";

    public Sprite? Avatar { get; set; }

    public int State { get; set; }
}
