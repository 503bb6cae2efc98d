/**
 * The animations by section, in the order in which they are offered. Each can bring its
 * picture in, take it out, or play in between; `part` is where its tile shows it.
 */
export const animationSections = {
	Moves: {
		fade: { name: "Fade" },
		focus: { name: "Focus" },
		zoomOut: { name: "Settle" },
		pop: { name: "Pop" },
		slideLeft: { name: "Slide left" },
		slideRight: { name: "Slide right" },
		slideUp: { name: "Rise" },
		whip: { name: "Whip" },
		bounce: { name: "Bounce" },
		zoomIn: { name: "Grow" },
		spin: { name: "Spin" },
		flip: { name: "Flip" },
		flash: { name: "Flash" },
		glitch: { name: "Glitch" },
		stretch: { name: "Elastic" },
		wipe: { name: "Wipe" },
		iris: { name: "Iris" },
		dust: { name: "Dust" },
		pixels: { name: "Pixels" },
		fall: { name: "Fall" },
		roll: { name: "Roll" },
		curtain: { name: "Curtain" },
	},
	Loops: {
		closeUp: { name: "Close-up", part: "combo" },
		heartbeat: { name: "Heartbeat", part: "combo" },
		shake: { name: "Shake", part: "combo" },
		hover: { name: "Hover", part: "combo" },
		sway: { name: "Sway", part: "combo" },
		shock: { name: "Shock", part: "combo" },
		jelly: { name: "Jelly", part: "combo" },
		flag: { name: "Flag", part: "combo" },
		blink: { name: "Blink", part: "combo" },
		flipOver: { name: "Flip over", part: "combo" },
		turnAround: { name: "Turn", part: "combo" },
	},
};
