-- The looks of the ladder events: a picture name for each part of the screens.
local parts = {
    "MainEnterBtn", "title", "Integral", "bg", "PullUp", "PullUpFill", "PullUpBtn", "PullUpArrow", "PullUpText",
    "ProgressBG", "ProgressFull", "ProgressPoint", "ProgressPoint_OK", "ProgressNode", "ProgressNode_Ok",
    "ProgressAcross", "ProgressAcross_Ok", "ProgressRate", "PHB_D1Bg", "PHB_D1Text", "PHB_Top", "PHB_Bg",
    "PullUp_img", "Bottom_img", "FixM_img", "Fly_L", "Fly_R",
}

local rows = { key = "Id" }
for i, name in ipairs { "Beanstalk", "Cloud Stairs" } do
    local row = { Id = i, Name = name }
    for _, part in ipairs(parts) do
        row[part] = ("Ladder%d_%s"):format(i, part)
    end
    rows[i] = row
end
return rows
