return {
    -- Interstitials: "cups,level;..." from many cups to few games between two of them.
    interConst = "1700,3;2900,2;3800,1",
    climbLadderUnlockCup = 400,
    guidanceMatchstickMenState = 0,
    -- Popups that count against the day's budget: how many wait at once, how many are shown in a day.
    popupLimit = 3,
    popupTimesLimit = 6,
    inviteFriendsCupLevel = "200",
    friendsInviteRewards1 = "1,500",
    friendsInviteRewards2 = "1,1000|20016,1",
}
