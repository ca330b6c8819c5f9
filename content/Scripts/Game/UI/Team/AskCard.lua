-- Which card the player asks the team for; its native side knows the cards of the day.
return require("Game/UI/Base/Window").extend()
