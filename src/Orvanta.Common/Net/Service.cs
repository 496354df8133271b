using Orvanta.Common.Net.Service;

namespace Orvanta.Common;

/// <summary>The command table that client and server share.</summary>
public static class Service
{
    public static ServiceFile CommonService { get; set; } = new("common-service.xml");
}
