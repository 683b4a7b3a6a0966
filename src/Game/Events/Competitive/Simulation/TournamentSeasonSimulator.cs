using System.Linq;
using System.Reactive;
using System.Text;
using Engine;
using Varnholt.Tools;

namespace Game.Events;

/// <summary>
/// The rating of a season in which the player meets opponents made by chance. The same player meets the same ones in the same
/// season, and where they stand follows from the time alone: nothing of it is stored.
/// </summary>
public sealed class TournamentSeasonSimulator(uint playerSeed, TournamentOpponentsConfig bots, TournamentOpponentViewsDB views)
    : IDisposable
{
    static readonly CompetitorComparerBase _normalComparer = new CompetitorComparer();
    static readonly CompetitorComparerBase _finishComparer = new TournamentOpponentComparer();

    readonly XorShiftRandom _random = new();
    readonly CompetitorEntry _player = new();
    readonly ReactiveValue<int> _playerIndex = new();
    readonly Emitter<Unit> _changes = new();
    EventBotProfile _settings = new();
    TimeSpan _lastPrizeTime = TimeSpan.MaxValue, _prizeLowerBound;

    /// <summary>All competitors, the best first.</summary>
    public ReactiveList<ICompetitor> Rating { get; } = [];

    public IReadOnlyReactiveValue<int> PlayerIndex => _playerIndex;

    /// <summary>Told when a competitor has other points or another place.</summary>
    public IObservable<Unit> Changes => _changes;

    /// <summary>The season that is simulated; -1 before the first one.</summary>
    public int SeasonNumber { get; private set; } = -1;

    public bool IsInitialized => SeasonNumber >= 0;

    /// <summary>True while opponents are called by their profiles, for developers.</summary>
    public bool IsDebugMode { get; private set; }

    bool IsRaceForPlaces => _settings is { PrizePlaces: > 0, PointsTarget: > 0 };

    /// <summary>Begins a season with new opponents. The player stands at the top until the first <see cref="Advance"/>.</summary>
    public void Initialize(EventBotProfile settings)
    {
        _settings = settings;
        SeasonNumber = settings.SeasonNumber;
        Rating.Clear();
        Rating.Add(_player);
        _playerIndex.Value = 0;
        AddOpponents();
        FindPrizeTimes();
        Prod.Log($"Season {SeasonNumber} built");
    }

    /// <summary>Lets everybody play until a moment, and puts them in order.</summary>
    /// <param name="elapsed">The time since the player set off.</param>
    public void Advance(TimeSpan elapsed)
    {
        if (!IsInitialized)
            return;
        elapsed = Limit(elapsed);
        for (var i = 0; i < Rating.Count; i++)
        {
            (Rating[i] as ISimulatedCompetitor)?.Update(elapsed);
            var place = i;
            while (place > 0 && Compare(Rating[i], Rating[place - 1]) > 0)
                place--;
            Rating.Move(i, place);
        }
        _playerIndex.Value = Rating.IndexOf(_player);
        _changes.OnNext(default);
    }

    public void SetPlayerScore(CompetitorScore score)
    {
        _player.Score = score;
        if (!IsInitialized)
            return;
        var place = Rating.Where(one => one != _player).TakeWhile(one => Compare(_player, one) < 0).Count();
        Rating.Move(_playerIndex.Value, place);
        _playerIndex.Value = place;
        _changes.OnNext(default);
    }

    public void SetPlayerName(string name) => _player.Name = name;

    public void SetPlayerAvatar(Sprite? avatar) => _player.Avatar = avatar;

    public void SetDebugMode(bool isOn)
    {
        IsDebugMode = isOn;
        foreach (var opponent in Rating.OfType<IDebugNameable>())
            opponent.SetDebugMode(isOn);
    }

    public string GetRatingText()
    {
        var text = new StringBuilder();
        for (var i = 0; i < Rating.Count; i++)
            text.AppendLine($"{(Rating[i] == _player ? "> " : "")}#{i}: {Rating[i].Name} - {Rating[i].Score}");
        return text.ToString();
    }

    public void Dispose()
    {
        Rating.Clear();
        SeasonNumber = -1;
    }

    void AddOpponents()
    {
        var counts = CountOpponents();
        _random.Reseed(unchecked(playerSeed * (uint)SeasonNumber));
        var firstView = _random.NextInt(0, views.Views.Count);
        for (var difficulty = 0; difficulty < counts.Length; difficulty++)
        {
            if (counts[difficulty] < 1)
                continue;
            var profiles = bots.GetProfiles(difficulty, _settings.BotNameFilter);
            if (profiles.Count == 0)
            {
                Prod.LogError($"{_settings.Name} wants {counts[difficulty]} opponents of the difficulty {difficulty}, "
                    + $"but no profile of it is called \"{_settings.BotNameFilter}\". They stay away.");
                continue;
            }
            for (var i = 0; i < counts[difficulty]; i++)
                AddOpponent(profiles[_random.NextInt(0, profiles.Count)], firstView);
        }
    }

    void AddOpponent(TournamentBotProfile profile, int firstView)
    {
        var id = (uint)Rating.Count + 1;
        var view = views.Views[(firstView + Rating.Count - 1) % views.Views.Count];
        var seed = unchecked(playerSeed * id * (uint)(SeasonNumber + 1));
        var opponent = new TournamentOpponent(id, view.Name, seed, view.Avatar, profile, _settings);
        opponent.Initialize();
        opponent.SetDebugMode(IsDebugMode);
        Rating.Add(opponent);
    }

    /// <summary>How many opponents there are of each difficulty. The lowest that can be drawn gets those left over by rounding.</summary>
    int[] CountOpponents()
    {
        var weights = _settings.OpponentWeights;
        var sum = weights.Sum();
        var all = _settings.ParticipantsCount - 1;
        if (sum <= 0)
            return [];
        var counts = new int[weights.Count];
        for (var i = 0; i < counts.Length; i++)
            counts[i] = (int)MathF.Floor((float)Math.Floor(weights[i] * all / sum));
        var first = weights.TakeWhile(static weight => weight <= 0).Count();
        counts[first] += all - counts.Sum();
        return counts;
    }

    /// <summary>Finds out when the last place that wins something is taken, and when the place before it.</summary>
    void FindPrizeTimes()
    {
        _prizeLowerBound = TimeSpan.Zero;
        _lastPrizeTime = TimeSpan.MaxValue;
        if (!IsRaceForPlaces)
            return;
        var untaken = Enumerable.Repeat(TimeSpan.MaxValue, _settings.PrizePlaces);
        var finishes = Rating.OfType<ISimulatedCompetitor>().Select(static one => one.FinishTime).Concat(untaken).Order().ToArray();
        _lastPrizeTime = finishes[_settings.PrizePlaces - 1];
        if (_settings.PrizePlaces > 1)
            _prizeLowerBound = finishes[_settings.PrizePlaces - 2];
    }

    /// <summary>The time until which everybody plays: at most until the places of a race are taken, or the player has come in.</summary>
    TimeSpan Limit(TimeSpan elapsed)
    {
        var last = elapsed.Ticks;
        if (IsRaceForPlaces)
        {
            last = Math.Min(last, _lastPrizeTime.Ticks);
            if (_player.Score.Points >= _settings.PointsTarget)
                last = Math.Min(last, Math.Max(_player.Score.Time.Ticks, _prizeLowerBound.Ticks));
        }
        last = Math.Clamp(last, 0, _settings.Duration.Ticks);
        return TimeSpan.FromTicks(last - last % TimeSpan.TicksPerMillisecond);
    }

    int Compare(ICompetitor a, ICompetitor b)
    {
        var target = _settings.PointsTarget;
        var areOnTheWay = target < 1 || (a.Score.Points < target && b.Score.Points < target);
        return (areOnTheWay ? _normalComparer : _finishComparer).Compare(a, b);
    }
}
