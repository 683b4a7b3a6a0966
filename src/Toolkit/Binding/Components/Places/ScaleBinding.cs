namespace Binding;

/// <summary>The same for the rectangles of the interface.</summary>
public class ScaleBinding : ScaleTransformBinding;
