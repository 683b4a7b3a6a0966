using Binding.Base;
using Engine;

namespace Binding;

// The plain kinds of value that a view model shows. Those that carry more than a value have files of their own.

public class BoolProperty(bool startValue = false) : Property<bool>(startValue);

public class IntProperty(int startValue = 0) : Property<int>(startValue);

public class LongProperty(int startValue = 0) : Property<long>(startValue);

public class FloatProperty(float startValue = 0) : Property<float>(startValue);

public class StringProperty(string? startValue = null) : Property<string?>(startValue);

public class Vector2Property(Vector2 startValue = default) : Property<Vector2>(startValue);

public class RectProperty(Rect startValue = default) : Property<Rect>(startValue);

/// <summary>A rotation. It is all zeros at first, which is no rotation at all.</summary>
public class QuaternionProperty(Quaternion startValue = default) : Property<Quaternion>(startValue);

public class TransformProperty(Transform? startValue = null) : Property<Transform?>(startValue);

public class TextureProperty(Sprite? startValue = null) : Property<Sprite?>(startValue);

public class MaterialProperty(Material? startValue = null) : Property<Material?>(startValue);
