/*
 * Merges the switches from the operator's file with facts drawn from the server's settings, and
 * decides which files are acceptable at all. `readWishes` is handed to `OperatorsFile` as its
 * reader and gives back either the parsed object or sentences about mistakes, so one bad entry
 * refuses the file as a whole. Broken syntax ends the check at once; otherwise `mistakeIn` judges
 * the entries one by one.
 */
import { type ParseError, parseTree } from "jsonc-parser";
import { version } from "../package.json" with { type: "json" };
import { isAppVersionBelow } from "../protocol/appVersion.ts";
import {
	operatorSwitches,
	serverFacts,
	signInServices,
	signInSwitch,
} from "../protocol/remoteConfig.ts";
import { OperatorsFile } from "./operator/operatorsFile.ts";
import type { Settings } from "./settings.ts";

type Wishes = Partial<typeof operatorSwitches>;

/** What apps ask for at their start: the operator's own wishes from a file, and what the server's settings allow. */
export class RemoteConfig {
	readonly #wishes: OperatorsFile<Wishes>;

	constructor(private readonly settings: Settings) {
		const { folder } = settings;
		this.#wishes = new OperatorsFile(
			folder,
			"remote-config.json",
			{},
			readWishes,
		);
	}

	async read(): Promise<object> {
		const services = signInServices.map((service) => [
			signInSwitch(service),
			Boolean(this.settings.signInServices[service]),
		]);
		// The order matters: what comes later wins, so no wish can replace a fact of the server.
		return {
			...(await this.#wishes.read()),
			...Object.fromEntries(services),
			signup_free_credits: this.settings.welcomeGift,
			usage_service: this.settings.measuring ? "Google Analytics" : "",
		};
	}
}

/** What the file says, or a sentence for each mistake. */
function readWishes(text: string): Wishes | string[] {
	const errors: ParseError[] = [];
	// Unlike `JSON.parse`, this keeps offsets and both entries of a repeated key, which the
	// messages below need.
	const tree = parseTree(text, errors, { disallowComments: true });
	const entries = (tree?.children ?? []).map(({ offset, children }) => ({
		offset,
		key: String(children?.[0]?.value),
		value: children?.[1]?.value,
	}));
	const lineOf = (offset: number) =>
		`line ${text.slice(0, offset).split("\n").length}`;
	const [error] = errors;
	if (error) {
		// An entry may begin exactly at the error: where a comma is missing, the key after the gap
		// is the one to name.
		const near = entries.findLast(({ offset }) => offset <= error.offset);
		const place = near ? `"${near.key}"` : "the beginning";
		return [`${lineOf(error.offset)}: this is no JSON from ${place} on`];
	}
	if (tree?.type !== "object") return ["line 1: this is no JSON object"];
	const mistakes = entries.flatMap(({ offset, key, value }, at) => {
		const isTwice = entries.findIndex((other) => other.key === key) < at;
		const mistake = isTwice ? "stands there twice" : mistakeIn(key, value);
		return mistake ? [`${lineOf(offset)}: "${key}" ${mistake}`] : [];
	});
	return mistakes.length ? mistakes : JSON.parse(text);
}

/**
 * Gives the end of a sentence that starts with the key, or undefined if the entry is fine. The
 * type is checked before the patterns, which take the value for a string.
 */
function mistakeIn(key: string, value: unknown): string | undefined {
	if (Object.hasOwn(serverFacts, key))
		return "follows from the server's own settings";
	if (!Object.hasOwn(operatorSwitches, key)) return "is not known";
	const type = typeof operatorSwitches[key as keyof Wishes];
	if (typeof value !== type) return `must be a ${type}`;
	// Empty, a path from "/" on, or http and https pass; "javascript:1" doesn't.
	if (key.endsWith("Url") && !/^($|\/|https?:\/\/)/.test(value as string))
		return "must be an address";
	if (key !== "appMinVersion") return undefined;
	if (!/^\d+(\.\d+)*$/.test(value as string)) return 'must be like "1.2.0"';
	// Nobody could open the app any more.
	if (isAppVersionBelow(version, value as string))
		return `must not be above ${version}, which is the newest`;
	return undefined;
}
