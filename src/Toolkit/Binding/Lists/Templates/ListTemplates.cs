using Core.Bindings.Components;
using Engine;

namespace Binding;

static class ListTemplates
{
    /// <summary>Hides a template that stands among the things that it is copied to.</summary>
    public static void SwitchOffInScene(this Component? template)
    {
        if (template.IsAlive() && !template.SceneObject.IsTemplate)
            template.SceneObject.SetActive(false);
    }

    /// <summary>
    /// Makes a place for views that are not needed. What lies there is not seen, whatever its bindings switch on, and what has
    /// hidden itself is still hidden when it comes back.
    /// </summary>
    public static Transform AddShelf(this Transform place)
    {
        var shelf = new SceneObject("Shelf", place, typeof(RectTransform));
        shelf.SetActive(false);
        return shelf.Transform;
    }

    /// <summary>Gives a view its element. A row that cannot show its element shall not cost the others.</summary>
    public static void Fill(this BaseListElement view, BaseListElementData data)
    {
        try
        {
            view.Init(data);
        }
        catch (Exception e)
        {
            Log.Exception(e, view);
        }
    }

    /// <summary>Finds the selector among the components of the object that content names.</summary>
    public static IListElementSelector? FindSelector(this Component? named) =>
        named as IListElementSelector ?? named?.Get<IListElementSelector>();

    /// <summary>Checks that a list has views, and the bindings in its templates against the type of its elements.</summary>
    /// <param name="listType">The generic type of the property that the list shows.</param>
    public static void Check(BaseBinding list, Type listType, Component? template, Component? selector, Action<string> report)
    {
        if (template == null && selector == null && list.GetInChildren<BaseListElement>(includeInactive: true) == null)
            report("it shows nothing without \"elementPrefab\"");
        if (ElementFields.ElementTypeOf(ElementFields.FindField(list)?.FieldType, listType) is not { } dataType)
            return;
        if (template != null)
            BindingCheck.View(template.SceneObject, dataType, report);
        if (selector.FindSelector() is not ListBindingPrefabSelector several)
            return;
        foreach (var other in several.Templates)
            BindingCheck.View(other.SceneObject, dataType, report);
    }
}
