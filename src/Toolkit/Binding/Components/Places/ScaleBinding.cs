namespace Binding;

/// <summary>Scales its object like a <see cref="ScaleTransformBinding"/>: the name for the rectangles of the interface.</summary>
public class ScaleBinding : ScaleTransformBinding;
