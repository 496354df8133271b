/*
 * Runs the camera films of a mission. StartAction hands the sequence from StartMove to the Cinema,
 * along with what to do at the end, which includes Finish so that the mission can go on. The kinds
 * differ in their sequence: a flight through points, still views with story lines, or a path
 * stored in a template. The first two read and check their data in the constructor, before any
 * film starts.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>Plays a film, and finishes when the player has the camera back.</summary>
internal abstract class ActionCamera : PVEAction
{
    protected Cinema Cinema => Mission.Screen.Cinema;

    public override void StartAction() => Cinema.Play(StartMove(), Finish);

    /// <summary>
    /// The waits are the pauses between the steps of the film, and the Cinema runs through them.
    /// </summary>
    protected abstract IEnumerable<Wait> StartMove();
}

/// <summary>A fly-over, from the player's view or from a place of its own.</summary>
internal sealed class ActionCameraMovie : ActionCamera
{
    private readonly CameraAnimation _flight;
    private readonly Vector3 _fromPosition,
        _fromAngles;

    public ActionCameraMovie(ActionValue data)
    {
        Vector3[] points = data["targetPos"].List(static point => point.Point, atLeast: 1);
        // One speed is needed for each point; delays may be left out, but if given they must cover
        // the points too.
        float[] speeds = data["speed"].Numbers(atLeast: points.Length);
        if (speeds.Min() <= 0)
            throw new FormatException("a speed is not above 0");
        float[] delays = data["delay"].Optional?.Numbers(atLeast: points.Length) ?? [];
        _flight = new CameraAnimation(points, speeds, delays, data["lookAtPoints"].OptionalList(static point => point.Point));
        // A missing position becomes the zero vector, which StartMove reads as no place of its
        // own.
        _fromPosition = data["cameraFromPos"].Optional?.Point ?? default;
        _fromAngles = data["cameraFromAngle"].Optional?.Point ?? default;
    }

    /// <summary>
    /// Without a start position the flight sets out from the present view, and the start angles are
    /// not used.
    /// </summary>
    protected override IEnumerable<Wait> StartMove() =>
        (_fromPosition == default ? [] : Cinema.MoveCameraToTargetPoint(_fromPosition, Angles.ToRotation(_fromAngles))).Concat(
            _flight.Play(Cinema)
        );
}

/// <summary>Still views with fades between them, each with a line of the story if it has one.</summary>
internal sealed class ActionCameraMove : ActionCamera
{
    private const float FadeSeconds = 1;

    private readonly Vector3[] _places,
        _angles;
    private readonly float[] _stays;
    private readonly long[] _lineIds;
    /// <summary>
    /// Index of the next line to tell. It rises with each view, even one without a line, which
    /// keeps lines and views in step.
    /// </summary>
    private int _told;

    public ActionCameraMove(ActionValue data)
    {
        _places = data["targetPos"].List(static point => point.Point, atLeast: 1);
        _stays = data["delay"].Numbers(atLeast: _places.Length);
        // Angles and lines may be fewer than the places. A place without angles passes null for
        // the rotation, and one without a line stays silent.
        _angles = data["cameraAngles"].OptionalList(static angles => angles.Point);
        _lineIds = data["dialogIds"].OptionalList(static id => id.Id);
    }

    /// <summary>Whoever skips the film still hears the line that was due: it may say what to do.</summary>
    public override void StartAction() =>
        Cinema.Play(
            StartMove(),
            () =>
            {
                // If the film is skipped during the second stay, two lines have been told and this
                // tells the third. After a full run the index is past the last place, so only a
                // surplus line would be told here.
                TellNext();
                Finish();
            }
        );

    protected override IEnumerable<Wait> StartMove()
    {
        for (int i = 0; i < _places.Length; i++)
        {
            foreach (
                Wait wait in Cinema.MoveCameraToTargetPoint(
                    _places[i],
                    i < _angles.Length ? Angles.ToRotation(_angles[i]) : null,
                    FadeSeconds
                )
            )
                yield return wait;
            // The line comes once the camera has arrived and before the stay, so it can be read
            // during that view.
            TellNext();
            yield return Wait.Seconds(_stays[i]);
        }
    }

    private void TellNext()
    {
        // Past the end of the list the id is 0, which stands for no line. An id without a story
        // entry is passed over as well.
        if (_lineIds.ElementAtOrDefault(_told++) is not 0 and long id && StoryLines.GetDialogDataById(id) is { } line)
            Mission.Screen.Story.ShowStoryDialog(line, null);
    }
}

/// <summary>Flies along the <see cref="CameraPath"/> of a template.</summary>
internal sealed class ActionCameraMovePath(ActionValue data) : ActionCamera
{
    private readonly string _template = "Prefabs/CameraMovePath/" + data.Text;

    /// <summary>
    /// A missing template, or one without a path, gives an empty film instead of an error. The
    /// spawned path hangs below the mission's node.
    /// </summary>
    protected override IEnumerable<Wait> StartMove() =>
        Mission.Engine.Assets.Template(_template)?.Spawn(Mission.Node).Get<CameraPath>()?.Play(Cinema) ?? [];
}
