import { createHmac, timingSafeEqual } from "node:crypto";
import type { IncomingMessage } from "node:http";

export const operatorKey = (secret: string) =>
	createHmac("sha256", secret).update("moderate").digest("hex");

/** Lets the operator's browser look at one thing that not everybody sees. */
export const lookKey = (secret: string, id: string) =>
	createHmac("sha256", secret)
		.update(`look at ${id.toLowerCase()}`)
		.digest("hex");

export function isLookKey(secret: string, id: string, key = ""): boolean {
	const [given, right] = [Buffer.from(key), Buffer.from(lookKey(secret, id))];
	return given.length === right.length && timingSafeEqual(given, right);
}

/** Whether a request comes from one of the operator's own scripts. */
export function isOperator(request: IncomingMessage, secret: string): boolean {
	const given = Buffer.from(String(request.headers.authorization));
	const right = Buffer.from(`Bearer ${operatorKey(secret)}`);
	return given.length === right.length && timingSafeEqual(given, right);
}
