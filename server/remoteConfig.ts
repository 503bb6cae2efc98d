import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { signInServices, signInSwitch } from "../protocol/remoteConfig.ts";
import type { Settings } from "./settings.ts";

/** What apps ask for at their start: what these settings allow, and the maker's own switches from a file. */
export async function readRemoteConfig(settings: Settings): Promise<object> {
	const file = join(settings.folder, "remote-config.json");
	const own = await readFile(file, "utf8").catch(() => "{}");
	const switches = signInServices.map((service) => [
		signInSwitch(service),
		Boolean(settings.signInServices[service]),
	]);
	return {
		...Object.fromEntries(switches),
		signup_free_credits: settings.welcomeGift,
		...JSON.parse(own),
	};
}
