-- A demo of each skill on a 4 by 4 board. The first line is the board: b, r, g, y, p and o are the pieces' colours.
-- The others are played one after another; the cells are numbered from 1 to 16, row by row. Spaces separate what happens in
-- turn, commas what happens together:
--     hit 6 2,5,7,10   pieces burst
--     paint b 1,3 9    they change colour
--     put boom 6       they become special: rocket, boom, lightning, cross, mushroom, note, dart
--     swap 2-6 7-11    two swap places
--     push 1 3         a row moves on by one
--     lift 1,8,14      they float up and away
return {
    [101] = { "bgrygbprrpgbybog", "hit 2 13 8 3 16 5 11 9 15" },
    [102] = { "brgyygbrrbyggrbp", "put rocket 6", "put boom 3", "put lightning 12", "put cross 13", "hit 5,6,7,8" },
    [103] = { "brgyygbrrbpygrbp", "paint g 2,7 1,10 9,13", "hit 1,2,3,5,7,9,10,13,14" },
    [104] = { "brgyybgrrgbyobrb", "hit 1 6 11 14 16" },
    [106] = { "brgyygbrrbpygrbp", "put dart 6,11", "hit 6,2,10,14 11,9,10,12", "put dart 7", "hit 7,3,15 5,8" },
    [107] = { "brgyygbrrbpygrbp", "hit 6 2,5,7,10 1,3,9,11,14" },
    [108] = { "brgyygbrrbpygrbp", "hit 13 14 15 16" },
    [109] = { "brgyygbrrbpygrbp", "hit 6,2,5,7,10 12,8,11,16 13,9,14 3,4" },
    [110] = { "brgyygbrrbpygrbp", "hit 7 3,6,8,11 5,15" },
    [111] = { "brgyygbrrbpygrbp", "paint b 2,8,9,14", "hit 1,2,7,8,9,10,14,15", "paint y 3,6,13" },
    [112] = { "brgyygbrrbpygrbp", "paint b 6 2,5,7,10", "put boom 7", "hit 2,3,5,6,7,8,10,11,12" },
    [113] = { "brgybbgrrgbygrbp", "swap 3-7", "swap 3-7", "swap 11-7", "hit 5,6,7 1,2,3,9,10,11 13,14,15" },
    [114] = { "brgyygbrrbpygrbp", "hit 1,6,11,16 4,7,10,13", "paint b 2,8 9,14" },
    [116] = { "rbggbrybyrgopgyp", "swap 2-6", "hit 2,6 10", "swap 7-11", "hit 3,7 4", "swap 8-12", "hit 8,16" },
    [117] = { "brgyygbrrbpygrbp", "lift 2,8,9,14 1,7,10,15" },
    [118] = { "rbbgbrgyggbypoyr", "swap 1-5", "hit 1,2,3", "swap 7-11", "hit 7 9,10 11" },
    [119] = { "brgyygbrrbpygrbp", "paint b 2 4", "paint y 6 8", "paint r 10 12", "hit 1,2,5,6,9,10" },
    [120] = { "brgyygbrrbpygrbp", "hit 6,1,2,3,5,7,9,10,11", "push 4", "hit 13,14,15,16", "put rocket 8" },
    [121] = { "brgyygbrrbpygrbp", "put mushroom 6,7,10,11", "hit 6,7,10,11 2,3,5,8,9,12,14,15" },
    [122] = { "brgyybrggyrbpgoy", "push 2", "push 3", "hit 2,6,10 3,7,11" },
    [123] = { "brgyygbrrbpygrbp", "hit 6,1,2,3,5,7,9,10,11 4,8,12,13,14,15" },
    [124] = { "rbggbrybyrgopgyp", "swap 2-6", "hit 2,6,10", "swap 7-11", "hit 3,4,7" },
    [125] = { "brgyygbrrbpygrbp", "put mushroom 7", "hit 7 1,10,15" },
    [126] = { "brgyygbrrbpygrbp", "hit 5,6,7,8", "hit 2,10,14", "hit 1,11,16" },
    [127] = { "brgyygbrrbpygrbp", "lift 2,8,9,14", "put rocket 2", "put boom 9", "put rocket 14" },
    [128] = { "brgyygbrrbpygrbp", "paint o 1 6 11 16", "paint o 4 7 10 13", "hit 1,6,11,16,4,7,10,13" },
    [129] = { "byrgrgbpygbroprb", "hit 2 3 4", "hit 9 10 11 12" },
    [130] = { "brbygbrgbrgyrgbr", "swap 2-5", "swap 6-1", "swap 9-4", "hit 2,6 4,3" },
    [131] = { "brgyygbrrbpygrbp", "hit 13 9 5 1", "hit 15 11 7 3", "hit 16 12 8 4" },
    [132] = { "brgbygryrbpbgrbp", "hit 1 2 3 4", "hit 10 11 12" },
    [133] = { "brgyygbrrbpygrbp", "put note 6,12", "hit 6,1,3,9,11 12,7,15", "put note 13", "hit 13,10,4" },
    [139] = { "brgyygbrrbpygrbp", "paint g 2 5 7 10 1 3 9 11", "hit 1,2,3,5,6,7,9,10,11" },
}
