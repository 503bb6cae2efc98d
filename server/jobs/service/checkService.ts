import { sentenceOf } from "../../outages.ts";
import type { AiService } from "../../settings.ts";

const patienceMs = 20_000;

/** Tells the operator at the start when nobody answers there, or the key opens nothing. */
export async function checkService({ address, key }: AiService): Promise<void> {
	try {
		// Services list their models there; one that has no list says so, and is well, too.
		const { status } = await fetch(`${address}/v1/models`, {
			headers: key ? { authorization: `Bearer ${key}` } : {},
			signal: AbortSignal.timeout(patienceMs),
		});
		if (status === 401) console.error("What AI_URL names refuses AI_KEY");
	} catch (error) {
		console.error(
			`What AI_URL names can't be reached now: ${sentenceOf(error)}`,
		);
	}
}
