import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { type ParseError, parseTree } from "jsonc-parser";
import { version } from "../package.json" with { type: "json" };
import { compareVersions } from "../protocol/compareVersions.ts";
import {
	type RemoteConfigKey,
	remoteConfigDefaults,
	signInServices,
	signInSwitch,
} from "../protocol/remoteConfig.ts";
import type { Settings } from "./settings.ts";

const fileName = "remote-config.json";

/** What apps ask for at their start: what the server's settings allow, and the operator's own wishes from a file. */
export class RemoteConfig {
	#text = "";
	#wishes = {};

	constructor(private readonly settings: Settings) {}

	async read(): Promise<object> {
		const file = join(this.settings.folder, fileName);
		const text = await readFile(file, "utf8").catch(() => "{}");
		if (text !== this.#text) this.#take(text);
		const services = signInServices.map((service) => [
			signInSwitch(service),
			Boolean(this.settings.signInServices[service]),
		]);
		return {
			...Object.fromEntries(services),
			signup_free_credits: this.settings.welcomeGift,
			...this.#wishes,
		};
	}

	/** A file with a mistake changes nothing, and is told once. */
	#take(text: string): void {
		this.#text = text;
		const mistake = findMistake(text);
		if (mistake) console.error(`${fileName}, ${mistake}. It is left aside.`);
		else this.#wishes = JSON.parse(text);
	}
}

function findMistake(text: string): string | undefined {
	const errors: ParseError[] = [];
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
		const near = entries.findLast(({ offset }) => offset <= error.offset);
		const place = near ? `"${near.key}"` : "the beginning";
		return `${lineOf(error.offset)}: this is no JSON from ${place} on`;
	}
	if (tree?.type !== "object") return "line 1: this is no JSON object";
	for (const { offset, key, value } of entries) {
		const place = `${lineOf(offset)}: "${key}"`;
		if (!Object.hasOwn(remoteConfigDefaults, key))
			return `${place} is not known`;
		const type = typeof remoteConfigDefaults[key as RemoteConfigKey];
		if (typeof value !== type) return `${place} must be a ${type}`;
		// Nobody could open the app any more.
		if (key === "appMinVersion" && compareVersions(value, version) > 0)
			return `${place} must not be above ${version}, which is the newest`;
	}
	return undefined;
}
