-- A battle ended by the server finishes in the same way.
return require("Game/Battle/States/SurrenderEndState")
