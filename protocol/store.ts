/** In the currency's own unit: 4.99 are 4 dollars and 99 cents. */
export interface Price {
	amount: number;
	/** As in ISO 4217: "USD". */
	currency: string;
}

export const planPeriods = ["week", "month", "year"] as const;

export type PlanPeriod = (typeof planPeriods)[number];

/** How long before the end of a trial its mail comes. */
export const reminderDays = 2;

/** What opens everything that is paid for by time. */
export interface PlanProduct {
	id: string;
	kind: "plan";
	price: Price;
	/** Paid anew each time. */
	every: PlanPeriod;
	/** Come with each payment; 0 where nothing costs any. */
	credits: number;
	/** Before the first payment. Who has had one is offered none. */
	trial: { days: number; credits: number } | null;
}

/** Credits, paid once. */
export interface PackProduct {
	id: string;
	kind: "pack";
	price: Price;
	credits: number;
}

export type Product = PlanProduct | PackProduct;

/** What is shown to whoever needs something that is for sale. */
export interface Paywall {
	name: string;
	/** Whether the operator has made a tour of that name, which goes before it. */
	hasTour: boolean;
	/** A "local" one is a tour and nothing else. */
	type: "local" | "plans" | "packs";
	products: Product[];
	/** The id of the one that is chosen at first. */
	marked: string | null;
	/** Pictures and films for it, as paths of the app's files. */
	media: string[];
	/** So long there is no way to close it but going back. */
	closeAfterSec: number;
	/** Whether it tells what happens on which day of the trial. */
	layout: "trial_timeline" | null;
	/** False where the server is its own till: then nobody pays, which has to be said. */
	movesMoney: boolean;
}

/** The caller's own plan. */
export interface Plan {
	/** As it was agreed on, whatever is for sale today. */
	product: PlanProduct;
	/** An "ending" one was cancelled: it holds until its time is over. */
	state: "trial" | "running" | "ending";
	/**
	 * Until then all that it opens is open, as an ISO date, also for a phone without a
	 * connection. One that goes on gets some days more than are paid.
	 */
	until: string;
	/** None for one that ends. */
	nextPayment: { at: string; price: Price } | null;
	/** It is paid with money: there is a customer page, with receipts. */
	movesMoney: boolean;
	/** The last payment failed: the customer page lets people pay in another way. */
	isUnpaid: boolean;
	/** Whether a mail comes before the trial ends. */
	isReminded: boolean;
}

/** How something stands that somebody wants to buy, by the id of the request. */
export interface Purchase {
	product: Product;
	/** It is "open" as long as the payment page waits for them, and "over" when nothing came of it. */
	state: "open" | "done" | "over";
}

/** The tools that are paid with ✓, not by a job. */
export const paidTools = ["eraser", "textEraser", "cut", "move"] as const;

export type PaidTool = (typeof paidTools)[number];

/** Why something was not sold or spent, as the code of the refusal. */
export type StoreRefusal =
	/** A plan runs already; one that was cancelled can be resumed. */
	| "has-plan"
	/** It is not for sale, or not on the terms that the user has seen. */
	| "terms-changed"
	| "short-of-credits"
	/** Only a plan opens it. */
	| "needs-plan"
	/** Guests sign in first. */
	| "permission-denied";
