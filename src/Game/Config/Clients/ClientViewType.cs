using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>Who a guest looks like. Each look is one person: nobody meets his double in a level.</summary>
[JsonConverter(typeof(SafeEnumConverter))]
public enum ClientViewType
{
    Unknown = 0,
    Girl1 = 10, Girl2, Girl3, Girl4, Girl5, Girl6, Girl7, Girl8, Girl9, Girl10,
    Man1 = 20, Man2, Man3, Man4, Man5, Man6, Man7, Man8, Man9, Man10,
    Teenager1 = 30, Teenager2, Teenager3, Teenager4, Teenager5,
    OldMan1 = 35, OldMan2, OldMan3, OldMan4, OldMan5,
    Hippie1 = 40, Hippie2, Hippie3, Hippie4, Hippie5,
    Clerk1 = 45, Clerk2, Clerk3, Clerk4, Clerk5,
    Hipster1 = 50, Hipster2, Hipster3, Hipster4, Hipster5,
    Vip1 = 100, Vip2, Vip3, Vip4, Vip5,
}
