// Events of scenes, mounts and the link to a match that are sent by name, though nothing reacts to them yet.
[assembly: UnheardCalls(
    "EndAnimation",
    "EndAniationEventF",
    "EndAnimationEventT",
    "FireBulletFinished",
    "ImmiedatelyFinishCD",
    "OnNetworkError",
    "OnNetworkLeaveChannel",
    "OnNetworkPlayerLeave",
    "On_TargetLock",
    "On_TargetUnLock",
    "On_TurretLock",
    "On_TurretShot",
    "On_TurretUnLock"
)]
