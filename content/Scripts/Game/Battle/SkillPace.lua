-- Characters whose skills would take too long at the usual speed, and how many times faster they run.
return {
    [103] = 2, [104] = 1.7, [109] = 1.2, [111] = 1.5, [112] = 1.9, [114] = 2.4, [117] = 1.7, [119] = 1.2, [120] = 1.8, [125] = 1.2, [126] = 1.7,
    [127] = 2.3, [128] = 1.5, [129] = 1.5,
}
