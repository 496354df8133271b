namespace Keel.Desktop.Tests.Render;

public sealed class PaceTests
{
    /// <summary>Machines by how long they need for the whole picture and for the rest of a frame, in milliseconds.</summary>
    [Theory]
    [InlineData(8, 10, 60, 1)]
    [InlineData(30, 10, 60, 0.85f)]
    [InlineData(90, 10, 60, 0.6f)]
    [InlineData(8, 33, 60, 1)]
    [InlineData(17, 10, 50, 1)]
    [InlineData(90, 10, 0, 1)]
    public void The_picture_shrinks_only_as_far_as_that_makes_frames_shorter(float picture, float rest, float pace, float usual)
    {
        var scale = new PictureScale();
        var seconds = new Dictionary<float, float>();
        float current = 1;
        for (float time = 0, frame; time < 300; time += frame)
        {
            // The monitor holds up whoever is faster.
            frame = Math.Max(Math.Max(picture * current * current, rest) / 1000, pace == 0 ? 0 : 1 / pace);
            // Loading a scene takes a few long frames now and then.
            if (time % 40 < 0.3f)
                frame = 0.1f;
            current = scale.Next(frame, pace);
            seconds[current] = seconds.GetValueOrDefault(current) + frame;
        }
        Assert.Equal(usual, seconds.MaxBy(static entry => entry.Value).Key);
        Assert.True(seconds[usual] > 250);
    }

    [Theory]
    [InlineData(0, 60)]
    [InlineData(30, 30)]
    [InlineData(75, 75)]
    [InlineData(90, 60)]
    [InlineData(120, 60)]
    [InlineData(144, 72)]
    [InlineData(165, 55)]
    public void The_pace_suits_the_monitor(int refreshRate, float pace) => Assert.Equal(pace, FramePace.For(60, refreshRate));
}
