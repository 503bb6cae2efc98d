/** Where credits come from; they are spent in this order. */
export const creditKinds = [
	"gift",
	"referral",
	"consumable",
	"subscription",
	"adReward",
] as const;

export type CreditKind = (typeof creditKinds)[number];

/** What an account has, anew with every change. */
export interface UserCredit extends Record<CreditKind, number> {
	/** For friends; guests have none. */
	referralCode: string | null;
	/** How many friends used it. */
	referralCount: number;
	hasRedeemed: boolean;
}

/** Why a balance changed. */
export type CreditReason =
	/** What it was before there was a ledger. */
	"earlier" | "welcome" | "friend" | "plan" | "pack" | "job" | "tool";

/** Something that has changed what an account has. */
export interface CreditChange {
	reason: CreditReason;
	/** What it was spent on, as the route of a job or the name of a tool. */
	subject: string | null;
	/** Below 0 when it was spent. */
	amount: number;
	/** What of that has come back: nothing is paid for work that has failed or was cancelled. */
	back: number;
	/** As an ISO date. */
	at: string;
}

/** What a code for friends looks like. */
export const referralCode = /^[A-Za-z0-9]{8}$/;

/** Why a friend's code was refused, as the names of the texts that say so. */
export type ReferralRefusal =
	| "cannotUseOwnReferralCode"
	| "referralAlreadyRedeemed"
	| "referralCodeFormat"
	| "referralCodeLimitReached"
	| "referralCodeNotFound";
