return require("Game/UI/Events/EventPath").extend { id = require("Game/Lobby/Events").OTHER_TOTAL }
