using Orvanta.Common.Net.Service;

namespace Orvanta.Common;

/// <summary>The command table that client and server share.</summary>
public static class Service
{
    public static ServiceFile CommonService
    {
        get => Scope.Program.Get(static () => new ServiceFile("common-service.xml"));
        set => Scope.Program.Set(value);
    }
}
