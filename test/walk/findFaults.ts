import type { Browser } from "playwright";
import type { LocaleCode } from "../../src/l10n/locales.ts";
import { findBarriers } from "../barriers.ts";
import { openPhone } from "./openPhone.ts";
import type { Backend } from "./people.ts";
import { rooms } from "./rooms.ts";
import { findTextFaults } from "./textFaults.ts";
import { type RoomName, roomNames, walk } from "./walk.ts";

/** Long words, high letters, letters below each other, and texts that run the other way. */
const languages: readonly LocaleCode[] = ["en", "de", "fi", "th", "hi", "ar"];

/** What one phone sees: a room, or one of several parts of a room with many tools. */
interface Walk {
	room: RoomName;
	part: number;
	of: number;
}

/** Together they lead to every screen; those that take longest come first. */
export const walks: readonly Walk[] = roomNames
	.flatMap((room) => {
		const of = "more" in rooms[room] ? 5 : 1;
		return Array.from({ length: of }, (_, at) => ({ room, part: at + 1, of }));
	})
	.sort((one, other) => other.of - one.of);

interface World {
	browser: Browser;
	address: string;
	backend: Backend;
}

/**
 * Walks through a room in all languages, on a narrow phone with large texts; tells which
 * texts aren't whole, what bars anybody's way, and which screens can't be reached.
 */
export async function findFaults(
	world: World,
	{ room, part, of }: Walk,
): Promise<string[]> {
	const faults: string[] = [];
	// Questions stay in the language in which they were asked: each room has its own.
	const own = languages[roomNames.indexOf(room) % languages.length] ?? "en";
	const { walker, phone } = await openPhone(world, rooms[room].as, {
		theme: "light",
		width: 360,
		// Pages that scroll are seen as a whole.
		height: of > 1 ? 740 : 2000,
		text: 130,
		language: own,
	});
	const { page } = walker;
	const tell = (screen: string, fault: unknown, language = own) =>
		faults.push(`${room}, ${screen}, ${language}: ${fault}`);
	const see = async (screen: string) => {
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
	};
	try {
		await walk(walker, room, {
			see,
			miss: tell,
			isWanted: () => part === 1,
			tools: { from: part - 1, of, seesCatalogs: false },
		});
	} finally {
		await phone.close();
	}
	return faults;
}
