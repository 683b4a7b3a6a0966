using Engine;
using Game.Models;

namespace Game.World;

/// <summary>Some of a currency that the player has got already, and that he is to see arrive.</summary>
/// <param name="InitialAmount">What the counter shows before the flight.</param>
/// <param name="FinalAmount">What the counter shows after the flight.</param>
public sealed record ParticleLaunchData(CurrencyTypeEnum Type, long InitialAmount, long FinalAmount);

[Flags]
public enum ParticleLaunchOperationFlags
{
    None = 0,
    Highlight = 1,

    /// <summary>The flight stands still while the game is paused.</summary>
    ScaledTime = 2,

    /// <summary>The flight is seen behind the windows instead of over them.</summary>
    WorldParticle = 4,
    SoundMuted = 8,
    VibroMuted = 16,
}

/// <param name="SourceViewportPosition">Where icons burst out, in the space of the hints.</param>
/// <param name="InvertedTarget">When set, icons fly from the counter to this object.</param>
public readonly record struct FlyingBurstOptions(Vector3 SourceViewportPosition, Transform? InvertedTarget = null);

/// <summary>The two ends of a flight that does not lead to a counter.</summary>
public readonly record struct BurstScreenCoords(Vector3 From, Vector3 To);

/// <param name="SpriteScale">0 leaves the size of the template.</param>
public readonly record struct SpriteBurstOptions(Sprite? Sprite, float SpriteScale);

/// <summary>A flight of icons, from when it is planned until the last icon has landed.</summary>
public sealed class ParticleLaunchOperation(CurrencyTypeEnum type, FlyingBurstOptions flyingOptions, string text = "",
    Action? onFinalize = null)
{
    Action? _onRelease;
    Action? _onFinalize = onFinalize;

    public ParticleLaunchOperation(CurrencyTypeEnum type, Vector3 screenPosition, string text = "", Action? onFinalize = null) :
        this(type, new FlyingBurstOptions(screenPosition), text, onFinalize) { }

    public CurrencyTypeEnum Type { get; } = type;

    /// <summary>Where icons come from. This can change while they fly.</summary>
    public FlyingBurstOptions FlyingOptions { get; set; } = flyingOptions;

    public BurstScreenCoords CustomScreenCoords { get; set; }

    /// <summary>The picture of the icons, if it is not that of the currency.</summary>
    public SpriteBurstOptions SpriteOptions { get; set; }

    public string Text { get; } = text;

    public ParticleLaunchOperationFlags Flags { get; set; }

    /// <summary>How long whoever launches the flight should wait before, in seconds.</summary>
    public float Delay { get; init; }

    /// <summary>True when somebody has counted the initial value already.</summary>
    public bool InitialCommited { get; set; }

    public long InitialTargetValue { get; init; }

    public long FinalTargetValue { get; init; }

    /// <summary>True while the counter shows what has landed of this flight.</summary>
    public bool IsCaptured { get; private set; }

    public bool Has(ParticleLaunchOperationFlags flag) => (Flags & flag) != 0;

    public void Capture(Action? onRelease)
    {
        IsCaptured = true;
        _onRelease = onRelease;
    }

    /// <summary>Ends the flight, or gives it up before it has begun.</summary>
    public void Release()
    {
        IsCaptured = false;
        var release = _onRelease;
        var end = _onFinalize;
        _onRelease = null;
        _onFinalize = null;
        release?.Invoke();
        end?.Invoke();
    }
}
