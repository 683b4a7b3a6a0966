using Binding.Base;
using Game.World;

namespace Game.Ui;

/// <summary>Where things that fly across the screen land.</summary>
public class ParticleTargetProperty(ParticleTargetData? startValue = null) : Property<ParticleTargetData?>(startValue);
