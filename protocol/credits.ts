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

/** What a code for friends looks like. */
export const referralCode = /^[A-Za-z0-9]{8}$/;

/** Why a friend's code was refused, as the names of the texts that say so. */
export type ReferralRefusal =
	| "cannotUseOwnReferralCode"
	| "referralAlreadyRedeemed"
	| "referralCodeFormat"
	| "referralCodeLimitReached"
	| "referralCodeNotFound";
