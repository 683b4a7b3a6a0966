using Binding;
using Game.Clients;
using Game.Config;
using SVCore;

namespace Game.Ui;

/// <summary>What the player sees of a level's goal while he plays.</summary>
public sealed class UIHUDTopbarContext : BaseUIContext
{
    readonly BoolProperty _objectiveComplete = new();
    readonly CommandProperty<bool> _onObjectiveCompleted = new();
    readonly FloatProperty _objectivePhase = new();
    readonly StringProperty _objectiveProgress = new("");
    readonly SpriteProperty _objectiveIcon = new();
    readonly ListProperty<LevelConstraint> _constraints = new();
    ILevelTargetProgress? _progress;

    public sealed class LevelConstraint : BaseListElementData
    {
        readonly SpriteProperty _icon = new();
        readonly BoolProperty _failed = new();
        readonly ILevelConstraint? _constraint;

        public LevelConstraint() { }

        public LevelConstraint(ILevelConstraint constraint, LevelConstraintsDB icons)
        {
            _constraint = constraint;
            _icon.Value = icons.GetIcon(constraint.Constraint, small: true);
            UpdateStatus();
        }

        public void UpdateStatus() => _failed.Value = _constraint?.IsFailed() ?? false;
    }

    public void UpdateProgress(ILevelTargetProgress progress)
    {
        if (progress != _progress)
            _objectiveIcon.Value = GetContext<DatabasesContext>().LevelTargetsDB.GetIcon(progress.Target);
        _progress = progress;
        _objectiveProgress.Value = $"{progress.CurrentValue}/{progress.TargetValue}";
        _objectivePhase.Value = progress.TargetValue > 0 ? progress.CurrentValue / (float)progress.TargetValue : 1;
        var isNew = !_objectiveComplete.Value;
        _objectiveComplete.Value = progress.Estimated == 0;
        if (_objectiveComplete.Value && isNew)
            _onObjectiveCompleted.Invoke();
    }

    public void ApplyConstraints(IReadOnlyList<ILevelConstraint> constraints)
    {
        _constraints.Clear();
        foreach (var constraint in constraints)
            _constraints.Add(new(constraint, GetContext<DatabasesContext>().LevelConstraintsDB));
    }

    public void UpdateConstraintsStatuses()
    {
        foreach (var element in _constraints)
            element.UpdateStatus();
    }
}
