/*
 * Reads the table line by line and builds one XML tree, with a service element for each service
 * and the commands inside it. ToXml makes an instance for a single run; Read splits a line into
 * cells, and Add checks them and appends the command. An error goes to the callback and the run
 * continues, so one pass reports the errors of many lines.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Orvanta.Common.Net.Service;

/// <summary>
/// Turns content/tables/commands.tsv, which people edit, into the command table that <see cref="ServiceFile"/> reads.
/// </summary>
public sealed class CommandList
{
    private static readonly string[] s_columns = ["id", "command", "from", "body", "reply", "timeout", "note"];
    private static readonly string[] s_namespaces = ["Orvanta.Common.proto", "System"];

    private readonly XElement _root = new("services", new XAttribute("namespaces", string.Join('|', s_namespaces)));
    private readonly Dictionary<string, XElement> _services = [];
    /// <summary>
    /// Holds numbers and full names together; they cannot collide, because a name contains a dot
    /// and a number is four hexadecimal digits.
    /// </summary>
    private readonly HashSet<string> _taken = [];
    private readonly Action<int, string> _onError;
    private int _line;

    private CommandList(Action<int, string> onError) => _onError = onError;

    /// <param name="onError">Called with the number of a line, from 1, and its error.</param>
    /// <returns>The table; it lacks the lines that have errors.</returns>
    public static XElement ToXml(IEnumerable<string> lines, Action<int, string> onError)
    {
        var list = new CommandList(onError);
        foreach (string line in lines)
            list.Read(line);
        return list._root;
    }

    private void Read(string line)
    {
        // Counted before anything is skipped, so that blank lines and comments don't shift the
        // reported numbers.
        _line++;
        if (line.Length == 0 || line[0] == '#')
            return;
        string[] cells = line.Split('\t');
        if (cells.SequenceEqual(s_columns))
            return;
        // Empty cells at the end can be left out.
        if (cells.Length >= 3 && cells.Length < s_columns.Length)
            cells = [.. cells, .. Enumerable.Repeat("", s_columns.Length - cells.Length)];
        string? error = cells is [var id, var command, var from, var body, var reply, var timeout, _]
            ? Add(id, command.Split('.'), from, body, reply, timeout)
            : $"a line has the cells {string.Join(", ", s_columns)}";
        if (error is not null)
            _onError(_line, error);
    }

    /// <summary>Adds a command, or returns what is wrong with it.</summary>
    private string? Add(string id, string[] name, string from, string body, string reply, string timeout)
    {
        if (name.Length != 2)
            return "a command is a service and a name joined by a dot";
        // The length is checked too, because the parser alone would accept a shorter number such
        // as 1f.
        if (id.Length != 4 || !ushort.TryParse(id, NumberStyles.AllowHexSpecifier, null, out _))
            return $"{id} is not four hexadecimal digits";
        // A number or name stays taken even if a later check rejects its line, so another line
        // that repeats it is reported as well.
        if (!_taken.Add(id))
            return $"the number {id} is taken";
        if (!_taken.Add($"{name[0]}.{name[1]}"))
            return $"{name[0]}.{name[1]} is there already";
        if (from is not ("client" or "server"))
            return $"a command comes from the client or the server, not from {from}";
        if (timeout.Length > 0 && !uint.TryParse(timeout, out _))
            return $"{timeout} is no number of milliseconds";
        foreach (string type in new[] { body, reply })
            if (type.Length > 0 && Util.GetType(type, s_namespaces) is null)
                return $"there is no type {type}";

        // The element is made only once the checks above have passed, so a rejected line leaves no
        // empty service behind.
        if (!_services.TryGetValue(name[0], out XElement? service))
        {
            service = new XElement("service", new XAttribute("id", id[..2]), new XAttribute("name", name[0]));
            _services.Add(name[0], service);
            _root.Add(service);
        }
        // The first accepted line of a service fixes its two leading digits: after 0a01 the
        // service has id 0a and the command 01, and 0b02 under the same service is refused.
        if (service.Attribute("id")!.Value != id[..2])
            return $"the numbers of {name[0]} begin with {service.Attribute("id")!.Value}";
        service.Add(
            new XElement(
                "command",
                new XAttribute("id", id[2..]),
                new XAttribute("name", name[1]),
                new XAttribute("from", from),
                new XAttribute("input", body),
                new XAttribute("output", reply),
                timeout.Length > 0 ? new XAttribute("timeout", timeout) : null
            )
        );
        return null;
    }
}
