import { expect, test } from "vitest";
import { soundRate } from "../audio/soundReader.ts";
import { packetFrames } from "./soundExport.ts";
import { TimedLine } from "./timedLine.ts";

test.for([24, 25, 30, 50, 59.94, 60])(
	"a film of any length at %d pictures a second gets all of its sound, and ends",
	async (fps) => {
		for (let pictures = 1; pictures <= 64; pictures++) {
			const packets = Math.ceil(((pictures / fps) * soundRate) / packetFrames);
			const sound = new TimedLine<number>((time) => time);
			for (let packet = 0; packet < packets; packet++)
				sound.push((packet * packetFrames) / soundRate);
			sound.end();
			let taken = 0;
			for (let picture = 0; picture < pictures; picture++)
				while ((await sound.takeBefore(picture / fps)) !== undefined) taken++;
			while ((await sound.takeBefore(Number.POSITIVE_INFINITY)) !== undefined)
				taken++;
			expect(taken).toBe(packets);
		}
	},
);
