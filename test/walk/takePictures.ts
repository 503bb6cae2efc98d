import { mkdir, rm } from "node:fs/promises";
import { join } from "node:path";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";
import { openTestBackend } from "../../server/testing/testBackend.ts";
import { serveBuiltApp } from "../serveBuiltApp.ts";
import { openPhone, type PhoneSettings } from "./openPhone.ts";
import { rooms } from "./rooms.ts";
import { type RoomName, roomNames, walk } from "./walk.ts";

const atOnce = 4;

interface Pictures {
	/** The folder of the built app. */
	app: string;
	/** Gets the pictures; what was in it goes. */
	folder: string;
	/** The name of a room, or a part of the screens' names; all when empty. */
	only: string;
	phone: PhoneSettings;
}

/** Takes a picture of each screen; tells how many couldn't be reached. */
export async function takePictures({
	app: built,
	folder,
	only,
	phone: settings,
}: Pictures): Promise<number> {
	await rm(folder, { recursive: true, force: true });
	await mkdir(folder, { recursive: true });
	const app = await serveBuiltApp(built);
	const backend = await openTestBackend(app.address, { welcomeGift: 50 });
	app.backend = backend;
	const browser = await chromium.launch({ executablePath: findChromium() });
	const waiting = roomNames.includes(only as RoomName)
		? [only as RoomName]
		: [...roomNames];
	let missed = 0;
	const takeRooms = async () => {
		for (let room = waiting.shift(); room; room = waiting.shift()) {
			const { phone, walker } = await openPhone(
				{ browser, address: app.address, backend },
				rooms[room].as,
				settings,
			);
			const isWanted = (screen: string) =>
				room === only || screen.includes(only);
			await walk(walker, room, {
				isWanted,
				see: async (screen) => {
					if (!isWanted(screen)) return;
					const name = `${room}, ${screen}.png`.replaceAll("/", "-");
					await walker.page.screenshot({ path: join(folder, name) });
				},
				miss: (screen, error) => {
					missed++;
					console.error(`${room}, ${screen} was not reached: ${error}`);
				},
			});
			await phone.close();
		}
	};
	try {
		await Promise.all(Array.from({ length: atOnce }, takeRooms));
	} finally {
		await browser.close();
		await app.stop();
		await backend.close();
	}
	console.log(`The pictures are in ${folder}`);
	return missed;
}

/** The names of all rooms, each with those of its screens. */
export const listScreens = () =>
	roomNames
		.map((room) => `${room}: ${Object.keys(rooms[room].screens).join(", ")}`)
		.join("\n");
