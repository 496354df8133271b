/*
 * Turns the written values of a track into typed ones once, when an Animator binds a clip, so that
 * playing only looks up and mixes. Bind picks a setter and a mix by the setting's name and type,
 * Of parses the values, and the nested Channel finds the keys around a time and sets the result.
 */
using System.Numerics;

namespace Keel;

/// <summary>A track bound to the node or component that it moves.</summary>
internal abstract class ClipChannel
{
    public abstract void Sample(float time);

    /// <summary>Null if the node has no such setting, or the setting is of a kind that can't be moved.</summary>
    public static ClipChannel? Bind(ClipTrack track, Node node)
    {
        switch (track.Setting.ToLowerInvariant())
        {
            case "at":
                return Of<Vector3>(track, v => node.LocalPosition = v, Vector3.Lerp);
            case "angles":
                return Of<Vector3>(track, v => node.LocalAngles = v, Vector3.Lerp);
            case "scale":
                return Of<Vector3>(track, v => node.LocalScale = v, Vector3.Lerp);
            case "active":
                return Of<bool>(track, v => node.Active = v, null);
        }
        // The first component with the setting decides: if its type can't be moved the result is
        // null, and later ones aren't tried.
        foreach (Component component in node.Components)
        {
            if (ComponentClass.Of(component.GetType()).Find(track.Setting) is not { } member)
                continue;
            return member.Type == typeof(float) ? Of(track, member.Setter<float>(component), float.Lerp)
                : member.Type == typeof(Vector2) ? Of(track, member.Setter<Vector2>(component), Vector2.Lerp)
                : member.Type == typeof(Vector3) ? Of(track, member.Setter<Vector3>(component), Vector3.Lerp)
                : member.Type == typeof(Color) ? Of(track, member.Setter<Color>(component), Color.Mix)
                : member.Type == typeof(int) ? Of(track, member.Setter<int>(component), MixWhole)
                : member.Type == typeof(bool) ? Of(track, member.Setter<bool>(component), null)
                : member.Type == typeof(string) ? Of(track, member.Setter<string>(component), null)
                : null;
        }
        return null;
    }

    /// <summary>
    /// Rounds halves to the even number: 0 to 5 at half way is 2.5 and gives 2.
    /// </summary>
    private static int MixWhole(int a, int b, float t) => (int)MathF.Round(a + (b - a) * t);

    /// <summary>
    /// Must agree with the switch in Bind, because ClipSet.Check judges a track's values by these
    /// types.
    /// </summary>
    public static Type? NodeSettingType(string setting) =>
        setting.ToLowerInvariant() switch
        {
            "at" or "angles" or "scale" => typeof(Vector3),
            "active" => typeof(bool),
            _ => null,
        };

    private static Channel<T>? Of<T>(ClipTrack track, Action<T> set, Func<T, T, float, T>? mix)
    {
        var values = new T[track.Values.Length];
        for (int i = 0; i < values.Length; i++)
        {
            if (ValueReader.ReadPlain(typeof(T), track.Values[i]) is not T value)
                return null;
            values[i] = value;
        }
        return new Channel<T>(track, values, set, mix);
    }

    /// <summary>Without a mix, a value holds until the next one.</summary>
    private sealed class Channel<T>(ClipTrack track, T[] values, Action<T> set, Func<T, T, float, T>? mix) : ClipChannel
    {
        /// <summary>
        /// Index of the key last set; -1 matches none, so the first sample sets a value.
        /// </summary>
        private int _held = -1;

        public override void Sample(float time)
        {
            float[] times = track.Times;
            int i = 0;
            // Stops at the last key that is due. Of keys with equal times the later wins, so a
            // value can jump.
            while (i + 1 < times.Length && times[i + 1] <= time)
                i++;
            if (mix == null)
            {
                if (i != _held)
                    set(values[i]);
                _held = i;
                return;
            }
            // Outside the keys the nearest value holds. Past this test times[i + 1] > time >
            // times[i], so the divisor is above zero.
            if (i + 1 == times.Length || time <= times[i])
                set(values[i]);
            else
                set(mix(values[i], values[i + 1], track.Ease.At((time - times[i]) / (times[i + 1] - times[i]))));
        }
    }
}
