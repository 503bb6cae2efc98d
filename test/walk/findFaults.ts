import type { Browser } from "playwright";
import type { openTestBackend } from "../../server/testing/testBackend.ts";
import type { LocaleCode } from "../../src/l10n/locales.ts";
import { findBarriers } from "../barriers.ts";
import { openPhone } from "./openPhone.ts";
import { rooms } from "./rooms.ts";
import { findTextFaults } from "./textFaults.ts";
import { type RoomName, walk } from "./walk.ts";

const atOnce = 6;

const phoneSettings = { theme: "light", width: 360, text: 130 } as const;

interface Search {
	browser: Browser;
	address: string;
	backend: Awaited<ReturnType<typeof openTestBackend>>;
	languages: readonly LocaleCode[];
	rooms: readonly RoomName[];
}

/**
 * Walks through all rooms in all languages, on narrow phones with large texts; tells which
 * texts aren't whole, what bars anybody's way, and which screens can't be reached.
 */
export async function findFaults({
	languages,
	rooms: names,
	...world
}: Search): Promise<string[]> {
	const faults: string[] = [];
	// Those with many tools take longest: they begin, and several phones share them.
	const waiting = names
		.flatMap((room) => {
			const of = "more" in rooms[room] ? 3 : 1;
			return Array.from({ length: of }, (_, from) => ({ room, from, of }));
		})
		.sort((one, other) => other.of - one.of);
	const walkRooms = async () => {
		for (let next = waiting.shift(); next; next = waiting.shift()) {
			const { room, from, of } = next;
			// Questions stay in the language in which they were asked: each room has its own.
			const own = languages[names.indexOf(room) % languages.length] ?? "en";
			const settings = {
				...phoneSettings,
				language: own,
				// Pages that scroll are seen as a whole.
				height: of > 1 ? 740 : 2000,
			};
			const opened = await openPhone(world, rooms[room].as, settings);
			const { walker, phone } = opened;
			const { page } = walker;
			const tell = (screen: string, fault: unknown, language = own) =>
				faults.push(`${room}, ${screen}, ${language}: ${fault}`);
			await walk(walker, room, {
				see: async (screen) => {
					for (const barrier of await findBarriers(page)) tell(screen, barrier);
					const others = languages.filter((language) => language !== own);
					for (const language of [...others, own]) {
						await walker.speak(language);
						const isWhole = !(await page.evaluate(findTextFaults)).length;
						if (isWhole) continue;
						// Letters may still have been on their way.
						await walker.settle();
						for (const fault of await page.evaluate(findTextFaults))
							tell(screen, fault, language);
					}
				},
				miss: tell,
				isWanted: () => from === 0,
				tools: { from, of, seesCatalogs: false },
			});
			await phone.close();
		}
	};
	await Promise.all(Array.from({ length: atOnce }, walkRooms));
	return faults;
}
