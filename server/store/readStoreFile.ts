import { findNodeAtLocation, type ParseError, parseTree } from "jsonc-parser";
import { z } from "zod";
import { type JobRoute, jobKinds } from "../../protocol/jobs.ts";
import { remoteConfigDefaults } from "../../protocol/remoteConfig.ts";
import { paidTools, planPeriods } from "../../protocol/store.ts";

const price = z.number().positive();
const credits = z.int().min(0);

const storeFile = z.strictObject({
	/** When it is closed nothing is for sale, and what plans open is open to all. */
	isOpen: z.boolean(),
	currency: z.string().regex(/^[A-Z]{3}$/, 'must be like "USD"'),
	plans: z.record(
		z.string(),
		z.strictObject({
			every: z.enum(planPeriods),
			price,
			credits,
			trial: z
				.strictObject({ days: z.int().min(1).max(90), credits })
				.optional(),
		}),
	),
	packs: z.record(
		z.string(),
		z.strictObject({ price, credits: z.int().min(1) }),
	),
	/** What the tools cost that are paid with ✓. */
	tools: z.strictObject(
		Object.fromEntries(paidTools.map((tool) => [tool, credits])) as Record<
			(typeof paidTools)[number],
			typeof credits
		>,
	),
	/** What the server's work costs, each time or for each second, where it is not as usual. */
	jobs: z
		.partialRecord(
			z.enum(Object.keys(jobKinds) as JobRoute[]),
			z.number().min(0).max(1000),
		)
		.default({}),
	/** What both get when somebody uses a friend's code, and how many may use one. */
	friends: z
		.strictObject({
			creditsForInviting: credits,
			creditsForInvited: credits,
			most: z.int().min(0),
		})
		.default({
			creditsForInviting: remoteConfigDefaults.referralCreditsPerReferral,
			creditsForInvited: remoteConfigDefaults.referralCreditsPerReferee,
			most: remoteConfigDefaults.referralMaxRedemptions,
		}),
	/** Whoever has a plan has these tools for nothing. */
	plansPayForTools: z.boolean(),
	paywalls: z.record(
		z.string(),
		z.strictObject({
			name: z.string(),
			/** The ids of plans and packs; without any it is a tour. */
			products: z.array(z.string()),
			marked: z.string().optional(),
			media: z.array(z.string()).default([]),
			closeAfterSec: z.number().min(0).max(10).default(0),
			layout: z.literal("trial_timeline").optional(),
		}),
	),
});

export type StoreFile = z.output<typeof storeFile>;

/** What is for sale, or a sentence for each mistake. */
export function readStoreFile(text: string): StoreFile | string[] {
	const errors: ParseError[] = [];
	const tree = parseTree(text, errors, { disallowComments: true });
	const lineOf = (offset: number) =>
		`line ${text.slice(0, offset).split("\n").length}`;
	const [error] = errors;
	if (error || !tree)
		return [`${lineOf(error?.offset ?? 0)}: this is no JSON from here on`];

	const tell = (path: PropertyKey[], mistake: string): string => {
		const known = path.findLastIndex((_, index) =>
			findNodeAtLocation(tree, path.slice(0, index + 1) as string[]),
		);
		const node = findNodeAtLocation(tree, path.slice(0, known + 1) as string[]);
		const name = path.length ? `"${path.join(" › ")}" ` : "";
		return `${lineOf(node?.offset ?? 0)}: ${name}${mistake}`;
	};
	const checked = storeFile.safeParse(JSON.parse(text));
	if (!checked.success)
		return checked.error.issues.flatMap((issue) =>
			issue.code === "unrecognized_keys"
				? issue.keys.map((key) => tell([...issue.path, key], "is not known"))
				: tell(
						issue.path,
						`is wrong: ${issue.message.replace("Invalid input: ", "")}`,
					),
		);
	return findContradictions(checked.data, tell) ?? checked.data;
}

function findContradictions(
	{ plans, packs, paywalls }: StoreFile,
	tell: (path: string[], mistake: string) => string,
): string[] | undefined {
	const mistakes = Object.keys(packs)
		.filter((id) => Object.hasOwn(plans, id))
		.map((id) => tell(["packs", id], "is the name of a plan, too"));
	if (!Object.hasOwn(paywalls, "plc_default"))
		mistakes.push(tell(["paywalls"], 'needs "plc_default"'));
	for (const [placement, { products, marked }] of Object.entries(paywalls)) {
		const place = ["paywalls", placement];
		for (const id of products)
			if (!Object.hasOwn(plans, id) && !Object.hasOwn(packs, id))
				mistakes.push(
					tell([...place, "products"], `names "${id}", which is not for sale`),
				);
		if (marked && !products.includes(marked))
			mistakes.push(
				tell([...place, "marked"], "is not among the paywall's products"),
			);
	}
	return mistakes.length ? mistakes : undefined;
}
