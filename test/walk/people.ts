import { randomUUID } from "node:crypto";
import type { openTestBackend } from "../../server/testing/testBackend.ts";
import {
	signInByMail,
	type Visitor,
	visitorOf,
} from "../../server/testing/testVisitor.ts";
import type { Room } from "./rooms.ts";

export type Backend = Awaited<ReturnType<typeof openTestBackend>>;

let people = 0;

/** The cookies of somebody new, by what they are to the app. */
export async function newPerson(
	backend: Backend,
	address: string,
	as: Room["as"],
) {
	const cookies = new Map<string, string>();
	const server = address.slice(0, -1);
	const visitor = visitorOf(server, undefined, undefined, cookies);
	if (as !== "guest") {
		await signInByMail(backend, visitor, `ida${++people}@example.com`);
		await visitor("call/grant_welcome_credits", {});
	}
	if (as === "subscriber") await beginTrial(visitor);
	return [...cookies].map(([name, value]) => ({ name, value, url: address }));
}

async function beginTrial(visitor: Visitor): Promise<void> {
	const placement = "plc_subscribe";
	const offer = await visitor("call/store_paywall", { placement });
	const [plan] = (await offer.json()).products;
	await visitor("call/store_buy", {
		request_id: randomUUID(),
		product: plan.id,
		price: plan.price.amount,
		trial_days: plan.trial.days,
		remind: true,
		language: "en",
	});
}
