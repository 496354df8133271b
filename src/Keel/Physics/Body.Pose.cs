/*
 * Keeps the body's true pose apart from the one its node shows. BeginStep saves the true pose as
 * the previous one and puts it into the node; between steps ShowBetweenSteps writes a blend of the
 * two. FollowNode detects writes by others by comparing the node with the pose last shown, so each
 * write to the node from here must end in RememberShown, or it would be taken for a move.
 */
using System.Numerics;

namespace Keel;

public sealed partial class Body
{
    private Vector3 _position,
        _previousPosition,
        _shownPosition,
        _submittedCentre;
    private Quaternion _rotation,
        _previousRotation,
        _shownRotation;
    private FrozenAxes _submittedFrozen;
    private int _shownVersion;
    private bool _wasMoved;

    /// <summary>
    /// The true position of the node. Set during a step, the move is drawn smoothly like any other; set at another time, it
    /// is a jump. Moving the node itself does the same.
    /// </summary>
    public Vector3 Position
    {
        get => TruePose.Position;
        set
        {
            Node.Position = value;
            // FollowNode alone would miss a value equal to the drawn position, which looks like no
            // move although the true position differs.
            MoveTo(value, Rotation);
        }
    }

    /// <inheritdoc cref="Position"/>
    public Quaternion Rotation
    {
        get => TruePose.Rotation;
        set
        {
            Node.Rotation = value;
            MoveTo(Position, Node.Rotation);
        }
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Pose TruePose
    {
        get
        {
            if (Solved is null)
                return Node.WorldPose;
            FollowNode();
            return new Pose(_position, _rotation, Node.WorldPose.Scale);
        }
    }

    /// <summary>Jumps there without being drawn on the way, also during a step.</summary>
    public void Teleport(Vector3 position, Quaternion rotation)
    {
        (Position, Rotation) = (position, rotation);
        (_previousPosition, _previousRotation) = (_position, _rotation);
    }

    internal void BeginStep()
    {
        // Must come before Show, which would overwrite a pose that somebody else has put into the
        // node.
        FollowNode();
        (_previousPosition, _previousRotation) = (_position, _rotation);
        Show(_position, _rotation);
    }

    internal void ShowBetweenSteps(float fraction)
    {
        FollowNode();
        Show(Vector3.Lerp(_previousPosition, _position, fraction), Quaternion.Lerp(_previousRotation, _rotation, fraction));
    }

    /// <summary>Takes over what somebody has written into the node since the body last did.</summary>
    internal void FollowNode()
    {
        if (_shownVersion == Node.PoseVersion)
            return;
        Pose pose = Node.WorldPose;
        _shownVersion = Node.PoseVersion;
        // The node may hold a blended pose, so only the part that was changed is taken over. With
        // x drawn at 2.5 and truly at 4, turning the node leaves the true x at 4.
        bool moved = pose.Position != _shownPosition,
            turned = pose.Rotation != _shownRotation;
        if (moved || turned)
            MoveTo(moved ? pose.Position : _position, turned ? pose.Rotation : _rotation);
    }

    /// <summary>
    /// What was submitted before no longer counts: the first Submit sends the pose, and the frozen
    /// axes if there are any.
    /// </summary>
    private void StartAtNode()
    {
        _submittedFrozen = FrozenAxes.None;
        _wasMoved = true;
        _position = _previousPosition = Node.Position;
        _rotation = _previousRotation = Node.Rotation;
        RememberShown();
    }

    private void MoveTo(Vector3 position, Quaternion rotation)
    {
        if (Solved is null)
            return;
        (_position, _rotation, _wasMoved) = (position, rotation, true);
        // With both poses equal there is nothing to blend, which makes the move a jump. During a
        // step the previous pose stays, and frames blend from it.
        if (!Engine.Physics.IsStepping || !IsStarted)
            (_previousPosition, _previousRotation) = (position, rotation);
        RememberShown();
        Engine.Physics.Index.MarkStale();
    }

    private void Show(Vector3 position, Quaternion rotation)
    {
        if (position == _shownPosition && rotation == _shownRotation)
            return;
        Node.WorldPose = new Pose(position, rotation, Node.WorldPose.Scale);
        RememberShown();
    }

    private void RememberShown()
    {
        (_shownPosition, _shownRotation, _) = Node.WorldPose;
        _shownVersion = Node.PoseVersion;
    }
}
