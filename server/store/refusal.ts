/*
 * Gives a store's refusal its status: 403 for permission-denied and needs-plan, 409 for other
 * codes, such as has-plan.
 */
import type { StoreRefusal } from "../../protocol/store.ts";
import { CallError } from "../calls/callError.ts";

export const refusal = (code: StoreRefusal, message: string): CallError =>
	new CallError(
		/^(permission-denied|needs-plan)$/.test(code) ? 403 : 409,
		code,
		message,
	);

export const planRunsAlready = () => refusal("has-plan", "A plan runs already");
