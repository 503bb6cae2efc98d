import { type Room, rooms } from "./rooms.ts";
import type { ToolChoice } from "./tools.ts";
import type { Step, Walker } from "./walker.ts";

export type RoomName = keyof typeof rooms;

export const roomNames = Object.keys(rooms) as RoomName[];

interface Visit {
	/** Sees a screen, once everything on it has come in. */
	see(screen: string): Promise<void>;
	/** Hears which screen can't be reached, and why. */
	miss(screen: string, error: unknown): void;
	/** Leaves others out. */
	isWanted?(screen: string): boolean;
	/** All of them when absent. */
	tools?: ToolChoice;
}

const allTools: ToolChoice = { from: 0, of: 1, seesCatalogs: true };

/** Goes through all screens of a room, one after the other. */
export async function walk(
	walker: Walker,
	name: RoomName,
	{ see, miss, isWanted = () => true, tools = allTools }: Visit,
): Promise<void> {
	const room: Room = rooms[name];
	const screens = Object.entries(room.screens).filter(([screen]) =>
		isWanted(screen),
	);
	if (!screens.length && !room.more) return;
	let start = 0;
	/** What was tapped from there to the screen in sight, and how deep that led each time. */
	let way: { step: Step; depth: number }[] = [];
	/** As everybody is who has just opened the app. */
	let isAtHome = true;
	const enter = async () => {
		if (!isAtHome) {
			// A reload would open again what was open.
			await walker.page.goto("about:blank");
			await walker.page.goto(walker.address);
			await walker.settle();
		}
		isAtHome = false;
		for (const step of room.enter) await walker.go(step);
		start = await walker.depth();
		way = [];
	};
	const depthAt = (at: number) => way[at]?.depth ?? start;
	/** Goes back to where the way to the next screen leaves that to the last one. */
	const turnBack = async (steps: readonly Step[]) => {
		const same = steps.findIndex((step, at) => way[at]?.step !== step);
		let kept = same < 0 ? steps.length : same;
		// Only what has opened something can be gone back from.
		while (kept >= 0 && way[kept] && depthAt(kept) <= depthAt(kept - 1)) kept--;
		if (kept < 0) return enter();
		way = way.slice(0, kept);
		await walker.backTo(depthAt(kept - 1));
	};
	let isLost = true;
	for (const [screen, steps] of screens) {
		try {
			if (isLost) await enter();
			isLost = true;
			await turnBack(steps);
			for (const step of steps.slice(way.length)) {
				await walker.go(step);
				way.push({ step, depth: await walker.depth() });
			}
			await see(screen);
			isLost = false;
		} catch (error) {
			miss(screen, error);
		}
	}
	if (!room.more) return;
	try {
		await (isLost ? enter() : turnBack([]));
		await room.more(walker, see, tools);
	} catch (error) {
		miss("tools", error);
	}
}
