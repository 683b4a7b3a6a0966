namespace Engine;

/// <summary>The room that an object asks for along one axis.</summary>
public readonly record struct LayoutWish(float Min, float Preferred, float Flexible);

/// <summary>Reads the wishes of all components on an object.</summary>
public static class LayoutSizes
{
    public static float PreferredWidth(RectTransform area) => Of(area, 0).Preferred;

    public static float PreferredHeight(RectTransform area) => Of(area, 1).Preferred;

    /// <summary>The wish along x (0) or y (1). What nobody asks for is 0, and preferred is never less than the minimum.</summary>
    public static LayoutWish Of(Transform area, int axis)
    {
        Best min = new(), preferred = new(), flexible = new();
        var components = area.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement element || components[i] is Behaviour { Enabled: false })
                continue;
            var priority = element.LayoutPriority;
            min.Offer(axis == 0 ? element.MinWidth : element.MinHeight, priority);
            preferred.Offer(axis == 0 ? element.PreferredWidth : element.PreferredHeight, priority);
            flexible.Offer(axis == 0 ? element.FlexibleWidth : element.FlexibleHeight, priority);
        }
        return new(min.Value, Math.Max(min.Value, preferred.Value), flexible.Value);
    }

    struct Best()
    {
        int _priority = int.MinValue;

        public float Value { get; private set; }

        public void Offer(float wish, int priority)
        {
            if (wish < 0 || priority < _priority)
                return;
            Value = priority == _priority ? Math.Max(Value, wish) : wish;
            _priority = priority;
        }
    }
}
