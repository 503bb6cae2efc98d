import type { UsageReport } from "../../protocol/usage.ts";

export interface MeasuringService {
	/** The data stream's, and a secret for its protocol. */
	id: string;
	secret: string;
	address: string;
}

/** The service takes no more at once. */
const mostEvents = 25;

/** Tells Google Analytics, for which it needs nothing in the app. Nobody waits for it. */
export async function passOn(
	{ id, secret, address }: MeasuringService,
	{ phone, session, tier, events }: UsageReport,
): Promise<void> {
	const query = new URLSearchParams({ measurement_id: id, api_secret: secret });
	const now = Date.now() * 1000;
	for (let from = 0; from < events.length; from += mostEvents) {
		const body = {
			client_id: phone,
			...(tier && { user_properties: { tier: { value: tier } } }),
			consent: { ad_user_data: "DENIED", ad_personalization: "DENIED" },
			events: events
				.slice(from, from + mostEvents)
				.map(({ name, parameters, ago, seenMs }) => ({
					name,
					// Without these two, nobody counts as having been there.
					params: {
						...parameters,
						session_id: session,
						engagement_time_msec: seenMs,
					},
					timestamp_micros: now - ago * 1_000_000,
				})),
		};
		const { ok, status } = await fetch(`${address}/mp/collect?${query}`, {
			method: "POST",
			body: JSON.stringify(body),
			signal: AbortSignal.timeout(15_000),
		});
		if (!ok) throw new Error(`The measuring service answered ${status}`);
	}
}
