/*
 * Turns an entry of the credit history into words the user knows from the app. Spending is named
 * by its subject, the route or tool that was paid for, and income by its reason alone. The tables
 * hold functions instead of texts, so each string is looked up when a name is asked for and not
 * when the module loads.
 */
import type { CreditChange, CreditReason } from "../../../protocol/credits.ts";
import type { JobRoute } from "../../../protocol/jobs.ts";
import type { PaidTool } from "../../../protocol/store.ts";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";

/** What credits are spent on, as its button says it. */
const spentOn: Record<JobRoute | PaidTool, () => string> = {
	"/image/beardPaint": () => appStrings.beard,
	"/image/colorize": () => appStrings.colorize,
	"/image/dress": () => appStrings.clothes,
	"/image/edit": () => appStrings.aiEdit,
	"/image/editPaint": () => appStrings.repaint,
	"/image/emotions": () => appStrings.emotion,
	"/image/enhance": () => appStrings.enhance,
	"/image/faceSwap": () => appStrings.faceSwap,
	"/image/glass": () => appStrings.glasses,
	"/image/hairVariant": () => appStrings.hair,
	"/image/outPaint": () => appStrings.expand,
	"/image/parallax": () => appStrings.parallax,
	"/image/restoreOld": () => appStrings.restorePhoto,
	"/image/retake": () => appStrings.retake,
	"/image/skyPaint": () => appStrings.sky,
	"/image/variations": () => appStrings.variation,
	"/video/captions": () => appStrings.captions,
	"/video/colorize": () => appStrings.colorize,
	"/video/edit": () => appStrings.aiEdit,
	"/video/enhance": () => appStrings.enhance,
	"/video/interpolate": () => appStrings.fps,
	// Tools have plain names instead of routes; these are the ones that payForTool sends along
	// when it spends credits.
	cut: () => appStrings.cutout,
	eraser: () => appStrings.eraser,
	move: () => appStrings.move,
	textEraser: () => appStrings.textEraser,
};

/**
 * Leaves out the two reasons that are named by their subject. A new reason in the protocol won't
 * compile until it has a text here.
 */
const brought: Record<Exclude<CreditReason, "job" | "tool">, () => string> = {
	earlier: () => appStrings.creditsAdded,
	friend: () => appStrings.inviteFriends,
	pack: () => appStrings.buyCredits,
	plan: () => appStrings.pro,
	welcome: () => appStrings.welcomeToApp({ appName }),
};

/** What the user calls something that has changed their balance. */
export function nameOfChange({ reason, subject }: CreditChange): string {
	if (reason !== "job" && reason !== "tool") return brought[reason]();
	// The cast hides that a subject may be missing from the table. Such an entry gets an empty
	// name instead of an error, so its time and amount still show. A "tool" entry with the subject
	// "cut" gives the cutout text.
	return spentOn[subject as keyof typeof spentOn]?.() ?? "";
}
