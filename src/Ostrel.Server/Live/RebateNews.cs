using Ostrel.Server.Store;

namespace Ostrel.Server.Live;

/// <summary>What players got back last from the rebate machines, for those who log in later.</summary>
[SavedAs("RebateNews")]
public sealed class RebateNews
{
    public List<string> Lines { get; set; } = [];
}
