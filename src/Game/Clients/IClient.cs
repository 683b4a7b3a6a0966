using Engine;

namespace Game.Clients;

/// <summary>A guest as his figure and his bubbles see him: one of a level, or a visitor behind the menu.</summary>
public interface IClient
{
    string Id { get; }

    /// <summary>The first guest of his group; null for a guest who came alone.</summary>
    IClient? GroupLeader { get; }

    ClientView View { get; }

    IReadOnlyList<WishStep> Wishes { get; }

    bool HasWish { get; }

    int CurrentWishIndex { get; }

    WishStep? CurrentWish { get; }

    ClientThought CurrentThought { get; }

    IReadOnlyReactiveValue<ClientStateFlags> State { get; }

    IFreezeEffect FreezeEffect { get; }

    IObservable<ClientEvent> Events { get; }

    IReadOnlyReactiveValue<ClientConsumption?> Interaction { get; }

    IReadOnlyReactiveValue<ClientMood> Mood { get; }

    /// <summary>How fast the guest walks while time goes normally.</summary>
    IReadOnlyReactiveValue<float> Velocity { get; }

    /// <summary>How fast time goes for this guest; 1 is normal.</summary>
    IReadOnlyReactiveValue<float> TimeScale { get; }

    /// <summary>True while a tap on the guest can help him. Other taps are for what stands behind him or his bubble.</summary>
    bool CanBeTapped => true;

    /// <summary>Tells whoever has the guest that his figure was tapped.</summary>
    void HearTap() { }

    void SetTimeScale(float scale);
}
