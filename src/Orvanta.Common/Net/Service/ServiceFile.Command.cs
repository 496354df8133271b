namespace Orvanta.Common.Net.Service;

public sealed partial class ServiceFile
{
    /// <summary>One command of the table.</summary>
    public sealed class Command
    {
        internal Command(byte serviceId, string serviceName, byte id, string name, Type? input, Type? output, long timeout, bool isPush)
        {
            ServiceId = serviceId;
            ServiceName = serviceName;
            Id = id;
            Name = name;
            InputType = input;
            OutputType = output;
            InputBodyType = Body.GuessType(input);
            OutputBodyType = Body.GuessType(output);
            Timeout = timeout;
            IsPush = isPush;
            FullId = (ushort)(serviceId << 8 | id);
            FullName = $"{serviceName}.{name}";
            FullInfo = $"[{FullId:X4}]{FullName}";
            PushHandler = $"OnService_{serviceName}_{name}";
        }

        public byte ServiceId { get; }

        public string ServiceName { get; }

        /// <summary>Number within the service.</summary>
        public byte Id { get; }

        public string Name { get; }

        /// <summary>Body of requests and pushes; null when they have no body.</summary>
        public Type? InputType { get; }

        /// <summary>Body of replies.</summary>
        public Type? OutputType { get; }

        public BodyType InputBodyType { get; }

        public BodyType OutputBodyType { get; }

        /// <summary>Milliseconds that a reply may take.</summary>
        public long Timeout { get; }

        /// <summary>The server sends it, not the client.</summary>
        public bool IsPush { get; }

        /// <summary>The number that packets carry.</summary>
        public ushort FullId { get; }

        /// <summary>Such as "Player.Auth".</summary>
        public string FullName { get; }

        /// <summary>Number and name for log lines.</summary>
        public string FullInfo { get; }

        /// <summary>Name of the methods that receive the command as a push.</summary>
        public string PushHandler { get; }

        public override string ToString() => FullInfo;
    }
}
