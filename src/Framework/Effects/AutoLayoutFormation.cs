using Engine;

namespace SVCore;

/// <summary>How <see cref="AutoLayoutFormation"/> arranges the elements of a panel.</summary>
public enum FormationKind
{
    /// <summary>The elements stand side by side, from the left.</summary>
    Line = 0,

    /// <summary>Half of the elements stand side by side at the left edge, the others at the right edge.</summary>
    EdgesHorizontal = 1,

    /// <summary>Half of the elements stand one above the other at the left edge, the others at the right edge.</summary>
    EdgesVertical = 2,
}

/// <summary>Arranges the elements of a panel in one way when they fit side by side, and in another way when they do not.</summary>
public sealed class AutoLayoutFormation : Behaviour
{
    public FormationKind PrimaryFormation, SecondaryFormation;

    /// <summary>The widths of the left and the right border.</summary>
    public Vector2 BorderLeftRight;

    public float BorderBottom;
    public Vector2 ElementSize;

    readonly List<RectTransform> _elements = [];

    float Width => ((RectTransform)Transform).Rect.Width;

    public bool FitsInLine(IReadOnlyList<RectTransform> elements) =>
        Width - BorderLeftRight.X - BorderLeftRight.Y > ElementSize.X * elements.Count;

    public void ApplyFormation(FormationKind kind, IReadOnlyList<RectTransform> elements)
    {
        var (left, right) = (BorderLeftRight.X, Width - BorderLeftRight.Y - ElementSize.X);
        if (kind == FormationKind.Line)
        {
            for (var i = 0; i < elements.Count; i++)
                elements[i].AnchoredPosition = new(left + ElementSize.X * i, BorderBottom);
            return;
        }
        // With an odd number of elements, the one in the middle stays where it is.
        for (var i = 0; i < elements.Count / 2; i++)
        {
            var (first, last) = (elements[i], elements[elements.Count - 1 - i]);
            var step = ElementSize * i * (kind == FormationKind.EdgesHorizontal ? Vector2.UnitX : Vector2.UnitY);
            first.AnchoredPosition = new(left + step.X, BorderBottom + step.Y);
            last.AnchoredPosition = new(right - step.X, BorderBottom + step.Y);
        }
    }

    protected override void OnWake() => CoreHub.Events.OnScreenResolutionSwitched.AddListener(this, Arrange);

    protected override void OnEnable() => Arrange();

    void Arrange()
    {
        _elements.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i) is not RectTransform element)
                continue;
            element.AnchorMin = Vector2.Zero;
            element.AnchorMax = Vector2.One;
            element.Pivot = Vector2.Zero;
            element.SetSize(ElementSize);
            _elements.Add(element);
        }
        ApplyFormation(FitsInLine(_elements) ? PrimaryFormation : SecondaryFormation, _elements);
    }
}
