using Binding;
using Core.Bindings.Components;
using Engine;

namespace Toolkit.Tests.Bindings;

/// <summary>A test with an object that has a property, and the component that shows it.</summary>
public abstract class BindingTest : ToolkitTest
{
    protected const float Frame = 0.02f;

    protected class Model : BaseBindingBehaviourTarget
    {
        public IProperty? Value;
        public IProperty? Second;
        public IProperty? Third;
    }

    /// <summary>Switched off until <see cref="Bind{T}"/> has set the component up.</summary>
    protected readonly SceneObject Place;

    protected readonly Model Target;

    protected BindingTest()
    {
        Place = new("Place", null, typeof(RectTransform));
        Place.SetActive(false);
        Target = Place.Add<Model>();
    }

    protected T Bind<T>(IProperty property, Action<T>? setUp = null) where T : BaseBinding
    {
        Target.Value = property;
        var binding = Place.Add<T>();
        binding.Path = "Value";
        setUp?.Invoke(binding);
        Place.SetActive(true);
        return binding;
    }

    /// <summary>Sets a field that only content writes.</summary>
    protected static void Author(object owner, string field, object? value) => AuthoredField.Find(owner.GetType(), field)!.Set(owner, value);

    protected static T[] Table<T>(params (int Value, string Field, object? Content)[] lines) where T : ValueTableElement, new() =>
        Array.ConvertAll(lines, line =>
        {
            var element = new T();
            Author(element, "value", line.Value);
            Author(element, line.Field, line.Content);
            return element;
        });
}
