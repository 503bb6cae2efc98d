import { openAsBlob } from "node:fs";
import { z } from "zod";
import type { MusicKey } from "../settings.ts";

/** More of a sound tells nothing new. */
const mostBytes = 6 * 2 ** 20;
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
	path: string,
	{ key, address }: MusicKey,
): Promise<string | undefined> {
	const form = new FormData();
	form.set("api_token", key);
	const sound = await openAsBlob(path);
	form.set(
		"file",
		sound.slice(0, mostBytes, "application/octet-stream"),
		"audio",
	);
	const response = await fetch(address, {
		method: "POST",
		body: form,
		signal: AbortSignal.timeout(patienceMs),
	});
	const { result } = answer.parse(await response.json());
	return result?.title.trim();
}
