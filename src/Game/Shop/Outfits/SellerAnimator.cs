using Engine;

namespace Game.Shop;

/// <summary>Moves the seller of a shop: he greets, does this and that, and reminds the player of himself now and then.</summary>
public sealed class SellerAnimator : Behaviour
{
    const int Reminders = 3, IdlesBetween = 3;

    public FigureGraphic Skeleton = null!;

    public string StartAnimation = "", RemindAnimation = "";

    public string[] IdleAnimations = [];

    protected override void OnEnable()
    {
        var tracks = Skeleton.Tracks!;
        tracks.Set(0, StartAnimation, loop: false);
        for (var i = 0; i < Reminders; i++)
        {
            for (var j = 0; j < IdlesBetween; j++)
                tracks.Queue(0, AnyIdle(), loop: false);
            tracks.Queue(0, RemindAnimation, loop: false);
        }
        tracks.Queue(0, AnyIdle(), loop: true);
    }

    string AnyIdle() => IdleAnimations[Engine.Random.Range(0, IdleAnimations.Length)];
}
