using System.Linq;
using Engine;
using Game.Models;
using Game.World;
using Varnholt.Tools;

namespace Game.Config;

public sealed partial class ClientSequenceJConfig
{
    [Flags]
    public enum NodeFlags
    {
        None = 0,

        /// <summary>Is there when the level begins, and sits already.</summary>
        HotStart = 1,

        /// <summary>Comes because the player has invited more guests.</summary>
        Extra = 2,

        /// <summary>Never loses patience.</summary>
        InfinityTimeouts = 4,

        /// <summary>Nobody else comes before this guest is on his way out.</summary>
        BlockOtherSpawns = 8,
    }

    /// <summary>Decides who really comes and when. Who has a trait that does not exist is left out.</summary>
    /// <param name="random">Draws orders and arrivals; all else comes from the chance that all of the game shares.</param>
    public DerandomizedSequence ConstructDerandomized(ClientTraitJDB traits, RestaurantConfig restaurant, LevelId level, System.Random random)
    {
        var sequence = new DerandomizedSequence();
        var elements = GetKnown(traits, level);
        for (var i = 0; i < elements.Count; i++)
        {
            var isHead = i + 1 < elements.Count && elements[i + 1].GroupWithPrevious;
            var trait = traits.GetById(elements[i].TraitId)!.ConstructDerandomized(restaurant, level, random);
            sequence.Nodes.Add(new(elements[i], trait, i > 0 ? sequence.Nodes[i - 1] : null, isHead, random));
        }
        sequence.Nodes.Sort(DerandomizedSequence.Compare);
        KeepDoublesApart(sequence.Nodes, traits);
        return sequence;
    }

    /// <summary>Whoever would look like somebody before him looks like the one of his kind who has not been seen for longest.</summary>
    static void KeepDoublesApart(List<DerandomizedSequence.DerandomizedNode> nodes, ClientTraitJDB traits)
    {
        var lastSeen = new Dictionary<ClientViewType, int>();
        for (var i = 0; i < nodes.Count; i++)
        {
            var trait = nodes[i].Trait;
            if (lastSeen.ContainsKey(trait.ViewType) && traits.GetById(trait.Id)!.Views is { Count: > 0 } looks)
                trait.ViewType = looks.MinBy(look => lastSeen.GetValueOrDefault(look, -1));
            lastSeen[trait.ViewType] = i;
        }
    }

    /// <summary>When the first of a group is missing, the next one leads it.</summary>
    List<ClientSequenceElement> GetKnown(ClientTraitJDB traits, LevelId level)
    {
        var known = new List<ClientSequenceElement>(_sequence.Length);
        Vector2Int? arrivalWithoutLeader = null;
        for (var i = 0; i < _sequence.Length; i++)
        {
            var element = _sequence[i];
            if (!element.GroupWithPrevious)
                arrivalWithoutLeader = null;
            if (traits.GetById(element.TraitId) == null)
            {
                Prod.LogWarning($"Level {level}: guest {i + 1} stays away, there is no trait \"{element.TraitId}\".");
                if (!element.GroupWithPrevious)
                    arrivalWithoutLeader = element.TimeToArrive;
                continue;
            }
            if (arrivalWithoutLeader is { } arrival)
                element = element with { GroupWithPrevious = false, TimeToArrive = arrival };
            arrivalWithoutLeader = null;
            known.Add(element);
        }
        return known;
    }

    /// <summary>The guests of one session, in the order in which they come.</summary>
    public sealed class DerandomizedSequence
    {
        public List<DerandomizedNode> Nodes { get; } = [];

        /// <summary>Of those who come at the same moment, groups are first.</summary>
        internal static int Compare(DerandomizedNode a, DerandomizedNode b)
        {
            var order = a.TimeToArrive.CompareTo(b.TimeToArrive);
            if (order == 0)
                order = string.CompareOrdinal(b.GroupId ?? "", a.GroupId ?? "");
            return order != 0 ? order : string.Compare(a.Trait.Id, b.Trait.Id, StringComparison.CurrentCulture);
        }

        /// <summary>One guest: what he is like, when he comes and where he goes.</summary>
        public sealed class DerandomizedNode
        {
            const float Certain = 100;   // percent

            /// <param name="previous">The guest whom the configuration names before this one.</param>
            /// <param name="isFollowed">The next one comes along with this guest.</param>
            internal DerandomizedNode(ClientSequenceElement element, ClientTraitJConfig.DerandomizedTrait trait, DerandomizedNode? previous, bool isFollowed, System.Random random)
            {
                Trait = trait;
                if (element.GroupWithPrevious && previous != null)
                {
                    GroupId = previous.GroupId;
                    TimeToArrive = previous.TimeToArrive > 0 ? previous.TimeToArrive + GroupSpawnPeriod : 0;
                }
                else
                {
                    GroupId = isFollowed ? NewId() : null;
                    TimeToArrive = RandomTools.RandomFloat(element.TimeToArrive.X, element.TimeToArrive.Y, random);
                }
                if (GroupId == null)
                {
                    OrderPreDish = Roll(element.PreDishChance);
                    UseVending = Roll(element.VendingChance);
                    UsePhotoZone = Roll(element.PhotoChance);
                    UseToilet = Roll(element.ToiletChance);
                    UseBuffet = Roll(element.BuffetChance);
                }
                UseHeater = GroupId != null && GroupId == previous?.GroupId ? previous.UseHeater : Roll(element.HeaterChance);
                if (TimeToArrive <= 0)
                    Flags = NodeFlags.HotStart;
            }

            public string Id { get; private set; } = NewId();

            /// <summary>None for who comes alone.</summary>
            public string? GroupId { get; set; }

            public ClientTraitJConfig.DerandomizedTrait Trait { get; }

            public NodeFlags Flags { get; set; }

            /// <summary>Seconds after the level has begun.</summary>
            public float TimeToArrive { get; }

            public bool OrderPreDish { get; set; }
            public bool UseVending { get; set; }
            public bool UsePhotoZone { get; set; }
            public bool UseToilet { get; set; }

            /// <summary>The whole group warms up, or nobody of it.</summary>
            public bool UseHeater { get; set; }

            public bool UseBuffet { get; set; }

            /// <summary>Where a guest sits who is there from the start; any place that suits when it is not given.</summary>
            public string? AutoTableId { get; set; }

            /// <summary>Another guest who is just like this one.</summary>
            public DerandomizedNode Clone()
            {
                var copy = (DerandomizedNode)MemberwiseClone();
                copy.Id = NewId();
                return copy;
            }

            static string NewId() => Guid.NewGuid().ToString("N");

            /// <summary>Nobody does what has no chance at all.</summary>
            static bool Roll(int chance) => chance > 0 && RandomTools.RandomChance((float)chance, Certain);
        }
    }
}
