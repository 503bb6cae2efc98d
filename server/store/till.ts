import type { Product } from "../../protocol/store.ts";
import type { Caller } from "../accounts/accounts.ts";
import type { PlanRow } from "./plans.ts";

/** What somebody wants to buy, on terms that they know. */
export interface Order {
	/** That of the purchase. */
	id: string;
	product: Product;
	/** That of the app. */
	language: string;
	/** Whether a mail shall come before its trial ends. */
	isReminded: boolean;
}

/** Where people pay for what they buy, or where nobody does. */
export interface Till {
	readonly movesMoney: boolean;
	/** Answers the page where it is paid; none when it is theirs now. */
	sell(order: Order, caller: Caller): Promise<string | null>;
	/** Whether a plan ends with the time that is paid. */
	setEnding(plan: PlanRow, isEnding: boolean): Promise<void>;
	/** Where people change how they pay. */
	customerPage(caller: Caller, language: string): Promise<string | null>;
}
