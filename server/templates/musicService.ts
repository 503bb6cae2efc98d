import { z } from "zod";
import type { MusicKey } from "../settings.ts";

const patienceMs = 30_000;

const answer = z.object({
	status: z.literal("success"),
	result: z
		.object({ title: z.string().catch("") })
		.nullish()
		.catch(null),
});

/** The song that the operator's service hears in a sound; fails when it does not say. */
export async function songIn(
	sound: Buffer,
	{ key, address }: MusicKey,
	calledOff: AbortSignal,
): Promise<string | undefined> {
	const form = new FormData();
	form.set("api_token", key);
	const type = "application/octet-stream";
	form.set("file", new Blob([new Uint8Array(sound)], { type }), "audio");
	const response = await fetch(address, {
		method: "POST",
		body: form,
		signal: AbortSignal.any([calledOff, AbortSignal.timeout(patienceMs)]),
	});
	const { result } = answer.parse(await response.json());
	return result?.title.trim();
}
