import { createHmac, timingSafeEqual } from "node:crypto";
import type { IncomingMessage } from "node:http";

export const operatorKey = (secret: string) =>
	createHmac("sha256", secret).update("moderate").digest("hex");

/** Whether a request comes from one of the operator's own scripts. */
export function isOperator(request: IncomingMessage, secret: string): boolean {
	const given = Buffer.from(String(request.headers.authorization));
	const right = Buffer.from(`Bearer ${operatorKey(secret)}`);
	return given.length === right.length && timingSafeEqual(given, right);
}
