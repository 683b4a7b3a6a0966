using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>Keeps an object at the edge of what can be seen, whatever shape the window has.</summary>
public sealed class FitPositionToBounds : Behaviour
{
    [Flags]
    public enum ConstraintFlags
    {
        None = 0,
        Left = 1,
        Right = 2,
        Top = 4,
        Bottom = 8,
    }

    /// <summary>The edges to keep to. Left counts before right, and bottom before top.</summary>
    public ConstraintFlags Constraint;

    /// <summary>The part of the room that is always seen.</summary>
    public Rect InnerBounds;

    /// <summary>The largest part of the room that is ever seen.</summary>
    public Rect OuterBounds;

    IDisposable? _subscription;

    protected override void OnStart()
    {
        _subscription = CoreHub.Events.OnScreenResolutionSwitched.AddListener(screen => Fit(screen.NewWidth, screen.NewHeight));
        Fit(Screen.Width, Screen.Height);
    }

    protected override void OnDestroy() => _subscription?.Dispose();

    void Fit(int width, int height)
    {
        if (width <= 0 || height <= 0)
            return;
        var seen = ToBounds(InnerBounds).GetOuter(width / (float)height).MakeInnerAndKeepAspect(ToBounds(OuterBounds));
        var position = Transform.Position;
        if (Has(ConstraintFlags.Left))
            position.X = seen.Min.X;
        else if (Has(ConstraintFlags.Right))
            position.X = seen.Max.X;
        if (Has(ConstraintFlags.Bottom))
            position.Y = seen.Min.Y;
        else if (Has(ConstraintFlags.Top))
            position.Y = seen.Max.Y;
        Transform.Position = position;
    }

    bool Has(ConstraintFlags edge) => (Constraint & edge) != 0;

    static Bounds ToBounds(Rect box) => new(new(box.Center, 0), new(box.Size / 2, 0));
}
