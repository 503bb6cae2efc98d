import { shared, sum } from "../../mask/parts/agreement.ts";
import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";

/** So much of what looks like people has to stand out for being all there is. */
const leastAgreement = 0.75;
/** Where people are less likely than this, they may be furniture. */
const leastCertainty = 0.6;
/** Who looks for people alone knows them better than who looks for anything. */
const peopleWeight = 1.5;
/**
 * How much that counts at most, against a place and for it. What people hold looks unlike them.
 * Where nobody is, fur does look like them, but so do flowers and furniture.
 */
const mostSureness = {
	withFaces: { against: 5, for: Number.POSITIVE_INFINITY },
	withoutFaces: { against: 0, for: 2 },
};

/**
 * The first model overlooks arms and tails, and whole people in a group; the other one takes
 * tables for people. Each is rarely sure when it is wrong: whoever is surer is right.
 */
export function withPeople(
	subject: RoughMask,
	people: RoughMask,
	showsFace: boolean,
): RoughMask {
	const likeness = stretch(people.shares, people, subject);
	const limits = mostSureness[showsFace ? "withFaces" : "withoutFaces"];
	const shares = subject.shares.map((share, at) => {
		const isPerson = peopleWeight * sureness(likeness[at] as number);
		const both =
			sureness(share) +
			Math.min(limits.for, Math.max(-limits.against, isPerson));
		return shareOf(both);
	});
	return { ...subject, shares };
}

/** Whether people are all that the picture is about. */
export function areSubject(people: RoughMask, subject: RoughMask): boolean {
	const shares = stretch(people.shares, people, subject);
	const agreed = shared(shares, subject.shares);
	return (
		agreed > leastAgreement * sum(shares) &&
		agreed > leastAgreement * sum(subject.shares)
	);
}

/** What is left of a likeness to people when furniture no longer counts. */
export const certain = (share: number) =>
	Math.max(0, (share - leastCertainty) / (1 - leastCertainty));
