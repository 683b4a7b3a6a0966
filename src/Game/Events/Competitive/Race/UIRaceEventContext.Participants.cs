using Binding;
using Engine;
using Engine.Streams;

namespace Game.Events;

public sealed partial class UIRaceEventContext
{
    /// <summary>A lane with the competitor who races in it.</summary>
    public sealed class ParticipantData : BaseListElementData
    {
        readonly StringProperty _name = new("");
        readonly SpriteProperty _avatar = new();
        readonly BoolProperty _isPlayer = new(), _isLast = new(), _hasPrize = new();
        readonly IntProperty _score = new(), _rank = new(1), _index = new();
        readonly FloatProperty _progress = new();
        readonly TransformProperty _prizePosition = new();
        readonly CommandProperty _prizeClick = new();

        /// <summary>The competitor's place, counted from 1.</summary>
        public int Rank => _rank.Value;

        /// <summary>Where the lane shows its prize.</summary>
        public Transform? PrizePosition => _prizePosition.Value;

        /// <summary>Taps on the prize, told with the number of the lane.</summary>
        public IObservable<int> ObservePrizeClick() => _prizeClick.Select(_ => _index.Value);

        public void SetParticipant(string name, Sprite? avatar, int index, bool isPlayer, bool isLast)
        {
            _name.Value = name;
            _avatar.Value = avatar;
            _index.Value = index;
            _isPlayer.Value = isPlayer;
            _isLast.Value = isLast;
        }

        /// <param name="progress">The way that is behind the competitor; at 1 he has crossed the line.</param>
        public void SetProgress(int score, float progress)
        {
            _score.Value = score;
            _progress.Value = progress;
        }

        public void SetRank(int rank, bool hasPrize)
        {
            _rank.Value = rank;
            _hasPrize.Value = hasPrize;
        }
    }
}
