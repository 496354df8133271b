using System.Collections.Frozen;
using System.Globalization;
using System.Xml.Linq;

namespace Orvanta.Common.Net.Service;

/// <summary>
/// The command table: which commands each service has, under which numbers they travel, what their bodies are and how
/// long a reply may take. Both ends read the same file.
/// </summary>
public sealed partial class ServiceFile
{
    /// <summary>Milliseconds that a reply may take when the file says nothing else.</summary>
    public const long DefaultTimeout = 12000;

    private readonly string _name;
    private readonly Lazy<Tables> _tables;

    /// <summary>A file of the configuration folder, read on the first look-up.</summary>
    public ServiceFile(string xmlfile)
    {
        _name = xmlfile;
        // After a failure the next look-up tries again.
        _tables = new Lazy<Tables>(() => Read(Util.LoadXmlConfig(xmlfile)), LazyThreadSafetyMode.PublicationOnly);
    }

    /// <param name="name">Names the table in error texts.</param>
    public ServiceFile(string name, XElement root)
    {
        _name = name;
        _tables = new Lazy<Tables>(Read(root));
    }

    public IReadOnlyCollection<Command> Commands => _tables.Value.ById.Values;

    /// <exception cref="ArgumentException">The table has no command of that full name, such as "Player.Auth".</exception>
    public Command this[string name] =>
        _tables.Value.ByName.GetValueOrDefault(name) ?? throw new ArgumentException($"unknown command with name {name} in file {_name}");

    /// <exception cref="ArgumentException">The table has no command of that number.</exception>
    public Command this[ushort id] =>
        _tables.Value.ById.GetValueOrDefault(id) ?? throw new ArgumentException($"unknown command with id 0X{id:X4} in file {_name}");

    private static Tables Read(XElement root)
    {
        string[] namespaces = root.Attribute("namespaces")?.Value.Split('|') ?? [];
        long rootTimeout = Timeout(root) ?? DefaultTimeout;
        var byId = new Dictionary<ushort, Command>();
        var services = new HashSet<byte>();
        foreach (XElement service in root.Elements("service"))
        {
            byte serviceId = Id(service);
            string serviceName = Required(service, "name");
            if (!services.Add(serviceId))
            {
                Log.Default.WarnFormat("duplicate command {0:X2}/{1}", serviceId, serviceName);
                continue;
            }
            long serviceTimeout = Timeout(service) ?? rootTimeout;
            foreach (XElement element in service.Elements("command"))
            {
                var command = new Command(
                    serviceId,
                    serviceName,
                    Id(element),
                    Required(element, "name"),
                    Util.GetType(Required(element, "input"), namespaces),
                    Util.GetType(Required(element, "output"), namespaces),
                    Timeout(element) ?? serviceTimeout,
                    isPush: element.Attribute("from")?.Value == "server"
                );
                if (!byId.TryAdd(command.FullId, command))
                    Log.Default.WarnFormat("duplicate command {0:X2}/{1}", serviceId, serviceName);
            }
        }
        return new Tables(byId.ToFrozenDictionary(), byId.Values.ToFrozenDictionary(command => command.FullName));
    }

    private static string Required(XElement element, string attribute) =>
        element.Attribute(attribute)?.Value ?? throw new InvalidDataException($"{element.Name} without {attribute}: {element}");

    private static byte Id(XElement element) => byte.Parse(Required(element, "id"), NumberStyles.HexNumber);

    /// <summary>The element's own time-out; null when it has none or says -1.</summary>
    private static long? Timeout(XElement element) =>
        element.Attribute("timeout") is { } value && long.Parse(value.Value) is var timeout and not -1 ? timeout : null;

    private sealed record Tables(FrozenDictionary<ushort, Command> ById, FrozenDictionary<string, Command> ByName);
}
