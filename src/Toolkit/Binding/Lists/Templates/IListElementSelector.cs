using Engine;

namespace Binding;

/// <summary>Says which template shows an element and how large it is.</summary>
public interface IListElementSelector
{
    /// <summary>Whether the selector was made for this list.</summary>
    bool Accepts(IListElementSelectorHost host);

    /// <summary>Finds the size of the element's view, and returns the view that was filled to find out, if one was needed.</summary>
    (Vector2 Size, BaseListElement? View) Measure(BaseListElementData data);

    /// <summary>Puts away the views that were filled for measuring.</summary>
    void EndMeasure();

    /// <summary>Makes a pool of views.</summary>
    /// <param name="root">Where views wait until they are needed, beside those that are seen.</param>
    IElementPool CreatePool(Transform root);

    /// <summary>The template of an element.</summary>
    /// <param name="data">None for the default template.</param>
    ListElementDescriptor? GetDescriptor(BaseListElementData? data);
}

/// <summary>Lends views to a list that shows only a part of its elements.</summary>
public interface IElementPool
{
    /// <summary>Takes a view from the place where they wait.</summary>
    BaseListElement? Rent(BaseListElementData data);

    void Return(EngineObject element);
}

/// <summary>A list that asks a selector for its templates.</summary>
public interface IListElementSelectorHost
{
    bool UsesSelector(IListElementSelector selector);

    string PropertyName { get; }
}
